/**
 * The settings that open in a sheet. `reconnect` is `connection`, but starts at once. `setup` and `callback` finish the
 * setup of a new channel.
 */
export type ChannelSheet =
  'assignment' | 'bot' | 'hours' | 'friends' | 'templates' | 'connection' | 'reconnect' | 'setup' | 'callback'

/** The sheet that the page's address asks for. */
export function sheetOfPanel(panel = ''): ChannelSheet | undefined {
  if (panel === 'assignment' || panel === 'bot' || panel === 'hours') return panel
  return panel === 'authorize' || panel === 'auth' ? 'reconnect' : undefined
}
