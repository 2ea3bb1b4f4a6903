import { computed } from 'vue'
import { useForm } from '@/components/resources/useForm'
import { useUnsaved } from '@/components/unsaved'
import type { UnknownRecord } from '@/core/records'
import { useLoad } from '@/core/useLoad'
import { useWrite } from '@/core/useWrite'
import { createOnce } from '@/domain/resources/createOnce'
import { type ResourceKind, typedText } from '@/domain/resources/kinds/kind'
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

  const creation = createOnce(
    (values: UnknownRecord) => kind.create!(values, parent),
    async ({ name }) => {
      const { list } = await kind.list({ page: 1, query: typedText(name), parent })
      return list.filter((record) => record.name === typedText(name))
    },
  )
  const saving = useWrite(
    async () => {
      if (!stored.answer) return creation.write(form.values)
      await kind.update!(stored.answer, form.values)
      return true
    },
    { menu, findLost: creation.findLost },
  )
  const turning = useWrite(
    async () => {
      await kind.turn!(stored.answer!)
      return true
    },
    { menu },
  )

  return { stored, fields, form, saving, turning, refresh }
}
