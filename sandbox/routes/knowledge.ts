import { randomUUID } from 'node:crypto'
import { extname } from 'node:path'
import { done, donePage, pageAt, platformRoute } from '../knowledgePlatform.ts'
import { contains } from '../paging.ts'
import { answered, type Call, Refusal, refuse, type Route } from '../router.ts'
import { digits, filled, listOf, matching, oneOf, optional, record, text } from '../shapes.ts'
import {
  chunksOf,
  createKnowledge,
  type KnowledgeBase,
  type KnowledgeDocument,
  stateOf,
} from '../story/knowledge.ts'
import { graphOf, traceOf, wikiOf } from '../story/wiki.ts'

const knowledgeOf = ({ world }: Call) => world.data(createKnowledge)
const now = () => new Date().toISOString()

function findBase(call: Call): KnowledgeBase {
  const base = knowledgeOf(call).bases.find(({ id }) => id === call.parts.base)
  if (!base) throw refuse(call, 404, ['知识库不存在', '知識庫不存在', 'This knowledge base no longer exists'])
  return base
}

function findDocument(call: Call): KnowledgeDocument {
  const document = knowledgeOf(call).documents.find(({ id }) => id === call.parts.id)
  if (!document) throw refuse(call, 404, ['文档不存在', '文件不存在', 'This document no longer exists'])
  return document
}

const documentsOf = (call: Call, { id }: KnowledgeBase) =>
  knowledgeOf(call).documents.filter(({ baseId }) => baseId === id)

const describeBase = (call: Call, base: KnowledgeBase) => ({
  ...base,
  knowledge_count: documentsOf(call, base).length,
})

const fileName = ({ title, file_type: type }: KnowledgeDocument) =>
  title.endsWith(`.${type}`) ? title : `${title}.${type}`

/** What lists contain about a document. */
function describeShortly(call: Call, document: KnowledgeDocument) {
  const { id, title, source: type, tagId, file_type, file_size, text: content, created_at } = document
  return {
    id,
    title,
    file_name: type === 'file' ? fileName(document) : '',
    type,
    file_type,
    file_size: file_size || Buffer.byteLength(content),
    parse_status: stateOf(document),
    tag_name: knowledgeOf(call).tags.find((one) => one.id === tagId)?.name,
    created_at,
  }
}

function describe(call: Call, document: KnowledgeDocument) {
  const { baseId, source, tagId: tag_id, text: content, summary, updated_at } = document
  const state = stateOf(document)
  const status = state === 'draft' ? 'draft' : 'publish'
  return {
    ...describeShortly(call, document),
    summary,
    error_message: state === 'failed' ? 'The file could not be read' : '',
    metadata: source === 'manual' ? JSON.stringify({ content, status, updatedAt: updated_at }) : null,
    tag_id,
    knowledge_base_id: baseId,
    knowledge_base_name: knowledgeOf(call).bases.find((one) => one.id === baseId)?.name,
    updated_at,
  }
}

function listDocuments(call: Call) {
  const { keyword, tag_ids: tagId, file_type: format, source, parse_status: state } = call.query
  const found = documentsOf(call, findBase(call)).filter(
    (document) =>
      contains(keyword, document.title) &&
      (!tagId || document.tagId === tagId) &&
      (!format || document.file_type === format) &&
      (!source || document.source === source) &&
      (!state || stateOf(document) === state),
  )
  return donePage(
    found.map((document) => describeShortly(call, document)),
    call.query,
  )
}

function addDocument(call: Call, given: Partial<KnowledgeDocument> & { title: string }) {
  const { id: baseId } = findBase(call)
  const document: KnowledgeDocument = {
    id: randomUUID(),
    baseId,
    source: 'file',
    file_type: '',
    file_size: 0,
    tagId: '',
    outcome: 'completed',
    startedAt: Date.now(),
    summary: '',
    text: '',
    created_at: now(),
    updated_at: now(),
    ...given,
  }
  knowledgeOf(call).documents.unshift(document)
  return done()
}

