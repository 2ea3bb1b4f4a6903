import { createOnce } from '@/core/createOnce'
import type { UnknownRecord } from '@/core/records'
import { useWrite } from '@/core/useWrite'
import type { ResourceKind } from '@/domain/resources/kinds/kind'

/** Creates a record of this kind from the values of its form. */
export const useRecordCreation = ({ create, findLike, menu }: ResourceKind, parent = '') =>
  useWrite(
    createOnce(
      (form: UnknownRecord) => create!(form, parent),
      (form) => findLike!(form, parent),
    ),
    { menu },
  )
