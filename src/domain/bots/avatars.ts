import { installation } from '@/core/installation'

/**
 * The built-in pictures show robots. For each: the colour of the robot, the background, and the robot's eyes as SVG.
 */
const faces = [
  ['#2f6bf5', '#e6eefe', '<path d="M19.3 23.3v4M28.7 23.3v4"/>'],
  ['#14787f', '#dcf0f0', '<path d="M16.5 26c.8-2 3.7-2 4.5 0M27 26c.8-2 3.7-2 4.5 0"/>'],
  [
    '#8a5a1c',
    '#f8ecd8',
    '<path stroke-width="8" d="M19 25.5h10"/><path stroke="#8a5a1c" d="M20 25.5h0M28 25.5h0"/>',
  ],
  ['#5d55b8', '#e9e7fa', '<path d="M17 25.3h4.4M26.6 25.3H31"/>'],
  ['#a5415f', '#fae5ea', '<path d="M19.3 24.5v1M28.7 24.5v1M21.5 30.5c1.4 1.2 3.6 1.2 5 0"/>'],
  ['#3f7a35', '#e3f1df', '<path d="M17.5 23.5l3.6 2-3.6 2M30.5 23.5l-3.6 2 3.6 2"/>'],
  ['#4a5670', '#e8ebf1', '<path d="M19.3 23.3v4M26.6 25.3H31"/>'],
] as const

const botAvatars = faces.map(([ink, ground, eyes]) => {
  const svg =
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48" fill="none" stroke-linecap="round" stroke-width="2.8">` +
    `<path fill="${ground}" d="M0 0h48v48H0z"/><path stroke="${ink}" d="M24 9v6"/><circle cx="24" cy="8.5" r="2.2" fill="${ink}"/>` +
    `<rect x="10" y="14" width="28" height="23" rx="9" fill="${ink}"/><g stroke="#fff">${eyes}</g></svg>`
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
})

/** The picture for a bot that has none. `index` is the bot's position in a list, so that neighbours look different. */
export const defaultBotAvatar = (index = 0): string => botAvatars[index % faces.length] ?? botAvatars[0]!

/** Returns the address of a bot's picture. `avatar` may be an address, a path, an emoji or empty. */
export function resolveBotAvatar(avatar: string, index = 0, pictureBase = installation.pictureBase): string {
  // The server stores each picture as an SVG and as a PNG. The app always shows the PNG.
  const address = avatar.replace(/^([^?#]*)\.svg(?=[?#]|$)/, '$1.png')
  const builtIn = /^\/images\/aibot\/aibot-([1-7])\.png$/.exec(address)
  if (builtIn) return defaultBotAvatar(Number(builtIn[1]) - 1)
  if (/^(https?:\/\/|data:image\/)/.test(address)) return address
  return address.startsWith('/images/') ? pictureBase.replace(/\/+$/, '') + address : defaultBotAvatar(index)
}
