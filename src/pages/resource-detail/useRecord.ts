import { computed } from 'vue'
import { useCreation } from '@/components/resources/useCreation'
import { useForm } from '@/components/resources/useForm'
import { useUnsaved } from '@/components/unsaved'
import type { UnknownRecord } from '@/core/records'
import { useLoad } from '@/core/useLoad'
import { useWrite } from '@/core/useWrite'
import type { ResourceKind } from '@/domain/resources/kinds/kind'
import { onPageShow } from '@/platform/pages'

/** A record and what is changed of it; without an id a new one. */
export function useRecord(kind: ResourceKind, id: string, parent: string) {
  const { menu } = kind
  const stored = useLoad(() => kind.read(id, parent), { menu })
  const refresh = async () => {
    if (id) await stored.load()
  }
  onPageShow(refresh)

  const fields = computed(() => kind.fields?.(stored.answer) ?? [])
  const form = useForm(
    () => fields.value,
    () => stored.answer?.form ?? kind.blank ?? {},
  )
  useUnsaved(() => form.isChanged)

  const updating = useWrite(
    async (values: UnknownRecord) => {
      if (stored.answer) await kind.update?.(stored.answer, values)
      return true
    },
    { menu },
  )
  const saving = id ? updating : useCreation(kind, parent)
  const turning = useWrite(
    async () => {
      if (stored.answer) await kind.turn?.(stored.answer)
      return true
    },
    { menu },
  )

  return { stored, fields, form, saving, turning, refresh }
}
