import { expect, test } from 'vitest'
import { defaultBotAvatar, resolveBotAvatar } from './avatars'

const base = 'https://pictures.example/ruror_ide/'
const stored = 'https://pictures.example/ruror_ide'

test.each<[string, string]>([
  ['/images/aibot/aibot-3.svg', defaultBotAvatar(2)],
  ['/images/aibot/aibot-7.png', defaultBotAvatar(6)],
  ['/images/aibot/aibot-8.png', `${stored}/images/aibot/aibot-8.png`],
  ['/images/aibot/aibot-3.svg?v=2', `${stored}/images/aibot/aibot-3.png?v=2`],
  ['https://cdn.svg.example/a.svg', 'https://cdn.svg.example/a.png'],
  ['https://cdn.svg.example/a.jpg', 'https://cdn.svg.example/a.jpg'],
  ['data:image/png;base64,aA==', 'data:image/png;base64,aA=='],
  ['🤖', defaultBotAvatar(9)],
  ['', defaultBotAvatar(2)],
  ['blob:https://a.example/1', defaultBotAvatar(2)],
])('%j is shown as a picture', (avatar, address) => {
  expect(resolveBotAvatar(avatar, 9, base)).toBe(address)
})

test('neighbours in a list look different, and every bot has a picture', () => {
  const pictures = [0, 1, 2, 3, 4, 5, 6].map(defaultBotAvatar)
  expect(new Set(pictures).size).toBe(7)
  expect(
    [7, -1, 2.5, Number.NaN, undefined].map((index) => pictures.indexOf(defaultBotAvatar(index))),
  ).toEqual([0, 0, 0, 0, 0])
})
