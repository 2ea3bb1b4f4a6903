// npm run size: builds the app and prints how many compressed bytes each page loads.
import { execFileSync } from 'node:child_process'
import { readFileSync, rmSync } from 'node:fs'
import { brotliCompressSync } from 'node:zlib'

execFileSync('npx', ['vite', 'build', '--manifest', '--logLevel', 'warn'], { stdio: 'inherit' })
const manifest = JSON.parse(readFileSync('dist/.vite/manifest.json', 'utf8'))
// The manifest is only for this script: don't publish it with the app.
rmSync('dist/.vite', { recursive: true })

/** All files that a module needs before it runs. */
function filesOf(module, found = new Set()) {
  const { file, css = [], imports = [] } = manifest[module]
  if (found.has(file)) return found
  for (const name of [file, ...css]) found.add(name)
  for (const name of imports) filesOf(name, found)
  return found
}

const without = (files, known) => [...files].filter((file) => !known.has(file))
const kilobytes = (files) =>
  files.reduce((sum, file) => sum + brotliCompressSync(readFileSync(`dist/${file}`)).length, 0) / 1000

const hostPage = readFileSync('dist/index.html', 'utf8')
const named = hostPage.matchAll(/<(?:script|link)[^>]* (?:src|href)="\.\/(assets\/[^"]+)"/g)
const start = new Set(['index.html', ...[...named].map(([, file]) => file)])
const shared = new Set(start)
for (const [module, { name }] of Object.entries(manifest)) if (name === 'common') filesOf(module, shared)

/** The files that are loaded before this module. For a part that a page loads later, these are the files of the page. */
function loadedBefore(module) {
  const importers = Object.keys(manifest).filter((name) => manifest[name].dynamicImports?.includes(module))
  // If several pages load the same part, only the files that all of them have are certainly there.
  const [first, ...others] = importers.map((name) => filesOf(name))
  return new Set([...shared, ...[...first].filter((file) => others.every((files) => files.has(file)))])
}

const pages = Object.keys(manifest)
  .filter((module) => /^src\/pages\/.*\/\w+\.vue$/.test(module) && manifest[module].isDynamicEntry)
  .map((module) => [module.slice('src/pages/'.length), without(filesOf(module), loadedBefore(module))])
  .sort(([one], [other]) => one.localeCompare(other))

for (const [name, files] of [
  ['every start', [...start]],
  ['the first page behind sign-in, besides itself', without(shared, start)],
  ...pages,
])
  console.log(`${kilobytes(files).toFixed(1).padStart(6)} kB  ${name} (${files.length} files)`)
