/** One query of the statistics report. Its result has the same `id`. */
interface ReportQuery {
  id: string
  metric: string
  groupBy: string
}

/** Metrics about chats. The result of each is a single number. */
export const chatFigures = [
  'conversation_count',
  'human_received_count',
  'ai_managed_count',
  'unreplied_count',
  'handoff_rate',
  'chat_frequency',
  'first_reply_duration_avg',
  'conversation_duration_avg',
] as const

/** Metrics about customers. The result of each is a single number. */
export const customerFigures = [
  'new_customer_count',
  'lead_customer_count',
  'lead_conversion_rate',
  'silent_customer_count',
] as const

const figure = (metric: string): ReportQuery => ({ id: metric, metric, groupBy: 'none' })
const grouped = (id: string, metric: string, groupBy: string): ReportQuery => ({ id, metric, groupBy })

/** The queries for each tab of the home page, in the order in which they are sent. */
export const reportQuerySets: Readonly<Record<'overview' | 'customers', readonly ReportQuery[]>> = {
  overview: [
    ...chatFigures.map(figure),
    figure('ai_work_time'),
    figure('reply_time_analysis'),
    grouped('conversation_trend', 'conversation_count', 'created_date'),
    grouped('human_trend', 'human_received_count', 'created_date'),
    grouped('ai_trend', 'ai_managed_count', 'created_date'),
    grouped('conversation_channel_types', 'conversation_count', 'channel_type'),
    grouped('daily_conversation_channels', 'conversation_count', 'created_date_channel_type'),
    grouped('first_message_slots', 'first_message_distribution', 'weekday_2h'),
    grouped('last_message_slots', 'last_message_distribution', 'weekday_2h'),
  ],
  customers: [
    ...customerFigures.map(figure),
    grouped('conversation_channels', 'conversation_count', 'channel_type'),
    grouped('new_customer_trend', 'new_customer_count', 'first_seen_date'),
    grouped('lead_customer_trend', 'lead_customer_count', 'lead_trend_date'),
    grouped('new_customer_channels', 'new_customer_count', 'first_touch_channel_type'),
    grouped('lead_customer_channels', 'lead_customer_count', 'first_touch_channel_type'),
    grouped('lead_conversion_channels', 'lead_conversion_rate', 'first_touch_channel_type'),
    grouped('silent_tiers', 'silent_customer_count', 'silence_tier'),
    grouped('silence_transitions', 'silence_transition_count', 'none'),
    grouped('consultation_slots', 'consultation_slot_count', 'channel_type_slot'),
  ],
}
