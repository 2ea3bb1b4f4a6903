import { computed, inject, type InjectionKey, provide, reactive, ref } from 'vue'
import { useUnsaved } from '@/components/unsaved'
import { canAccess } from '@/core/access'
import { useWrite } from '@/core/useWrite'
import type { Bot } from '@/domain/bots/record'
import { uploadBotAvatar } from './botAvatar'
import { useBotSaving } from './useBotSaving'
import { useBotSources } from './useBotSources'

export const botSteps = ['basics', 'persona', 'knowledge', 'publish'] as const
export type BotStep = (typeof botSteps)[number]
export const lastStep = botSteps.length - 1
const editorKey: InjectionKey<ReturnType<typeof createEditor>> = Symbol('bot editor')

/** Creates the editor of a bot, and provides it to all components inside the calling one. */
export function provideBotEditor(bot: Bot, startStep: number) {
  const editor = createEditor(bot, startStep)
  provide(editorKey, editor)
  return editor
}

export function useBotEditor() {
  const editor = inject(editorKey)
  if (!editor) throw new Error('There is no bot editor around this component')
  return editor
}

function createEditor(bot: Bot, startStep: number) {
  const step = ref(startStep)
  const id = ref(bot.id)
  const sources = useBotSources(id, () => step.value === lastStep)
  const { models, replies } = sources
  const edit = useBotSaving(bot, id, step, sources)
  const { form, last, saving, isChanged } = edit
  useUnsaved(() => (saving.busy ? 'saving' : isChanged.value))

  /**
   * The name of the bot's model, or its id if the model isn't offered any more. While the names are loading, this is
   * "…", so that the user doesn't see the id for a moment.
   */
  const modelName = computed(() =>
    models.loading && !models.answer
      ? '…'
      : (models.answer?.find(({ id }) => id === form.model_id)?.name ?? form.model_id),
  )
  const editable = computed(() => canAccess('bots') && !last.value.isBuiltin)

  /** Loads everything again when the user asks for it. The old error would look as if this had failed. */
  function refresh() {
    saving.error = ''
    return sources.refresh()
  }

  return reactive({
    ...sources,
    ...edit,
    refresh,
    step,
    id,
    modelName,
    /** The user's wishes for a persona that the AI writes. */
    wishes: { requirements: '', style: 'professional' },
    /** The text in the search box above the skills. */
    skillSearch: '',
    editable,
    /** True if the user isn't allowed to change the bot, or while the bot is being saved. */
    locked: computed(() => !editable.value || saving.busy),
    uploading: useWrite(uploadBotAvatar, { menu: 'bots' }),
    /** True while the reply settings are loading for the first time. The bot can't be saved without them. */
    loading: computed(() => replies.loading && !replies.answer),
  })
}
