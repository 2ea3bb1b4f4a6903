import { computed, type Ref, ref, shallowRef, watch } from 'vue'
import type { ReplySettings } from '@/api/bots'
import { agentApi } from '@/api/knowledge/agents'
import { createOnce } from '@/core/createOnce'
import { getIdentityScope } from '@/core/identityScope'
import { useEdit } from '@/core/useEdit'
import { useTask } from '@/core/useTask'
import { stepText, useWrite } from '@/core/useWrite'
import { createSalesAgent } from '@/domain/bots/newBot'
import { type Bot, loadBot, loadBots, readBot } from '@/domain/bots/record'
import { pickModel, readRerankModelId } from '@/domain/knowledge/models'
import { translate } from '@/i18n/translate'
import { onPageShow } from '@/platform/pages'
import { needsRerankModel, toAgentBody } from './botSettings'
import { readBoundSkills, writeBoundSkills } from './botSkills'
import { readReplySettings, RepliesInDoubt, writeReplySettings } from './replySettings'
import { botText, defaultPrompts } from './texts'
import type { BotSources } from './useBotSources'

const menu = 'bots'

/** In characters as people count them. */
const longestPrompt = 6000

/**
 * What the user makes of a bot. Three places keep it: the knowledge platform the bot itself, the server how its replies are
 * delivered, and the skills what it can do besides. `step` counts from 0; `id` is set once a new bot was made.
 */
export function useBotSaving(
  opened: Bot,
  id: Ref<string>,
  step: Readonly<Ref<number>>,
  { models, replies, skills, refresh }: BotSources,
) {
  /** The bot as it was last received. */
  const last = shallowRef(opened)
  const reading = useTask(() => loadBot(last.value.id), { menu })
  onPageShow(async () => {
    // Where this fails, nothing is lost: a save reads the bot once more.
    const read = last.value.id ? await reading.run().catch(() => undefined) : undefined
    if (read) last.value = read
  })

  /** A new bot begins with these, and one that nobody described yet speaks the language of whoever sets it up. */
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
      newest = readBot(await agentApi.updateAgent(id.value, body))
    },
    shared: ['system_prompt'],
  })

  const replyEdit = useEdit((): Partial<ReplySettings> => replies.answer ?? {}, {
    read: () => readReplySettings(id.value),
    write: (edited, changes) => writeReplySettings(id.value, edited as ReplySettings, changes),
  })
  /** The server did otherwise than it was asked to, so that nothing is switched before a new look. */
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
    ({ name, description }: Pick<Bot, 'name' | 'description' | 'system_prompt'>) =>
      createSalesAgent(name, description),
    () => loadBots(),
  )

  function findProblem(): string {
    const { name, system_prompt: prompt, model_id: modelId } = edit.values
    if (!name.trim()) return 'mobile.botEditor.nameRequired'
    if (step.value && !prompt.trim()) return 'mobile.botEditor.promptRequired'
    // Cut off, a pasted one would lose its last rules.
    const isTooLong = prompt !== last.value.system_prompt && [...prompt].length > longestPrompt
    if (isTooLong) return translate('mobile.textTooLong', { limit: longestPrompt })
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
          // One that somebody has written in by now is a colleague's.
          const wanted = { name: name.trim(), description: description.trim(), system_prompt: '' }
          id.value = (await create(wanted)).id
          isPartial = true
        }
        if (!last.value.id) await chooseProposed()
        await edit.save(scope)
        // An answer that is still on its way would be older.
        reading.cancel()
        last.value = newest
        isPartial = true
        if (replyEdit.isChanged) await saveReplies(scope)
        if (skillEdit.isChanged) await saveSkills(scope)
      } catch (failure) {
        if (!isPartial) throw failure
        // A bot that exists by now has settings, too, without which the next steps can't be saved.
        if (!replies.answer) void refresh()
        throw new Error(`${botText('partial')} · ${stepText(failure)}`, {
          cause: failure,
        })
      }
      return true
    },
    { menu, about: () => edit.values.name, record: () => ['bot', id.value] },
  )

  /** What was proposed for a new bot counts as chosen once it is made, for the server doesn't hold it yet. */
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
