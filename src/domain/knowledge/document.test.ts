import { expect, test } from 'vitest'
import {
  documentFormatLabel,
  documentSourceLabel,
  documentStatusLabel,
  formatFileSize,
  parseDocumentMetadata,
} from './document'

test.each<[unknown, string]>([
  ['READY', 'Ready'],
  ['Done', 'Completed'],
  ['draft', 'Draft'],
  [undefined, 'Pending'],
  ['Queued', 'Queued'],
])('the state %j reads %s', (status, label) => {
  expect(documentStatusLabel(status)).toBe(label)
})

test.each<[object, string, string]>([
  [{ source: 'url', file_type: 'URL' }, 'Web page', 'Web page'],
  [{ source: 'URL', file_type: 'pdf' }, 'URL', 'pdf'],
  [{ type: 'manual' }, 'Online document', 'Online document'],
  [{ source: 'file' }, 'Uploaded file', 'Uploaded file'],
  [{}, '—', '—'],
])('%j came from %s and is %s', (document, source, format) => {
  expect([documentSourceLabel({ ...document }), documentFormatLabel({ ...document })]).toEqual([
    source,
    format,
  ])
})

test.each<[unknown, string]>([
  [1023, '1023 B'],
  [1024, '1.0 KB'],
  [1280, '1.3 KB'],
  [1_048_575, '1024.0 KB'],
  [1_048_576, '1.0 MB'],
  ['2048', '2.0 KB'],
  ['', '0 B'],
  [null, '—'],
  [-1, '—'],
  ['large', '—'],
])('%j bytes are written %s', (size, text) => {
  expect(formatFileSize(size)).toBe(text)
})

test('metadata comes as a record, as its text, or broken', () => {
  const metadata = { status: 'draft' }
  expect(
    [metadata, JSON.stringify(metadata), '{"status', null].map((one) =>
      parseDocumentMetadata({ metadata: one }),
    ),
  ).toEqual([metadata, metadata, {}, {}])
})
