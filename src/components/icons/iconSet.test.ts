import { beforeAll, describe, expect, it } from 'vitest'
import { iconPicture, iconSet, loadIcons } from './iconSet'

beforeAll(loadIcons)

it('holds a picture of its own for every name and tone', () => {
  const pictures = [...iconSet.values()].flatMap((tones) => Object.values(tones) as string[])
  expect(new Set(pictures).size).toBe(pictures.length)

  for (const picture of pictures) {
    const bytes = Buffer.from(picture.replace('data:image/png;base64,', ''), 'base64')
    const [width, height, depth, colorType] = [
      bytes.readUInt32BE(16),
      bytes.readUInt32BE(20),
      bytes[24],
      bytes[25],
    ]
    expect([width, height, depth, colorType]).toEqual([72, 72, 8, 6])
  }
})

it('holds every icon that is named in the code', () => {
  const sources = import.meta.glob<string>(['/src/**/*.{ts,vue}', '!/src/**/*.test.ts'], {
    query: '?raw',
    import: 'default',
    eager: true,
  })
  const named = /<UiIcon[^>]* name="([\w-]+)"|(?<!:)\bicon(?:="|: ')([\w-]+)['"]/g
  const names = Object.values(sources).flatMap((source) =>
    [...source.matchAll(named)].map(([, name, other]) => name ?? other ?? ''),
  )
  expect(new Set(names).size).toBeGreaterThan(40)
  // Unknown names get the picture of "apps". The camera isn't in the set, because the chat has its own picture for it.
  const known = ['apps', 'camera']
  const unknown = iconPicture('', 'muted')
  expect(names.filter((name) => iconPicture(name, 'muted') === unknown && !known.includes(name))).toEqual([])
})

describe('the picture for a name and a tone', () => {
  it.each([
    ['message', 'primary', 'chat', 'primary'],
    ['chevron-up', 'muted', 'down', 'muted'],
    ['smile', 'primary', 'apps', 'primary'],
    ['constructor', 'muted', 'apps', 'muted'],
    ['', 'muted', 'apps', 'muted'],
    ['trash', 'danger', 'trash', 'danger'],
    ['edit', 'danger', 'edit', 'muted'],
    ['edit', 'inverse', 'edit', 'muted'],
    ['edit', 'warm', 'edit', 'muted'],
  ] as const)('%s in %s', (name, tone, shownName, shownTone) => {
    expect(iconPicture(name, tone)).toBe(iconSet.get(shownName)?.[shownTone])
  })
})
