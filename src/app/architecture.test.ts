import { existsSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

it('sends newcomers to files that exist', () => {
  const notes = readFileSync('ARCHITECTURE.md', 'utf8')
  const pathsIn = (text: string) => [...text.matchAll(/`([^`<\n]+)`/g)].map(([, path = '']) => path)
  const inPages = notes.slice(notes.indexOf('look in `src/pages` |')).split('\n\n')[0] ?? ''
  const named = [
    ...pathsIn(notes).filter((path) => /^(src|sandbox|scripts|tests)\//.test(path)),
    ...pathsIn(inPages.slice(inPages.indexOf('\n'))).map((path) => `src/pages/${path}`),
  ]
  expect(named.length).toBeGreaterThan(50)
  expect(named.filter((path) => !existsSync(path))).toEqual([])
})
