import { computed } from 'vue'
import { useCreation } from '@/components/resources/useCreation'
import { useForm } from '@/components/resources/useForm'
import { useUnsaved } from '@/components/unsaved'
import { OwnChanges } from '@/core/ownChanges'
import type { UnknownRecord } from '@/core/records'
import { useLoad } from '@/core/useLoad'
import { readFirst, useWrite } from '@/core/useWrite'
import type { ResourceKind } from '@/domain/resources/kinds/kind'
import { onPageShow } from '@/platform/pages'

/** A record and what is changed of it; without an id a new one. */
export function useRecord(kind: ResourceKind, id: string, parent: string) {
  const { menu } = kind
  const stored = useLoad(
    async () => {
      if (!id && kind.create) return { record: undefined }
      // All ids are numbers. A mistyped address needs no server to find out.
      if (!/^\d+$/.test(id) || !kind.read) throw new Error('mobile.resourceUnavailable')
      return { record: await kind.read(id, parent) }
    },
    { menu },
  )
  onPageShow(() => stored.load())

  const record = computed(() => stored.answer?.record)
  const fields = computed(() => kind.fields?.(record.value) ?? [])
  const form = useForm(
    () => fields.value,
    () => record.value?.form ?? kind.blank ?? {},
  )
  useUnsaved(() => form.isChanged)

  const changes = new OwnChanges()
  const updating = useWrite(
    async (values: UnknownRecord) => {
      const before = record.value?.form
      if (!before || !kind.read) return true
      const newest = await readFirst(kind.read(id, parent))
      await kind.update?.(newest, changes.mergeInto(newest.form, before, values))
      changes.forget()
      return true
    },
    { menu },
  )
  const saving = id ? updating : useCreation(kind, parent)
  const turning = useWrite(
    async () => {
      if (record.value) await kind.turn?.(record.value)
      return true
    },
    { menu },
  )

  return { stored, record, fields, form, saving, turning }
}
