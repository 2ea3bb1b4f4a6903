import { computed, type MaybeRefOrGetter, nextTick, ref } from 'vue'
import type { UnknownRecord } from '@/core/records'
import { type Edit, type RecordAccess, useEdit } from '@/core/useEdit'
import type { ResourceField } from '@/domain/resources/fields'
import { findFormErrors } from '@/domain/resources/formErrors'

export interface Form<Values extends object> extends Edit<Values> {
  /** By field, from the first try to send the form on. */
  readonly errors: Readonly<Record<string, string>>
  /** Whether all is filled in. If not, the first field to mend comes into view. */
  check: (form: HTMLElement | null) => boolean
}

/** The values of a form that is drawn from fields. Those of a new record begin as `opened` says. */
export function useForm<Values extends object>(
  fields: () => readonly ResourceField[],
  opened: MaybeRefOrGetter<Values>,
  access?: RecordAccess<Values>,
): Form<Values> {
  const edit = useEdit(opened, access)
  const isTried = ref(false)
  const errors = computed(() => (isTried.value ? findFormErrors(fields(), edit.values as UnknownRecord) : {}))

  function check(form: HTMLElement | null): boolean {
    isTried.value = true
    if (!Object.keys(errors.value).length) {
      // What a next step asks for wasn't tried yet.
      isTried.value = false
      return true
    }
    void nextTick(() => form?.querySelector('.is-invalid')?.scrollIntoView({ block: 'nearest' }))
    return false
  }

  return Object.assign(edit, { errors, check }) as unknown as Form<Values>
}
