import { computed, onScopeDispose, type Ref, watch } from 'vue'
import { useLoad } from '@/core/useLoad'
import type { ResourceType } from './catalogue'
import { type CheckoutOrder, isFinal } from './order'
import { checkPackArrival, loadPaymentOptions } from './requests'

/** Milliseconds from one answer to the next question. */
const pause = 5000
const mostPolls = 12

/** How an order stands. While somebody looks, it is asked for until nothing can change any more, for a minute or so. */
export function useOrderProgress(
  type: ResourceType,
  order: Readonly<Ref<CheckoutOrder | undefined>>,
  attentive: Readonly<Ref<boolean>>,
) {
  const payment = useLoad((signal, orderNo: string) => loadPaymentOptions(orderNo, signal))
  const arrival = useLoad(async (signal, orderNo: string) => ({
    orderNo,
    isDone: await checkPackArrival(orderNo, type, signal),
  }))

  // What is known of the order before must not be told of this one.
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
    // What failed may still be paid in a checkout that stands open.
    return !isFinal(options.value) || order.value.address !== ''
  }

  let next: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(next)
  onScopeDispose(stop)
  watch(attentive, stop)

  /** Reads everything anew, and then again by itself. */
  async function follow(polls = 0): Promise<void> {
    stop()
    if (!order.value) return
    const { orderNo } = order.value
    await payment.load(orderNo)
    // Once the resources are there, they stay.
    if (status.value === 'SUCCEEDED' && !hasArrived.value) await arrival.load(orderNo)
    stop()
    if (attentive.value && polls < mostPolls && mayChange()) next = setTimeout(follow, pause, polls + 1)
  }

  return { payment, arrival, options, status, hasArrived, follow }
}
