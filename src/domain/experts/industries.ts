import { firstText } from '@/core/records'
import { portraits } from './portraits'
import { type IndustryKey, nicknameText } from './texts'

interface Industry {
  key: IndustryKey
  /** The industry's former key, which some templates still use. */
  olderKey: string | undefined
  /** Matches the names of the industry's experts (bot templates) and knowledge bases. */
  name: RegExp
  icon: string
  tone: 'green' | 'warm' | 'blue'
}

const industry = (
  key: IndustryKey,
  name: RegExp,
  icon: string,
  tone: Industry['tone'],
  olderKey?: string,
): Industry => ({ key, name, icon, tone, olderKey })

/** All industries. If a name matches several of them, the first match in this order counts. */
const industryCatalogue: readonly Industry[] = [
  industry('general', /通用客服|customer service|general support/i, 'chat', 'green', 'customer-service'),
  industry('home', /家居家装|家居家裝|home decoration|home furnishing/i, 'home', 'warm', 'home-decoration'),
  industry('beauty', /美容美业|美容美業|beauty/i, 'spark', 'blue'),
  industry('education', /教育培训|教育培訓|education/i, 'book', 'blue'),
  industry('health', /医疗健康|醫療健康|healthcare|medical/i, 'shield', 'green', 'healthcare'),
  industry('fitness', /健身运动|健身運動|fitness/i, 'flag', 'warm'),
  industry('property', /物业服务|物業服務|property/i, 'building', 'blue', 'property-management'),
  industry('travel', /旅游服务|旅遊服務|travel|tourism/i, 'globe', 'green', 'tourism'),
  industry('retail', /电商零售|電商零售|retail|e-?commerce/i, 'bag', 'blue', 'ecommerce'),
  industry('hospitality', /餐饮住宿|餐飲住宿|hospitality|restaurant/i, 'building', 'warm'),
  industry('automotive', /汽车服务|汽車服務|automotive/i, 'tool', 'blue'),
  industry('hr', /人力资源|人力資源|招聘|human resources|recruitment/i, 'users', 'green', 'human-resources'),
  industry('logistics', /物流运输|物流運輸|logistics/i, 'send', 'warm'),
  industry(
    'software',
    /企业服务与软件|企業服務與軟體|企業服務與軟件|enterprise software|software|saas/i,
    'code',
    'blue',
    'enterprise-software',
  ),
]

/** An expert or a knowledge base for an industry. */
interface Named {
  key?: unknown
  name?: unknown
  avatar?: unknown
}

/** Finds the industry by the key or, if that is unknown, by the name. */
export function matchIndustry({ key, name }: Named): Industry | undefined {
  const plainKey = firstText(key)
    .toLowerCase()
    .replaceAll('_', '-')
    .replace(/^(eval|evaluation|industry)-/, '')
    .replace(/-expert$/, '')
  return (
    industryCatalogue.find(({ key, olderKey }) => [key, olderKey].includes(plainKey)) ??
    industryCatalogue.find((industry) => industry.name.test(firstText(name)))
  )
}

export function expertIcon(template: Named): Pick<Industry, 'icon' | 'tone'> {
  const { icon = 'bot', tone = 'blue' } = matchIndustry(template) ?? {}
  return { icon, tone }
}

/** The name by which the bot introduces itself, in the user's language. Empty if the expert's industry is unknown. */
export function expertNickname(template: Named): string {
  const industry = matchIndustry(template)
  return industry ? nicknameText(industry.key) : ''
}

/** The picture of the expert's industry or, if the industry is unknown, the picture in the template. */
export function expertAvatar(template: Named): string {
  const industry = matchIndustry(template)
  if (industry) return portraits[industry.key]
  const own = firstText(template.avatar)
  return /^(https?:\/\/|\/|data:image\/|blob:)/i.test(own) ? own : ''
}

/**
 * Puts an instruction such as "You are 「Muyun」." before a bot's prompt, unless the prompt already contains the
 * instruction or "「Muyun」".
 */
export function mergePersonaInstruction(prompt: string, nickname: string, instruction: string): string {
  const isNamed = prompt.includes(instruction) || prompt.includes(`「${nickname}」`)
  return !nickname || isNamed ? prompt : `${instruction}\n\n${prompt}`
}
