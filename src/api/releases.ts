import { downloadFile } from '@/core/download'
import { goHttp, type RequestOptions } from '@/core/request'
import type { Locale } from '@/core/session'

interface ReleaseQuery {
  q: string
  page: number
  pageSize: number
  locale: Locale
}

/** The release notes of this product. */
export const releaseApi = {
  catalog: (query: ReleaseQuery, options?: RequestOptions) =>
    goHttp.get('/api/platform-releases/catalog', query, options),
  detail: (id: string | number, locale: Locale, options?: RequestOptions) =>
    goHttp.get('/api/platform-releases/detail', { id, locale }, options),
  /** Downloads a picture and returns its temporary path. */
  downloadAsset: (id: string, releaseId: string) =>
    downloadFile(
      `/api/platform-releases/asset?id=${encodeURIComponent(id)}&releaseId=${encodeURIComponent(releaseId)}`,
    ),
}
