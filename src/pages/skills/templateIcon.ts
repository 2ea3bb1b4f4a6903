import type { SkillItem } from '@/domain/skills/skill'
import { knownTemplates } from './templates'

const icons: Readonly<Record<string, string>> = {
  bot: 'bot',
  'follow-up': 'clock',
  headset: 'phone',
  'life-buoy': 'help',
  'message-square-text': 'chat',
  search: 'search',
  'user-round-check': 'user',
}

/** `name` is the server's name for an icon, or the code of a template. */
const iconOf = (name: string) => icons[name] ?? knownTemplates[name]?.icon

/** The app's icon for a template. If the server's icon name is unknown, the template's code decides. */
export const templateIcon = ({ icon, templateCode }: Pick<SkillItem, 'icon' | 'templateCode'>): string =>
  iconOf(icon) ?? iconOf(templateCode) ?? 'spark'
