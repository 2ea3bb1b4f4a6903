import type { Bot } from '@/domain/bots/record'

let newBot: Bot | undefined

/** Gives a bot that was just made to the page under its own address, which would read it anew with nothing to show. */
export const handOver = (bot: Bot) => void (newBot = bot)

export function takeOver(id: string): Bot | undefined {
  const bot = newBot
  newBot = undefined
  return bot?.id === id ? bot : undefined
}
