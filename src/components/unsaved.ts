import { inject, type InjectionKey, onScopeDispose, provide, shallowReactive } from 'vue'
import { registerTexts, type TextTable, translate } from '@/i18n/translate'
import { pageKey, pageStack, relaunch } from '@/platform/pages'
import { confirm } from '@/platform/prompts'

/** Whether something was typed that nobody has saved, or is being saved. */
type IsChanged = () => boolean | 'saving'
type Changes = ReadonlySet<IsChanged>

registerTexts({
  discardQuestion: ['放弃未保存的更改？', '放棄未儲存的變更？', 'Discard unsaved changes?'],
  discardChanges: ['放弃更改', '放棄變更', 'Discard changes'],
  keepEditing: ['继续编辑', '繼續編輯', 'Keep editing'],
  leaveSaving: [
    '正在保存，无法撤回。你可以离开，但如保存失败，更改将丢失。',
    '正在儲存，無法撤回。你可以離開，但如儲存失敗，變更將遺失。',
    'This is being saved and can’t be called back. You can leave, but should it fail, your changes are lost.',
  ],
  leave: ['离开', '離開', 'Leave'],
  wait: ['继续等待', '繼續等待', 'Wait'],
} satisfies TextTable)

const sheetKey: InjectionKey<Set<IsChanged>> = Symbol('changes in a sheet')

/**
 * Keeps what was typed from being thrown away: whoever closes the sheet or leaves the page around the component, by
 * whatever way, is asked first while `isChanged` says so. It must read reactive state.
 */
export function useUnsaved(isChanged: IsChanged): void {
  for (const changes of [inject(pageKey, undefined)?.unsaved, inject(sheetKey, undefined)]) {
    changes?.add(isChanged)
    onScopeDispose(() => changes?.delete(isChanged))
  }
}

/** For sheets: what was typed inside. */
export function provideSheetChanges(): Changes {
  const changes = shallowReactive(new Set<IsChanged>())
  provide(sheetKey, changes)
  return changes
}

export const hasUnsaved = (changes: Changes): boolean => [...changes].some((isChanged) => isChanged())
const isSaving = (changes: Changes): boolean => [...changes].some((isChanged) => isChanged() === 'saving')

let question: Promise<boolean> | undefined

/**
 * Asks where something would be lost. What is being saved can't be called back, but on a bad line nobody has to wait for
 * the answer. Two who ask at once share the question, and its answer.
 */
export function mayDiscard(changes: Changes | undefined): Promise<boolean> {
  if (!changes || !hasUnsaved(changes)) return Promise.resolve(true)
  const wasSaving = isSaving(changes)
  question ??= confirm({
    content: translate(wasSaving ? 'mobile.leaveSaving' : 'mobile.discardQuestion'),
    confirmText: translate(wasSaving ? 'mobile.leave' : 'mobile.discardChanges'),
    cancelText: translate(wasSaving ? 'mobile.wait' : 'mobile.keepEditing'),
    danger: true,
    // It may be saved while the question stands, or fail.
    isOpen: () => hasUnsaved(changes) && isSaving(changes) === wasSaving,
  }).finally(() => (question = undefined))
  return question
}

const allChanges = (): Changes => new Set(pageStack().flatMap(({ unsaved }) => [...unsaved]))

/** Closes every page for another one, as tabs do, unless something was typed that the user wants to keep. */
export async function leaveFor(address: string): Promise<void> {
  if (await mayDiscard(allChanges())) await relaunch(address)
}

/** What outlives its page, and is lost only with the app. */
const lasting = new Set<() => boolean>()
export const askBeforeReload = (isUnsaved: () => boolean): void => void lasting.add(isUnsaved)
const everything = (): Changes => new Set([...allChanges(), ...lasting])

/** For whoever signs out: also what isn't in sight is lost then. */
export const mayDiscardEverything = (): Promise<boolean> => mayDiscard(everything())

// A reload and a closed window can only be asked about in the browser's own words.
globalThis.addEventListener?.('beforeunload', (event) => {
  if (!hasUnsaved(everything())) return
  event.preventDefault()
  // Chrome asked for nothing else until version 119.
  event.returnValue = true
})
