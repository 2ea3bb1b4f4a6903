import { computed, reactive, ref } from 'vue'

/**
 * Remembers the rows that the user chooses, to change them all at once. `getShown` returns the ids of all rows in the
 * list.
 */
export function useChoosing(getShown: () => readonly number[]) {
  const active = ref(false)
  const chosen = ref<readonly number[]>([])
  /**
   * The ids of the chosen rows that are still in the list. A reload may have removed others, which the user doesn't see
   * any more.
   */
  const ids = computed(() => {
    const shown = new Set(getShown())
    return chosen.value.filter((id) => shown.has(id))
  })

  const drop = (id: number) => (chosen.value = chosen.value.filter((one) => one !== id))
  const clear = () => (chosen.value = [])
  function stop() {
    active.value = false
    clear()
  }

  return reactive({
    active,
    ids,
    has: (id: number) => chosen.value.includes(id),
    turn: (id: number) => {
      if (chosen.value.includes(id)) drop(id)
      else chosen.value = [...chosen.value, id]
    },
    turnAll: () => {
      const shown = getShown()
      chosen.value = shown.every((id) => chosen.value.includes(id)) ? [] : shown
    },
    toggle: () => {
      active.value = !active.value
      clear()
    },
    drop,
    clear,
    stop,
  })
}
