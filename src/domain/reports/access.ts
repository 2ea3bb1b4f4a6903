import type { SessionStore } from '@/core/session'
import { chatFigures, customerFigures } from './queries'

export interface ReportPermissions extends Pick<SessionStore, 'permissionMode' | 'menuKeys' | 'dataScope'> {
  loaded: boolean
}

type MenuKey = 'conversation' | 'customer'

const menuKeys = new Map<string, MenuKey>([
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

/** The menu permission that a metric needs. Undefined for unknown metrics, which no user may see. */
const metricMenuKey = (metric: string): MenuKey | undefined => menuKeys.get(metric)

/** Reports cover the whole tenant. So if permissions are enforced, only users with the widest data scope see them. */
export function canSeeReportMetric(permissions: ReportPermissions, metric: string): boolean {
  const menuKey = metricMenuKey(metric)
  if (!permissions.loaded || !menuKey) return false
  if (permissions.permissionMode !== 'enforced') return true
  return permissions.dataScope === 'platform' && permissions.menuKeys.includes(menuKey)
}
