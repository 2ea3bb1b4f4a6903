/**
 * The settings that open in a sheet. `reconnect` opens the same sheet as `connection`, but starts to reconnect at once.
 * `setup` and `callback` finish the setup of a new channel.
 */
export type ChannelSheet =
  'assignment' | 'bot' | 'hours' | 'friends' | 'templates' | 'connection' | 'reconnect' | 'setup' | 'callback'

/** The sheet that the page's address asks for. */
export function sheetOfPanel(panel = ''): ChannelSheet | undefined {
  if (panel === 'assignment' || panel === 'bot' || panel === 'hours') return panel
  return panel === 'authorize' || panel === 'auth' ? 'reconnect' : undefined
}
