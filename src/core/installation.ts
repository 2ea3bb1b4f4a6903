/**
 * The settings of an installation: what differs between the places where the app is served.
 *
 * They are read when the app is built, from `VITE_…` variables of the environment or of an `.env` file. `.env` in
 * the repository lists and explains them all.
 */
import { hostOrigin } from '@/platform/system'

const read = (name: string): string => {
  const value: unknown = (import.meta.env as Record<string, unknown> | undefined)?.[name]
  return typeof value === 'string' ? value.trim() : ''
}

/** Without a slash at the end: paths are put behind it, and a saved address has none either. */
const readAddress = (name: string): string => read(name).replace(/\/+$/, '')

const apiBase = read('VITE_API_BASE') === '/' ? hostOrigin() : readAddress('VITE_API_BASE')

export const installation = {
  /** An https origin without a path; "/" means the origin that serves the app. */
  apiBase,
  wsBase:
    read('VITE_WS_BASE') ||
    (apiBase.startsWith('https://') ? `${apiBase.replace(/^https/, 'wss')}/ws/message/connect` : ''),
  knowledgeBase: readAddress('VITE_KNOWLEDGE_BASE') || `${apiBase}/know`,

  brandCode: read('VITE_BRAND_CODE') || 'Qorvik',
  productCode: read('VITE_PRODUCT_CODE') || 'Marvane',

  /** Where the platform's web console is served; the app links into it. */
  consoleBase: readAddress('VITE_CONSOLE_BASE'),
  /** An https origin for checkouts that the server names by their path alone. Empty: the server's own. */
  checkoutBase: readAddress('VITE_CHECKOUT_BASE'),
  /** Where the chat widget that customers embed is served. */
  widgetBase: read('VITE_WIDGET_BASE'),
  /** The file of the one tenant whose widget is its own, and the word in the names of its channels. */
  tenantWidget: { word: read('VITE_TENANT_WIDGET_WORD'), file: read('VITE_TENANT_WIDGET_FILE') },
  /** Where everybody can open the app: links to help articles lead there. Empty: the address that serves it. */
  shareBase: read('VITE_SHARE_BASE'),
  /** Where the library pictures are kept: an https address that ends in "/ruror_ide". */
  pictureBase: read('VITE_PICTURE_BASE'),

  /** The domains of the mail servers that a new e-mail channel starts with: "smtp.", "imap." and "pop." stand before. */
  mailDomains: {
    aliyun_enterprise: read('VITE_MAIL_ALIYUN'),
    tencent_enterprise: read('VITE_MAIL_TENCENT'),
    netease_enterprise: read('VITE_MAIL_NETEASE'),
  },
  /** Where the platform's requests come from, for providers that let in only known addresses. */
  outboundAddress: read('VITE_OUTBOUND_ADDRESS'),

  /** The slider captcha. Without its identifiers the flows behind it say that they are unavailable. */
  captcha: {
    script: read('VITE_CAPTCHA_SCRIPT'),
    prefix: read('VITE_CAPTCHA_PREFIX'),
    browserScene: read('VITE_CAPTCHA_BROWSER_SCENE'),
    nativeScene: read('VITE_CAPTCHA_NATIVE_SCENE'),
  },
} as const
