import { computed, inject, type InjectionKey, provide, reactive, ref } from 'vue'
import '@/components/forms/texts'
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

/** Begins to edit a bot, with all steps below the caller. */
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

  /** Also of a model that is no longer offered. Before the names are there, its id would only flash up. */
  const modelName = computed(() =>
    models.loading && !models.answer
      ? '…'
      : (models.answer?.find(({ id }) => id === form.model_id)?.name ?? form.model_id),
  )
  const editable = computed(() => canAccess('bots') && !last.value.isBuiltin)

  return reactive({
    ...sources,
    ...edit,
    step,
    id,
    modelName,
    /** What the persona is written from. */
    wishes: { requirements: '', style: 'professional' },
    editable,
    /** Nothing can be changed now. */
    locked: computed(() => !editable.value || saving.busy),
    uploading: useWrite(uploadBotAvatar, { menu: 'bots' }),
    /** What can't be saved without is still on its way. */
    loading: computed(() => replies.loading && !replies.answer),
  })
}
