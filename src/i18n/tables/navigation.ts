import type { TextTable } from '../translate'

/** The names of the pages and the menu entries. */
export const navigationTexts = {
  // The tabs.
  home: ['首页', '首頁', 'Home'],
  inbox: ['会话', '會話', 'Inbox'],
  customers: ['客户', '客戶', 'Customer'],
  marketing: ['营销', '營銷', 'Marketing'],
  more: ['更多', '更多', 'More'],
  mine: ['我的', '我的', 'Mine'],

  // What a business manages.
  channels: ['渠道', '渠道', 'Channels'],
  team: ['团队', '團隊', 'Teams'],
  users: ['用户', '使用者', 'Users'],
  roles: ['角色', '角色', 'Roles'],
  tags: ['标签', '標籤', 'Tags'],
  bots: ['AI 机器人', 'AI 機器人', 'AI Bot'],
  knowledge: ['知识库', '知識庫', 'Knowledge'],
  products: ['商品', '商品', 'Products'],
  orders: ['订单', '訂單', 'Orders'],

  // Account and help.
  business: ['企业管理', '企業管理', 'Workspace'],
  accountServices: ['账号与服务', '帳號與服務', 'Account'],
  accountProfile: ['账号设置', '帳號設定', 'Account settings'],
  settings: ['偏好设置', '偏好設定', 'Settings'],
  notifications: ['通知', '通知', 'Notifications'],
  help: ['帮助中心', '說明中心', 'Help'],
  terms: ['用户协议', '使用者協議', 'Terms'],
  privacy: ['隐私政策', '隱私政策', 'Privacy'],
  openWebsite: ['打开网址', '開啟網址', 'Open site'],
} satisfies TextTable
