/**
 * What is set in a sheet above the page. `reconnect` is `connection` with the first step taken, `setup` and `callback`
 * are the rest of a way to a new channel.
 */
export type ChannelSheet =
  'assignment' | 'bot' | 'hours' | 'friends' | 'templates' | 'connection' | 'reconnect' | 'setup' | 'callback'

/** The sheet that the page's address asks for. */
export function sheetOfPanel(panel = ''): ChannelSheet | undefined {
  if (panel === 'assignment' || panel === 'bot' || panel === 'hours') return panel
  return panel === 'authorize' || panel === 'auth' ? 'reconnect' : undefined
}
