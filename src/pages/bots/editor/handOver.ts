import type { Bot } from '@/domain/bots/record'

let newBot: Bot | undefined

/**
 * After creating a bot, the editor opens the new bot's own page. This passes the bot on to that page, so that the page
 * isn't empty while it loads.
 */
export const handOver = (bot: Bot) => void (newBot = bot)

export function takeOver(id: string): Bot | undefined {
  const bot = newBot
  newBot = undefined
  return bot?.id === id ? bot : undefined
}
