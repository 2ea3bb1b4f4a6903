import { expect, it } from 'vitest'
import { acceptExtensions } from './pickFile'
import type { AttachmentKind } from './rules'
import { readUploadedAddress } from './storeFile'
import { isSendableFile } from './upload'

const MB = 1024 * 1024
const fileOf = (name: string, type: string, size = 1) => new File([new Uint8Array(size)], name, { type })

const files: [channel: string, kind: AttachmentKind, file: File, fits: boolean][] = [
  ['whatsapp', 'image', fileOf('photo.jpg', 'image/jpeg'), false],
  ['WhatsApp Business', 'image', fileOf('photo.JPEG', 'image/jpeg'), true],
  ['whatsapp', 'image', fileOf('photo.png', ''), true],
  ['messenger', 'image', fileOf('photo.png', 'image/webp'), false],
  ['telegram', 'image', fileOf('photo', 'image/png'), true],
  ['telegram', 'image', fileOf('photo.JPG', ''), true],
  ['telegram', 'image', fileOf('photo.bmp', 'image/bmp'), false],
  ['telegram', 'image', fileOf('photo.png', 'image/png', 5 * MB), true],
  ['telegram', 'image', fileOf('photo.png', 'image/png', 5 * MB + 1), false],
  ['telegram', 'file', fileOf('notes.txt', 'text/plain', 0), false],
  ['instagram', 'video', fileOf('song.m4a', 'audio/x-m4a', 25 * MB), true],
  ['instagram', 'file', fileOf('notes.txt', 'text/plain'), false],
  ['instagram', 'file', fileOf('offer.pdf', 'application/pdf'), true],
  ['whatsapp', 'file', fileOf('anything.xyz', 'application/x-unknown', 20 * MB), true],
  ['whatsapp', 'audio', fileOf('note.amr', 'audio/amr', 11 * MB), true],
  ['line', 'audio', fileOf('note.amr', 'audio/amr', 11 * MB), false],
]
it.each(files)('on %s a message takes this %s: %o', (channel, kind, file, fits) => {
  expect(isSendableFile(file, kind, channel)).toBe(fits)
})

it('offers the extensions that are some', () => {
  expect(acceptExtensions(['PDF', '.docx', 'tar.gz', 'pdf', ''])).toBe('.pdf,.docx')
})

it.each([
  ['https://cdn.example/a.png', 'https://cdn.example/a.png'],
  ['https://my_files.example/price list.pdf?v=1', 'https://my_files.example/price list.pdf?v=1'],
  [
    { data: { thumb: 'http://cdn.example/a', url: 'HTTPS://cdn.example/b?c=d' } },
    'HTTPS://cdn.example/b?c=d',
  ],
  [{ name: 'a.png', file: { url: 'https://cdn.example/a.png' } }, 'https://cdn.example/a.png'],
  [{ files: [{ thumb: 'https://cdn.example/t', url: 'https://cdn.example/a' }] }, 'https://cdn.example/a'],
  [['https://cdn.example/a.png'], 'https://cdn.example/a.png'],
  ['http://cdn.example/a.png', undefined],
  ['https://user:secret@cdn.example/a.png', undefined],
  ['http://localhost:80/a.png', undefined],
  [null, undefined],
])('reads the address of an uploaded file from %o', (answer, address) => {
  expect(readUploadedAddress(answer, 'https://app.example')).toBe(address)
})
