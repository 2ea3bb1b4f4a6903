import { textsOf } from '@/i18n/translate'

export const aiTabText = textsOf('mobile.', { resourceSkillsTab: ['技能', '技能', 'Skills'] })
