import { proxyPath, proxyRequest, readRecord, readRows } from './proxy'

/** The language models and default settings for bots and knowledge bases. */
export const modelApi = {
  listModels: async () => readRows(await proxyRequest(proxyPath('models'))),
  /** The default settings for each type of bot. */
  listAgentTypePresets: async () => readRows(await proxyRequest(proxyPath('agents', 'type-presets'))),
  getTenantRetrievalConfig: async () =>
    readRecord(await proxyRequest(proxyPath('tenants', 'kv', 'retrieval-config'))),
}
