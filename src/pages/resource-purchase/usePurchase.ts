import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { errorText } from '@/core/answers'
import { getIdentityScope } from '@/core/identityScope'
import { sessionStore } from '@/core/session'
import { useLoad } from '@/core/useLoad'
import { ensureUserIdentity } from '@/core/userIdentity'
import { useWrite } from '@/core/useWrite'
import { resourceListUrl } from '@/domain/resources/routes'
import { commonText } from '@/i18n/firstTexts'
import { onPageCover, redirectPage } from '@/platform/pages'
import { onNetworkChange } from '@/platform/system'
import { takeTurn } from '@/platform/tabLock'
import { openWindowInTap } from '@/platform/tapWindow'
import { isSameOffer, type ResourceType } from './catalogue'
import { resolveCheckoutUrl } from './checkoutAddress'
import { type CheckoutOrder, isFinal } from './order'
import { createPackOrder, loadPaymentOptions, loadResourcePacks, switchPaymentMethod } from './requests'
import { expectNoOrder, expectOrder, forgetOrder, readSavedOrder, saveOrder } from './savedOrder'
import { PurchaseError, purchaseText, sayInstead, type Trouble } from './texts'
import { useAttention } from './useAttention'
import { useOrderProgress } from './useOrderProgress'

type Screen =
  | { name: 'loading' | 'catalogue' }
  /** "unconfirmed": an order may have been created, so the buyer can't create another one. */
  | { name: 'stopped' | 'unconfirmed'; reason: string }
  | ({ name: 'order' } & CheckoutOrder)

/**
 * One purchase, from choosing a pack until its resources arrive. The checkout opens in another window or replaces the
 * app, so this page may be covered or closed at any moment. Therefore an order is created only once, saved before its
 * checkout opens, and shown again until the buyer wants another one.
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

  /**
   * The buyer's actions, one at a time. The error says why the latest one failed. It stays until the buyer does something
   * else: leaving the page isn't enough, because the checkout window may hide the page before the error can be read.
   */
  const steps = useWrite((step: () => Promise<CheckoutOrder | true>) => step(), { lateFailure: 'drop' })

  // When the order is paid, earlier errors no longer matter. Also remove the checkout address: the server may report
  // the order as unpaid once more, and the buyer must not pay twice.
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

  /**
   * Returns the screen to show. If this tab or another one has an order or is creating one, the buyer can't choose a
   * pack.
   */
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
  // The server names the packs in the user's language.
  watch(() => sessionStore.locale, refresh)
  onScopeDispose(onNetworkChange((isConnected) => isConnected && attentive.value && refresh()))

  /** The buyer has asked for the newest data. Beside it, an old error would look as if loading had failed. */
  function reload() {
    steps.error = ''
    return refresh()
  }

  /**
   * Aborted when another page covers this one, because the checkout must not open while the user is somewhere else, and
   * when another user signs in or the tenant changes: the order would be theirs.
   */
  let visit = new AbortController()

  function leave() {
    visit.abort()
    visit = new AbortController()
    steps.drop()
    // If the server is creating an order at this moment, the app will ignore the answer. Don't offer the packs again in
    // this case: the buyer could order twice.
    if (place.value.name === 'catalogue') place.value = findPlace()
  }
  onPageCover(leave)
  onScopeDispose(leave)
  watch(getIdentityScope, leave, { flush: 'sync' })

  /** Opens the checkout. `prepare` returns the order to be paid, or true if there is none. */
  async function goToCheckout(prepare: () => Promise<CheckoutOrder | true>) {
    if (steps.busy) return
    // Open the window first: browsers allow that only during the tap, not after a request.
    const checkout = openWindowInTap(commonText('loading'), { inPlace: true })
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
      // If the buyer has opened this page twice, for example in two tabs, only one of the two pages is allowed to
      // create an order.
      endTurn = await takeTurn(`order ${type}`)
      place.value = findPlace()
      if (!endTurn && place.value.name === 'catalogue')
        place.value = { name: 'unconfirmed', reason: purchaseText('createUnknown') }
      if (place.value.name !== 'catalogue') return true
      const packs = await loadResourcePacks(type, signal)
      try {
        const offer = packs.find((pack) => isSameOffer(pack, seen))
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

  /**
   * Opens the list of bills, where the buyer can see whether an order was created. After that, the buyer can order
   * again. The list replaces this page, because this page would still refuse a new order.
   */
  async function checkBills() {
    await redirectPage(resourceListUrl('bills'))
    expectNoOrder(type)
  }

  /** Returns the order if it can still be paid, or true if its status is final. */
  const askAgain = async ({ orderNo, address }: CheckoutOrder, trouble: Trouble) =>
    isFinal(await loadPaymentOptions(orderNo, trouble)) || { orderNo, address }

  const withOrder = (act: (current: CheckoutOrder) => Promise<void>) => async () => {
    if (order.value) await act(order.value)
  }
  const resume = withOrder((current) => goToCheckout(() => askAgain(current, 'launchFailed')))
  const changeMethod = withOrder(({ orderNo }) =>
    goToCheckout(async () => {
      const changed = await switchPaymentMethod(orderNo, visit.signal)
      // Keep the address even if the buyer has opened another page meanwhile: the server sends it only once.
      if (order.value?.orderNo === orderNo) place.value = { name: 'order', ...changed }
      return changed
    }),
  )
  const buyAgain = withOrder(async (current) => {
    const next = await steps.run(async () => {
      const order = await askAgain(current, 'invalidResponse')
      // Another tab may have stored a new order already, which must not be deleted.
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
    reload,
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
