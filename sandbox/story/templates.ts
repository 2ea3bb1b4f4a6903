import { spaceOf } from './ownChannels.ts'

/** A message for WhatsApp. The business can send it only after WhatsApp has approved it. */
export interface Template {
  custSpaceId: string
  templateCode: string
  templateName: string
  language: string
  category: string
  auditStatus: string
  componentsJson: string
  variablesJson: object[]
  reason: string
  /** How many times the app has asked whether WhatsApp has approved the template. */
  looks: number
}

/** The business's WhatsApp accounts. Each one has its own templates. */
export const businessAccounts = [
  { custSpaceId: spaceOf(907), businessName: 'Kestwyn Business' },
  { custSpaceId: spaceOf(940), businessName: 'Kestwyn Jakarta' },
]

export const globalVariables = [
  {
    id: 1,
    variableCode: 'customer_name',
    variableName: 'Customer name',
    exampleValue: 'Hana',
    extraJson: '{}',
  },
  { id: 2, variableCode: 'order_no', variableName: 'Order number', exampleValue: 'KL-4021', extraJson: '{}' },
  {
    id: 3,
    variableCode: 'visit_day',
    variableName: 'Day of the visit',
    exampleValue: 'Friday',
    extraJson: '{}',
  },
  { id: 4, variableCode: 'showroom', variableName: 'Showroom', exampleValue: 'Tiong Bahru', extraJson: '{}' },
]

type Part = Record<string, unknown>
type Row = [name: string, language: string, status: string, parts: Part[], category?: string, reason?: string]

const body = (text: string): Part => ({ type: 'BODY', text })
const header = (text: string): Part => ({ type: 'HEADER', format: 'TEXT', text })
const footer = (text: string): Part => ({ type: 'FOOTER', text })
const buttons = (...list: Part[]): Part => ({ type: 'BUTTONS', buttons: list })
const link = (text: string, path: string): Part => ({
  type: 'URL',
  text,
  url: `https://kestwyn.example/${path}`,
})

const written: readonly Row[] = [
  [
    'order_ready',
    'en',
    'pass',
    [
      header('Your order'),
      body('Hello $(customer_name), your order $(order_no) is *ready*. We can fit it on $(visit_day).'),
      footer('Kestwyn Living'),
      buttons(link('Choose another day', 'visits'), {
        type: 'PHONE_NUMBER',
        text: 'Call us',
        phoneNumber: '+85228001400',
      }),
    ],
  ],
  [
    'order_ready',
    'zh_CN',
    'pass',
    [
      body('$(customer_name)您好，您的订单 $(order_no) *已完成*，可于$(visit_day)上门安装。'),
      footer('凯思文窗饰'),
    ],
  ],
  [
    'measuring_visit',
    'en',
    'PASS',
    [body('Hello $(customer_name), our colleague visits you on $(visit_day) to measure your windows.')],
  ],
  [
    'samples_sent',
    'en_GB',
    'pass',
    [body('Three samples are on their way to you. Have a look at them in _daylight_.')],
  ],
  ['showroom_hours', 'zh_HK', 'auditing', [body('您好，$(showroom)展廳今天開放至晚上六時。')]],
  [
    'spring_sale',
    'en',
    'pass',
    [header('20% off linen'), body('Until Sunday: all linen curtains.')],
    'MARKETING',
  ],
  ['login_code', 'en', 'pass', [body('$(code) is your code.')], 'AUTHENTICATION'],
  [
    'fitting_reminder',
    'en',
    'fail',
    [body('Tomorrow!!! Be at home!!!')],
    'UTILITY',
    'The message looks like an advertisement. Say what the customer has ordered.',
  ],
  ['care_guide', 'zh_TW', 'unaudit', [body('感謝您的訂購，請於安裝後七日內避免清洗。')]],
  ['old_address', 'en', 'disabled', [body('We have moved to Tiong Bahru.')]],
  [
    'feedback',
    'en_US',
    'paused',
    [body('How do you like your new curtains?'), buttons(link('Tell us', 'feedback'))],
  ],
  [
    'invoice',
    'en',
    'sendFail',
    [body('Your invoice for $(order_no) is attached.')],
    'UTILITY',
    'The account was locked.',
  ],
  [
    'room_photo',
    'en',
    'pass',
    [{ type: 'HEADER', format: 'IMAGE' }, body('This is how $(showroom) looks now.')],
    'UTILITY',
  ],
]

/** So many templates that the app can't load them with one request, which returns 100 at most. */
const many = Array.from({ length: 101 }, (_, index): Row => [
  `delivery_update_${String(index + 1).padStart(3, '0')}`,
  'en',
  'pass',
  [body(`Hello $(customer_name), your delivery reaches stage ${index + 1}.`)],
])

export const variableNames = (parts: unknown): string[] => [
  ...new Set([...JSON.stringify(parts).matchAll(/\$\(([^)]+)\)/g)].map(([, name = '']) => name.trim())),
]

export const createTemplates = (): Template[] =>
  businessAccounts.flatMap(({ custSpaceId }, account) =>
    (account ? many : written).map(
      ([templateName, language, auditStatus, parts, category = 'UTILITY', reason = ''], index) => ({
        custSpaceId,
        templateCode: `${templateName}_${account}${index}`,
        templateName,
        language,
        category,
        auditStatus,
        componentsJson: JSON.stringify(parts),
        variablesJson: variableNames(parts).map((variableCode) => {
          const known = globalVariables.find((variable) => variable.variableCode === variableCode)
          return {
            variableCode,
            variableName: known?.variableName ?? variableCode,
            exampleValue: known?.exampleValue ?? '482 159',
          }
        }),
        reason,
        looks: 0,
      }),
    ),
  )
