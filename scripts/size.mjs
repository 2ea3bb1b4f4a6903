// Builds the app and tells what its first screens cost on the wire, compressed: npm run size
import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { brotliCompressSync } from 'node:zlib'

execFileSync('npx', ['vite', 'build', '--logLevel', 'warn'], { stdio: 'inherit' })

const hostPage = readFileSync('dist/index.html', 'utf8')
const named = [...hostPage.matchAll(/<(?:script|link)[^>]* (?:src|href)="(\.\/assets\/[^"]+)"/g)].map(
  ([, file]) => file,
)
const pages = JSON.parse(/var pages = (.*)/.exec(hostPage)[1])
const kilobytes = (files) => {
  const bytes = files.map((file) => brotliCompressSync(readFileSync(`dist/${file}`)).length)
  return (bytes.reduce((sum, size) => sum + size, 0) / 1000).toFixed(1).padStart(6)
}

const shared = ['index.html', ...named]
console.log(`${kilobytes(shared)} kB  every start (${shared.length} files)`)
for (const [address, files] of pages) console.log(`${kilobytes(files)} kB  ${address} (${files.length} more)`)
