// npm run avatars: turns the drawings in scripts/avatars into the built-in customer photos, and into the figure that is
// shown in place of a missing photo, with the customer's tags around it.
import { mkdir, readdir, readFile, writeFile } from 'node:fs/promises'
import { chromium } from '@playwright/test'
import { findBrowser } from './browser.mjs'

const drawings = 'scripts/avatars'
const library = 'public/images/customer-avatars'
const portrait = 'src/components/customers/portrait.webp'

/** Width and height in pixels: enough to look sharp in the largest place where a phone shows the photo. */
const size = 320

/** Runs in the browser. Returns the drawing as a WebP picture, in Base64. */
async function paint([svg, side]) {
  const image = new Image()
  image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`
  await image.decode()
  const canvas = Object.assign(document.createElement('canvas'), { width: side, height: side })
  canvas.getContext('2d').drawImage(image, 0, 0, side, side)
  return canvas.toDataURL('image/webp', 0.86).split(',')[1]
}

await mkdir(library, { recursive: true })
const browser = await chromium.launch({ executablePath: findBrowser() })
const page = await browser.newPage()
for (const file of await readdir(drawings)) {
  const svg = await readFile(`${drawings}/${file}`, 'utf8')
  const picture = Buffer.from(await page.evaluate(paint, [svg, size]), 'base64')
  const name = file.replace('.svg', '.webp')
  await writeFile(name === 'portrait.webp' ? portrait : `${library}/avatar-${name}`, picture)
}
await browser.close()
