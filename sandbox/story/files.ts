import { readFileSync } from 'node:fs'

/**
 * Replaces "SAMPLES/" in sample data by the full address of the files. The data can't contain the full address, because
 * the server's origin is known only when a request arrives.
 */
export const withSamples = <Value>(value: Value, origin: string): Value =>
  JSON.parse(JSON.stringify(value).replaceAll('SAMPLES/', `${origin}/sandbox/files/`)) as Value

const picture = (drawing: string) =>
  Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" width="960" height="720" viewBox="0 0 96 72">${drawing}</svg>`,
  )

const room = picture(`<path fill="#e9e2d6" d="M0 0h96v56H0z"/><path fill="#b99a78" d="M0 56h96v16H0z"/>
<path fill="#cfe3f2" d="M30 8h36v34H30z"/><path stroke="#fff" stroke-width="1.5" fill="none" d="M30 8h36v34H30zM48 8v34M30 25h36"/>
<path fill="#47737a" d="M22 5h13c-2 14-2 28 1 42H22zM74 5H61c2 14 2 28-1 42h14z"/><path fill="#2f3b4a" d="M20 4h56v2H20z"/>
<path fill="#d7865f" d="M12 46h26a4 4 0 0 1 4 4v10H8V50a4 4 0 0 1 4-4z"/>`)

const fabric = picture(`<path fill="#d9cbb4" d="M0 0h96v72H0z"/>
<path stroke="#c4b394" stroke-width=".7" d="M0 6h96M0 12h96M0 18h96M0 24h96M0 30h96M0 36h96M0 42h96M0 48h96M0 54h96M0 60h96M0 66h96"/>
<path stroke="#e8dcc8" stroke-width=".7" d="M8 0v72M16 0v72M24 0v72M32 0v72M40 0v72M48 0v72M56 0v72M64 0v72M72 0v72M80 0v72M88 0v72"/>`)

/** One second of a quiet tone. */
function sound(): Buffer {
  const rate = 8000
  const bytes = Buffer.alloc(44 + rate)
  bytes.write('RIFF', 0)
  bytes.writeUInt32LE(36 + rate, 4)
  bytes.write('WAVEfmt ', 8)
  bytes.writeUInt32LE(16, 16)
  bytes.writeUInt16LE(1, 20)
  bytes.writeUInt16LE(1, 22)
  bytes.writeUInt32LE(rate, 24)
  bytes.writeUInt32LE(rate, 28)
  bytes.writeUInt16LE(1, 32)
  bytes.writeUInt16LE(8, 34)
  bytes.write('data', 36)
  bytes.writeUInt32LE(rate, 40)
  for (let at = 0; at < rate; at++)
    bytes[44 + at] = 128 + Math.round(24 * Math.sin((at * 2 * Math.PI * 330) / rate))
  return bytes
}

const plan = Buffer.from(
  `%PDF-1.1
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 300 200]/Contents 4 0 R>>endobj
4 0 obj<</Length 52>>stream
20 20 260 160 re S 20 100 140 80 re S 160 20 m 160 100 l S
endstream endobj
trailer<</Root 1 0 R>>`,
)

/**
 * The files that the server stores, by the id in their address: the photos, sounds and documents of the sample data, and
 * everything that users upload.
 */
export const storedFiles = new Map<string, { type: string; bytes: Buffer }>([
  ['room.svg', { type: 'image/svg+xml', bytes: room }],
  ['window.svg', { type: 'image/svg+xml', bytes: readFileSync(new URL('./window.svg', import.meta.url)) }],
  ['fabric.svg', { type: 'image/svg+xml', bytes: fabric }],
  ['hello.wav', { type: 'audio/wav', bytes: sound() }],
  ['floor-plan.pdf', { type: 'application/pdf', bytes: plan }],
])
