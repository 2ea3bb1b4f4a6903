import { channelApi } from '@/api/channels'
import { type ChannelAssignment, loadAssignment, saveAssignment } from '@/domain/channels/assignment'
import { loadChannel } from '@/domain/channels/load'
import type { Channel } from '@/domain/channels/record'
import { joinWorkHours, splitWorkHours } from '@/domain/channels/workHoursForm'

/** Who answers on a channel, and when. */
export interface Staffing extends Pick<Channel, 'botId' | 'hours'> {
  people: ChannelAssignment
}

export async function readStaffing(id: string): Promise<Staffing> {
  const [{ botId, hours }, { assigned }] = await Promise.all([loadChannel(id), loadAssignment(Number(id))])
  return { botId, hours, people: assigned }
}

/**
 * When a new channel replaces an old one, gives the new channel (`id`) the staff, the bot and the bot's working hours
 * of the old one. After a failure, this can be called again.
 */
export async function giveStaffing(id: string, { botId, hours, people }: Staffing): Promise<void> {
  const quiet = { showMsg: false }
  const ID = Number(id)
  if (people.mode !== 'unassigned') await saveAssignment(ID, people, quiet)
  if (!botId) return
  const { name, type, hours: stored } = await loadChannel(id)
  await channelApi.updateChannel(
    { ID, name, type, exaTenantBotType: 'durivev', exaTenantBotId: botId },
    quiet,
  )
  const { ids } = splitWorkHours(stored)
  await channelApi.saveWorkTimeConf(
    { chatChannelId: ID, ...joinWorkHours({ ...splitWorkHours(hours), ids }) },
    quiet,
  )
}
