import { proxyPath, proxyRequest, readPage, readRecord, readRows } from './proxy'

const bases = 'knowledge-bases'

/** Knowledge bases and the categories of their documents. */
export const knowledgeBaseApi = {
  listKnowledgeBases: async () => readRows(await proxyRequest(proxyPath(bases))),
  getKnowledgeBase: async (id: string) => readRecord(await proxyRequest(proxyPath(bases, id))),
  createKnowledgeBase: async (body: object) =>
    readRecord(await proxyRequest(proxyPath(bases), { method: 'POST', body })),
  updateKnowledgeBase: (id: string, { name, description }: { name: string; description: string }) => {
    const body = { name: name.trim(), description: description.trim() }
    return proxyRequest(proxyPath(bases, id), { method: 'PUT', body })
  },
  deleteKnowledgeBase: (id: string) => proxyRequest(proxyPath(bases, id), { method: 'DELETE' }),

  listTags: async (id: string, query: { page: number; page_size: number }, signal?: AbortSignal) =>
    readPage(await proxyRequest(proxyPath(bases, id, 'tags'), { query, signal })),
  createTag: (id: string, body: { name: string }) =>
    proxyRequest(proxyPath(bases, id, 'tags'), { method: 'POST', body }),
}
