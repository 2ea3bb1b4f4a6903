/**
 * The settings of one installation of the app.
 *
 * They are read when the app is built, from `VITE_…` variables of the environment or of an `.env` file. `.env` in
 * the repository lists and explains them all.
 */
import { hostOrigin } from '@/platform/system'

const read = (name: string): string => {
  const value: unknown = (import.meta.env as Record<string, unknown> | undefined)?.[name]
  return typeof value === 'string' ? value.trim() : ''
}

/** Removes slashes at the end of the address, because paths that begin with a slash are appended to it. */
const readAddress = (name: string): string => read(name).replace(/\/+$/, '')

const apiBase = read('VITE_API_BASE') === '/' ? hostOrigin() : readAddress('VITE_API_BASE')

export const installation = {
  /** An https origin without a path. If the setting is "/", this is the origin that serves the app. */
  apiBase,
  wsBase:
    read('VITE_WS_BASE') ||
    (apiBase.startsWith('https://') ? `${apiBase.replace(/^https/, 'wss')}/ws/message/connect` : ''),
  knowledgeBase: readAddress('VITE_KNOWLEDGE_BASE') || `${apiBase}/know`,

  brandCode: read('VITE_BRAND_CODE') || 'Qorvik',
  productCode: read('VITE_PRODUCT_CODE') || 'Marvane',

  /** The address of the platform's web console, to which the app has links. */
  consoleBase: readAddress('VITE_CONSOLE_BASE'),
  /**
   * The https origin of the checkout page, needed if the server sends only the path of the page. If empty, the page is
   * on the API server.
   */
  checkoutBase: readAddress('VITE_CHECKOUT_BASE'),
  /** The address of the server that provides the chat widget for websites. */
  widgetBase: read('VITE_WIDGET_BASE'),
  /**
   * One tenant can have a special widget. `file` is its script; `word` occurs in the names of this tenant's channels.
   */
  tenantWidget: { word: read('VITE_TENANT_WIDGET_WORD'), file: read('VITE_TENANT_WIDGET_FILE') },
  /** The app's public address, for links to help articles. If empty, the address that serves the app. */
  shareBase: read('VITE_SHARE_BASE'),
  /** The https address of the pictures that users can choose for bots and customers. It ends in "/ruror_ide". */
  pictureBase: read('VITE_PICTURE_BASE'),

  /** The providers' mail servers, for new e-mail channels. The app adds "smtp.", "imap." or "pop." in front. */
  mailDomains: {
    aliyun_enterprise: read('VITE_MAIL_ALIYUN'),
    tencent_enterprise: read('VITE_MAIL_TENCENT'),
    netease_enterprise: read('VITE_MAIL_NETEASE'),
  },
  /** The IP address from which the platform calls WeChat. The user has to allow it in the WeChat console. */
  outboundAddress: read('VITE_OUTBOUND_ADDRESS'),

  /** The slider captcha. If its settings are empty, the features that need it say that they are unavailable. */
  captcha: {
    script: read('VITE_CAPTCHA_SCRIPT'),
    prefix: read('VITE_CAPTCHA_PREFIX'),
    browserScene: read('VITE_CAPTCHA_BROWSER_SCENE'),
    nativeScene: read('VITE_CAPTCHA_NATIVE_SCENE'),
  },
} as const
