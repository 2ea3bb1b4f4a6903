import { reactive, shallowRef } from 'vue'
import { customerApi } from '@/api/customers'
import { recordId, toListPage } from '@/core/answers'
import { countFailures } from '@/core/batchAnswer'
import { getIdentityScope } from '@/core/identityScope'
import { inBatches } from '@/core/inBatches'
import { isMissing, isNotFound, isUnconfirmed } from '@/core/requestError'
import { useWrite } from '@/core/useWrite'
import { appendCustomerNote, hasBatchFailures, maxNotes, readCustomerNotes } from '@/domain/customers/notes'
import { customerOf, readCustomer } from '@/domain/customers/record'
import { customerText } from '@/domain/customers/texts'
import { choosingText } from '@/i18n/sharedTexts'
import { customerListText } from '../texts'
import type { useSelection } from '../useSelection'

export type BatchAction = 'remove' | 'tag' | 'note'

/**
 * The actions for all selected customers. An action that has succeeded for all of them ends the selection. `showNews`
 * loads the visible rows again.
 */
export function useBatch(selection: ReturnType<typeof useSelection>, showNews: () => Promise<void>) {
  const idsOfSelection = () => selection.customers.map(({ id }) => id)

  /**
   * Ends the selection and reloads the rows. Doesn't wait for the rows, because the sheet stays open until this
   * function returns.
   */
  function end(): true {
    selection.stop()
    void showNews()
    return true
  }

  /** After a failure, deselects the customers that no longer exist. */
  async function keepLeft() {
    const ids = idsOfSelection()
    const gone = await inBatches(ids, (id) => isMissing(customerApi.getCustomer(id), [200, 404]))
    // With the status 200, the server may also refuse because it can't read any customers at the moment. Then it refuses
    // a customer from the list, too, and nobody is deselected.
    const [listed] = toListPage(await customerApi.getCustomerList({ page: 1, pageSize: 20 })).list
    if (listed) await customerApi.getCustomer(recordId(listed))
    selection.keep((id) => !gone[ids.indexOf(id)])
  }

  /** Sends one request for all selected customers. The server doesn't say for which of them it has failed. */
  async function sendForAll(
    send: (customerIds: readonly number[]) => Promise<unknown>,
    hasFailures: (answer: unknown) => boolean,
  ) {
    try {
      const answer = await send(idsOfSelection())
      if (hasFailures(answer)) throw failureOf(countFailures(answer))
    } catch (failure) {
      await keepLeft().catch(() => undefined)
      throw failure
    }
  }

  const remove = useWrite(
    async () => {
      try {
        await sendForAll(
          (customerIds) => customerApi.deleteCustomer({ customerIds }),
          (answer) => Boolean(countFailures(answer)),
        )
      } catch (failure) {
        if (selection.customers.length) {
          void showNews()
          throw failure
        }
      }
      return end()
    },
    { menu: 'customers' },
  )

  const tag = useWrite(
    async (labelId: number) => {
      await sendForAll(
        (customerIds) => customerApi.batchUpdateLabels({ customerIds, addLabelIds: [labelId] }),
        hasBatchFailures,
      )
      return end()
    },
    { menu: 'customers' },
  )

  /** Notes whose response was lost. The server may have saved them. */
  const doubtful = new Set<string>()

  async function addNote(customerId: number, note: string) {
    const key = `${customerId}:${note}`
    const isDoubtful = doubtful.has(key)
    if (isDoubtful && (await readCustomerNotes(customerId)).includes(note)) return
    try {
      await appendNote(customerId, note, isDoubtful)
    } catch (failure) {
      if (isUnconfirmed(failure)) doubtful.add(key)
      throw failure
    }
  }

  /** Stops adding notes. Requests that were already sent are still completed. Undefined if there is nothing to stop. */
  const stopNotes = shallowRef<() => void>()

  const note = useWrite(
    async (text: string) => {
      const scope = getIdentityScope()
      const ids = idsOfSelection()
      const stop = new AbortController()
      stopNotes.value = () => {
        stop.abort()
        stopNotes.value = undefined
      }
      let done = 0
      let gone: unknown
      const failures: unknown[] = []
      await inBatches(ids, async (id) => {
        if (stop.signal.aborted || getIdentityScope() !== scope) return
        try {
          await addNote(id, text.trim())
          done++
        } catch (failure) {
          if (!isNotFound(failure)) {
            failures.push(failure)
            return
          }
          gone = failure
        }
        // The sheet lists the customers that still need the note. Deselect the current customer, who has the note now
        // or was deleted.
        selection.keep((one) => one !== id)
      })
      stopNotes.value = undefined
      if (getIdentityScope() !== scope) return true
      const { length: left } = selection.customers
      if (done && !left) return end()
      void showNews()
      if (!left) throw gone
      if (stop.signal.aborted) throw new Error(customerListText('cvNotesStopped', { done, left }))
      throw failures.every((failure) => failure instanceof FullError) ? new FullError() : failureOf(left)
    },
    { menu: 'customers' },
  )

  return reactive({ remove, tag, note, stopNotes })
}

const failureOf = (count = 0) =>
  new Error(count ? choosingText('cvBatchFailed', { count }) : 'mobile.requestFailed')

/** The customer already has the maximum number of notes. The server refuses another note, but doesn't say why. */
class FullError extends Error {
  constructor() {
    super(customerText('cvNoteMaxTip', { count: maxNotes }))
  }
}

/**
 * Adds a note to the customer's remark. The server can only replace the whole remark, so the current text is read
 * first. If the response to the previous try was lost, the remark may already end with this note.
 */
async function appendNote(customerId: number, note: string, isDoubtful: boolean): Promise<void> {
  const { id, remark: before } = readCustomer(customerOf(await customerApi.getCustomer(customerId)))
  if (id !== customerId) throw new Error('mobile.emptyResponse')
  if (isDoubtful && `\n${before.trim()}`.endsWith(`\n${note}`)) return
  const remark = appendCustomerNote(before, note)
  const answer = await customerApi.batchRemark({ customerIds: [customerId], remark })
  if (!hasBatchFailures(answer)) return
  const { length } = await readCustomerNotes(customerId)
  throw length < maxNotes ? new Error('mobile.requestFailed') : new FullError()
}
