import { registerTexts, type TextParameters, translate } from '@/i18n/translate'
import { isBuiltIn, type PermissionRole } from './record'
import { roleNameTexts, roleTexts } from './texts'

registerTexts(roleTexts, 'mobile.rp.')
registerTexts(roleNameTexts, 'mobile.resourceRole.')

export const rpText = (key: string, parameters?: TextParameters): string =>
  translate(`mobile.rp.${key}`, parameters)

export interface RoleDisplay {
  name: string
  description: string
}

const carriedOver = ['legacy_self', 'legacy_team', 'legacy_full']

/** How a role is shown: those that the platform made are told in the user's language. */
export function describePermissionRole(role: PermissionRole): RoleDisplay {
  const { roleType, displayKey, name, description } = role
  const isCarriedOver = roleType === 'custom' && carriedOver.includes(displayKey)
  const fixed = isBuiltIn(role) ? 'platform_admin' : isCarriedOver ? displayKey : ''
  const text = (key: string) => translate(`mobile.resourceRole.${key}`)
  return fixed
    ? { name: text(`${fixed}_name`), description: text(`${fixed}_description`) }
    : { name, description: description.trim() || text('custom_role_description') }
}
