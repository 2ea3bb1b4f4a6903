import { channelApi } from '@/api/channels'
import { isEmailAddress } from '@/core/accountRules'
import { isSafeAddress } from '@/core/addresses'
import type { UnknownRecord } from '@/core/records'
import type { ChannelTypeWith } from '@/domain/channels/catalog'
import type { ResourceField } from '@/domain/resources/fields'
import { descriptionField, typedText } from '@/domain/resources/kinds/kind'
import { buildEmailConfig, buildTelegramConfig, defaultEmailConfig, type EmailForm, isPort } from './settings'
import { setupKey, type SetupText } from './texts'

interface SetupStep {
  title: SetupText
  /** The fields of the step. They can depend on what the user has chosen. */
  fields: (form: UnknownRecord) => readonly ResourceField[]
  help?: SetupText
}

/** The form for a new channel of one kind, and the request that creates the channel. */
export interface SetupForm {
  title: SetupText
  steps: readonly SetupStep[]
  /** Whether the result is a step of its own. Otherwise it belongs to the last of `steps`. */
  hasResultStep?: true
  /** The label of the last step's button. */
  submit: SetupText
  /**
   * Returns the initial values of the form. `account` is the account of an existing channel that is set up again; empty
   * for a new channel.
   */
  start?: (account: string) => UnknownRecord
  create: (form: UnknownRecord) => Promise<unknown>
}

const field = (key: string, label: SetupText, more: Partial<ResourceField> = {}): ResourceField => ({
  key,
  label: setupKey(label),
  required: true,
  ...more,
})
/** A field whose label is the same in every language. */
const named = (key: string, label: string, more: Partial<ResourceField> = {}): ResourceField => ({
  key,
  label,
  required: true,
  ...more,
})
const secret = { kind: 'password' } as const
const name = field('name', 'channelName', { max: 100 })
const about = (max: number, example?: SetupText): ResourceField => ({
  ...descriptionField,
  max,
  ...like(example),
})
const like = (example?: SetupText) => example && { placeholder: setupKey(example) }

const port = (key: string, label: SetupText) =>
  field(key, label, { kind: 'number', check: (text) => (isPort(text) ? '' : setupKey('invalidPort')) })

/** The fields of the first step, for kinds whose channel is created before it is connected. */
export const profileFields: Readonly<Record<string, readonly ResourceField[]>> = {
  whatsapp: [{ ...name, ...like('enterChannelName') }, about(2000, 'enterDescription')],
  wechat_service_account: [
    { ...name, max: 40, check: (text) => (text.length < 2 ? setupKey('shortName') : '') },
    about(200),
  ],
}

/** The fields for the keys of a WeChat service account. They are optional if the server already has the keys. */
export const developerFields = (hasKeys: boolean): ResourceField[] => [
  named('appId', 'AppID', { inputmode: 'url', required: !hasKeys }),
  named('appSecret', 'AppSecret', {
    ...secret,
    required: !hasKeys,
    ...(hasKeys && { hint: setupKey('secretKept') }),
  }),
]

const emailFields = ({ provider, receiveProtocol }: UnknownRecord): ResourceField[] => [
  field('provider', 'provider', {
    kind: 'select',
    options: [
      { value: 'aliyun_enterprise', label: setupKey('aliyun') },
      { value: 'tencent_enterprise', label: setupKey('tencent') },
      { value: 'netease_enterprise', label: setupKey('netease') },
      { value: 'gmail', label: 'Gmail' },
    ],
  }),
  field('emailAddress', 'emailAddress', {
    inputmode: 'email',
    check: (text) => (isEmailAddress(text) ? '' : 'mobile.resourceEmailInvalid'),
  }),
  field('authCode', 'authCode', secret),
  field('receiveProtocol', 'protocol', {
    kind: 'select',
    hint: setupKey('protocolHelp'),
    options: [
      { value: 'imap', label: setupKey('imap') },
      { value: 'pop3', label: 'POP3' },
    ],
  }),
  ...(provider === 'gmail'
    ? []
    : [
        ...(receiveProtocol === 'imap'
          ? [field('imapHost', 'imapHost', { inputmode: 'url' }), port('imapPort', 'imapPort')]
          : [field('pop3Host', 'pop3Host', { inputmode: 'url' }), port('pop3Port', 'pop3Port')]),
        field('smtpHost', 'smtpHost', { inputmode: 'url' }),
        port('smtpPort', 'smtpPort'),
      ]),
]

