import { computed, watch } from 'vue'
import { useForm } from '@/components/forms/useForm'
import { useUnsaved } from '@/components/unsaved'
import { forgetSeenErrors } from '@/core/forgetSeenErrors'
import { onShowOrLanguage } from '@/core/onShowOrLanguage'
import { readId, type UnknownRecord } from '@/core/records'
import { useLoad } from '@/core/useLoad'
import { useWrite } from '@/core/useWrite'
import type { ResourceKind } from '@/domain/resources/kinds/kind'
import { onPageRefresh } from '@/platform/pages'
import { useRecordCreation } from './useRecordCreation'

/** Loads a record and holds its form. With an empty `id`, the form creates a new record. */
export function useRecord(kind: ResourceKind, id: string, parent: string) {
  const { menu, title } = kind
  const stored = useLoad(
    async () => {
      if (!id && kind.create) return { record: undefined }
      // Don't ask the server for an id that can't exist, as after a typing error in the address.
      if (!readId(id) || !kind.read) throw new Error('mobile.resourceUnavailable')
      return { record: await kind.read(id, parent) }
    },
    { menu },
  )
  onShowOrLanguage(stored.load)

  const record = computed(() => stored.answer?.record)
  const fields = computed(() => kind.fields?.(record.value) ?? [])
  const form = useForm<UnknownRecord>(
    () => fields.value,
    () => record.value?.form ?? kind.blank ?? {},
    {
      read: async () => (await kind.read!(id, parent)).form,
      write: (edited) => kind.update!(id, edited),
    },
  )
  useUnsaved(() => (saving.busy ? 'saving' : form.isChanged))
  const saving = id
    ? useWrite(() => form.save(), { menu, about: () => record.value?.name, record: () => [title, id] })
    : useRecordCreation(kind, parent)
  const turning = useWrite(
    async () => {
      if (record.value) await kind.turn?.(record.value)
      return true
    },
    {
      menu,
      findLost: async () => (await kind.read!(id, parent)).isOn !== record.value?.isOn || undefined,
    },
  )

  const busy = computed(() => saving.busy || turning.busy)
  // When the user does something else, remove the error of the previous action. The reason why the form couldn't be saved
  // stays, because the changes are still unsaved.
  const forgetError = () => (turning.error = '')
  watch(busy, (isBusy) => isBusy && forgetError())
  forgetSeenErrors(forgetError)
  onPageRefresh(() => (saving.error = ''))

  return { stored, record, fields, form, saving, turning, busy }
}
