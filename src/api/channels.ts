import { goHttp, type RequestOptions } from '@/core/request'

/** One day on which the bot answers, in seconds after midnight. */
export interface WorkDay {
  /** Missing for a day that the server hasn't stored yet. */
  id?: unknown
  /** 1 is Monday, 7 Sunday. */
  week: number
  isAllDay: boolean
  timeRanges: { startTime: number; endTime: number }[]
}

export interface WorkHours {
  /** Whether the hours are in force. */
  workActivate: 0 | 1
  chatChannelWorkTime: WorkDay[]
}

export interface TemplateListQuery {
  custSpaceId?: string
  name?: string
  auditStatus?: string
  page: number
  pageSize: number
}

const told = { showMsg: true, returnFullResponse: true }

export const channelApi = {
  /** The accounts of one kind, which stands in both fields. */
  getChannelList: (
    body: { type: string; channelType: string; page: number; pageSize: number },
    options?: RequestOptions,
  ) => goHttp.post('/api/v1/chatChannel/list', body, { returnFullResponse: true, ...options }),
  getChannelDetail: ({ channelId }: { channelId: string | number }, options?: RequestOptions) =>
    goHttp.get(`/api/v1/chatChannel/${channelId}`, {}, { returnFullResponse: true, ...options }),
  saveWorkTimeConf: (body: WorkHours & { chatChannelId: number }) =>
    goHttp.post('/api/chatChannel/saveWorkTimeConf', body, told),

  /** The message templates of a WhatsApp Business account. */
  listAliChatappTemplates: (body: TemplateListQuery, options?: RequestOptions) =>
    goHttp.post('/api/v1/chatChannel/aliChatapp/template/list', body, {
      returnFullResponse: true,
      ...options,
    }),
  createAliChatappTemplate: (body: object) =>
    goHttp.post('/api/v1/chatChannel/aliChatapp/template/create', body, told),
  updateAliChatappTemplate: (body: object) =>
    goHttp.post('/api/v1/chatChannel/aliChatapp/template/update', body, told),
  deleteAliChatappTemplate: (body: { custSpaceId: string; templateCode: string; language: string }) =>
    goHttp.post('/api/v1/chatChannel/aliChatapp/template/delete', body, told),
  syncAliChatappTemplateStatus: (body: { custSpaceId: string; templateCode: string }) =>
    goHttp.post('/api/v1/chatChannel/aliChatapp/template/syncStatus', body, told),
  getAliCloudWabaList: (body: { page: number; pageSize: number }, options?: RequestOptions) =>
    goHttp.post('/api/v1/chatChannel/aliChatapp/chat/list', body, { returnFullResponse: true, ...options }),
  listAliChatappGlobalVariables: (body: { page: number; pageSize: number }, options?: RequestOptions) =>
    goHttp.post('/api/v1/chatChannel/aliChatapp/globalVariable/list', body, {
      returnFullResponse: true,
      ...options,
    }),
}
