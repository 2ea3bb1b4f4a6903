import { computed, onScopeDispose, type Ref, watch } from 'vue'
import { useLoad } from '@/core/useLoad'
import type { ResourceType } from './catalogue'
import { type CheckoutOrder, isFinal } from './order'
import { checkPackArrival, loadPaymentOptions } from './requests'

/** The time between an answer and the next request, in milliseconds. */
const pause = 5000
const mostPolls = 12

/**
 * Follows the status of an order. While the user looks at the page, the status is loaded every few seconds, until it
 * can't change any more or about a minute has passed.
 */
export function useOrderProgress(
  type: ResourceType,
  order: Readonly<Ref<CheckoutOrder | undefined>>,
  attentive: Readonly<Ref<boolean>>,
) {
  const payment = useLoad((signal, orderNo: string) => loadPaymentOptions(orderNo, 'invalidResponse', signal))
  const arrival = useLoad(async (signal, orderNo: string) => ({
    orderNo,
    isDone: await checkPackArrival(orderNo, type, signal),
  }))

  // `payment` and `arrival` may still hold answers about the previous order: ignore those.
  const options = computed(() => {
    const { answer } = payment
    return answer && answer.billingOrderNo === order.value?.orderNo ? answer : undefined
  })
  const status = computed(() => options.value?.orderStatus ?? 'UNKNOWN')
  const hasArrived = computed(() => {
    const { answer } = arrival
    return answer?.isDone === true && answer.orderNo === order.value?.orderNo
  })

  function mayChange(): boolean {
    if (!order.value || !options.value) return false
    if (status.value === 'SUCCEEDED') return !hasArrived.value
    // The buyer can still pay a failed order if it has a checkout address.
    return !isFinal(options.value) || order.value.address !== ''
  }

  let next: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(next)
  onScopeDispose(stop)
  watch(attentive, stop)

  /** Loads the status now, and then repeatedly. */
  async function follow(polls = 0): Promise<void> {
    stop()
    if (!order.value) return
    const { orderNo } = order.value
    await payment.load(orderNo)
    // Once the resources have arrived, they stay, so there is no need to ask the server again.
    if (status.value === 'SUCCEEDED' && !hasArrived.value) await arrival.load(orderNo)
    stop()
    if (attentive.value && polls < mostPolls && mayChange()) next = setTimeout(follow, pause, polls + 1)
  }

  return { payment, arrival, options, status, hasArrived, follow }
}
