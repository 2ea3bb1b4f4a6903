import { pushFrame } from '../socket.ts'
import type { World } from '../worlds.ts'
import type { Campaign } from './campaigns.ts'

/** How many customers a running campaign reaches each second. */
const perSecond = 40

const tell = (world: World) => pushFrame(world, { type: 'marketing_campaign_changed' })

export function changeStatus(world: World, campaign: Campaign, status: string): void {
  campaign.status = status
  world.errands.delete(errandOf(campaign))
  if (status === 'running' && campaign.triggerType !== 'periodic') reachPeople(world, campaign)
  if (status === 'pending' && campaign.triggerType !== 'immediate') waitForStart(world, campaign)
  tell(world)
}

function reachPeople(world: World, campaign: Campaign) {
  const timer = setInterval(() => {
    if (campaign.status !== 'running') return clearInterval(timer)
    campaign.count = Math.min(campaign.scheduledCount, campaign.count + perSecond)
    if (campaign.count === campaign.scheduledCount) campaign.status = 'completed'
    tell(world)
  }, 1000).unref()
}

const errandOf = ({ id }: Campaign) => `campaign ${id}`
const longestTimer = 2 ** 31 - 1

/** Starts the campaign at the planned time. Developers who don't want to wait can start it on `/sandbox/`. */
export function waitForStart(world: World, campaign: Campaign): void {
  const { scheduledTime } = campaign
  const start = () => {
    if (campaign.status === 'pending' && campaign.scheduledTime === scheduledTime)
      changeStatus(world, campaign, 'running')
  }
  world.errands.set(errandOf(campaign), {
    title: `${campaign.name}: its time comes`,
    steps: { 'Run now': start },
  })
  const delay = Date.parse(String(scheduledTime)) - Date.now()
  if (delay > 0 && delay < longestTimer) setTimeout(start, delay).unref()
}
