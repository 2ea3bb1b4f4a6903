// eslint-disable-next-line no-restricted-imports -- The components that this module creates show the missing code.
import { type Component, defineAsyncComponent, h, shallowRef, type VNode } from 'vue'
import { commonText } from '@/i18n/firstTexts'
import BusyState from './BusyState.vue'
import UiSheet from './overlays/UiSheet.vue'

type Load<Late> = () => Promise<{ default: Late }>

/** `draw` shows what is in the component's place until its code is there. `error` is empty while it is being loaded. */
const late = <Late extends Component>(
  load: Load<Late>,
  draw: (error: string, retry: () => void) => VNode,
): Late => {
  /** Loads the code again. Set if the latest try has failed. */
  const next = shallowRef<() => void>()
  function retry() {
    const again = next.value
    next.value = undefined
    again?.()
  }
  return defineAsyncComponent({
    loader: load,
    delay: 0,
    loadingComponent: () => draw(next.value ? commonText('networkError') : '', retry),
    onError: (_error, again) => (next.value = again),
  })
}

/**
 * A part of a page whose code is loaded when the part is first drawn. Until then, "Loading…" or an error with a "Retry"
 * button is in its place, with the class `late`. Don't save a form that contains such an element: the user hasn't seen
 * all settings.
 */
export const latePart = <Late extends Component>(load: Load<Late>): Late =>
  late(load, (error, retry) => h(BusyState, { class: 'late', loading: !error, error, onRetry: retry }))

/** A sheet whose code is loaded when it first opens. Until then, a small sheet is open, which also emits `close`. */
export const lateSheet = <Late extends Component>(load: Load<Late>): Late =>
  late(load, (error, retry) =>
    h(UiSheet, { class: 'late', title: error || commonText('loading'), onVnodeMounted: retry }, () =>
      error
        ? h('button', { type: 'button', class: 'btn is-soft is-wide', onClick: retry }, commonText('retry'))
        : h('div', { class: 'state' }, h('span', { class: 'spinner' })),
    ),
  )
