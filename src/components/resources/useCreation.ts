import type { UnknownRecord } from '@/core/records'
import { useWrite } from '@/core/useWrite'
import { createOnce } from '@/domain/resources/createOnce'
import { type ResourceKind, typedText } from '@/domain/resources/kinds/kind'

/** Makes a record of a kind from the values of its form. */
export function useCreation(kind: ResourceKind, parent = '') {
  const { write, findLost } = createOnce(
    (form: UnknownRecord) => kind.create!(form, parent),
    async (form) => {
      const name = typedText(form.name)
      const { list } = await kind.list({ page: 1, query: name, parent })
      return list.filter((record) => record.name === name)
    },
    (id, form) => kind.update?.({ id }, form),
  )
  return useWrite(write, { menu: kind.menu, findLost })
}
