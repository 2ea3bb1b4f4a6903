// npm run icons: draws the app's icons from the glyphs of the package lucide-static, and writes them as data URLs.
import { copyFile, readFile, writeFile } from 'node:fs/promises'
import { crc32, deflateSync } from 'node:zlib'
import { chromium } from '@playwright/test'
import { format, resolveConfig } from 'prettier'
import { findBrowser } from './browser.mjs'

const lucide = 'node_modules/lucide-static'
const target = 'src/domain/icons'

/** Red, green and blue of each picture. `UiIcon` makes all other colours from these pictures by CSS filters. */
const colors = { muted: [0x5d, 0x69, 0x7c], primary: [0x2f, 0x6b, 0xf5], danger: [0xd2, 0x35, 0x42] }
const dangerous = ['trash', 'close', 'logout']

/**
 * Icons that load with the first screen: those of the pages before sign-in, and "apps", which replaces unknown icons.
 */
const first = ['apps', 'back', 'check', 'close', 'down', 'eye', 'refresh']

/** The app's names for the icons, each with the name of its glyph in lucide. */
const glyphs = {
  trash: 'trash-2',
  channels: 'layers',
  batch: 'list-checks',
  sort: 'arrow-down-wide-narrow',
  home: 'house',
  chat: 'message-circle',
  users: 'users-round',
  apps: 'layout-grid',
  user: 'user-round',
  bot: 'bot',
  book: 'book-open',
  spark: 'sparkle',
  arrow: 'chevron-right',
  back: 'chevron-left',
  down: 'chevron-down',
  plus: 'plus',
  search: 'search',
  bell: 'bell',
  more: 'ellipsis',
  close: 'x',
  check: 'check',
  clock: 'clock',
  flag: 'flag',
  link: 'link',
  megaphone: 'megaphone',
  chart: 'chart-no-axes-column',
  filter: 'sliders-horizontal',
  send: 'arrow-up',
  image: 'image',
  mic: 'mic',
  file: 'file-text',
  tag: 'tag',
  edit: 'pencil',
  shield: 'shield-check',
  settings: 'settings',
  wallet: 'wallet',
  bag: 'shopping-bag',
  order: 'receipt-text',
  gift: 'gift',
  help: 'circle-question-mark',
  moon: 'moon',
  globe: 'globe',
  workflow: 'workflow',
  tool: 'wrench',
  upload: 'upload',
  star: 'star',
  refresh: 'rotate-cw',
  mail: 'mail',
  play: 'play',
  pause: 'pause',
  logout: 'log-out',
  eye: 'eye',
  code: 'code',
  copy: 'copy',
  sun: 'sun',
  building: 'building-2',
  phone: 'phone',
  calendar: 'calendar',
}

/** Width and height of an icon in pixels: three for each of the 24 units of a glyph. */
const size = 72

/** Returns a glyph as SVG. The drawing is moved by half a pixel, so that straight strokes cover whole pixels. */
async function readGlyph(name) {
  const svg = await readFile(`${lucide}/icons/${name}.svg`, 'utf8')
  const shift = 24 / size / 2
  return svg
    .replace('stroke-width="2"', 'stroke-width="1.75"')
    .replaceAll(' r="1"', ' r="1" fill="currentColor"') // Else the thinner stroke would leave a hole in dots.
    .replace('viewBox="0 0 24 24"', `viewBox="${-shift} ${-shift} 24 24"`)
    .replace('width="24"', `width="${size}"`)
    .replace('height="24"', `height="${size}"`)
}

/** Runs in the browser. Returns how much of each pixel the drawing covers, from 0 to 255. */
async function measureCover([svg, side]) {
  const image = new Image()
  image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`
  await image.decode()
  const context = new OffscreenCanvas(side, side).getContext('2d')
  context.drawImage(image, 0, 0)
  return [...context.getImageData(0, 0, side, side).data].filter((_, index) => index % 4 === 3)
}

/** Reduces the 256 values to four. On a phone, the icon looks the same, but its file is only half as large. */
const roughen = (cover) => cover.map((value) => Math.round(value / 85) * 85)

/** Returns a PNG. All its pixels have the same colour, even the transparent ones, since that makes the file smaller. */
function encodePng(cover, color) {
  const rows = []
  for (let start = 0; start < cover.length; start += size) {
    rows.push(0, ...cover.slice(start, start + size).flatMap((value) => [...color, value]))
  }
  const header = Buffer.from([0, 0, 0, size, 0, 0, 0, size, 8, 6, 0, 0, 0]) // 8 bits a channel, colour with alpha
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(Buffer.from(rows), { level: 9, memLevel: 9 })),
    chunk('IEND', Buffer.alloc(0)),
  ])
}

function chunk(type, data) {
  const content = Buffer.concat([Buffer.from(type), data])
  const frame = Buffer.alloc(content.length + 8)
  frame.writeUInt32BE(data.length)
  frame.set(content, 4)
  frame.writeUInt32BE(crc32(content), content.length + 4)
  return frame
}

async function drawPictures() {
  const browser = await chromium.launch({ executablePath: findBrowser() })
  const page = await browser.newPage()
  const pictures = {}
  for (const [name, glyph] of Object.entries(glyphs)) {
    const cover = roughen(await page.evaluate(measureCover, [await readGlyph(glyph), size]))
    const tones = dangerous.includes(name) ? ['muted', 'primary', 'danger'] : ['muted', 'primary']
    pictures[name] = Object.fromEntries(
      tones.map((tone) => [
        tone,
        `data:image/png;base64,${encodePng(cover, colors[tone]).toString('base64')}`,
      ]),
    )
  }
  await browser.close()
  return pictures
}

async function writeTable(file, name, entries) {
  const code = `// Drawn by scripts/icons.mjs.\nexport const ${name} = ${JSON.stringify(Object.fromEntries(entries))}`
  const path = `${target}/${file}`
  await writeFile(path, await format(code, { ...(await resolveConfig(path)), filepath: path }))
}

const pictures = Object.entries(await drawPictures())
await writeTable(
  'firstPictures.ts',
  'firstPictures',
  pictures.filter(([name]) => first.includes(name)),
)
await writeTable(
  'pictures.ts',
  'pictures',
  pictures.filter(([name]) => !first.includes(name)),
)
await copyFile(`${lucide}/LICENSE`, 'public/images/icons-license.txt')
