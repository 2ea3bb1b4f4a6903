import { inject, type InjectionKey, onScopeDispose, provide, shallowReactive } from 'vue'
import { textsOf } from '@/i18n/translate'
import { pageKey, pageStack, relaunch } from '@/platform/pages'
import { confirm } from '@/platform/prompts'

/** Whether the user has typed something that isn't saved yet; "saving" while it is being saved. */
type IsChanged = () => boolean | 'saving'
type Changes = ReadonlySet<IsChanged>

const leavingText = textsOf('mobile.', {
  discardQuestion: ['放弃未保存的更改？', '放棄未儲存的變更？', 'Discard unsaved changes?'],
  discardChanges: ['放弃更改', '放棄變更', 'Discard changes'],
  keepEditing: ['继续编辑', '繼續編輯', 'Keep editing'],
  leaveSaving: [
    '正在保存，无法撤回。你可以离开，但如保存失败，更改将丢失。',
    '正在儲存，無法撤回。你可以離開，但如儲存失敗，變更將遺失。',
    'This is being saved and can’t be stopped. You can leave, but if saving fails, your changes are lost.',
  ],
  leave: ['离开', '離開', 'Leave'],
  wait: ['继续等待', '繼續等待', 'Wait'],
})

const sheetKey: InjectionKey<Set<IsChanged>> = Symbol('changes in a sheet')

/**
 * Keeps the user from losing unsaved input: asks before the surrounding sheet closes or the user leaves the page, as
 * long as `isChanged` returns true or "saving". `isChanged` must read reactive state.
 */
export function useUnsaved(isChanged: IsChanged): void {
  for (const changes of [inject(pageKey, undefined)?.unsaved, inject(sheetKey, undefined)]) {
    changes?.add(isChanged)
    onScopeDispose(() => changes?.delete(isChanged))
  }
}

/** For sheets: collects the unsaved input of the components inside. */
export function provideSheetChanges(): Changes {
  const changes = shallowReactive(new Set<IsChanged>())
  provide(sheetKey, changes)
  return changes
}

export const hasUnsaved = (changes: Changes): boolean => [...changes].some((isChanged) => isChanged())
const isSaving = (changes: Changes): boolean => [...changes].some((isChanged) => isChanged() === 'saving')

let question: Promise<boolean> | undefined

/**
 * Asks the user whether to discard unsaved input. Returns true if the user agrees, or if nothing is unsaved. A save in
 * progress can't be cancelled, but on a slow connection the user can leave without waiting for it. If this is called
 * again while the question is open, both calls get the same answer.
 */
export function mayDiscard(changes: Changes | undefined): Promise<boolean> {
  if (!changes || !hasUnsaved(changes)) return Promise.resolve(true)
  const wasSaving = isSaving(changes)
  question ??= confirm({
    content: leavingText(wasSaving ? 'leaveSaving' : 'discardQuestion'),
    confirmText: leavingText(wasSaving ? 'leave' : 'discardChanges'),
    cancelText: leavingText(wasSaving ? 'wait' : 'keepEditing'),
    danger: true,
    // Close the question if a save starts or ends meanwhile, since the text no longer applies.
    isOpen: () => hasUnsaved(changes) && isSaving(changes) === wasSaving,
  }).finally(() => (question = undefined))
  return question
}

const allChanges = (): Changes => new Set(pageStack().flatMap(({ unsaved }) => [...unsaved]))

/** Closes all pages and opens another one, as the tab bar does. Asks first if unsaved input would be lost. */
export async function leaveFor(address: string): Promise<void> {
  if (await mayDiscard(allChanges())) await relaunch(address)
}

/**
 * Each function tells whether there is unsaved data that is lost only when the app is closed or reloaded, not when its
 * page closes.
 */
const lasting = new Set<() => boolean>()
export const askBeforeReload = (isUnsaved: () => boolean): void => void lasting.add(isUnsaved)
const everything = (): Changes => new Set([...allChanges(), ...lasting])

/** For signing out, which also loses unsaved data of pages that aren't visible. */
export const mayDiscardEverything = (): Promise<boolean> => mayDiscard(everything())

// Before a reload, or when the window is closed, only the browser can ask, in its own words.
globalThis.addEventListener?.('beforeunload', (event) => {
  if (!hasUnsaved(everything())) return
  event.preventDefault()
  // Chrome before version 119 asks only if this is set.
  event.returnValue = true
})