export const profileOf = (form: UnknownRecord) => ({
  name: typedText(form.name),
  description: typedText(form.description),
})
const make = (type: string, settings: (form: UnknownRecord) => object) => (form: UnknownRecord) =>
  channelApi.createChannel({ type, ...profileOf(form), ...settings(form) })

const forms: Readonly<Record<ChannelTypeWith<'form'>, SetupForm>> = {
  web: {
    title: 'web',
    steps: [
      {
        title: 'web',
        fields: () => [field('name', 'websiteName', { max: 100, ...like('enterWebsiteName') })],
      },
    ],
    submit: 'confirm',
    create: make('web', () => ({})),
  },
  email: {
    title: 'email',
    steps: [
      { title: 'basics', fields: () => [name, descriptionField] },
      { title: 'mailbox', fields: emailFields },
    ],
    submit: 'saveAndVerify',
    start: (emailAddress) => ({ ...defaultEmailConfig(), emailAddress }),
    create: make('email', (form) => ({ emailConfig: buildEmailConfig(form as unknown as EmailForm) })),
  },
  line: {
    title: 'line',
    steps: [
      { title: 'basics', fields: () => [name, descriptionField] },
      {
        title: 'lineCredentials',
        fields: () => [
          named('messagingChannelId', 'Messaging API Channel ID', { inputmode: 'url' }),
          named('channelSecret', 'Channel Secret', secret),
        ],
        help: 'lineHelp',
      },
    ],
    submit: 'saveAndVerify',
    create: make('line', (form) => ({
      lineConfig: {
        messagingChannelId: typedText(form.messagingChannelId),
        channelSecret: typedText(form.channelSecret),
      },
    })),
  },
  telegram: {
    title: 'telegram',
    steps: [
      { title: 'basics', fields: () => [{ ...name, max: 40, ...like('telegramNameExample') }, about(200)] },
      {
        title: 'botConfiguration',
        fields: () => [
          named('botToken', 'Bot Token', {
            ...secret,
            placeholder: '123456789:AA...',
            check: (text) => (/^\d{6,}:[\w-]{20,}$/.test(text) ? '' : setupKey('invalidToken')),
          }),
        ],
        help: 'telegramHelp',
      },
    ],
    submit: 'validate',
    create: make('telegram', (form) => ({ telegramConfig: buildTelegramConfig(typedText(form.botToken)) })),
  },
  wechat_official_account: {
    title: 'wechat_official_account',
    steps: [
      {
        title: 'wechat_official_account',
        fields: () => [
          name,
          named('appKey', 'AppID', { inputmode: 'url' }),
          named('appSecret', 'App Secret', secret),
        ],
      },
    ],
    submit: 'confirm',
    create: make('wechat_official_account', (form) => ({
      wxOfficialAccountConfig: { appKey: typedText(form.appKey), appSecret: typedText(form.appSecret) },
      third_party_service: 'juhe_smart',
    })),
  },
  wechat_shop: {
    title: 'wechat_shop',
    steps: [
      {
        title: 'credentials',
        fields: () => [
          { ...name, ...like('shopNameExample') },
          about(2000, 'shopAboutExample'),
          field('appId', 'shopAppId', { inputmode: 'url', ...like('shopIdExample') }),
          field('appSecret', 'shopAppSecret', { ...secret, ...like('shopSecretExample') }),
        ],
      },
    ],
    hasResultStep: true,
    submit: 'next',
    create: make('wechat_shop', (form) => ({
      wechatShopConfig: { appId: typedText(form.appId), appSecret: typedText(form.appSecret) },
    })),
  },
  api: {
    title: 'api',
    steps: [
      {
        title: 'channelDetails',
        fields: () => [
          { ...name, max: 50, ...like('apiNameExample') },
          about(200, 'apiAboutExample'),
          named('webhookUrl', 'Webhook URL', {
            max: 500,
            inputmode: 'url',
            placeholder: 'https://example.com/webhook',
            hint: setupKey('webhookHelp'),
            check: (text) => (isSafeAddress(text) ? '' : setupKey('publicHttps')),
          }),
        ],
        help: 'apiHelp',
      },
    ],
    hasResultStep: true,
    submit: 'createApi',
    create: (form) =>
      channelApi.createApiChannel({ ...profileOf(form), webhookUrl: typedText(form.webhookUrl) }),
  },
}
export const setupForms: Readonly<Record<string, SetupForm>> = forms
