import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

const notes = readFileSync('ARCHITECTURE.md', 'utf8')

it('sends newcomers to files that exist', () => {
  const named = [...notes.matchAll(/`((?:src|sandbox|scripts|tests)\/[^`<]*)`/g)].map(([, path = '']) => path)
  expect(named.length).toBeGreaterThan(20)
  expect(named.filter((path) => !existsSync(path))).toEqual([])
})

it('knows what lies in the pages', () => {
  const [, map = ''] = /src\/pages`.*:\n\n```\n(.*?)```/s.exec(notes) ?? []
  let folder = ''
  const missing = map
    .trimEnd()
    .split('\n')
    .flatMap((line) => {
      const [page = '', ...names] = line.replaceAll(/ \(.*?\)/g, '').split(/ {2,}/)
      folder = page || folder
      const there = readdirSync(`src/pages/${folder}`, { withFileTypes: true }).map((entry) =>
        entry.isDirectory() ? `${entry.name}/` : entry.name.replace(/\.(ts|vue)$/, ''),
      )
      return names.filter((name) => !there.includes(name))
    })
  expect(map.length).toBeGreaterThan(1000)
  expect(missing).toEqual([])
})
