import { computed, type MaybeRefOrGetter, nextTick, ref, toValue } from 'vue'
import type { UnknownRecord } from '@/core/records'
import { type Edit, type RecordAccess, useEdit } from '@/core/useEdit'
import type { ResourceField } from '@/domain/resources/fields'
import { findFormErrors } from './formErrors'

export interface Form<Values extends object> extends Edit<Values> {
  /** Error messages by field key; empty until the user first tries to submit the form. */
  readonly errors: Readonly<Record<string, string>>
  /** Returns true if the form has no errors. Otherwise scrolls to the first field with an error and returns false. */
  check: (form: HTMLElement | null) => boolean
}

/** The values and errors of a form that is drawn from `fields`. `opened` has the initial values. */
export function useForm<Values extends object>(
  fields: () => readonly ResourceField[],
  opened: MaybeRefOrGetter<Values>,
  access?: RecordAccess<Values>,
): Form<Values> {
  const edit = useEdit(opened, access)
  const isTried = ref(false)
  const errors = computed(() => {
    if (!isTried.value) return {}
    const stored = access ? toValue(opened) : {}
    return findFormErrors(fields(), edit.values as UnknownRecord, stored)
  })

  function check(form: HTMLElement | null): boolean {
    isTried.value = true
    if (!Object.keys(errors.value).length) {
      // If the form has another step, don't mark the empty fields of that step before the user has tried to submit it.
      isTried.value = false
      return true
    }
    void nextTick(() => form?.querySelector('.is-invalid')?.scrollIntoView({ block: 'nearest' }))
    return false
  }

  return Object.assign(edit, { errors, check }) as unknown as Form<Values>
}
