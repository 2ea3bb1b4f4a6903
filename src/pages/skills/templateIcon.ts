import type { SkillItem } from '@/domain/skills/skill'

const icons: Readonly<Record<string, string>> = {
  bot: 'bot',
  'follow-up': 'clock',
  headset: 'phone',
  'life-buoy': 'help',
  'message-square-text': 'chat',
  search: 'search',
  'user-round-check': 'user',
  'qorvik-human-handoff': 'users',
  'qorvik-proactive-order-follow-up': 'clock',
  'human-voice': 'chat',
  'qorvik-voice-message-sender': 'mic',
  'qorvik-wecom-material-sender': 'image',
  'qorvik-holiday-greeting': 'gift',
  'create-sales-lead': 'user',
  'qorvik-smart-quotation': 'wallet',
  'wechat-moments-publish': 'megaphone',
  'wechat-moments-engagement': 'star',
}

/** The app's icon for a template. If the server's icon name is unknown, the template's code decides. */
export const templateIcon = ({ icon, templateCode }: Pick<SkillItem, 'icon' | 'templateCode'>): string =>
  icons[icon] ?? icons[templateCode] ?? 'spark'
