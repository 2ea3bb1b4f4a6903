import { computed, type Ref, ref, shallowRef, watch } from 'vue'
import type { ReplySettings } from '@/api/bots'
import { agentApi } from '@/api/knowledge/agents'
import { formText } from '@/components/forms/texts'
import { createOnce } from '@/core/createOnce'
import { getIdentityScope } from '@/core/identityScope'
import { firstText, type UnknownRecord } from '@/core/records'
import { incompleteAnswer } from '@/core/requestError'
import { useEdit } from '@/core/useEdit'
import { useTask } from '@/core/useTask'
import { stepText, useWrite } from '@/core/useWrite'
import { type Bot, loadBot, loadBots, readBot } from '@/domain/bots/record'
import { pickModel, readRerankModelId } from '@/domain/knowledge/models'
import { onPageShow } from '@/platform/pages'
import { needsRerankModel, toAgentBody } from './botSettings'
import { readBoundSkills, writeBoundSkills } from './botSkills'
import { createSalesAgent, readSalesAgentConfig } from './newBot'
import { readReplySettings, RepliesInDoubt, writeReplySettings } from './replySettings'
import { botText, defaultPrompts } from './texts'
import type { BotSources } from './useBotSources'

const menu = 'bots'

/** The maximum number of characters in a prompt. An emoji counts as one character. */
const longestPrompt = 6000

/**
 * Holds the form values of a bot and saves them. The server stores them in three places, each with its own requests:
 * the bot itself, its reply settings and its skills. For a new bot, this sets `id` as soon as the server has created
 * the bot.
 */
