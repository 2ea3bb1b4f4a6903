import {
  computed,
  inject,
  type InjectionKey,
  onScopeDispose,
  provide,
  reactive,
  ref,
  shallowRef,
  watch,
} from 'vue'
import type { ReplySettings } from '@/api/bots'
import { channelApi } from '@/api/channels'
import { agentApi } from '@/api/knowledge/agents'
import { modelApi } from '@/api/knowledge/models'
import '@/components/forms/texts'
import { useUnsaved } from '@/components/unsaved'
import { canAccess } from '@/core/access'
import { errorText } from '@/core/answers'
import { createOnce } from '@/core/createOnce'
import { getIdentityScope } from '@/core/identityScope'
import { firstText, type UnknownRecord } from '@/core/records'
import { sessionStore } from '@/core/session'
import { useEdit } from '@/core/useEdit'
import { useLoad } from '@/core/useLoad'
import { useWrite } from '@/core/useWrite'
import { createSalesAgent } from '@/domain/bots/newBot'
import { readAllChannels } from '@/domain/channels/allChannels'
import { channelBotId, channelRowId } from '@/domain/channels/fields'
import { loadKnowledgeBases } from '@/domain/knowledge/base'
import { pickModel, readRerankModelId } from '@/domain/knowledge/models'
import { translate } from '@/i18n/translate'
import { onPageHide, onPageShow } from '@/platform/pages'
import { uploadBotAvatar } from './botAvatar'
import { type BotForm, needsRerankModel, readForm, toAgentBody } from './botForm'
import { readBotSkills, readBoundSkills, writeBoundSkills } from './botSkills'
import { readReplySettings, RepliesInDoubt, writeReplySettings } from './replySettings'
import { defaultPrompts } from './texts'

const menu = 'bots'
export const botSteps = ['basics', 'persona', 'knowledge', 'publish'] as const
export type BotStep = (typeof botSteps)[number]
export const lastStep = botSteps.length - 1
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

/**
 * A bot that is made or changed. Three places keep it: the knowledge platform the bot itself, the server how its replies
 * are delivered, and the skills what it can do besides.
 */
function createEditor(agent: UnknownRecord, startStep: number) {
  const step = ref(startStep)
  const id = ref(firstText(agent.id))
  /** The bot as it was last received. */
  const last = shallowRef(agent)
  /** The server did otherwise than it was asked to, so that nothing is switched before a new look. */
  const repliesInDoubt = ref(false)
  /** What the persona is written from. */
  const wishes = ref({ requirements: '', style: 'professional' })

  const models = useLoad(() => modelApi.listModels(), { menu })
  const bases = useLoad(loadKnowledgeBases, { menu })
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

  watch(step, loadChannels)

  /** Milliseconds until the next look at whether the server knows a new bot by now. */
  let pause = 2000
  let timer: ReturnType<typeof setTimeout> | undefined
  const rest = () => clearTimeout(timer)
  watch(
    () => skills.answer,
    (answer) => {
      rest()
      if (!answer || answer.tenantBotId) return
      timer = setTimeout(loadSkills, pause)
      pause *= 1.5
    },
  )
  onPageHide(rest)
  onScopeDispose(rest)

  void refresh()
  onPageShow(refresh)
  // The platform's own skills have a name in each language.
  watch(
    () => sessionStore.locale,
    () => id.value && loadSkills(),
  )

  /** A new bot begins with these, and one that nobody described yet speaks the language of whoever sets it up. */
  function propose(stored: BotForm): BotForm {
    const isPlain = !agent.is_builtin && (!agent.id || defaultPrompts.includes(stored.system_prompt))
    const described = isPlain
      ? { ...stored, system_prompt: translate('mobile.botEditor.defaultPrompt') }
      : stored
    if (agent.id) return described
    const model = firstText(pickModel(models.answer ?? [], 'KnowledgeQA')?.id, stored.model_id)
    return { ...described, agent_mode: 'quick-answer', model_id: model }
  }
  let newest = agent
  const edit = useEdit(() => propose(readForm(last.value)), {
    read: async () => propose(readForm((newest = await agentApi.getAgent(id.value)))),
    write: async (edited) => {
      const body = toAgentBody(edited)
      if (needsRerankModel(body.config)) body.config.rerank_model_id = await readRerankModelId()
      newest = await agentApi.updateAgent(id.value, body)
    },
    shared: ['system_prompt'],
  })
  const form = edit.values

  const replyEdit = useEdit((): Partial<ReplySettings> => replies.answer ?? {}, {
    read: () => readReplySettings(id.value),
    write: (edited, changes) => writeReplySettings(id.value, edited as ReplySettings, changes),
  })
  const skillEdit = useEdit(() => ({ bound: skills.answer?.bound ?? [] }), {
    read: async () => ({ bound: await readBoundSkills(skills.answer!.tenantBotId) }),
    write: (edited, changes) => writeBoundSkills(skills.answer!, edited.bound, changes.bound),
  })

  /** Also of a model that is no longer offered. Before the names are there, its id would only flash up. */
  const modelName = computed(() =>
    models.loading && !models.answer
      ? '…'
      : firstText(models.answer?.find((model) => model.id === form.model_id)?.name, form.model_id),
  )

  const isChanged = computed(() => edit.isChanged || replyEdit.isChanged || skillEdit.isChanged)
  useUnsaved(() => isChanged.value)

  const editable = computed(() => canAccess('bots') && !last.value.is_builtin)

  // ---- Saving ----

  const create = createOnce(
    ({ name, description }: Pick<BotForm, 'name' | 'description' | 'system_prompt'>) =>
      createSalesAgent(name, description),
    async () =>
      (await agentApi.listAgents()).map((bot) => ({
        id: firstText(bot.id),
        name: bot.name,
        description: bot.description,
        system_prompt: readForm(bot).system_prompt,
      })),
  )

  function findProblem(): string {
    const { name, system_prompt: prompt, model_id: modelId } = form
    if (!name.trim()) return 'mobile.botEditor.nameRequired'
    if (step.value && !prompt.trim()) return 'mobile.botEditor.promptRequired'
    // Cut off, a pasted one would lose its last rules.
    const isTooLong = prompt !== readForm(last.value).system_prompt && [...prompt].length > longestPrompt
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
          const { name, description } = form
          // One that somebody has written in by now is a colleague's.
          const wanted = { name: name.trim(), description: description.trim(), system_prompt: '' }
          id.value = (await create(wanted)).id
          isPartial = true
        }
        await edit.save(scope)
        last.value = newest
        isPartial = true
        if (replyEdit.isChanged) await saveReplies(scope)
        if (skillEdit.isChanged) await saveSkills(scope)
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

  async function saveReplies(scope: string) {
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

  async function saveSkills(scope: string) {
    if (!skills.answer?.tenantBotId) throw new Error('mobile.botEditor.skillsUnavailable')
    await skillEdit.save(scope)
    await skills.load()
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
    replySettings: replyEdit.values,
    repliesInDoubt,
    skills,
    chosenSkills: skillEdit.values,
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
  const rows = await readAllChannels(
    (page) => channelApi.getChannelListWithBotName({ page, pageSize: 100 }),
    (row) => ({ id: channelRowId(row), botId: channelBotId(row) }),
  )
  return { count: rows.filter((row) => row.botId === botId).length }
}
