import { computed, reactive, ref } from 'vue'

/** Rows that are chosen one by one, to do something to all of them. `getShown` gives the ids of those in the list. */
export function useChoosing(getShown: () => readonly number[]) {
  const active = ref(false)
  const chosen = ref<readonly number[]>([])
  /** What a reload took out of the list can't be seen any more, so nothing happens to it. */
  const ids = computed(() => {
    const shown = new Set(getShown())
    return chosen.value.filter((id) => shown.has(id))
  })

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
      chosen.value = chosen.value.includes(id)
        ? chosen.value.filter((one) => one !== id)
        : [...chosen.value, id]
    },
    turnAll: () => {
      const shown = getShown()
      chosen.value = shown.every((id) => chosen.value.includes(id)) ? [] : shown
    },
    toggle: () => {
      active.value = !active.value
      clear()
    },
    keep: (kept: readonly number[]) => (chosen.value = kept),
    clear,
    stop,
  })
}
