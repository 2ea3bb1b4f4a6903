import { computed, ref, watch } from 'vue'
import { customerApi, socialKeys, type SocialInfo } from '@/api/customers'
import { useUnsaved } from '@/components/unsaved'
import { errorText } from '@/core/answers'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { isLost } from '@/core/requestError'
import { useEdit } from '@/core/useEdit'
import { useWrite } from '@/core/useWrite'
import { addNote, maxNoteLength, maxNotes } from '@/domain/customers/notes'
import { customerText } from '@/domain/customers/texts'
import { joinNames, translate } from '@/i18n/translate'
import { isEmail, readBaseInfo, trimTexts } from './profile/fields'
import { customerPageText } from './texts'
import { readSocialInfo, type useCustomer } from './useCustomer'

type CustomerData = ReturnType<typeof useCustomer>

const noSocial = Object.fromEntries(socialKeys.map((key) => [key, ''])) as SocialInfo

/**
 * Holds the user's changes to a customer: the details, the social networks and a new note. Saves them in up to three
 * steps. If a step fails, the save ends. The next try sends only the rest. Leaving the page doesn't stop the remaining
 * steps, but a change of the user or tenant does.
 */
export function useCustomerEdits(customerId: number, data: CustomerData) {
  const stored = computed(() => data.details.answer?.info ?? readBaseInfo({}))
  const info = useEdit(stored, {
    read: async (known) => readBaseInfo(await customerApi.getCustomerBaseInfo(customerId), known),
    write: (edited) => customerApi.updateCustomerBaseInfo({ customerId, ...trimTexts(edited) }),
  })
  const social = useEdit(() => data.social.answer ?? noSocial, {
    read: () => readSocialInfo(customerId),
    write: (edited) => customerApi.updateCustomerSocialInfo({ customerId, ...trimTexts(edited) }),
  })
  const note = ref('')
  watch(getIdentityScope, () => (note.value = ''), { flush: 'sync' })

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

  const saving = useWrite(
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

  const isChanged = computed(() => info.isChanged || social.isChanged || note.value.trim() !== '')
  useUnsaved(() => (saving.busy ? 'saving' : isChanged.value))
  // Once the user has undone the changes, the reason why they couldn't be saved no longer matters.
  watch(isChanged, (isLeft) => isLeft || (saving.error = ''))

  return { stored, info, social, note, isChanged, saving }
}

function describeRest(steps: readonly [name: string, ...unknown[]][], failed: number, cause: unknown) {
  const join = (part: typeof steps) => joinNames(part.map(([name]) => translate(name)))
  const [saved, rest] = [join(steps.slice(0, failed)), join(steps.slice(failed))]
  return customerPageText('cvSavedPart', { saved, rest, reason: errorText(cause) })
}

function checkNote(note: string, { answer: notes, error }: CustomerData['notes']) {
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
