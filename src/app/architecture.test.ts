import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

const notes = readFileSync('ARCHITECTURE.md', 'utf8')

it('sends newcomers to files that exist', () => {
  const named = [...notes.matchAll(/`((?:src|sandbox|scripts|tests)\/[^`<]*)`/g)].map(([, path = '']) => path)
  expect(named.length).toBeGreaterThan(20)
  expect(named.filter((path) => !existsSync(path))).toEqual([])
})

it.each(['domain', 'components', 'pages'])('knows what lies in the %s', (area) => {
  const [, map = ''] = new RegExp(`where in .src/${area}.*?\n\n\`\`\`\n(.*?)\n\`\`\``, 's').exec(notes) ?? []
  let folder = ''
  const missing = map.split('\n').flatMap((line) => {
    const [name = '', ...names] = line.replaceAll(/ \(.*?\)/g, '').split(/ {2,}/)
    folder = name || folder
    const there = readdirSync(`src/${area}/${folder}`, { withFileTypes: true }).map((entry) =>
      entry.isDirectory() ? `${entry.name}/` : entry.name.replace(/\.(ts|vue)$/, ''),
    )
    return names.filter((name) => !there.includes(name))
  })
  expect(map.length).toBeGreaterThan(500)
  expect(missing).toEqual([])
})