export function useBotSaving(
  opened: Bot,
  id: Ref<string>,
  step: Readonly<Ref<number>>,
  { models, replies, skills, refresh }: BotSources,
) {
  /** The stored version of the bot, on which the form is based. */
  const last = shallowRef(opened)
  const reading = useTask(() => loadBot(last.value.id), { menu })
  onPageShow(async () => {
    // Ignore a failure here: saving reads the bot again.
    const read = last.value.id ? await reading.run().catch(() => undefined) : undefined
    if (read) last.value = read
  })

  /**
   * The initial values of the form. A new bot gets proposed settings. A bot whose prompt was never edited gets the
   * default prompt in the user's language.
   */
  function propose(stored: Bot): Bot {
    const isPlain = !stored.isBuiltin && (!stored.id || defaultPrompts.includes(stored.system_prompt))
    const described = isPlain ? { ...stored, system_prompt: botText('defaultPrompt') } : stored
    if (stored.id) return described
    const model = pickModel(models.answer ?? [], 'KnowledgeQA')
    return {
      ...described,
      agent_mode: 'quick-answer',
      kb_selection_mode: 'none',
      model_id: model?.id ?? stored.model_id,
    }
  }
  let newest: Bot
  const edit = useEdit(() => propose(last.value), {
    read: async () => propose((newest = await loadBot(id.value))),
    write: async (edited) => {
      const body = toAgentBody(edited)
      if (needsRerankModel(body.config)) body.config.rerank_model_id = await readRerankModelId()
      const saved = readBot(await agentApi.updateAgent(id.value, body))
      // Without the bot in the answer, the form would become empty, and the next save would replace the bot's settings.
      if (saved.id !== id.value) throw incompleteAnswer()
      newest = saved
    },
    shared: ['system_prompt'],
  })

  const replyEdit = useEdit((): Partial<ReplySettings> => replies.answer ?? {}, {
    read: () => readReplySettings(id.value),
    write: (edited, changes) => writeReplySettings(id.value, edited as ReplySettings, changes),
  })
  /**
   * True if the server has accepted the reply settings, but not applied them. The switches are then disabled until the
   * settings have been read again.
   */
  const repliesInDoubt = ref(false)
  watch(
    () => replies.answer,
    () => (repliesInDoubt.value = false),
  )

  const skillEdit = useEdit(() => ({ bound: skills.answer?.bound ?? [] }), {
    read: async () => ({ bound: await readBoundSkills(skills.answer!.tenantBotId) }),
    write: (edited, changes) => writeBoundSkills(skills.answer!, edited.bound, changes.bound),
  })

  const create = createOnce(
    (bot: Pick<Bot, 'name' | 'description' | 'system_prompt'> & { settings: UnknownRecord }) =>
      createSalesAgent(bot.name, bot.description, bot.settings),
    () => loadBots(),
  )

  function findProblem(): string {
    const { name, system_prompt: prompt, model_id: modelId } = edit.values
    if (!name.trim()) return 'mobile.botEditor.nameRequired'
    if (step.value && !prompt.trim()) return 'mobile.botEditor.promptRequired'
    // Check the length here, not in the text field. The field would cut off the end of a long text that the user
    // pastes. A prompt that was written elsewhere can be longer: then it can be corrected, but not become longer still.
    const limit = Math.max(longestPrompt, [...last.value.system_prompt].length)
    if ([...prompt].length > limit) return formText('textTooLong', { limit })
    if (id.value && !modelId) return 'mobile.botEditor.modelRequired'
    return id.value && step.value && !replies.answer ? 'mobile.botEditor.repliesNotLoaded' : ''
  }

  const saving = useWrite(
    async () => {
      const problem = findProblem()
      if (problem) throw new Error(problem)
      const scope = getIdentityScope()
      let isPartial = false
      try {
        if (!id.value) {
          const { name, description } = edit.values
          const settings = await readSalesAgentConfig()
          // If the server's answer is lost, `create` looks for the new bot in the list of bots. A colleague's bot may
          // have the same name. So `create` also compares the prompts: the new bot still has the one that it was
          // created with.
          const wanted = {
            name: name.trim(),
            description: description.trim(),
            system_prompt: firstText(settings.system_prompt),
            settings,
          }
          id.value = (await create(wanted)).id
          isPartial = true
        }
        if (!last.value.id) await chooseProposed()
        await edit.save(scope)
        // Another request for the bot may still be running. Cancel it, because its answer would be older than `newest`.
        reading.cancel()
        last.value = newest
        isPartial = true
        if (replyEdit.isChanged) await saveReplies(scope)
        if (skillEdit.isChanged) await saveSkills(scope)
      } catch (failure) {
        if (!isPartial) throw failure
        // The bot exists now. Load its reply settings if they are missing: the next steps can't be saved without them.
        if (!replies.answer) void refresh()
        throw new Error(`${botText('partial')} · ${stepText(failure)}`, {
          cause: failure,
        })
      }
      return true
    },
    { menu, about: () => edit.values.name, record: () => ['bot', id.value] },
  )

  /**
   * Loads the new bot, which the server has created with default settings. The form would then show these defaults. So
   * this sets the user's values again, and they are saved as changes.
   */
  async function chooseProposed() {
    const { agent_mode, model_id, system_prompt } = edit.values
    last.value = await loadBot(id.value)
    edit.values = { ...edit.values, agent_mode, system_prompt, ...(model_id && { model_id }) }
  }

  async function saveReplies(scope: number) {
    try {
      await replyEdit.save(scope)
    } catch (failure) {
      if (failure instanceof RepliesInDoubt) {
        repliesInDoubt.value = true
        replyEdit.reset()
      }
      throw failure
    }
    await replies.load()
  }

  async function saveSkills(scope: number) {
    if (!skills.answer?.tenantBotId) throw new Error('mobile.botEditor.skillsUnavailable')
    await skillEdit.save(scope)
    await skills.load()
  }

  return {
    last,
    form: edit.values,
    replySettings: replyEdit.values,
    repliesInDoubt,
    chosenSkills: skillEdit.values,
    isChanged: computed(() => edit.isChanged || replyEdit.isChanged || skillEdit.isChanged),
    saving,
  }
}
