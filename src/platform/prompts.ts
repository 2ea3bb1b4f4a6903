/**
 * Toasts, confirmations, action sheets, pickers and the picture viewer.
 *
 * Any code may ask; the component that draws them reads the two lists below. Toasts outlive a change of page. The
 * others are questions of the page that asked, and are dismissed with it.
 */
import { shallowReactive } from 'vue'
import { onTopPageChange } from './pages'

interface Toast {
  id: number
  text: string
}

export const toasts = shallowReactive<Toast[]>([])
let lastId = 0

/** A short text that needs no answer. A new toast takes the place of the one before. */
export function showToast(text: string, duration = 2000): void {
  const toast = { id: ++lastId, text }
  toasts.splice(0, toasts.length, toast)
  setTimeout(() => {
    const at = toasts.indexOf(toast)
    if (at >= 0) toasts.splice(at, 1)
  }, duration)
}

export interface ConfirmOptions {
  title?: string
  content?: string
  confirmText: string
  /** Unset: "Cancel", in the app's language. */
  cancelText?: string
  /** The action can't be undone. */
  danger?: boolean
  /** Reactive. The question goes, unconfirmed, once there is nothing more to ask. */
  isOpen?: () => boolean
}

export interface ActionSheetOptions {
  items: string[]
  /** Accessible name of the sheet. */
  title?: string
}

export interface PickerColumn {
  /** What can be chosen, in order; texts of a list are chosen by their positions. */
  values: readonly number[]
  text: (value: number) => string
  /** Accessible name; the picker's title where it has one column. */
  label?: string
}

export interface PickerOptions {
  title: string
  /** The columns for a selection: later ones may follow the earlier. */
  columns: (selection: readonly number[]) => PickerColumn[]
  /** Moves the values of the other columns into their new range after one was turned. */
  settle?: (selection: readonly number[]) => number[]
  /** One value a column. */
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

/** The user closed a sheet without choosing. */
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

/** The chosen item's position; fails with a `DismissedError` when none was chosen. */
export const showActionSheet = (options: ActionSheetOptions): Promise<number> => ask('actionSheet', options)

/** The confirmed values, one a column; nothing when the picker was cancelled. */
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

/** Until its code has arrived, a question doesn't cover the button that asks it, and may be asked again. */
function dismissPrompts(kind?: PromptKind): void {
  for (const prompt of [...prompts]) if (!kind || prompt.kind === kind) prompt.dismiss()
}

onTopPageChange(() => dismissPrompts())
