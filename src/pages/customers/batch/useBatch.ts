import { customerApi } from '@/api/customers'
import type { PagedList } from '@/components/usePagedList'
import { recordId } from '@/core/answers'
import { countFailures } from '@/core/batchAnswer'
import { identityRevision } from '@/core/identityScope'
import { firstText, isRecord } from '@/core/records'
import { isUnconfirmed, useWrite } from '@/core/useWrite'
import { appendCustomerNote, hasBatchFailures, readCustomerNotes } from '@/domain/customers/notes'
import { customerOf, type CustomerRecord, readCustomerId } from '@/domain/customers/record'
import { translate } from '@/i18n/translate'
import type { useSelection } from '../useSelection'

/**
 * What can be done to all chosen customers. Each write ends the choice once everything is done. `showNews` reads the rows
 * again that the user sees.
 */
export function useBatch(
  selection: ReturnType<typeof useSelection>,
  people: Pick<PagedList<CustomerRecord>, 'list' | 'error' | 'reload'>,
  showNews: () => Promise<void>,
) {
  const idsOfSelection = () => selection.customers.map(({ id }) => id)

  /** The sheet waits for the write, not for the rows. */
  function end(): true {
    selection.stop()
    void showNews()
    return true
  }

  const remove = useWrite(
    async () => {
      const shown = people.list.map(recordId)
      let refused: readonly number[] = []
      try {
        const answer = await customerApi.deleteCustomer({ customerIds: idsOfSelection() })
        refused = refusedIn(answer)
        const failed = countFailures(answer)
        if (failed) throw failureOf(failed)
      } catch (failure) {
        // Some may be gone all the same: only those that are left can be deleted again.
        if (refused.length) {
          selection.keep((id) => refused.includes(id))
          void showNews()
          throw failure
        }
        await people.reload()
        if (people.error) throw failure
        const left = new Set(people.list.map(recordId))
        selection.keep((id) => left.has(id) || !shown.includes(id))
        if (selection.customers.length) throw failure
      }
      return end()
    },
    { menu: 'customer' },
  )

  const tag = useWrite(
    async (labelId: number) => {
      const customerIds = idsOfSelection()
      const answer = await customerApi.batchUpdateLabels({ customerIds, addLabelIds: [labelId] })
      if (hasBatchFailures(answer)) throw failureOf(countFailures(answer))
      return end()
    },
    { menu: 'customer' },
  )

  /** Notes that may have been kept although no answer came. */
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

  const note = useWrite(
    async (text: string) => {
      const revision = identityRevision.value
      const failed = new Set<number>()
      for (const id of idsOfSelection()) {
        if (identityRevision.value !== revision) return true
        await addNote(id, text.trim()).catch(() => failed.add(id))
      }
      if (!failed.size) return end()
      selection.keep((id) => failed.has(id))
      void showNews()
      throw failureOf(failed.size)
    },
    { menu: 'customer' },
  )

  return { remove, tag, note }
}

/** Whom the answer names as left undone. Not every server names them. */
function refusedIn(answer: unknown): number[] {
  const items: unknown[] = isRecord(answer) && Array.isArray(answer.items) ? answer.items : []
  return items
    .filter(isRecord)
    .filter(({ success }) => success === false)
    .map(({ customerId }) => readCustomerId(customerId))
    .filter(Boolean)
}

const failureOf = (count = 0) =>
  new Error(count ? translate('mobile.cvBatchFailed', { count }) : 'mobile.requestFailed')

/**
 * The server takes the remark as a whole, so it must be that of the right customer. It may also keep it as a single note,
 * in which a doubtful one is the last line.
 */
async function appendNote(customerId: number, note: string, isDoubtful: boolean): Promise<void> {
  const customer = customerOf(await customerApi.getCustomer(customerId))
  if (recordId(customer) !== customerId) throw new Error('mobile.emptyResponse')
  if (isDoubtful && `\n${firstText(customer.remark).trim()}`.endsWith(`\n${note}`)) return
  const remark = appendCustomerNote(customer.remark, note)
  const answer = await customerApi.batchRemark({ customerIds: [customerId], remark })
  if (hasBatchFailures(answer)) throw new Error('mobile.requestFailed')
}
