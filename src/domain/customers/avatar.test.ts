import { expect, it } from 'vitest'
import { avatarLetter, customerAvatarUrl, isTealAvatar } from './avatar'

const base = 'https://pictures.example/ruror_ide/'
const picture = (number: string) => `/images/customer-avatars/avatar-${number}.webp`

it.each([
  [picture('07'), 3, `https://pictures.example/ruror_ide${picture('07')}?avatar_v=3`],
  [`${picture('20')}#a`, 0, `https://pictures.example/ruror_ide${picture('20')}#a`],
  [picture('21'), 0, picture('21')],
  [`${picture('01')}x`, 0, `${picture('01')}x`],
  [' https://cdn.example/a.png?size=2#top?x ', 2, 'https://cdn.example/a.png?size=2&avatar_v=2#top?x'],
  ['https://cdn.example/a.png#top?x', 2, 'https://cdn.example/a.png?avatar_v=2#top?x'],
  ['https://cdn.example/a.png', -1, 'https://cdn.example/a.png'],
  ['https://cdn.example/a.png', 1.5, 'https://cdn.example/a.png'],
  ['https://cdn.example/a.png', '4', 'https://cdn.example/a.png'],
  ['Data:image/png;base64,AA==', 4, 'Data:image/png;base64,AA=='],
  ['  ', 4, ''],
])('shows the picture %s in version %s from %s', (address, version, url) => {
  expect(customerAvatarUrl(address, version, base)).toBe(url)
})

it.each([
  ['  hana sato', 'H'],
  ['林 Wei', '林'],
  ['đặng Thu', 'Đ'],
  ['+65 8000', '6'],
  ['…!?', '—'],
  ['', '—'],
])('stands the name "%s" in for a picture as %s', (name, letter) => {
  expect(avatarLetter(name)).toBe(letter)
})

it('colours a name by all its characters, those beyond 16 bits included', () => {
  expect([isTealAvatar(''), isTealAvatar('a'), isTealAvatar('ab'), isTealAvatar('😀a')]).toEqual([
    false,
    true,
    true,
    true,
  ])
})
