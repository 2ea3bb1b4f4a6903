import type { SessionStore } from '@/core/session'
import { chatFigures, customerFigures } from './queries'

export interface ReportPermissions extends Pick<SessionStore, 'permissionMode' | 'menuKeys' | 'dataScope'> {
  loaded: boolean
}

type MenuKey = 'conversation' | 'customer'

/** The menu permission that each metric needs. Metrics that aren't listed here are hidden from all users. */
const menuKeyOf = new Map<string, MenuKey>([
  ...[
    ...chatFigures,
    'first_message_distribution',
    'last_message_distribution',
    'reply_time_analysis',
    'ai_work_time',
  ].map((metric) => [metric, 'conversation'] as const),
  ...[...customerFigures, 'silence_transition_count', 'consultation_slot_count'].map(
    (metric) => [metric, 'customer'] as const,
  ),
])

/** Reports cover the whole tenant. So if permissions are enforced, only users with the widest data scope see them. */
export function canSeeReportMetric(permissions: ReportPermissions, metric: string): boolean {
  const menuKey = menuKeyOf.get(metric)
  if (!permissions.loaded || !menuKey) return false
  if (permissions.permissionMode !== 'enforced') return true
  return permissions.dataScope === 'platform' && permissions.menuKeys.includes(menuKey)
}
