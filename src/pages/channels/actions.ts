/** What can be done with a channel of the list: `open` leads to its own page, the others open a sheet. */
export type ChannelAction = 'assignment' | 'bot' | 'hours' | 'callback' | 'open' | 'delete'
