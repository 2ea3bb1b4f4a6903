import { computed, nextTick, reactive, ref, shallowRef } from 'vue'
import type { UnknownRecord } from '@/core/records'
import type { ResourceField } from '@/domain/resources/fields'
import { findFormErrors } from '@/domain/resources/formErrors'

/**
 * The values of a form for a record that may be read anew meanwhile: what the user has changed stays, the rest follows
 * the record. Errors show from the first try to send the form.
 */
export function useForm(fields: () => readonly ResourceField[], stored: () => UnknownRecord) {
  const changes = shallowRef<UnknownRecord>({})
  const isTried = ref(false)

  const values = computed({
    get: () => ({ ...stored(), ...changes.value }),
    set: (next: UnknownRecord) => {
      const before = stored()
      const isNew = ([key, value]: [string, unknown]) => String(value ?? '') !== String(before[key] ?? '')
      changes.value = Object.fromEntries(Object.entries(next).filter(isNew))
    },
  })
  const errors = computed(() => (isTried.value ? findFormErrors(fields(), values.value) : {}))
  const isChanged = computed(() => Object.keys(changes.value).length > 0)

  /** Whether all is filled in. If not, the first field to mend comes into view. */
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

  const reset = () => {
    changes.value = {}
    isTried.value = false
  }

  return reactive({ values, errors, isChanged, check, reset })
}
