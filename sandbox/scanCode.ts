import { crc32, deflateSync } from 'node:zlib'
import { Chance } from './story/chance.ts'

const size = 29
const scale = 10
const border = 4

/** Draws a picture that looks like a QR code but contains no data. To "scan" it, use the button on `/sandbox/`. */
export function drawScanCode(seed: number): string {
  const chance = new Chance(seed)
  const dots = Array.from(
    { length: size * size },
    (_, at) => finder(at % size, Math.floor(at / size)) ?? chance.is(0.48),
  )
  const side = (size + 2 * border) * scale
  const rows = Array.from({ length: side }, (_, y) => {
    const row = Buffer.alloc(side + 1, 255)
    row[0] = 0
    for (let x = 0; x < side; x++) {
      const [column, line] = [Math.floor(x / scale) - border, Math.floor(y / scale) - border]
      if (column >= 0 && column < size && line >= 0 && line < size && dots[line * size + column])
        row[x + 1] = 0
    }
    return row
  })
  return png(side, Buffer.concat(rows)).toString('base64')
}

/** Whether a dot of the three corner squares is dark; undefined for all other dots. */
function finder(x: number, y: number): boolean | undefined {
  const corner = [
    [0, 0],
    [size - 7, 0],
    [0, size - 7],
  ].find(([left = 0, top = 0]) => x >= left - 1 && x <= left + 7 && y >= top - 1 && y <= top + 7)
  if (!corner) return undefined
  const distance = Math.max(Math.abs(x - corner[0]! - 3), Math.abs(y - corner[1]! - 3))
  return distance === 3 || distance < 2
}

/** Creates a PNG file. Each row consists of one byte for the row's filter and one byte for each grey pixel. */
function png(side: number, rows: Buffer): Buffer {
  const header = Buffer.alloc(13)
  header.writeUInt32BE(side, 0)
  header.writeUInt32BE(side, 4)
  header.writeUInt8(8, 8)
  const chunk = (name: string, content: Buffer) => {
    const named = Buffer.concat([Buffer.from(name), content])
    const [length, check] = [Buffer.alloc(4), Buffer.alloc(4)]
    length.writeUInt32BE(content.length)
    check.writeUInt32BE(crc32(named))
    return Buffer.concat([length, named, check])
  }
  const signature = Buffer.from([137, 80, 78, 71, 13, 10, 26, 10])
  return Buffer.concat([
    signature,
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ])
}
