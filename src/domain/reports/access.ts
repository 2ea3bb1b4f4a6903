import type { SessionStore } from '@/core/session'

export interface ReportPermissions extends Pick<SessionStore, 'permissionMode' | 'menuKeys' | 'dataScope'> {
  loaded: boolean
}

type MenuKey = 'conversation' | 'customer'

const menuKeys = new Map<string, MenuKey>()
for (const metric of [
  'conversation_count',
  'human_received_count',
  'ai_managed_count',
  'unreplied_count',
  'handoff_rate',
  'chat_frequency',
  'first_reply_duration_avg',
  'conversation_duration_avg',
  'first_message_distribution',
  'last_message_distribution',
  'reply_time_analysis',
  'ai_work_time',
]) {
  menuKeys.set(metric, 'conversation')
}
for (const metric of [
  'new_customer_count',
  'lead_customer_count',
  'lead_conversion_rate',
  'silent_customer_count',
  'silence_transition_count',
  'consultation_slot_count',
]) {
  menuKeys.set(metric, 'customer')
}

/** The menu permission that a metric needs; undefined for a metric that nobody may ask for. */
export const metricMenuKey = (metric: string): MenuKey | undefined => menuKeys.get(metric)

/** Reports cover the whole tenant, so restricted staff see them only with the widest data scope. */
export function canSeeReportMetric(permissions: ReportPermissions, metric: string): boolean {
  const menuKey = metricMenuKey(metric)
  if (!permissions.loaded || !menuKey) return false
  if (permissions.permissionMode !== 'enforced') return true
  return permissions.dataScope === 'platform' && permissions.menuKeys.includes(menuKey)
}
