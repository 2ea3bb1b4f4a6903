import { goHttp, type RequestOptions } from '@/core/request'
import type { Id } from './user'

export interface GreetingBody {
  name: string
  contentType: string
  /** For each time of day: a text, or the layout of a picture. */
  payload: Readonly<Record<string, unknown>>
}

const marketing = '/api/v1/marketing'
const templates = `${marketing}/daily-greeting/templates`
const template = (id: Id) => `${templates}/${encodeURIComponent(id)}`
const executions = (campaignId: Id) =>
  `${marketing}/campaign/${encodeURIComponent(campaignId)}/daily-greeting/executions`

/** The templates of daily greetings, and the records of what was sent. */
export const dailyGreetingApi = {
  listTemplates: (query: { contentType: string; page: number; pageSize: number }, options?: RequestOptions) =>
    goHttp.get(templates, query, options),
  createTemplate: (body: GreetingBody) => goHttp.post(templates, body),
  updateTemplate: (id: Id, body: GreetingBody) => goHttp.put(template(id), body),
  deleteTemplate: (id: Id) => goHttp.delete(template(id)),
  listExecutions: (campaignId: Id, query: { page: number; pageSize: number }, options?: RequestOptions) =>
    goHttp.get(executions(campaignId), query, options),
  listExecutionSendRecords: (
    campaignId: Id,
    executionId: Id,
    query: { page: number; pageSize: number },
    options?: RequestOptions,
  ) =>
    goHttp.get(`${executions(campaignId)}/${encodeURIComponent(executionId)}/send-records`, query, options),
}
