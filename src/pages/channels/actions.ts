/**
 * What the user can do with a channel in the list. `open` leads to the channel's own page, the other actions open a
 * sheet.
 */
export type ChannelAction = 'assignment' | 'bot' | 'hours' | 'callback' | 'open' | 'delete'
