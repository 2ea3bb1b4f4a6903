import type { Ref } from 'vue'
import type { SocialInfo } from '@/api/customers'
import { errorText } from '@/core/answers'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import type { Edit } from '@/core/useEdit'
import { isLost, useWrite } from '@/core/useWrite'
import { addNote, maxNoteLength, maxNotes } from '@/domain/customers/notes'
import { translate } from '@/i18n/translate'
import { type BaseInfo, isEmail } from './profile/fields'
import type { useCustomer } from './useCustomer'

/** The forms of the page, and what they were read from. */
interface CustomerEdits {
  info: Edit<BaseInfo>
  stored: Readonly<Ref<BaseInfo>>
  social: Edit<SocialInfo>
  note: Ref<string>
  data: ReturnType<typeof useCustomer>
}

/**
 * Saves what was changed of a customer, in up to three steps. One that fails ends the save and says what is saved and
 * what isn't; the next try sends only the rest. Only another user or tenant keeps a step from being taken.
 */
export function useCustomerSave(customerId: number, { info, stored, social, note, data }: CustomerEdits) {
  async function saveInfo(scope: number) {
    await info.save(scope)
    // The server also makes the full name of it. And a read that began before the save would bring old values.
    void data.details.load()
  }
  async function saveNote(text: string, scope: number) {
    // A colleague may have added notes since the page was read.
    await addNote(customerId, text, scope, checkRoom)
    if (note.value.trim() === text) note.value = ''
    void data.notes.load()
  }
  async function saveSocial(scope: number) {
    await social.save(scope)
    void data.social.load()
  }

  return useWrite(
    async () => {
      const text = note.value.trim()
      if (!isEmail(info.values.email, stored.value.email)) throw new Error('mobile.resourceEmailInvalid')
      checkNote(text, data.notes)
      const scope = getIdentityScope()
      const steps: [name: string, run: () => Promise<void>][] = []
      if (info.isChanged) steps.push(['mobile.cvBasicInfo', () => saveInfo(scope)])
      if (text) steps.push(['mobile.cvCustomerNotes', () => saveNote(text, scope)])
      if (social.isChanged) steps.push(['mobile.cvSocial', () => saveSocial(scope)])
      for (const [at, [, run]] of steps.entries()) {
        try {
          await run()
          assertIdentityScope(scope)
        } catch (cause) {
          throw at && !isLost(cause) ? new Error(describeRest(steps, at, cause), { cause }) : cause
        }
      }
      return true
    },
    {
      menu: 'customer',
      about: () => data.details.answer?.customer.name,
      record: () => ['customer', customerId],
    },
  )
}

function describeRest(steps: readonly [name: string, ...unknown[]][], failed: number, cause: unknown) {
  const join = (part: typeof steps) => part.map(([name]) => translate(name)).join(', ')
  const [saved, rest] = [join(steps.slice(0, failed)), join(steps.slice(failed))]
  return translate('mobile.cvSavedPart', { saved, rest, reason: errorText(cause) })
}

function checkNote(note: string, { answer: notes, error }: CustomerEdits['data']['notes']) {
  if (!note) return
  if (!notes) throw new Error(error || 'mobile.loading')
  // A note whose answer was lost may stand there already, and needs no more room.
  if (!notes.includes(note)) checkRoom(notes)
  if (Array.from(note).length > maxNoteLength)
    throw new Error(translate('mobile.cvNoteTooLong', { count: maxNoteLength }))
}

function checkRoom(notes: readonly string[]): void {
  if (notes.length >= maxNotes) throw new Error(translate('mobile.cvNoteMaxTip', { count: maxNotes }))
}
