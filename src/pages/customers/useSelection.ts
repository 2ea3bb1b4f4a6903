import { computed, reactive, ref, shallowRef } from 'vue'
import type { Named } from './query'

/**
 * The customers that the user has selected for an action. Their names are stored, too: the user must see who is
 * selected even if a new search has removed these customers from the list.
 */
export function useSelection(getShown: () => readonly Named[]) {
  const active = ref(false)
  const customers = shallowRef<readonly Named[]>([])
  const ids = computed(() => new Set(customers.value.map(({ id }) => id)))
  const hasAll = computed(() => {
    const shown = getShown()
    return shown.length > 0 && shown.every(({ id }) => ids.value.has(id))
  })

  const keep = (wanted: (id: number) => boolean) =>
    (customers.value = customers.value.filter(({ id }) => wanted(id)))

  function stop() {
    active.value = false
    customers.value = []
  }

  return reactive({
    active,
    customers,
    hasAll,
    has: (id: number) => ids.value.has(id),
    turn: (customer: Named) => {
      if (ids.value.has(customer.id)) keep((id) => id !== customer.id)
      else customers.value = [...customers.value, customer]
    },
    /** Selects all loaded rows. If they are all selected already, deselects them. */
    turnAll: () => {
      const shown = getShown()
      if (hasAll.value) keep((id) => !shown.some((one) => one.id === id))
      else customers.value = [...customers.value, ...shown.filter(({ id }) => !ids.value.has(id))]
    },
    toggle: () => {
      const wasActive = active.value
      stop()
      active.value = !wasActive
    },
    keep,
    stop,
  })
}
