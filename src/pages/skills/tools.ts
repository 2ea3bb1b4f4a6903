import type { SkillTool } from '@/api/skills'
import { knownTemplates, type TitledText } from './templates'
import { skillText } from './texts'

interface SkillToolInfo {
  name: string
  description: string
  /** A short text about the tool's origin, such as "MCP Tool". */
  source: string
}

const wordsOf = <Stem extends string>(stem: Stem) => [`${stem}.name`, `${stem}.description`] as const

const words: Readonly<Record<string, TitledText>> = {
  notify_wecom_group: ['wecom_tool.name', 'wecom_tool.purpose'],
  resolve_wecom_material: ['material.tools.resolve_title', 'material.tools.resolve_description'],
  send_wecom_material: ['material.tools.send_title', 'material.tools.send_description'],
  'audio.text_to_speech': wordsOf('voice_message.editor.tools.tts'),
  'conversation.send_voice_message': wordsOf('voice_message.editor.tools.send'),
  'holiday.calendar.lookup': wordsOf('holiday_greeting.editor.tools.calendar'),
  'customer.profile.get_marketing_view': wordsOf('holiday_greeting.editor.tools.profile'),
  'customer.intent.get_marketing_view': wordsOf('holiday_greeting.editor.tools.intent'),
  'greeting.generate_text': wordsOf('holiday_greeting.editor.tools.generate'),
  create_wechat_moment: wordsOf('wechat_moments.tools.create_wechat_moment'),
  comment_wechat_moment: wordsOf('wechat_moments.tools.comment_wechat_moment'),
  like_wechat_moment: wordsOf('wechat_moments.tools.like_wechat_moment'),
  knowledge_search: wordsOf('quotation.tools.knowledge'),
  catalog_search: wordsOf('quotation.tools.catalog'),
}

/** The texts about a tool. If the app doesn't know the tool, its code is shown as the name. */
export function skillToolInfo(toolCode: string, templateCode: string): SkillToolInfo {
  const known = knownTemplates[templateCode]?.toolTexts?.[toolCode] ?? words[toolCode]
  if (!known) return { name: toolCode, description: '', source: 'MCP Tool' }
  const [name, description] = known
  return {
    name: skillText(name),
    description: skillText(description),
    source: sourceOf(toolCode, templateCode),
  }
}

function sourceOf(toolCode: string, templateCode: string): string {
  if (toolCode.endsWith('_wecom_material')) return skillText('material.tools.fixed_bundle')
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

/** The skill's tools and the `ownTools` of its template, without duplicates. */
export function visibleTools(templateCode: string, tools: readonly SkillTool[]): readonly SkillTool[] {
  const { ownTools = {} } = knownTemplates[templateCode] ?? {}
  const own = Object.entries(ownTools).map(([code, enabled]) => newTool(code, enabled))
  const codes = new Set([...own, ...tools].map(({ toolCode }) => toolCode))
  return [...codes].flatMap((code) => [...tools, ...own].find(({ toolCode }) => toolCode === code) ?? [])
}

/** Removes the tool if it is switched on. Otherwise adds it, switched on. */
export function toggleTool(tools: readonly SkillTool[], code: string): readonly SkillTool[] {
  const others = tools.filter(({ toolCode }) => toolCode !== code)
  const isOn = tools.some(({ toolCode, enabled }) => toolCode === code && enabled)
  return isOn ? others : [...others, newTool(code, true)]
}
