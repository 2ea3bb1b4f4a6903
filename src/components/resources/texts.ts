import { registerTexts, type TextTable } from '@/i18n/translate'

registerTexts({ resourceSkillsTab: ['技能', '技能', 'Skills'] } satisfies TextTable)
