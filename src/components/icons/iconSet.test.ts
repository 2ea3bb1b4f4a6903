import { beforeAll, describe, expect, it } from 'vitest'
import { iconPicture, iconSet, loadIcons } from './iconSet'

beforeAll(loadIcons)

it('holds a picture of its own for every name and tone', () => {
  const pictures = [...iconSet.values()].flatMap((tones) => Object.values(tones) as string[])
  expect(iconSet.size).toBe(58)
  expect(new Set(pictures).size).toBe(119)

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
