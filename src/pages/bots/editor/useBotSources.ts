import { computed, type Ref, watch } from 'vue'
import { channelApi } from '@/api/channels'
import { useGathered } from '@/components/useGathered'
import { canAccess } from '@/core/access'
import { eachPage } from '@/core/allPages'
import { sessionStore } from '@/core/session'
import { useLoad } from '@/core/useLoad'
import { channelBotId } from '@/domain/channels/fields'
import { loadKnowledgeBases } from '@/domain/knowledge/base'
import { loadModels } from '@/domain/knowledge/models'
import { onPageShow } from '@/platform/pages'
import { readBotSkills } from './botSkills'
import { readReplySettings } from './replySettings'

const menu = 'bots'

export type BotSources = ReturnType<typeof useBotSources>

/**
 * Loads the data that the steps of the editor show besides the bot itself. A new bot without an `id` has no reply
 * settings and skills yet.
 */
export function useBotSources(id: Readonly<Ref<string>>, isLastStep: () => boolean) {
  const models = useLoad(loadModels, { menu })
  const bases = useLoad(loadKnowledgeBases, { menu })
  const replies = useLoad(() => readReplySettings(id.value), { menu })
  const skills = useLoad(() => readBotSkills(id.value), { menu })
  const channels = useLoad((_, botId: number) => countChannels(botId), { menu: 'channels' })

  async function refresh(): Promise<void> {
    const known = id.value ? [replies.load(), loadSkills()] : []
    await Promise.all([models.load(), bases.load(), ...known])
  }

  async function loadSkills() {
    await skills.load()
    await loadChannels()
  }

  /** Only the last step shows the number of channels. */
  async function loadChannels() {
    const botId = skills.answer?.tenantBotId
    if (isLastStep() && botId && canAccess('channels')) await channels.load(botId)
  }
  watch(isLastStep, loadChannels)

  /**
   * Skills are stored on another server, which doesn't know a new bot at once. This is the time until the app asks
   * again, in milliseconds.
   */
  let pause = 2000
  const askAgain = useGathered(
    () => {
      pause *= 1.5
      void loadSkills()
    },
    () => pause,
  )
  watch(
    () => skills.loading,
    (loading) => {
      if (!loading && skills.answer?.tenantBotId === 0) askAgain()
    },
  )

  void refresh()
  onPageShow(refresh)
  // The user has changed the language. Load the skills again, because the server translates some of their names.
  watch(
    () => sessionStore.locale,
    () => id.value && loadSkills(),
  )

  const loadError = computed(
    () =>
      models.error || bases.error || replies.error || skills.error || (isLastStep() ? channels.error : ''),
  )
  return { models, bases, replies, skills, channels, refresh, loadError }
}

/** The number of channels on which the bot answers. */
async function countChannels(botId: number): Promise<{ count: number }> {
  const pages = eachPage((page) => channelApi.getChannelListWithBotName({ page, pageSize: 100 }))
  let count = 0
  for await (const { rows } of pages) count += rows.filter((row) => channelBotId(row) === botId).length
  return { count }
}
