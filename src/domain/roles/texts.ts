import type { TextTable, TextTriple } from '@/i18n/translate'
import type { MenuText } from './permissions'

/** Menus, data scopes, and why a role can't be changed. */
export const roleTexts = {
  'menu.conversation.label': ['会话', '會話', 'Conversations'],
  'menu.conversation.description': ['收件箱、人工客服和 AI', '收件匣、人工客服和 AI', 'Inbox, human support and AI'],
  'menu.customer.label': ['客户', '客戶', 'Customers'],
  'menu.customer.description': ['资料、群组和联系人', '資料、群組和聯絡人', 'Profiles, groups and contacts'],
  'menu.agent.label': ['智能体与知识库', '智能體與知識庫', 'Agents & knowledge'],
  'menu.agent.description': ['机器人、知识、技能和素材', '機器人、知識、技能和素材', 'Bots, knowledge, skills and assets'],
  'menu.channel.label': ['渠道', '渠道', 'Channels'],
  'menu.channel.description': ['接入、服务和分配', '接入、服務和指派', 'Connections, service and assignments'],
  'menu.marketing.label': ['营销', '營銷', 'Marketing'],
  'menu.marketing.description': ['营销活动、受众和客户唤醒', '營銷活動、受眾和客戶喚醒', 'Campaigns, audiences and re-engagement'],
  'menu.product.label': ['查看产品', '查看產品', 'View products'],
  'menu.product.description': ['查看产品目录和详情', '查看產品目錄和詳情', 'View the product catalog and details'],
  'menu.product.edit.label': ['编辑产品', '編輯產品', 'Edit products'],
  'menu.product.edit.description': ['管理产品内容', '管理產品內容', 'Manage product content'],
  'menu.settings.user.label': ['用户', '使用者', 'Users'],
  'menu.settings.user.description': ['邀请、编辑和停用成员', '邀請、編輯和停用成員', 'Invite, edit, and deactivate members'],
  'menu.settings.team.label': ['团队', '團隊', 'Teams'],
  'menu.settings.team.description': ['管理团队和成员', '管理團隊和成員', 'Manage teams and members'],
  'menu.settings.role.label': ['角色与权限', '角色與權限', 'Roles & access'],
  'menu.settings.role.description': ['创建角色并设置权限', '建立角色並設定權限', 'Create roles and set access'],
  'menu.settings.label.label': ['标签', '標籤', 'Tags'],
  'menu.settings.label.description': ['标签组、标签和自动打标签', '標籤組、標籤和自動貼標籤', 'Groups, tags and automatic tagging'],

  'scope.platform.label': ['全平台', '全平台', 'Platform-wide'],
  'scope.platform.description': ['可访问所有团队和企业的数据', '可存取所有團隊和企業的資料', 'Access all teams and organization data'],
  'scope.team.label': ['所属团队', '所屬團隊', 'Assigned teams'],
  'scope.team.description': ['可访问用户所属团队及其成员的数据', '可存取使用者所屬團隊及其成員的資料', 'Access data owned by the user\'s teams and their members'],
  'scope.self.label': ['仅个人', '僅個人', 'Personal only'],
  'scope.self.description': ['只能访问自己拥有、创建或被分配的数据', '只能存取自己擁有、建立或獲指派的資料', 'Access only data owned by, created by or assigned to the user'],

  builtin_readonly: ['平台管理员始终拥有全部菜单和全平台数据权限，不可编辑。', '平台管理員始終擁有全部選單和全平台資料權限，不可編輯。', 'The platform administrator always has every menu and platform-wide data access and cannot be edited.'],
  unknownCount: ['无法确认角色的分配情况，请重新加载。', '無法確認角色的指派情況，請重新載入。', 'Could not verify assignments. Reload the role.'],
  delete_assigned_tip: ['该角色已分配给成员，请先解除分配，包括待加入的成员。', '此角色已指派給成員，請先解除指派，包括待加入的成員。', 'This role is assigned to members. Remove assignments first, including pending members.'],
  teamBound: ['请先解除该角色与团队的关联。', '請先解除此角色與團隊的關聯。', 'Unassign this role from teams first.'],
  ceiling: ['所选权限超出你自己的权限。', '所選權限超出你自己的權限。', 'Selected access exceeds your permissions.'],
} satisfies TextTable & Record<MenuText, TextTriple>

/** Names of the roles that the platform made. */
export const roleNameTexts = {
  platform_admin_name: ['平台管理员', '平台管理員', 'Platform administrator'],
  platform_admin_description: ['拥有全部菜单和全平台数据权限', '擁有全部選單和全平台資料權限', 'Has access to all menus and platform-wide data'],
  custom_role_description: ['自定义角色', '自訂角色', 'Custom role'],
  legacy_self_name: ['个人数据角色', '個人資料角色', 'Personal data role'],
  legacy_self_description: ['旧版个人数据角色，权限以当前发布的配置为准。', '舊版個人資料角色，權限以目前發佈的設定為準。', 'Legacy personal data role. Access follows the current published configuration.'],
  legacy_team_name: ['团队数据角色', '團隊資料角色', 'Team data role'],
  legacy_team_description: ['旧版团队数据角色，权限以当前发布的配置为准。', '舊版團隊資料角色，權限以目前發佈的設定為準。', 'Legacy team data role. Access follows the current published configuration.'],
  legacy_full_name: ['全平台数据角色', '全平台資料角色', 'Full platform data role'],
  legacy_full_description: ['旧版全平台数据角色，权限以当前发布的配置为准。', '舊版全平台資料角色，權限以目前發佈的設定為準。', 'Legacy full platform data role. Access follows the current published configuration.'],
} satisfies TextTable
