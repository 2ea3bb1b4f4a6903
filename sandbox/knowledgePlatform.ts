import { send } from './http.ts'
import { pageOf } from './paging.ts'
import { demand } from './rights.ts'
import { answered, type Call, Refusal, type Route } from './router.ts'

/**
 * A route of the knowledge platform, another server, to which the main server forwards some requests. Its responses
 * have the field `success` instead of `code` and `msg`.
 */
export const platformRoute = (
  method: Route['method'],
  path: string,
  answer: (call: Call) => unknown,
  more: Pick<Route, 'query' | 'body' | 'hasEmptyLists'> = {},
): Route => ({
  ...more,
  method,
  path: `/api/bot/durivev/proxy/api/v1${path}`,
  bare: true,
  answer: async (call) => {
    try {
      demand(call, 'agent')
      return await answer(call)
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      send(call.response, error.status, { success: false, error: { message: error.message } })
      return answered
    }
  },
})

export const done = (data: unknown = null) => ({ success: true, data })

/** One page of a list. */
export const pageAt = <Row>(
  rows: readonly Row[],
  { page = '1', page_size: pageSize = '100' }: Call['query'],
) => {
  const { list: data, total } = pageOf(rows, { page, pageSize })
  return { data, total, page: Number(page), page_size: Number(pageSize) }
}

export const donePage = <Row>(rows: readonly Row[], query: Call['query']) => ({
  success: true,
  ...pageAt(rows, query),
})
