import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { errorText } from '@/core/answers'
import { getIdentityScope } from '@/core/identityScope'
import { useLoad } from '@/core/useLoad'
import { ensureUserIdentity } from '@/core/userIdentity'
import { useWrite } from '@/core/useWrite'
import { resourceListUrl } from '@/domain/resources/routes'
import { translate } from '@/i18n/translate'
import { onPageCover, redirectPage } from '@/platform/pages'
import { takeTurn } from '@/platform/tabLock'
import { openWindowInTap } from '@/platform/tapWindow'
import { isSameOffer, type ResourceType } from './catalogue'
import { resolveCheckoutUrl } from './checkoutAddress'
import { type CheckoutOrder, isFinal } from './order'
import { createPackOrder, loadPaymentOptions, loadResourcePacks, switchPaymentMethod } from './requests'
import { expectNoOrder, expectOrder, forgetOrder, readSavedOrder, saveOrder } from './savedOrder'
import { PurchaseError, purchaseText, sayInstead } from './texts'
import { useAttention } from './useAttention'
import { useOrderProgress } from './useOrderProgress'

type Screen =
  | { name: 'loading' | 'catalogue' }
  /** Unconfirmed: nobody knows whether there is an order, so no other one may follow. */
  | { name: 'stopped' | 'unconfirmed'; reason: string }
  | ({ name: 'order' } & CheckoutOrder)

/**
 * One purchase, from the choice to the resources. The buyer pays in another window, or in the app's place, so the page
 * may be out of sight or gone at any moment: an order is created once, saved before its checkout opens, and shown again
 * until the buyer wants another one.
 */
export function usePurchase(type: ResourceType) {
  const place = shallowRef<Screen>({ name: 'loading' })
  const scope = getIdentityScope()
  const screen = computed<Screen>(() =>
    getIdentityScope() === scope ? place.value : { name: 'stopped', reason: purchaseText('identityChanged') },
  )
  const attentive = useAttention()

  const opening = useLoad(
    async () => {
      await ensureUserIdentity()
      return true
    },
    { menu: '' },
  )
  const catalogue = useLoad((signal) => loadResourcePacks(type, signal))
  const chosenId = ref('')
  const chosen = computed(() => catalogue.answer?.find(({ id }) => id === chosenId.value))
  const order = computed(() => (screen.value.name === 'order' ? screen.value : undefined))
  const progress = useOrderProgress(type, order, attentive)

  const steps = useWrite((step: () => Promise<CheckoutOrder | true>) => step(), { lateFailure: 'drop' })

  // Whatever went wrong on the way, it is paid. A server that lags behind may call it unpaid once more: without the
  // address nobody is sent to pay again.
  watch(progress.status, (status) => {
    if (status !== 'SUCCEEDED' || !order.value) return
    steps.error = ''
    place.value = { ...order.value, address: '' }
  })

  async function open() {
    await opening.load()
    if (!opening.answer) return
    place.value = findPlace()
    await refresh()
  }
  void open()

  /** The packs are offered only where no order is known or expected, also none from another window. */
  function findPlace(): Screen {
    try {
      const orderNo = readSavedOrder(type)
      return orderNo ? { name: 'order', orderNo, address: '' } : { name: 'catalogue' }
    } catch (failure) {
      return { name: 'unconfirmed', reason: errorText(failure) }
    }
  }

  async function refresh() {
    if (steps.busy) return
    if (screen.value.name === 'catalogue') await catalogue.load()
    await progress.follow()
  }
  watch(attentive, (isBack) => isBack && refresh())

  /** Ends when another page comes in front: nobody is sent to a checkout from there. */
  let visit = new AbortController()

  function leave() {
    visit.abort()
    visit = new AbortController()
    steps.drop()
    // An order may be on its way, whose answer nobody hears any more.
    if (place.value.name === 'catalogue') place.value = findPlace()
  }
  onPageCover(leave)
  onScopeDispose(leave)

  /** `prepare` finds the order to be paid, or gives true when there is none. */
  async function goToCheckout(prepare: () => Promise<CheckoutOrder | true>) {
    if (steps.busy) return
    // Browsers open a window only in the tap, before anything is asked.
    const checkout = openWindowInTap(translate('mobile.loading'), { inPlace: true })
    const ready = await steps.run(prepare)
    try {
      if (ready && ready !== true) {
        place.value = { name: 'order', ...ready }
        saveOrder(type, ready.orderNo)
        if (!ready.address) throw new PurchaseError('launchFailed')
        if (!(await checkout.go(resolveCheckoutUrl(ready.address)))) throw new PurchaseError('popupBlocked')
      }
    } catch (failure) {
      steps.error = errorText(sayInstead(failure, 'launchFailed'))
    } finally {
      checkout.close()
    }
    if (attentive.value) await refresh()
  }

  function choose(id: string) {
    if (steps.busy) return
    chosenId.value = id
    steps.error = ''
  }

  async function pay() {
    const { value: seen } = chosen
    const { signal } = visit
    if (!seen) return
    let endTurn: (() => void) | undefined
    await goToCheckout(async () => {
      // The page may be open twice, also in another tab.
      endTurn = await takeTurn(`order ${type}`)
      place.value = findPlace()
      if (!endTurn && place.value.name === 'catalogue')
        place.value = { name: 'unconfirmed', reason: purchaseText('createUnknown') }
      if (place.value.name !== 'catalogue') return true
      await catalogue.load()
      // A failure is told in the list's place.
      if (catalogue.error || signal.aborted) return true
      try {
        const offer = catalogue.answer?.find((pack) => isSameOffer(pack, seen))
        if (!offer) throw new PurchaseError('catalogChanged')
        expectOrder(type)
        const created = await createPackOrder(type, offer)
        if (!created) place.value = findPlace()
        return created ?? true
      } catch (failure) {
        expectNoOrder(type)
        chosenId.value = ''
        throw failure
      }
    })
    endTurn?.()
  }

  /** Whoever has looked there may order again. This page would still say to look, so it goes. */
  async function checkBills() {
    await redirectPage(resourceListUrl('bills'))
    expectNoOrder(type)
  }

  /** The order while it can be paid, and true once that is over. */
  const askAgain = async ({ orderNo, address }: CheckoutOrder) =>
    isFinal(await loadPaymentOptions(orderNo)) || { orderNo, address }

  const withOrder = (act: (current: CheckoutOrder) => Promise<void>) => async () => {
    if (order.value) await act(order.value)
  }
  const resume = withOrder((current) => goToCheckout(() => askAgain(current)))
  const changeMethod = withOrder(({ orderNo }) =>
    goToCheckout(async () => {
      const changed = await switchPaymentMethod(orderNo, visit.signal)
      // The address is told only once, and is needed to go on after a look at the bills.
      if (order.value?.orderNo === orderNo) place.value = { name: 'order', ...changed }
      return changed
    }),
  )
  const buyAgain = withOrder(async (current) => {
    const next = await steps.run(async () => {
      const order = await askAgain(current)
      // In another window there may be a new one already.
      if (order === true && readSavedOrder(type) === current.orderNo) forgetOrder(type)
      return order
    })
    if (next === true) {
      chosenId.value = ''
      place.value = { name: 'catalogue' }
    }
    await refresh()
  })

  return {
    screen,
    opening,
    open,
    refresh,
    catalogue,
    chosen,
    choose,
    steps,
    pay,
    checkBills,
    progress,
    resume,
    changeMethod,
    buyAgain,
  }
}
