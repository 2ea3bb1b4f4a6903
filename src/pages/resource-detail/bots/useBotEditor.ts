import { computed, inject, type InjectionKey, provide, reactive, ref, shallowRef, watch } from 'vue'
import { channelApi } from '@/api/channels'
import { agentApi } from '@/api/knowledge/agents'
import { knowledgeBaseApi } from '@/api/knowledge/bases'
import { modelApi } from '@/api/knowledge/models'
import '@/components/forms/texts'
import { useUnsaved } from '@/components/unsaved'
import { canAccess } from '@/core/access'
import { errorText } from '@/core/answers'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { firstText, isRecord, type UnknownRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
import { useLoad } from '@/core/useLoad'
import { useWrite } from '@/core/useWrite'
import { createSalesAgent } from '@/domain/bots/newBot'
import { readAllPages } from '@/domain/channels/allPages'
import { channelBotId } from '@/domain/channels/record'
import { pickModel, readRerankModelId } from '@/domain/knowledge/models'
import { createOnce } from '@/domain/resources/createOnce'
import { translate } from '@/i18n/translate'
import { onPageShow } from '@/platform/pages'
import { DismissedError } from '@/platform/prompts'
import { uploadBotAvatar } from './botAvatar'
import { type BotForm, mergeBot, needsRerankModel, readForm } from './botForm'
import { followColleagues, readBotSkills, writeBotSkills } from './botSkills'
import { readReplySettings, RepliesInDoubt, type ReplyChanges, writeReplySettings } from './replySettings'
import { defaultPrompts } from './texts'

const menu = 'bots'
/** From 0. */
export const lastStep = 3
/** In characters as people count them. */
const longestPrompt = 6000
const editorKey: InjectionKey<ReturnType<typeof createEditor>> = Symbol('bot editor')

/** Begins to edit a bot, with all steps below the caller. */
export function provideBotEditor(agent: UnknownRecord, startStep: number) {
  const editor = createEditor(agent, startStep)
  provide(editorKey, editor)
  return editor
}

export function useBotEditor() {
  const editor = inject(editorKey)
  if (!editor) throw new Error('There is no bot editor around this component')
  return editor
}

/** As the platform makes a new bot, whatever was chosen for it here. */
const madeBot: UnknownRecord = { config: { agent_mode: 'smart-reasoning' } }

/**
 * A bot that is made or changed. Three places keep it: the knowledge platform the bot itself, the server how its replies
 * are delivered, and the skills what it can do besides.
 */
function createEditor(agent: UnknownRecord, startStep: number) {
  const step = ref(startStep)
  const id = ref(firstText(agent.id))
  /** The bot as it was last received. What differs from it was changed here. */
  const last = shallowRef(agent.id ? agent : madeBot)
  const form = reactive(readForm(agent))
  /** The form as long as there is nothing to save. */
  const untouched = ref<BotForm>(readForm(agent))
  const replyChanges = ref<ReplyChanges>({})
  /** The server did otherwise than it was asked to, so that nothing is switched before a new look. */
  const repliesInDoubt = ref(false)
  /** Keys. Missing while the bot has the skills that are ticked. */
  const chosenSkills = shallowRef<readonly string[]>()
  /** What the persona is written from. */
  const wishes = ref({ requirements: '', style: 'professional' })

  const models = useLoad(() => modelApi.listModels(), { menu })
  const bases = useLoad(() => knowledgeBaseApi.listKnowledgeBases(), { menu })
  const replies = useLoad(() => readReplySettings(id.value), { menu })
  const skills = useLoad(() => readBotSkills(id.value), { menu })
  const channels = useLoad((_, botId: number) => countChannels(botId), { menu: 'channels' })
  const loads = [models, bases, replies, skills, channels]

  async function refresh(): Promise<void> {
    const known = id.value ? [loadReplies(), loadSkills()] : []
    await Promise.all([models.load(), bases.load(), ...known])
  }

  async function loadReplies() {
    await replies.load()
    if (!replies.error) repliesInDoubt.value = false
  }

  async function loadSkills() {
    await skills.load()
    await loadChannels()
  }

  /** How many there are is told in the last step alone. */
  async function loadChannels() {
    const botId = skills.answer?.tenantBotId
    if (step.value === lastStep && botId && canAccess('channels')) await channels.load(botId)
  }

  watch(step, () => {
    // The server knows a new bot only after a moment.
    if (id.value && skills.answer && !skills.answer.tenantBotId) void loadSkills()
    else void loadChannels()
  })

  void refresh()
  onPageShow(refresh)
  watch(
    () => skills.answer,
    (now, before) => {
      if (!chosenSkills.value || !now || !before) return
      chosenSkills.value = followColleagues(chosenSkills.value, before.bound, now.bound)
    },
  )
  // The platform's own skills have a name in each language.
  watch(
    () => sessionStore.locale,
    () => id.value && loadSkills(),
  )

  // A bot that nobody described yet speaks the language of whoever sets it up.
  function followLanguage() {
    if (agent.is_builtin) return
    const isPlain = defaultPrompts.includes(form.system_prompt) || (!id.value && !form.system_prompt.trim())
    if (isPlain) form.system_prompt = translate('mobile.botEditor.defaultPrompt')
  }
  followLanguage()
  untouched.value.system_prompt = form.system_prompt
  watch(
    () => sessionStore.locale,
    () => {
      const isOurs = !id.value && form.system_prompt === untouched.value.system_prompt
      followLanguage()
      // Nobody typed it, so there is nothing to lose.
      if (isOurs) untouched.value.system_prompt = form.system_prompt
    },
  )

  watch(
    () => models.answer,
    (offered = []) => {
      if (agent.id || form.model_id) return
      form.model_id = firstText(pickModel(offered, 'KnowledgeQA')?.id)
      untouched.value.model_id = form.model_id
    },
  )

  /** Also of a model that is no longer offered. Before the names are there, its id would only flash up. */
  const modelName = computed(() =>
    models.loading && !models.answer
      ? '…'
      : firstText(models.answer?.find((model) => model.id === form.model_id)?.name, form.model_id),
  )

  const isChanged = computed(
    () =>
      JSON.stringify(form) !== JSON.stringify(untouched.value) ||
      Object.keys(replyChanges.value).length > 0 ||
      chosenSkills.value !== undefined,
  )
  useUnsaved(() => isChanged.value)

  const editable = computed(() => canAccess('bots') && !last.value.is_builtin)

  // ---- Saving ----

  const creation = createOnce(
    ({ name, description }: BotForm) => createSalesAgent(name, description.trim()),
    async ({ name }) => {
      const bots = await agentApi.listAgents()
      return bots.filter((bot) => bot.name === name.trim()).map((bot) => ({ id: firstText(bot.id) }))
    },
  )
  const creating = useWrite(creation.write, { findLost: creation.findLost })

  function findProblem(): string {
    const { name, system_prompt: prompt, model_id: modelId } = form
    if (!name.trim()) return 'mobile.botEditor.nameRequired'
    if (step.value && !prompt.trim()) return 'mobile.botEditor.promptRequired'
    // Cut off, a pasted one would lose its last rules.
    const isTooLong = prompt !== untouched.value.system_prompt && Array.from(prompt).length > longestPrompt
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
      /** What was read for one user is never written for another. */
      const run = async <Result>(request: Promise<Result>): Promise<Result> => {
        const result = await request
        assertIdentityScope(scope)
        return result
      }
      try {
        if (!id.value) {
          await run(create())
          isPartial = true
        }
        await saveAgent(run)
        isPartial = true
        if (Object.keys(replyChanges.value).length) await run(saveReplies())
        if (chosenSkills.value) await run(saveSkills(chosenSkills.value))
      } catch (failure) {
        if (!isPartial) throw failure
        // A bot that exists by now has settings, too, without which the next steps can't be saved.
        if (!replies.answer) void refresh()
        throw new Error(`${translate('mobile.botEditor.partial')} · ${errorText(failure)}`, {
          cause: failure,
        })
      }
      return true
    },
    { menu },
  )

  async function create() {
    const made = await creating.run({ ...form })
    // Whoever waited for it has left, unless it says why.
    if (!made) throw creating.error ? new Error(creating.error) : new DismissedError()
    id.value = made.id
  }

  async function saveAgent(run: <Result>(request: Promise<Result>) => Promise<Result>) {
    const fresh = await run(agentApi.getAgent(id.value))
    const body = mergeBot(fresh, last.value, form)
    if (needsRerankModel(body.config)) body.config.rerank_model_id = await run(readRerankModelId())
    last.value = await run(agentApi.updateAgent(id.value, body))
    Object.assign(form, readForm(last.value))
    untouched.value = readForm(last.value)
  }

  async function saveReplies() {
    try {
      await writeReplySettings(id.value, replyChanges.value)
    } catch (failure) {
      if (failure instanceof RepliesInDoubt) {
        repliesInDoubt.value = true
        replyChanges.value = {}
      }
      throw failure
    }
    await replies.load()
    if (!replies.error) replyChanges.value = {}
  }

  async function saveSkills(chosen: readonly string[]) {
    if (!skills.answer?.tenantBotId) throw new Error('mobile.botEditor.skillsUnavailable')
    await writeBotSkills(skills.answer, chosen)
    await skills.load()
    if (!skills.error) chosenSkills.value = undefined
  }

  const uploading = useWrite(uploadBotAvatar, { menu })

  return reactive({
    step,
    id,
    last,
    form,
    models,
    modelName,
    bases,
    replies,
    replyChanges,
    repliesInDoubt,
    skills,
    chosenSkills,
    wishes,
    channels,
    isChanged,
    editable,
    /** Nothing can be changed now. */
    locked: computed(() => !editable.value || saving.busy),
    saving,
    uploading,
    /** What can't be saved without is still on its way. */
    loading: computed(() => replies.loading && !replies.answer),
    loadError: computed(() => loads.map(({ error }) => error).find(Boolean) ?? ''),
    refresh,
  })
}

/** How many channels the bot answers on. */
async function countChannels(botId: number): Promise<{ count: number }> {
  const rows = await readAllPages(
    async (page) => {
      const answer = await channelApi.getChannelListWithBotName({ page, pageSize: 100 })
      const { channels, list, total } = isRecord(answer) ? answer : {}
      return { list: list ?? channels, total }
    },
    (row) => row,
  )
  return { count: rows.filter((row) => channelBotId(row) === botId).length }
}
