import { goHttp, type RequestOptions } from '@/core/request'
import { changing } from './channelChanges'

/** The bot's working hours on one day of the week. The times are in seconds after midnight. */
export interface WorkDay {
  /** Missing for a day that the server hasn't stored yet. */
  id?: unknown
  /** 1 is Monday, 7 Sunday. */
  week: number
  isAllDay: boolean
  timeRanges: { startTime: number; endTime: number }[]
}

export interface WorkHours {
  /** 1 if the working hours are switched on, otherwise 0. */
  workActivate: 0 | 1
  chatChannelWorkTime: WorkDay[]
}

export interface EmailChannelConfig {
  provider: string
  receiveProtocol: string
  emailAddress: string
  authCode?: string
  /** Hosts and ports. Missing if the provider's standard ones are used. */
  smtpHost?: string
  smtpPort?: number
  imapHost?: string
  imapPort?: number
  pop3Host?: string
  pop3Port?: number
}

export interface TelegramChannelConfig {
  botToken: string
  allowPrivate: boolean
  allowGroup: boolean
  allowChannel: boolean
}

export interface NewChannel {
  type: string
  name: string
  description: string
  /** This field and the following ones are each for only one type of channel. */
  emailConfig?: EmailChannelConfig
  telegramConfig?: TelegramChannelConfig
  lineConfig?: { messagingChannelId: string; channelSecret: string }
  wechatShopConfig?: { appId: string; appSecret: string }
  wxOfficialAccountConfig?: { appKey: string; appSecret: string }
  third_party_service?: 'juhe_smart'
}

interface TemplateListQuery {
  custSpaceId?: string
  name?: string
  page: number
  pageSize: number
}

const withToast = { showMsg: true }
const root = '/api/chatChannel'
const v1 = '/api/v1/chatChannel'
const website = (id: string) => `${root}/website/${id}/widget-config`
const serviceAccount = (id: string) => `${root}/wechat-service-account/${id}`

