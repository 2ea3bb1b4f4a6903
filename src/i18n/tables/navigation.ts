import type { TextTable } from '../translate'

/** The names of the app, its pages and its menu entries. */
export const navigationTexts = {
  // The tabs.
  title: ['VIZOZEDAR 移动工作台', 'VIZOZEDAR 行動工作台', 'VIZOZEDAR mobile'],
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
  bills: ['账单', '帳單', 'Bills'],
  campaigns: ['营销活动', '營銷活動', 'Campaigns'],
  brand: ['品牌', '品牌', 'Brand'],

  // Account and help.
  business: ['企业管理', '企業管理', 'Workspace'],
  accountServices: ['账号与服务', '帳號與服務', 'Account'],
  myAccount: ['我的账号', '我的帳號', 'My account'],
  accountProfile: ['账号设置', '帳號設定', 'Account settings'],
  settings: ['偏好设置', '偏好設定', 'Settings'],
  notifications: ['通知', '通知', 'Notifications'],
  help: ['帮助中心', '說明中心', 'Help'],
  terms: ['用户协议', '使用者協議', 'Terms'],
  privacy: ['隐私政策', '隱私政策', 'Privacy'],
  version: ['版本', '版本', 'Version'],
  openWebsite: ['打开网址', '開啟網址', 'Open site'],
} satisfies TextTable
