/**
 * Toasts, confirmations, action sheets, pickers and the picture viewer.
 *
 * Any code may open them. `OverlayHost` draws them from the lists `toasts` and `prompts`. When another page comes to
 * the front, all prompts close, because they belong to the page that opened them. A toast stays.
 */
import { shallowReactive } from 'vue'
import { onTopPageChange } from './pages'

interface Toast {
  id: number
  text: string
}

export const toasts = shallowReactive<Toast[]>([])
let lastId = 0

/** Shows a short text for `duration` milliseconds. A new toast replaces the previous one. */
export function showToast(text: string, duration = 2000): void {
  const toast = { id: ++lastId, text }
  toasts.splice(0, toasts.length, toast)
  const remove = () => {
    const at = toasts.indexOf(toast)
    if (at >= 0) toasts.splice(at, 1)
  }
  const wait = () => setTimeout(remove, duration)
  // While the app is in the background, nobody sees the toast. So its time begins when the user comes back.
  if (globalThis.document?.hidden) document.addEventListener('visibilitychange', wait, { once: true })
  else wait()
}

export interface ConfirmOptions {
  title?: string
  content?: string
  confirmText: string
  /** By default "Cancel", in the app's language. */
  cancelText?: string
  /** Whether the action can't be undone. The button to confirm it is then red. */
  danger?: boolean
  /** Reactive. When it returns false, the question closes and counts as not confirmed. */
  isOpen?: () => boolean
}

export interface ActionSheetOptions {
  items: string[]
  /** Accessible name of the sheet. */
  title?: string
}

export interface PickerColumn {
  /**
   * The numbers to choose from, in order. If the user chooses from a list of texts, these are the positions in the
   * list.
   */
  values: readonly number[]
  text: (value: number) => string
  /** Accessible name, by default the picker's title. */
  label?: string
}

export interface PickerOptions {
  title: string
  /** Returns the columns for the current selection. For example, the chosen month decides how many days there are. */
  columns: (selection: readonly number[]) => PickerColumn[]
  /** Called after the user has changed one column. Corrects the others: 31 May becomes 30 June, not 31 June. */
  settle?: (selection: readonly number[]) => number[]
  /** One value for each column. */
  selection: readonly number[]
}

export interface PreviewOptions {
  urls: string[]
  current?: number
}

interface Questions {
  confirm: { options: ConfirmOptions; answer: boolean }
  actionSheet: { options: ActionSheetOptions; answer: number }
  picker: { options: PickerOptions; answer: number[] }
  preview: { options: PreviewOptions; answer: undefined }
}

type PromptKind = keyof Questions

export type Prompt = {
  [Kind in PromptKind]: {
    id: number
    kind: Kind
    options: Questions[Kind]['options']
    answer: (value: Questions[Kind]['answer']) => void
    dismiss: () => void
  }
}[PromptKind]

export const prompts = shallowReactive<Prompt[]>([])

/** A prompt was closed without a choice, for example because the user tapped beside it or left the page. */
export class DismissedError extends Error {}

function ask<Kind extends PromptKind>(kind: Kind, options: Questions[Kind]['options']) {
  return new Promise<Questions[Kind]['answer']>((resolve, reject) => {
    const close = () => {
      const at = prompts.indexOf(prompt)
      if (at >= 0) prompts.splice(at, 1)
    }
    const prompt = {
      id: ++lastId,
      kind,
      options,
      answer: (value: Questions[Kind]['answer']) => {
        close()
        resolve(value)
      },
      dismiss: () => {
        close()
        reject(new DismissedError('cancel'))
      },
    } as unknown as Prompt
    prompts.push(prompt)
  })
}

/** Whether the user confirmed. */
export const confirm = (options: ConfirmOptions): Promise<boolean> =>
  ask('confirm', options).catch(() => false)

/** Returns the position of the chosen item. Fails with a `DismissedError` if the user chose none. */
export const showActionSheet = (options: ActionSheetOptions): Promise<number> => ask('actionSheet', options)

/** Returns the confirmed values, one for each column; undefined if the user cancelled. */
export function showPicker(options: PickerOptions): Promise<number[] | undefined> {
  dismissPrompts('picker')
  return ask('picker', options).catch(() => undefined)
}

/** Shows pictures over the whole screen until the user closes them. */
export function previewImages(options: PreviewOptions): Promise<void> {
  dismissPrompts('preview')
  return ask('preview', options).then(
    () => undefined,
    () => undefined,
  )
}

/**
 * Closes all prompts, or only those of one kind. Pickers and previews call this before they open. Otherwise, two
 * pickers would open if the user taps the button again while the first one is still loading.
 */
function dismissPrompts(kind?: PromptKind): void {
  for (const prompt of [...prompts]) if (!kind || prompt.kind === kind) prompt.dismiss()
}

onTopPageChange(() => dismissPrompts())
