/**
 * Toasts, confirmations, action sheets, pickers and the picture viewer.
 *
 * Any code may ask; the component that draws them reads the two lists below. Toasts outlive a change of page. The
 * others are questions of the page that asked, and are dismissed with it.
 */
import { shallowReactive } from 'vue'
import { onTopPageChange } from './pages'

export interface Toast {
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
  cancelText: string
  /** The action can't be undone. */
  danger?: boolean
}

export interface ActionSheetOptions {
  items: string[]
  cancelText: string
  /** Colour of the items, as CSS. */
  itemColor?: string
  /** Accessible name of the sheet. */
  title?: string
}

export interface PickerColumn {
  count: number
  /** Text of a row; asked only for rows near the chosen one. */
  text: (index: number) => string
  label?: string
}

export interface PickerOptions {
  title?: string
  /** The columns for a selection: later columns may follow earlier ones. */
  columns: (selection: number[]) => PickerColumn[]
  /** Turns a selection into the nearest one that is allowed. Without it, indexes are kept inside their columns. */
  settle?: (selection: number[], previous: number[]) => number[]
  selection: number[]
  confirmText: string
  cancelText: string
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

export type PromptKind = keyof Questions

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

/** The user closed a sheet or picker without choosing. Callers know it by the word in its message. */
export class DismissedError extends Error {
  override name = 'DismissedError'
  constructor() {
    super('cancel')
  }
}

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
        reject(new DismissedError())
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

/** The confirmed selection, one index a column; fails with a `DismissedError` when it was cancelled. */
export const showPicker = (options: PickerOptions): Promise<number[]> => ask('picker', options)

/** Shows pictures over the whole screen until the user closes them. */
export const previewImages = (options: PreviewOptions): Promise<void> =>
  ask('preview', options).then(
    () => undefined,
    () => undefined,
  )

onTopPageChange(() => {
  for (const prompt of [...prompts]) prompt.dismiss()
})
