import { textsOf } from '@/i18n/translate'
import { isBuiltIn, type PermissionRole } from './record'

/** The names and descriptions of the server's ready-made roles, and a description for other roles without one. */
const roleText = textsOf('mobile.resourceRole.', {
  platform_admin_name: ['平台管理员', '平台管理員', 'Platform administrator'],
  platform_admin_description: [
    '拥有全部菜单和全平台数据权限',
    '擁有全部選單和全平台資料權限',
    'Has access to all menus and platform-wide data',
  ],
  custom_role_description: ['自定义角色', '自訂角色', 'Custom role'],
  legacy_self_name: ['个人数据角色', '個人資料角色', 'Personal data role'],
  legacy_self_description: [
    '旧版个人数据角色，权限以当前发布的配置为准。',
    '舊版個人資料角色，權限以目前發佈的設定為準。',
    'Legacy personal data role. Access follows the current published configuration.',
  ],
  legacy_team_name: ['团队数据角色', '團隊資料角色', 'Team data role'],
  legacy_team_description: [
    '旧版团队数据角色，权限以当前发布的配置为准。',
    '舊版團隊資料角色，權限以目前發佈的設定為準。',
    'Legacy team data role. Access follows the current published configuration.',
  ],
  legacy_full_name: ['全平台数据角色', '全平台資料角色', 'Full platform data role'],
  legacy_full_description: [
    '旧版全平台数据角色，权限以当前发布的配置为准。',
    '舊版全平台資料角色，權限以目前發佈的設定為準。',
    'Legacy full platform data role. Access follows the current published configuration.',
  ],
})

interface RoleDisplay {
  name: string
  description: string
}

const carriedOver = ['legacy_self', 'legacy_team', 'legacy_full'] as const

/** The name and description to show. For the server's ready-made roles, they are in the user's language. */
export function describePermissionRole(role: PermissionRole): RoleDisplay {
  const { roleType, displayKey, name, description } = role
  const old = roleType === 'custom' ? carriedOver.find((key) => key === displayKey) : undefined
  const fixed = isBuiltIn(role) ? 'platform_admin' : old
  return fixed
    ? { name: roleText(`${fixed}_name`), description: roleText(`${fixed}_description`) }
    : { name, description: description.trim() || roleText('custom_role_description') }
}
