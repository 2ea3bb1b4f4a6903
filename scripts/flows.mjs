// Runs the browser tests: npm run flows [-- FILE_OR_PLAYWRIGHT_OPTION …]
import { spawnSync } from 'node:child_process'
import { findBrowser } from './browser.mjs'

// If a server already runs on this port, Playwright tests that server. It must not belong to another copy of the
// repository.
const port = process.env.PORT ?? 4780
const folder = await fetch(`http://localhost:${port}/sandbox/folder`)
  .then((reply) => reply.text())
  .catch(() => undefined)
if (folder !== undefined && folder !== process.cwd()) {
  console.error(`Something else answers on port ${port}. Choose another one: PORT=4790 npm run flows`)
  process.exit(1)
}

const { status } = spawnSync('npx', ['playwright', 'test', ...process.argv.slice(2)], {
  stdio: 'inherit',
  env: { ...process.env, CHROMIUM_PATH: findBrowser() },
})
process.exit(status ?? 1)
