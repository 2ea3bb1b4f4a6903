import { proxyPath, proxyRequest, readPage, readRecord } from './proxy'

const wikiPath = (baseId: string, ...rest: string[]) => proxyPath('knowledgebase', baseId, 'wiki', ...rest)

/** The wiki that the knowledge platform writes from the documents of a knowledge base. */
export const wikiApi = {
  listWikiPages: async (
    baseId: string,
    query: { page: number; page_size: number; query?: string },
    signal?: AbortSignal,
  ) => readPage(await proxyRequest(wikiPath(baseId, 'pages'), { query, signal }), 'pages'),
  /** `slug` is the name of a wiki page. It can contain slashes. */
  getWikiPage: async (baseId: string, slug: string, signal?: AbortSignal) =>
    readRecord(await proxyRequest(wikiPath(baseId, 'pages', ...slug.split('/')), { signal })),
  /** The wiki as a graph: its pages are the nodes, and the links between them are the edges. */
  getWikiGraph: async (baseId: string, query: { mode: 'overview'; limit: number }, signal?: AbortSignal) =>
    readRecord(await proxyRequest(wikiPath(baseId, 'graph'), { query, signal }), { nodes: [], edges: [] }),
}
