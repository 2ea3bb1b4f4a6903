import { channelKey } from './catalog'

const ways: Readonly<Record<string, 'scan' | 'check'>> = {
  ipad_wechat: 'scan',
  wecom: 'scan',
  whatsapp: 'scan',
  email: 'check',
  line: 'check',
  telegram: 'check',
}

/**
 * How an account is connected anew: its phone scans a code, or the platform checks once more whether what is stored lets
 * it in. Undefined where neither helps.
 */
export const reconnectWay = (type: string): 'scan' | 'check' | undefined => {
  const key = channelKey(type)
  return Object.hasOwn(ways, key) ? ways[key] : undefined
}
