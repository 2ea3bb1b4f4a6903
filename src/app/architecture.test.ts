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
  const missing = map.split('\n').flatMap((line) => {
    const [page = '', ...names] = line.replace(/\(.*?\)/g, '').split(/ {2,}/)
    folder = page || folder
    const there = folder && readdirSync(`src/pages/${folder}`).map((file) => file.replace(/\.(ts|vue)$/, ''))
    return names.filter((name) => /^\w+$/.test(name.trim()) && !there.includes(name.trim()))
  })
  expect(map.length).toBeGreaterThan(1000)
  expect(missing).toEqual([])
})
