import type { Bot } from '@/domain/bots/record'

let newBot: Bot | undefined

/**
 * Passes a bot that was just created on to the page at the bot's own address. Otherwise that page would be empty until
 * it has loaded the bot.
 */
export const handOver = (bot: Bot) => void (newBot = bot)

export function takeOver(id: string): Bot | undefined {
  const bot = newBot
  newBot = undefined
  return bot?.id === id ? bot : undefined
}
