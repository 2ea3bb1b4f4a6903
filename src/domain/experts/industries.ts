import { firstText } from '@/core/records'
import { translate } from '@/i18n/translate'
import { portraits } from './portraits'
import './texts'

interface Industry {
  /** The first names the industry, the others are older. */
  keys: readonly string[]
  /** What a name says that belongs to it. */
  name: RegExp
  icon: string
  tone: 'green' | 'warm' | 'blue'
}

const industry = (keys: string, name: RegExp, icon: string, tone: Industry['tone']): Industry => ({
  keys: keys.split(' '),
  name,
  icon,
  tone,
})

/** Of two that fit a name, the first one counts. */
const industryCatalogue: readonly Industry[] = [
  industry('general customer-service', /通用客服|customer service|general support/i, 'chat', 'green'),
  industry('home home-decoration', /家居家装|家居家裝|home decoration|home furnishing/i, 'home', 'warm'),
  industry('beauty', /美容美业|美容美業|beauty/i, 'spark', 'blue'),
  industry('education', /教育培训|教育培訓|education/i, 'book', 'blue'),
  industry('health healthcare', /医疗健康|醫療健康|healthcare|medical/i, 'shield', 'green'),
  industry('fitness', /健身运动|健身運動|fitness/i, 'flag', 'warm'),
  industry('property property-management', /物业服务|物業服務|property/i, 'building', 'blue'),
  industry('travel tourism', /旅游服务|旅遊服務|travel|tourism/i, 'globe', 'green'),
  industry('retail ecommerce', /电商零售|電商零售|retail|e-?commerce/i, 'bag', 'blue'),
  industry('hospitality', /餐饮住宿|餐飲住宿|hospitality|restaurant/i, 'building', 'warm'),
  industry('automotive', /汽车服务|汽車服務|automotive/i, 'tool', 'blue'),
  industry('hr human-resources', /人力资源|人力資源|招聘|human resources|recruitment/i, 'users', 'green'),
  industry('logistics', /物流运输|物流運輸|logistics/i, 'send', 'warm'),
  industry(
    'software enterprise-software',
    /企业服务与软件|企業服務與軟體|企業服務與軟件|enterprise software|software|saas/i,
    'code',
    'blue',
  ),
]

/** An expert, or a knowledge base of his industry. */
interface Named {
  key?: unknown
  name?: unknown
  avatar?: unknown
}

/** By its key, else by its name. */
export function matchIndustry({ key, name }: Named): Industry | undefined {
  const plainKey = firstText(key)
    .toLowerCase()
    .replaceAll('_', '-')
    .replace(/^(eval|evaluation|industry)-/, '')
    .replace(/-expert$/, '')
  return (
    industryCatalogue.find(({ keys }) => keys.includes(plainKey)) ??
    industryCatalogue.find((industry) => industry.name.test(firstText(name)))
  )
}

const industryKeyOf = (template: Named): string => matchIndustry(template)?.keys[0] ?? ''

export function expertIcon(template: Named): Pick<Industry, 'icon' | 'tone'> {
  const { icon = 'bot', tone = 'blue' } = matchIndustry(template) ?? {}
  return { icon, tone }
}

/** What an expert calls himself, in the user's language; empty for those of no industry. */
export function expertNickname(template: Named): string {
  const industry = industryKeyOf(template)
  return industry && translate(`mobile.expertNickname.${industry}`)
}

/** The picture of the industry, else the template's own. */
export function expertAvatar(template: Named): string {
  const own = firstText(template.avatar)
  return portraits[industryKeyOf(template)] ?? (/^(https?:\/\/|\/|data:image\/|blob:)/i.test(own) ? own : '')
}

/** The prompt with the name that the bot answers to, unless it has that already, in whatever language. */
export function mergePersonaInstruction(prompt: string, nickname: string, instruction: string): string {
  const isNamed = prompt.includes(instruction) || prompt.includes(`「${nickname}」`)
  return !nickname || isNamed ? prompt : `${instruction}\n\n${prompt}`
}
