/**
 * All charts of a page share one tooltip. The page calls `provideReportTooltip` and contains one `ReportTooltip`. The
 * charts only set the tooltip's content and position. Elements that open the tooltip need the class
 * `report-chart-trigger`: a tap on any other element closes the tooltip.
 */
import {
  computed,
  inject,
  type InjectionKey,
  onBeforeUnmount,
  provide,
  type ShallowRef,
  shallowRef,
  useId,
} from 'vue'
import type { Point } from './placeTooltip'

export interface TooltipRow {
  label: string
  value: string
  /** Empty if the value has no unit. */
  unit: string
  /** The colour of the row's series. */
  color?: string
}

interface TooltipSelection {
  /** Identifies what the user has tapped; unique in the page. */
  key: string
  title: string
  rows: TooltipRow[]
  /** In window coordinates. */
  anchor: Point
}

interface ReportTooltipController {
  id: string
  selection: Readonly<ShallowRef<TooltipSelection | undefined>>
  /** Opens the tooltip, or changes its content if it is open. Called again with the same key, it closes the tooltip. */
  show: (selection: TooltipSelection) => void
  close: () => void
}

const tooltipKey: InjectionKey<ReportTooltipController> = Symbol('report-tooltip')
let lastNumber = 0

export function provideReportTooltip(): ReportTooltipController {
  const selection = shallowRef<TooltipSelection>()
  const controller: ReportTooltipController = {
    id: `report-tooltip-${++lastNumber}`,
    selection,
    show: (next) => {
      selection.value = next.key === selection.value?.key ? undefined : next
    },
    close: () => {
      selection.value = undefined
    },
  }
  provide(tooltipKey, controller)
  return controller
}

export function useReportTooltip(): ReportTooltipController {
  const controller = inject(tooltipKey)
  if (!controller) throw new Error('There is no report tooltip around this component')
  return controller
}

/** Lets one chart use the page's tooltip. When the chart is removed, its tooltip closes. */
export function useOwnTooltip() {
  const { id, selection, show, close } = useReportTooltip()
  /** Begins the keys of this chart, because the parts of two charts can have the same keys. */
  const prefix = `${useId()}:`

  /** The key of the part whose tooltip is open; empty if the tooltip is closed or belongs to another chart. */
  const selected = computed(() => {
    const key = selection.value?.key ?? ''
    return key.startsWith(prefix) ? key.slice(prefix.length) : ''
  })

  /** Closes the tooltip unless another chart opened it. */
  const closeOwn = () => {
    if (selected.value) close()
  }
  onBeforeUnmount(closeOwn)

  return {
    selected,
    show: (next: TooltipSelection) => show({ ...next, key: prefix + next.key }),
    close: closeOwn,
    /** The attributes of the button that opens the tooltip of this key. */
    trigger: (key: string) => ({
      class: 'report-chart-trigger',
      'aria-pressed': selected.value === key,
      'aria-describedby': selected.value === key ? id : undefined,
    }),
  }
}

/**
 * Returns the point to which the tooltip's arrow points. `fraction` chooses a point of the element: { x: 0.5, y: 0 } is
 * the middle of its upper edge. Without `fraction`, the arrow points to the position of the click. A click made with
 * the keyboard has no position (browsers report 0, 0), so the arrow points to the middle of the element.
 */
export function tooltipAnchor(element: Element, event?: MouseEvent, fraction?: Point): Point {
  if (!fraction && event && (event.clientX || event.clientY)) return { x: event.clientX, y: event.clientY }
  const box = element.getBoundingClientRect()
  const { x, y } = fraction ?? { x: 0.5, y: 0.5 }
  return { x: box.left + box.width * x, y: box.top + box.height * y }
}
