// npm test: runs all checks. First the quick ones in parallel, then the browser tests.
import { spawn } from 'node:child_process'

const quick = ['types', 'lint', 'unit', 'build']

function run(script, { live = false } = {}) {
  return new Promise((resolve) => {
    const started = Date.now()
    const child = spawn('npm', ['run', '--silent', script], {
      stdio: ['ignore', live ? 'inherit' : 'pipe', live ? 'inherit' : 'pipe'],
    })
    let output = ''
    child.stdout?.on('data', (text) => (output += text))
    child.stderr?.on('data', (text) => (output += text))
    child.on('close', (code) => {
      const seconds = ((Date.now() - started) / 1000).toFixed(0)
      console.log(`${code ? '✗' : '✓'} ${script} (${seconds} s)`)
      if (code || script === 'unit') console.log(output)
      resolve(code === 0)
    })
  })
}

const results = await Promise.all(quick.map((script) => run(script)))
const passed = results.every(Boolean) && (await run('flows', { live: true }))
process.exit(passed ? 0 : 1)