interface ManualBody {
  title: string
  content: string
  status: 'draft' | 'publish'
  tag_ids?: string[]
}

const readManual = ({ title, content, status, tag_ids: tags }: ManualBody) => ({
  title,
  text: content,
  outcome: status === 'draft' ? ('draft' as const) : ('completed' as const),
  startedAt: Date.now(),
  ...(tags && { tagId: tags[0] ?? '' }),
})

const manualBody = { title: filled, content: filled, status: oneOf('draft', 'publish') }

const taken = /^\.(pdf|docx?|xlsx?|pptx?|txt|md|csv|html)$/i

async function upload(call: Call) {
  const form = call.body instanceof FormData ? call.body : new FormData()
  const file = form.get('file')
  if (!(file instanceof File)) throw new Refusal(400, 'the body should be a form with a file')
  if (!taken.test(extname(file.name)))
    throw refuse(call, 415, ['不支持该文件类型', '不支援此檔案類型', 'Files of this type can’t be read'])
  const tags = JSON.parse(String(form.get('tag_ids') ?? '[]')) as unknown
  if (!Array.isArray(tags)) throw new Refusal(400, 'tag_ids should be a list')
  const bytes = Buffer.from(await file.arrayBuffer())
  return addDocument(call, {
    title: String(form.get('fileName') ?? file.name),
    file_type: extname(file.name).slice(1).toLowerCase(),
    file_size: file.size,
    tagId: String(tags[0] ?? ''),
    text: bytes.subarray(0, 100_000).toString(),
    bytes,
  })
}

function download(call: Call) {
  const { text: content, bytes } = findDocument(call)
  // Send no file name, because the app can't rely on it: if the server has another address than the app, browsers hide
  // the name from the app.
  call.response.writeHead(200, {
    'content-type': 'application/octet-stream',
    'content-disposition': 'attachment',
  })
  call.response.end(bytes ?? content)
  return answered
}

const pages = { page: digits, page_size: digits }
const inBase = '/knowledge-bases/:base'

