import { expect, test } from 'vitest'
import {
  documentFormatLabel,
  documentSourceLabel,
  documentStatusLabel,
  formatFileSize,
  readDocument,
} from './document'

test.each([
  ['READY', 'Ready'],
  ['Done', 'Completed'],
  ['draft', 'Draft'],
  [undefined, 'Pending'],
  ['Queued', 'Queued'],
])('the state %j reads %s', (state, label) => {
  expect(documentStatusLabel(readDocument({ parse_status: state }).status)).toBe(label)
})

test.each<[object, string, string]>([
  [{ source: 'url', file_type: 'URL' }, 'Web page', 'Web page'],
  [{ source: 'URL', file_type: 'pdf' }, 'URL', 'pdf'],
  [{ type: 'manual' }, 'Online document', 'Online document'],
  [{ source: 'file' }, 'Uploaded file', 'Uploaded file'],
  [{}, '—', '—'],
])('%j came from %s and is %s', (raw, source, format) => {
  const document = readDocument({ ...raw })
  expect([documentSourceLabel(document), documentFormatLabel(document)]).toEqual([source, format])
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
  expect(formatFileSize(readDocument({ file_size: size }).size)).toBe(text)
})

test('metadata comes as a record, as its text, or broken', () => {
  const draft = { status: 'draft' }
  const documents = [draft, JSON.stringify(draft), '{"status', null].map((metadata) =>
    readDocument({ metadata }),
  )
  expect(documents.map(({ isDraft }) => isDraft)).toEqual([true, true, false, false])
})
