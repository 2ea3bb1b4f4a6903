import { type Document, readDocuments } from '../documents/documents.ts'
import type { SandboxLocale } from '../router.ts'

export type Language = 'zh-CN' | 'zh-TW' | 'en'

const places: Readonly<Record<Language, 0 | 1 | 2>> = { 'zh-CN': 0, 'zh-TW': 1, en: 2 }
const locales: Readonly<Record<Language, SandboxLocale>> = { 'zh-CN': 'zh_cn', 'zh-TW': 'zh_tw', en: 'en' }

const categories: readonly [id: string, ...names: [string, string, string]][] = [
  ['login', '登录与注册', '登入與註冊', 'Login and Registration'],
  ['quickstart', '快速开始与账号', '快速開始與帳號', 'Quick Start and Accounts'],
  ['home', '首页', '首頁', 'Home'],
  ['channels', '渠道', '渠道', 'Channels'],
  ['agent', 'AI 机器人', 'AI 機器人', 'AI Bot'],
  ['conversation', '会话', '會話', 'Conversations'],
  ['customers', '客户', '客戶', 'Customers'],
  ['marketing', '营销', '營銷', 'Marketing'],
  // This category has no articles yet.
  ['apps', '应用中心', '應用程式中心', 'App Center'],
  ['billing', '套餐与续费', '方案與續訂', 'Plans and Renewal'],
  ['settings', '设置', '設定', 'Settings'],
  ['faq', '常见问题与操作检查', '常見問題與操作檢查', 'FAQs and Operational Checks'],
]

export const categoriesIn = (language: Language) =>
  categories.map(([id, ...names]) => ({ id, name: names[places[language]] }))

/** The name of a document is "category/id" or, if it belongs to another article, "category/parent/id". */
const toArticle = ({ name, title, summary, body }: Document, index: number) => {
  const [categoryId = '', ...ids] = name.split('/')
  return {
    id: ids.at(-1) ?? '',
    categoryId,
    ...(ids.length > 1 && { parentId: ids[0] }),
    order: index + 1,
    title,
    description: summary,
    body,
  }
}

export const articlesIn = (language: Language) => readDocuments('help', locales[language]).map(toArticle)

const drawing = (content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="1074" height="558" viewBox="0 0 358 186"><rect width="358" height="186" fill="#eef2f8"/>${content}</svg>`
const bar = (x: number, y: number, width: number, color = '#c6cfdc', height = 7) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${height / 2}" fill="${color}"/>`

/** The pictures in help articles and release notes, by the ids that the texts name. */
export const pictures: Readonly<Record<string, string>> = {
  '3c1f7a90-5b2e-4d86-8f47-6e0a91d2c7b4': drawing(
    `<rect x="89" y="20" width="180" height="190" rx="16" fill="#fff"/>${bar(105, 38, 60, '#4b5a70')}` +
      [60, 88]
        .map(
          (y) =>
            `<circle cx="113" cy="${y + 6}" r="8" fill="#bfe6dc"/>${bar(129, y, 70)}${bar(129, y + 11, 110, '#e3e8f0')}`,
        )
        .join('') +
      `<path d="M89 122h180" stroke="#dfe5ee"/>` +
      [0, 1, 2, 3, 4]
        .map(
          (tab) =>
            `<circle cx="${111 + tab * 34}" cy="139" r="7" fill="${tab === 1 ? '#2f6bf5' : '#c6cfdc'}"/>${bar(101 + tab * 34, 153, 20, tab === 1 ? '#2f6bf5' : '#c6cfdc', 4)}`,
        )
        .join(''),
  ),
  '0b9f3c52-7d1e-4a60-9c35-2f6f8f1d7a10': drawing(
    `<rect x="69" y="28" width="220" height="130" rx="16" fill="#fff"/>${bar(87, 48, 90, '#4b5a70')}${bar(87, 68, 180)}${bar(87, 84, 150)}` +
      `<rect x="87" y="101" width="64" height="14" rx="7" fill="#dfe9ff"/>${bar(95, 105, 48, '#2f6bf5', 6)}<path d="M69 126h220" stroke="#dfe5ee"/>${bar(144, 139, 70, '#2f6bf5')}`,
  ),
}
