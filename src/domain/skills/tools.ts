import type { SkillTool } from '@/api/skills'
import { skillText } from './texts'

export interface SkillToolInfo {
  name: string
  description: string
  /** Where it comes from, and who decides on it. */
  source: string
}

const voice = 'voice_message.editor.tools'
const holiday = 'holiday_greeting.editor.tools'
const moments = 'wechat_moments.tools'

/** The beginning of each tool's text keys. */
const stems: Readonly<Record<string, string>> = {
  notify_wecom_group: 'wecom_tool',
  resolve_wecom_material: 'material.tools.resolve',
  send_wecom_material: 'material.tools.send',
  'audio.text_to_speech': `${voice}.tts`,
  'conversation.send_voice_message': `${voice}.send`,
  'holiday.calendar.lookup': `${holiday}.calendar`,
  'customer.profile.get_marketing_view': `${holiday}.profile`,
  'customer.intent.get_marketing_view': `${holiday}.intent`,
  'greeting.generate_text': `${holiday}.generate`,
  create_wechat_moment: `${moments}.create_wechat_moment`,
  comment_wechat_moment: `${moments}.comment_wechat_moment`,
  like_wechat_moment: `${moments}.like_wechat_moment`,
  knowledge_search: 'quotation.tools.knowledge',
  catalog_search: 'quotation.tools.catalog',
}

/** What is told about a tool of a skill. Nothing but its code is known of those that the platform added later. */
export function skillToolInfo(toolCode: string, templateCode: string): SkillToolInfo {
  const known = stems[toolCode]
  if (!known) return { name: toolCode, description: '', source: 'MCP Tool' }
  const stem = templateCode === 'qorvik-holiday-greeting' ? known.replace(voice, holiday) : known
  const isMaterial = stem.startsWith('material.')
  const about = toolCode === 'notify_wecom_group' ? '.purpose' : isMaterial ? '_description' : '.description'
  return {
    name: skillText(stem + (isMaterial ? '_title' : '.name')),
    description: skillText(stem + about),
    source: sourceOf(toolCode, templateCode, isMaterial),
  }
}

function sourceOf(toolCode: string, templateCode: string, isMaterial: boolean): string {
  if (isMaterial) return skillText('material.tools.fixed_bundle')
  if (toolCode === 'notify_wecom_group') return skillText('wecom_tool.type')
  if (toolCode === 'knowledge_search') return skillText('quotation.tools.native')
  return templateCode.startsWith('wechat-moments-') ? skillText('wechat_moments.tools.fixed') : 'MCP Tool'
}

const newTool = (toolCode: string, enabled: boolean): SkillTool => ({
  toolCode,
  toolVersion: 'v1',
  enabled,
  config: {},
})

/** Tools that belong to a family, whether or not the skill has them. */
const ownTools: Readonly<Record<string, readonly SkillTool[]>> = {
  'qorvik-smart-quotation': [newTool('knowledge_search', true)],
  'qorvik-voice-message-sender': [
    newTool('audio.text_to_speech', false),
    newTool('conversation.send_voice_message', false),
  ],
}

/** The tools to show, each once. */
export function visibleTools(templateCode: string, tools: readonly SkillTool[]): readonly SkillTool[] {
  const own = ownTools[templateCode] ?? []
  const codes = new Set([...own, ...tools].map(({ toolCode }) => toolCode))
  return [...codes].flatMap((code) => [...tools, ...own].find(({ toolCode }) => toolCode === code) ?? [])
}

/** Adds a tool, or takes it away. */
export function toggleTool(tools: readonly SkillTool[], code: string): readonly SkillTool[] {
  const others = tools.filter(({ toolCode }) => toolCode !== code)
  const isOn = tools.some(({ toolCode, enabled }) => toolCode === code && enabled)
  return isOn ? others : [...others, newTool(code, true)]
}