export const knowledgeRoutes: readonly Route[] = [
  platformRoute('GET', '/knowledge-bases', (call) =>
    done(knowledgeOf(call).bases.map((base) => describeBase(call, base))),
  ),
  platformRoute(
    'POST',
    '/knowledge-bases',
    (call) => {
      const { name, description, type } = call.body as KnowledgeBase
      const base = { id: randomUUID(), name, description, type, updated_at: now() }
      knowledgeOf(call).bases.unshift(base)
      return done(describeBase(call, base))
    },
    {
      body: {
        name: filled,
        description: text,
        type: oneOf('document', 'faq'),
        is_temporary: oneOf(false),
        embedding_model_id: filled,
        summary_model_id: filled,
        storage_provider_config: record,
        faq_config: optional(record),
        chunking_config: optional(record),
        image_processing_config: optional(record),
        vlm_config: optional(record),
        asr_config: optional(record),
        extract_config: optional(oneOf(null)),
        question_generation_config: optional(record),
        indexing_strategy: optional(record),
        wiki_config: optional(record),
      },
    },
  ),
  platformRoute('GET', inBase, (call) => done(describeBase(call, findBase(call)))),
  platformRoute(
    'PUT',
    inBase,
    (call) => {
      const base = Object.assign(findBase(call), call.body, { updated_at: now() })
      return done(describeBase(call, base))
    },
    { body: { name: filled, description: text } },
  ),
  platformRoute('DELETE', inBase, (call) => {
    const knowledge = knowledgeOf(call)
    const { id } = findBase(call)
    knowledge.bases = knowledge.bases.filter((one) => one.id !== id)
    knowledge.documents = knowledge.documents.filter(({ baseId }) => baseId !== id)
    return done()
  }),

  platformRoute(
    'GET',
    `${inBase}/tags`,
    (call) => {
      const { id } = findBase(call)
      const tags = knowledgeOf(call).tags.filter(({ baseId }) => baseId === id)
      const rows = tags.map(({ baseId: _, ...tag }) => tag)
      return done(pageAt(rows, call.query))
    },
    { query: pages },
  ),
  platformRoute(
    'POST',
    `${inBase}/tags`,
    (call) => {
      const { name } = call.body as { name: string }
      const { id: baseId } = findBase(call)
      const { tags } = knowledgeOf(call)
      if (tags.some((tag) => tag.baseId === baseId && tag.name === name))
        throw refuse(call, 409, ['分类已存在', '分類已存在', 'There is such a category already'])
      tags.push({ id: randomUUID(), baseId, name })
      return done()
    },
    { body: { name: filled } },
  ),

  platformRoute('GET', `${inBase}/knowledge`, listDocuments, {
    query: {
      ...pages,
      keyword: optional(text),
      tag_ids: optional(filled),
      file_type: optional(filled),
      source: optional(filled),
      parse_status: optional(filled),
    },
  }),
  platformRoute(
    'POST',
    `${inBase}/knowledge/manual`,
    (call) =>
      addDocument(call, { ...readManual(call.body as ManualBody), source: 'manual', file_type: 'manual' }),
    { body: manualBody },
  ),
  platformRoute(
    'POST',
    `${inBase}/knowledge/url`,
    (call) => {
      const { url, tag_id: tagId = '' } = call.body as { url: string; tag_id?: string }
      const content = `<h2>${new URL(url).host}</h2><p>What stands there.</p>`
      return addDocument(call, { title: url, source: 'url', file_type: 'url', tagId, text: content })
    },
    { body: { url: matching(/^https:\/\//), tag_id: optional(filled) } },
  ),
  platformRoute('POST', `${inBase}/knowledge/file`, upload),

  platformRoute(
    'PUT',
    '/knowledge/manual/:id',
    (call) => {
      const document = findDocument(call)
      if (document.source !== 'manual')
        throw refuse(call, 409, [
          '只能编辑在线文档',
          '只能編輯線上文件',
          'Only online documents can be edited',
        ])
      Object.assign(document, readManual(call.body as ManualBody), { updated_at: now() })
      return done()
    },
    { body: { ...manualBody, tag_ids: listOf(filled), channel: oneOf('web') } },
  ),
  platformRoute('GET', '/knowledge/:id', (call) => done(describe(call, findDocument(call)))),
  platformRoute('DELETE', '/knowledge/:id', (call) => {
    const { documents } = knowledgeOf(call)
    documents.splice(documents.indexOf(findDocument(call)), 1)
    return done()
  }),
  platformRoute('POST', '/knowledge/:id/reparse', (call) => {
    Object.assign(findDocument(call), { outcome: 'completed', startedAt: Date.now() })
    return done()
  }),
  platformRoute('GET', '/knowledge/:id/download', download),
  platformRoute('GET', '/knowledge/:id/spans', (call) => done(traceOf(findDocument(call)))),
  platformRoute('GET', '/chunks/:id', (call) => donePage(chunksOf(findDocument(call)), call.query), {
    query: pages,
  }),

  platformRoute(
    'GET',
    '/knowledgebase/:base/wiki/pages',
    (call) => {
      const found = wikiOf(documentsOf(call, findBase(call))).filter(({ title, summary }) =>
        contains(call.query.query, title, summary),
      )
      const rows = found.map(({ content: _, ...row }) => row)
      const { data: pages, ...page } = pageAt(rows, call.query)
      return done({ ...page, pages })
    },
    { query: { ...pages, query: optional(text) } },
  ),
  platformRoute('GET', '/knowledgebase/:base/wiki/pages/*slug', (call) => {
    const page = wikiOf(documentsOf(call, findBase(call))).find(({ slug }) => slug === call.parts.slug)
    if (!page) throw refuse(call, 404, ['页面不存在', '頁面不存在', 'This page no longer exists'])
    return done(page)
  }),
  platformRoute(
    'GET',
    '/knowledgebase/:base/wiki/graph',
    (call) => done(graphOf(wikiOf(documentsOf(call, findBase(call))).slice(0, Number(call.query.limit)))),
    { query: { mode: oneOf('overview'), limit: digits }, hasEmptyLists: true },
  ),
]
