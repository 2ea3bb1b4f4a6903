import { expect, it } from 'vitest'
import { readFileType } from './fileType'
import { safeFileName } from './shareFile'

it.each([
  ['\xff\xd8\xff\xe1\0\0Exif', 'image/jpeg'],
  ['\x89PNG\r\n\x1a\n\0\0\0\rIHDR', 'image/png'],
  ['RIFF\x24\0\0\0WEBPVP8 ', 'image/webp'],
  ['RIFF\x24\0\0\0AVI LIST', ''],
  ['\0\0\0\x18ftypheic\0\0\0\0', 'image/heic'],
  ['\0\0\0\x14ftypqt  \0\0\0\0', 'video/quicktime'],
  ['\0\0\0\x18ftypmp42\0\0\0\0', 'video/mp4'],
  ['%PDF-1.7\n', 'application/pdf'],
  ['<html>', ''],
  ['', ''],
])('the bytes %j are %j', async (start, type) => {
  expect(await readFileType(new Blob([Uint8Array.from(start, (byte) => byte.charCodeAt(0))]))).toBe(type)
})

it.each([
  ['offer.pdf', 'offer.pdf'],
  ['../../session.html', '_.._session.html'],
  ['...', 'file'],
  ['', 'file'],
  [`${'窗帘'.repeat(60)}.docx`, `${'窗帘'.repeat(30)}.docx`],
])('%j is shared as %j', (name, stored) => {
  expect(safeFileName(name)).toBe(stored)
})