export const channelApi = {
  /** The channels of one type. `type` and `channelType` must have the same value. */
  getChannelList: (
    body: { type: string; channelType: string; page: number; pageSize: number },
    options?: RequestOptions,
  ) => goHttp.ask(`${v1}/list`, body, options),
  /**
   * The channels of one type. Without `type`, the channels of all types except WeChat's native customer service. If
   * there are none, `channels` in the answer is null.
   */
  getChannelListWithBotName: (body: { type?: string; name?: string; page: number; pageSize: number }) =>
    goHttp.ask(`${root}/listWithBotName`, body),
  /** The id may come from the address of the page and contain any characters, so it is encoded. */
  getChannelDetail: ({ channelId }: { channelId: string | number }, options?: RequestOptions) =>
    goHttp.get(`${v1}/${encodeURIComponent(channelId)}`, {}, options),

  /** Shows no success toast, because the user still has to set up the new channel. */
  createChannel: (channel: NewChannel) => changing(goHttp.post(v1, { icon: '', ...channel })),
  updateChannelProfile: (body: { id: number; name: string; description: string }, options?: RequestOptions) =>
    changing(goHttp.put(`${root}/profile`, body, { showMsg: true, ...options })),
  deleteChannel: ({ channelId }: { channelId: string | number }, options?: RequestOptions) =>
    changing(goHttp.delete(`${v1}/${channelId}`, {}, { showMsg: true, ...options })),
  /** Sets the bot that answers on a channel. 0 in `exaTenantBotId` removes the bot. */
  updateChannel: (
    body: {
      ID: number
      name: string
      type: string
      exaTenantBotType: 'durivev'
      exaTenantBotId: number
    },
    options?: RequestOptions,
  ) => changing(goHttp.post(`${root}/bindRobot`, body, { showMsg: true, ...options })),
  saveWorkTimeConf: (body: WorkHours & { chatChannelId: number }, options?: RequestOptions) =>
    changing(goHttp.post(`${root}/saveWorkTimeConf`, body, { showMsg: true, ...options })),

  /** The staff who handle a channel: either teams or single members. */
  getTeamChannel: ({ ID }: { ID: number }, options?: RequestOptions) =>
    goHttp.get(`${root}/getTeamChannel`, { ID }, options),
  getAssignmentOptions: (options?: RequestOptions) =>
    goHttp.get(`${root}/assignmentOptions`, undefined, options),
  addTeamChannel: (body: { id: number; teamIds: readonly number[] }, options?: RequestOptions) =>
    changing(goHttp.post(`${root}/addTeamChannel`, body, { showMsg: true, ...options })),
  addUserChannel: (body: { id: number; memberIds: readonly number[] }, options?: RequestOptions) =>
    changing(goHttp.post(`${root}/addUserChannel`, body, { showMsg: true, ...options })),

  /** This request and the next two ask the provider whether the stored login data is correct. */
  validateEmailChannel: (id: string) => changing(goHttp.post(`${root}/email/${id}/validate`, {})),
  validateTelegramChannel: (id: string) => changing(goHttp.post(`${root}/telegram/${id}/validate`, {})),
  validateLineChannel: (id: string) => changing(goHttp.post(`${root}/line/${id}/validate`, {})),

  /** The settings of the chat window on the business's website. */
  getWebsiteWidgetConfig: (id: string, options?: RequestOptions) =>
    goHttp.get(website(id), undefined, options),
  updateWebsiteWidgetConfig: (id: string, config: object, options?: RequestOptions) =>
    goHttp.put(website(id), config, { showMsg: true, ...options }),

  /** The answer contains the access keys of the new channel. The server sends them only once. */
  createApiChannel: (body: { name: string; description: string; webhookUrl: string }) =>
    changing(goHttp.post(`${root}/api`, body)),
  getApiChannelConfig: (id: string) => goHttp.get(`${root}/api/${id}/config`),

  /**
   * The next requests are for WeChat service accounts. The server verifies an account in the background, so the app has
   * to ask for the result repeatedly, by `batchId`.
   */
  updateWechatServiceAccountConfig: (id: string, config: { appId: string; appSecret: string }) =>
    changing(goHttp.put(`${serviceAccount(id)}/config`, config)),
  getWechatServiceAccountCallbackConfig: (id: string, options?: RequestOptions) =>
    goHttp.get(`${serviceAccount(id)}/callback-config`, undefined, options),
  startWechatServiceAccountVerification: (id: string) =>
    changing(goHttp.post(`${serviceAccount(id)}/verification`, {})),
  getWechatServiceAccountVerification: (id: string, batchId: string) =>
    changing(goHttp.get(`${serviceAccount(id)}/verification`, { batchId })),

  getWechatShopCallbackConfig: ({ channelId }: { channelId: string }, options?: RequestOptions) =>
    goHttp.get(`${v1}/wechatShop/${channelId}/callbackConfig`, undefined, options),
  verifyWechatShopCallback: ({ channelId }: { channelId: string }) =>
    changing(goHttp.post(`${v1}/wechatShop/${channelId}/callback/verify`, {})),

  /** The address of the page on which the owner of a social account gives the platform access. */
  createJianjieyunAuthorizationUrl: (body: { appId: number }) =>
    goHttp.ask(`${root}/jijyunAuthorizationUrl`, body),

  /** The message templates of a WhatsApp Business account. */
  listAliChatappTemplates: (body: TemplateListQuery, options?: RequestOptions) =>
    goHttp.ask(`${v1}/aliChatapp/template/list`, body, options),
  createAliChatappTemplate: (body: object) =>
    goHttp.post(`${v1}/aliChatapp/template/create`, body, withToast),
  updateAliChatappTemplate: (body: object) =>
    goHttp.post(`${v1}/aliChatapp/template/update`, body, withToast),
  deleteAliChatappTemplate: (body: { custSpaceId: string; templateCode: string; language: string }) =>
    goHttp.post(`${v1}/aliChatapp/template/delete`, body, withToast),
  syncAliChatappTemplateStatus: (body: { custSpaceId: string; templateCode: string }) =>
    goHttp.post(`${v1}/aliChatapp/template/syncStatus`, body, withToast),
  getAliCloudWabaList: (body: { page: number; pageSize: number }, options?: RequestOptions) =>
    goHttp.ask(`${v1}/aliChatapp/chat/list`, body, options),
  listAliChatappGlobalVariables: (body: { page: number; pageSize: number }, options?: RequestOptions) =>
    goHttp.ask(`${v1}/aliChatapp/globalVariable/list`, body, options),
}
