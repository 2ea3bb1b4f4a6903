import { botApi } from '@/api/bots'
import { isSafeAddress } from '@/core/addresses'
import { firstText, type UnknownRecord } from '@/core/records'
import { resolveBotAvatar } from '@/domain/bots/avatars'
import { loadBots } from '@/domain/bots/record'

/** A bot that can answer on a channel. */
interface BotOption {
  id: number
  name: string
  description: string
  /** Empty for the default picture. */
  picture: string
}

/**
 * Loads the bots that the business has made. The server has two lists of bots, and some names and pictures are only in
 * the list that `loadBots` reads. So this function reads both lists.
 */
export async function listBotOptions(): Promise<BotOption[]> {
  const [bots, agents] = await Promise.all([botApi.getAllDurivevAgentList(), loadBots('all')])
  const agentsById = new Map(agents.map((agent) => [agent.id, agent]))
  const agentOf = (bot: UnknownRecord) => agentsById.get(firstText(bot.outerId, bot.outer_id))
  return bots
    .filter((bot) => ![bot.isBuiltin, bot.is_builtin, agentOf(bot)?.isBuiltin].includes(true))
    .map((bot) => {
      const agent = agentOf(bot)
      const pictures = [firstText(bot.avatar, bot.avatar_url, bot.icon), agent?.avatar ?? '']
      const stored = pictures.find(isPicture)
      return {
        id: Number(bot.id),
        name: firstText(bot.name, agent?.name),
        description: firstText(bot.description, agent?.description),
        picture: stored ? resolveBotAvatar(stored) : '',
      }
    })
}

/** Whether the text is the address of a picture. The server sometimes sends other texts, such as an emoji. */
const isPicture = (address: string) => /^(?:\/(?!\/)|data:image\/)/.test(address) || isSafeAddress(address)
