import { customerApi, type SocialInfo } from '@/api/customers'
import { errorText, unwrapData } from '@/core/answers'
import { assertIdentityScope, getIdentityScope } from '@/core/identityScope'
import { useWrite } from '@/core/useWrite'
import { addNote, maxNoteLength, maxNotes } from '@/domain/customers/notes'
import {
  type BaseInfoForm,
  buildBaseInfoPayload,
  type CustomerRecord,
  mergeCustomerBaseInfo,
  readBaseInfoForm,
} from '@/domain/customers/record'
import { translate } from '@/i18n/translate'
import { isEmail } from './profile/fields'
import { readSocialInfo } from './useCustomer'

/** What the user wants saved, as it stood when he tapped. */
export interface CustomerChanges {
  customer: CustomerRecord
  info: BaseInfoForm
  typedInfo: Partial<BaseInfoForm>
  isInfoChanged: boolean
  note: string
  /** Those that are there already; undefined while nobody knows them, and then why. */
  notes: readonly string[] | undefined
  notesError: string
  /** Undefined where nothing has changed. */
  social: Partial<SocialInfo> | undefined
}

/** Each is told once it is saved for certain. */
interface SaveListeners {
  info: (saved: BaseInfoForm) => void
  note: (saved: string) => void
  social: (saved: SocialInfo) => void
}

/**
 * Saves a customer in up to three steps. One that fails ends the save and says what is saved and what isn't; the next
 * try sends only the rest. Only another user or tenant keeps a step from being taken.
 *
 * The server wants whole forms. What the user didn't touch is read right before: a colleague may have changed it.
 */
export function useCustomerSave(customerId: number, told: SaveListeners) {
  /** The last save wrote the profile and then broke off. */
  let isRest = false

  async function saveInfo(typed: Partial<BaseInfoForm>, customer: CustomerRecord, scope: string) {
    const reply = unwrapData(await customerApi.getCustomerBaseInfo(customerId))
    assertIdentityScope(scope)
    const info = buildBaseInfoPayload(customerId, typed, mergeCustomerBaseInfo(customer, reply))
    await customerApi.updateCustomerBaseInfo(info)
    isRest = true
    told.info(readBaseInfoForm({ ...info }))
  }
  async function saveNote(note: string, scope: string) {
    // There may be more of them than when the page was read.
    await addNote(customerId, note, scope, checkRoom)
    told.note(note)
  }
  async function saveSocial(typed: Partial<SocialInfo>, scope: string) {
    const social = { ...(await readSocialInfo(customerId)), ...typed }
    assertIdentityScope(scope)
    await customerApi.updateCustomerSocialInfo({ customerId, ...social })
    told.social(social)
  }

  return useWrite(
    async (changes: CustomerChanges) => {
      check(changes)
      const { customer, typedInfo, isInfoChanged, note, social } = changes
      const scope = getIdentityScope()
      const steps: [name: string, run: () => Promise<void>][] = []
      if (!isRest || isInfoChanged)
        steps.push(['mobile.cvBasicInfo', () => saveInfo(typedInfo, customer, scope)])
      if (note) steps.push(['mobile.cvCustomerNotes', () => saveNote(note, scope)])
      if (social) steps.push(['mobile.cvSocial', () => saveSocial(social, scope)])
      for (const [at, [, run]] of steps.entries()) {
        try {
          await run()
          assertIdentityScope(scope)
        } catch (cause) {
          throw at ? new Error(describeRest(steps, at, cause), { cause }) : cause
        }
      }
      isRest = false
      return true
    },
    { menu: 'customer' },
  )
}

function describeRest(steps: readonly [name: string, ...unknown[]][], failed: number, cause: unknown) {
  const join = (part: typeof steps) => part.map(([name]) => translate(name)).join(', ')
  const [saved, rest] = [join(steps.slice(0, failed)), join(steps.slice(failed))]
  return translate('mobile.cvSavedPart', { saved, rest, reason: errorText(cause) })
}

function check({ info, note, notes, notesError }: CustomerChanges): void {
  if (!isEmail(info.email)) throw new Error('mobile.required')
  if (!note) return
  if (!notes) throw new Error(notesError || 'mobile.loading')
  // One whose answer was lost may stand among them.
  if (!notes.includes(note)) checkRoom(notes)
  if (Array.from(note).length > maxNoteLength)
    throw new Error(translate('mobile.cvNoteTooLong', { count: maxNoteLength }))
}

function checkRoom(notes: readonly string[]): void {
  if (notes.length >= maxNotes) throw new Error(translate('mobile.cvNoteMaxTip', { count: maxNotes }))
}
