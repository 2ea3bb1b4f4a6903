import type { Ref } from 'vue'
import type { SocialInfo } from '@/api/customers'
import { errorText } from '@/core/answers'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import type { Edit } from '@/core/useEdit'
import { isLost, useWrite } from '@/core/useWrite'
import { addNote, maxNoteLength, maxNotes } from '@/domain/customers/notes'
import { customerText } from '@/domain/customers/texts'
import { joinNames, translate } from '@/i18n/translate'
import { type BaseInfo, isEmail } from './profile/fields'
import { customerPageText } from './texts'
import type { useCustomer } from './useCustomer'

/** The user's changes on the page, and the data with which the page was filled. */
interface CustomerEdits {
  info: Edit<BaseInfo>
  stored: Readonly<Ref<BaseInfo>>
  social: Edit<SocialInfo>
  note: Ref<string>
  data: ReturnType<typeof useCustomer>
}

/**
 * Saves the changes to a customer in up to three steps. If a step fails, the save ends. The next try sends only the
 * rest. Leaving the page doesn't stop the remaining steps, but a change of the user or tenant does.
 */
export function useCustomerSave(customerId: number, { info, stored, social, note, data }: CustomerEdits) {
  async function saveInfo(scope: number) {
    await info.save(scope)
    // Load the customer again: the server creates the full name from the saved fields. This also cancels a request that
    // was sent before the save and would return the old values.
    void data.details.load()
  }
  async function saveNote(text: string, scope: number) {
    // Check the number of notes again: a colleague may have added some since the page was loaded.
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
      menu: 'customers',
      about: () => data.details.answer?.customer.name,
      record: () => ['customer', customerId],
    },
  )
}

function describeRest(steps: readonly [name: string, ...unknown[]][], failed: number, cause: unknown) {
  const join = (part: typeof steps) => joinNames(part.map(([name]) => translate(name)))
  const [saved, rest] = [join(steps.slice(0, failed)), join(steps.slice(failed))]
  return customerPageText('cvSavedPart', { saved, rest, reason: errorText(cause) })
}

function checkNote(note: string, { answer: notes, error }: CustomerEdits['data']['notes']) {
  if (!note) return
  if (!notes) throw new Error(error || 'mobile.loading')
  // If the response to an earlier save was lost, the server may already have this note. Don't count it again.
  if (!notes.includes(note)) checkRoom(notes)
  if (Array.from(note).length > maxNoteLength)
    throw new Error(customerPageText('cvNoteTooLong', { count: maxNoteLength }))
}

function checkRoom(notes: readonly string[]): void {
  if (notes.length >= maxNotes) throw new Error(customerText('cvNoteMaxTip', { count: maxNotes }))
}
