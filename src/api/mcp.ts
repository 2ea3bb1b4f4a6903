import { goHttp, type RequestOptions } from '@/core/request'

export const mcpApi = {
  /** The services whose tools a skill can use. */
  listServices: (options?: RequestOptions) => goHttp.get('/api/mcp/services', {}, options),
}
