import { menuApi } from '@/api/menu'
import { commonText } from '@/i18n/firstTexts'
import { shareRun } from './identityScope'
import { recordOf } from './records'
import { type DataScope, type PermissionMode, restoreSession, sessionStore } from './session'
import { openLoginPage } from './sessionEnd'
import { ensureUserIdentity } from './userIdentity'

interface MenuPermissions {
  permissionMode: PermissionMode
  menuKeys: string[]
  dataScope: DataScope
}

/** Which menu of the web console a page or feature belongs to. A name that is not listed is a menu key itself. */
const menuKeyOf: Readonly<Record<string, string>> = {
  inbox: 'conversation',
  'inbox-old': 'conversation',
  customers: 'customer',
  label: 'settings.label',
  tags: 'settings.label',
  aibot: 'agent',
  'aibot-agent': 'agent',
  'aibot-knowledge': 'agent',
  'aibot-new': 'agent',
  'aibot-new-agent': 'agent',
  'aibot-new-knowledge': 'agent',
  'ai-bot-new': 'agent',
  bots: 'agent',
  knowledge: 'agent',
  integrations: 'channel',
  channels: 'channel',
  'settings-users': 'settings.user',
  'settings-new-users': 'settings.user',
  users: 'settings.user',
  'settings-team': 'settings.team',
  'settings-new-team': 'settings.team',
  team: 'settings.team',
  'settings-role': 'settings.role',
  'settings-new-role': 'settings.role',
  roles: 'settings.role',
}

const openToEveryone = [
  '',
  'home',
  'more',
  'mine',
  'settings',
  'products',
  'orders',
  'bills',
  'points',
  'notifications',
]

/** Whether the user may use a page or feature. Nothing is allowed until the permissions are loaded. Reactive. */
export function canAccess(feature: string): boolean {
  if (!sessionStore.token || !sessionStore.permissionsLoaded) return false
  const menuKey = menuKeyOf[feature] ?? feature
  return (
    sessionStore.permissionMode !== 'enforced' ||
    openToEveryone.includes(menuKey) ||
    sessionStore.menuKeys.includes(menuKey)
  )
}

/**
 * Loads the user's permissions into the session store. Returns undefined without a session, or if it ended meanwhile.
 * If the session doesn't name the tenant yet, asks for that, too: drafts and unsent messages are stored under its id.
 */
export async function loadPermissions(): Promise<MenuPermissions | undefined> {
  const { authRevision, token } = sessionStore
  if (!token) {
    sessionStore.permissionsLoaded = false
    return undefined
  }
  const [menus] = await Promise.all([menuApi.getMenuList(), ensureUserIdentity().catch(() => undefined)])
  const permissions = readPermissions(menus)
  if (sessionStore.authRevision !== authRevision) return undefined
  Object.assign(sessionStore, permissions, { permissionsLoaded: true })
  return permissions
}

/** Several parts of a page need the permissions at the same time, so they share one request. */
const loadPermissionsOnce = shareRun(loadPermissions)

function readPermissions(answer: unknown): MenuPermissions {
  const { permissionMode, menuKeys, dataScope } = recordOf(answer)
  return {
    permissionMode: permissionMode === 'enforced' || permissionMode === 'shadow' ? permissionMode : 'legacy',
    menuKeys: Array.isArray(menuKeys) ? menuKeys.filter((key) => typeof key === 'string') : [],
    dataScope: dataScope === 'team' || dataScope === 'platform' ? dataScope : 'self',
  }
}

/**
 * Whether a page that needs a session may load its data. Without a session, opens the login page and returns false. If
 * the user lacks the permission, returns false and leaves the explanation to the page. Throws if the login page, the
 * permissions or the user's data can't be loaded.
 */
export async function ensurePageAccess(feature = ''): Promise<boolean> {
  restoreSession()
  if (!sessionStore.token) {
    await openLoginPage().catch(() => {
      throw new Error(commonText('networkError'))
    })
    return false
  }
  // If no permissions were returned, the session has ended meanwhile, and another page is already opening.
  if (!sessionStore.permissionsLoaded && !(await loadPermissionsOnce())) return false
  if (!canAccess(feature)) return false
  if (feature === 'bots' || feature === 'agent') await ensureUserIdentity()
  return true
}
