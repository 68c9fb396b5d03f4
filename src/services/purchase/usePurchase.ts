import { shallowReactive, watch } from 'vue'
import { getUnshownMessage, isResponseLost, mayHaveSucceeded, RequestError, toastIfMessageEmpty } from '@/apis/http'
import { formatRoute, usePage } from '@/navigation'
import { showLoadingOverlay, showModal, toast } from '@/platform/feedback'
import { METHOD } from '@/services/payCodes'
import { openLoginOnError } from '@/store/gate'
import { userId } from '@/store/session'
import { formatCents, formatPrice, toCents, type Amount } from '@/utils/prices'
import { storeOrderOf } from './afterPayment'
import { discountOf, priceOf, splitPrice } from './amounts'
import { clearChannelResult } from './channelResults'
import { getMethodError, payThroughChannel, prepareChannel } from './channels'
import { COIN_NAME, costsCoins, handleCoinError, loadCurrency } from './coins'
import { earlierPayments } from './earlierPayments'
import { applyResult, findPayingPage, isPageBlocked, payingPages } from './paymentResults'
import { payments, type Payment } from './payments'
import { applyEvent, onPaid, startPayment } from './paymentStates'
import { isComplete, purposes } from './purposes'
import type { Offer, Order, PaymentChoice, Purchase, PurchaseOptions, Purpose } from './types'

export const ORDER_CLOSED = '订单已关闭'

const NO_CHOICE: PaymentChoice = { amount: '', integral: '0' }

/**
 * Sells something on a page: from the tap on the buy button until the result of the payment is known. In setup:
 *
 *     const purchase = usePurchase('course', {
 *       product: () => ({ kind: 'course', id, name: course.value.courseTitle }),
 *       target: () => `/pages/home/courseDetail/CourseDetail?courseId=${id}&teacher=${teacher}`,
 *       createOrder: ({ integral }) => generateOrderNO({ articleId: id, integral, buyType: 'SINGLE', payWay: 'MONEY' }),
 *       payWithCoins: () => buyRightnow({ articleId: id, teacId: columnId, integral: 0 }),
 *       checkOwned: () => request.reload().then((found) => found && found.userBuyStatus !== 'MEMBER'),
 *     })
 *     const loadOffer = async () => ({
 *       queryType: QUERY_TYPE.COURSE,
 *       priceInfo: await getUserIntegralPayInfo({ articleId: id }),
 *     })
 *     const buy = () => requireLoginAndPhone() && purchase.start(loadOffer)
 *
 * and in the template:
 *
 *     <button :disabled="purchase.isLocked" @click="buy">购买</button>
 *     <PaySheet :purchase="purchase" />
 *
 * `checkOwned` runs first, for lessons and if an earlier payment is in doubt. Once the user has confirmed, `target` is read,
 * and `createOrder` or `payWithCoins` runs. A page without a `PaySheet` calls `purchase.pay({ method, amount })`. Double taps,
 * loading overlays, messages, earlier payments and the way to the next page are taken care of.
 */
export function usePurchase(purpose: Purpose, options: PurchaseOptions): Purchase {
  const page = usePage()
  const settings = purposes[purpose]
  const { checkOwned } = options
  const earlier = earlierPayments(page, purpose, checkOwned)
  const state = shallowReactive({ isBusy: false, sheetOffer: undefined as Offer | undefined })
  const isLocked = () => state.isBusy || isPageBlocked(page)
  const paysWithCoins = () => options.payWithCoins !== undefined && costsCoins(purpose)

  async function loadCurrencyIfNeeded() {
    if (options.payWithCoins && !settings.alwaysCostsCoins) await loadCurrency()
  }
  // The page shows its prices in the right currency as soon as that is known. If this fails, the purchase tries again.
  loadCurrencyIfNeeded().catch(() => undefined)

  // This page may be out of date once the server has confirmed a payment. If it is the page's own payment, and the channel
  // hasn't reported the result before, the page only now reacts to it, and needs no update.
  onPaid((payment) => {
    if (payment.state !== 'confirmed') return
    const isFirstResultHere = !payment.resultReceivedAt && payingPages.get(payment.createdAt) === page
    if (!isFirstResultHere) return checkOwned?.(payment.product)
  })

  // When the user has closed the notice that the result of this page's payment isn't known, the page checks it once more.
  const findUnknownPayment = () =>
    payments().find(
      (payment) => payment.state === 'unknown' && !payment.hasUnreadNotice && findPayingPage(payment) === page,
    )
  watch(
    () => findUnknownPayment()?.createdAt,
    async () => {
      const payment = findUnknownPayment()
      if (payment && (await checkOwned?.(payment.product))) await applyResult(payment, 'confirmed')
    },
  )

  /**
   * Runs a step of the purchase, unless another one is running. Before that it finds out how earlier payments ended, which
   * may end this purchase. `isFirstStep`: the pay sheet wasn't open before.
   */
  async function runStep(step: (closeOverlay: () => void) => Promise<unknown>, isFirstStep: boolean) {
    if (isLocked()) return
    state.isBusy = true
    state.sheetOffer = undefined
    const startedAt = Date.now()
    const closeOverlay = showLoadingOverlay('正在加载', page.key)
    try {
      await loadCurrencyIfNeeded()
      const product = options.product()
      if (!(await earlier.mayBuy(product))) return
      // The user may have bought it on another phone since the page was loaded.
      const isAlreadyOwned = isFirstStep && settings.unlocksLessons && (await checkOwned?.(product))
      if (isAlreadyOwned) return toast('您已购买，无需再次支付')
      await step(closeOverlay)
    } catch (error) {
      toast(getUnshownMessage(error))
      openLoginOnError(error, startedAt)
      if (!(error instanceof RequestError)) console.error(error)
    } finally {
      closeOverlay()
      state.isBusy = false
    }
  }

  async function openSheet(offer: Offer | (() => Promise<Offer>), closeOverlay: () => void) {
    const needsOffer = !paysWithCoins() || settings.hasSheetForCoins || settings.confirmsCoins
    if (!needsOffer) return payWithCoins(NO_CHOICE)
    const loadedOffer = typeof offer === 'function' ? await offer() : offer
    assertHasPrice(loadedOffer)
    if (paysWithCoins() && settings.confirmsCoins) return confirmCoins(loadedOffer, closeOverlay)
    state.sheetOffer = loadedOffer
  }

  // Paying with coins

  /** The page shows a price in yuan, so the user is asked before coins are taken. */
  async function confirmCoins(offer: Offer, closeOverlay: () => void) {
    const choice = { ...NO_CHOICE, ...splitPrice(offer, false) }
    const { name } = options.product()
    const discount = discountOf(offer)
    const lines = [`将从余额支付 ${formatPrice(choice.amount)} ${COIN_NAME}`]
    if (name) lines.unshift(`购买「${name}」`)
    if (discount) lines.push(`已优惠 ${formatPrice(formatCents(discount))} ${COIN_NAME}`)

    closeOverlay()
    const isConfirmed = await showModal({ title: '确认购买', texts: lines.join('\n'), confirmText: '确认支付' })
    if (!isConfirmed) return
    await payWithCoins(choice).finally(showLoadingOverlay('正在支付', page.key))
  }

  async function payWithCoins(choice: PaymentChoice) {
    const payment = { ...createPayment(choice), isFree: true }
    try {
      const isPaid = await sendTracked(payment, async () => {
        await options.payWithCoins!(choice)
        return true
      })
      if (isPaid) await finishFreePayment(payment)
    } catch (error) {
      if (isResponseLost(error)) toast('网络异常，还没有确认购买结果')
      else await handleCoinError(error)
    }
  }

  // Paying with money

  async function payWithMoney(choice: PaymentChoice, offer?: Offer) {
    if (offer?.expiresAt && offer.expiresAt <= Date.now()) return toast(ORDER_CLOSED)
    const methodError = isZero(choice.amount) ? '' : await getMethodError(purpose, choice.method)
    if (methodError) return toast(methodError)

    const draft = createPayment(choice, offer)
    const createOrder = async () => options.createOrder(choice)
    // If beans cover the price, the server takes them when it creates the order.
    const takesBeans = draft.isFree && checkOwned
    const created = await (takesBeans ? sendTracked(draft, createOrder) : createOrder())
    if (created === false || created === undefined) return
    if (!created || !isComplete(purpose, created)) return toast('订单没有生成，请稍后再试')

    // Some endpoints send a number, which would later not equal the same number as a text.
    const order = { ...created, orderNo: String(created.orderNo) }
    const amount = order.amount ?? choice.amount
    const payment = addOrder({ ...draft, isFree: isZero(amount) }, order)
    storeOrderOf(payment)
    if (payment.isFree) return finishFreePayment(payment)
    if (!choice.method) return toast('当前未配置支付方式')

    const openChannel = await prepareOrReport(payment, order, amount)
    if (page.view.isClosed) return // the user has given up
    earlier.replaceBy(payment)
    await clearChannelResult()
    trackPayment(payment, choice.method === METHOD.CARD ? 'cardListOpened' : 'moneyRequested')
    void payThroughChannel(payment, openChannel)
  }

  async function prepareOrReport(payment: Payment, order: Order, amount: Amount) {
    const closeOverlay = settings.loadingText ? showLoadingOverlay(settings.loadingText, page.key) : undefined
    try {
      return await prepareChannel(payment, order, amount, page).finally(closeOverlay)
    } catch (error) {
      toastIfMessageEmpty(error)
      if (!page.view.isClosed) await options.onPaymentNotStarted?.(order, error)
      throw error
    }
  }

  // What both have in common

  const createPayment = ({ method = METHOD.WECHAT, amount }: PaymentChoice, offer?: Offer): Payment => ({
    createdAt: Date.now(),
    owner: userId(),
    state: 'new',
    purpose,
    product: options.product(),
    orderNo: '',
    method,
    isFree: isZero(amount),
    target: options.target(),
    queryType: settings.queryType ?? offer?.queryType,
    businessId: offer?.businessId,
    expiresAt: offer?.expiresAt,
    pageUrl: formatRoute(page),
  })

  /** Stores the payment, so that its result is found out even if the page or the app is closed. */
  function trackPayment(payment: Payment, event: Parameters<typeof startPayment>[1]) {
    payingPages.set(payment.createdAt, page)
    startPayment(payment, event)
  }

  /**
   * Sends a request that takes coins or beans at once. If the response is lost, the page's record shows whether they were
   * taken: it is checked here, and again before the next purchase. Resolves with nothing if the payment is finished then.
   */
  async function sendTracked<T>(payment: Payment, send: () => Promise<T>): Promise<T | undefined> {
    trackPayment(payment, 'submitted')
    try {
      return await send()
    } catch (error) {
      if (!mayHaveSucceeded(error)) applyEvent(payment, 'orderClosed')
      const isOwned = isResponseLost(error) && (await checkOwned?.(payment.product))
      if (!isOwned) throw error
      await finishFreePayment(payment)
      return undefined
    }
  }

  function finishFreePayment(payment: Payment) {
    earlier.replaceBy(payment)
    trackPayment(payment, 'submitted')
    return applyResult(payment, 'confirmed')
  }

  return {
    get isLocked() {
      return isLocked()
    },
    get sheetOffer() {
      return state.sheetOffer
    },
    get paysWithCoins() {
      return paysWithCoins()
    },
    start: (offer) => runStep((closeOverlay) => openSheet(offer, closeOverlay), true),
    closeSheet() {
      state.sheetOffer = undefined
    },
    pay(partialChoice) {
      const offer = state.sheetOffer
      const choice = { ...NO_CHOICE, ...partialChoice }
      const pay = () => (paysWithCoins() ? payWithCoins(choice) : payWithMoney(choice, offer))
      return runStep(pay, offer === undefined)
    },
  }
}

const isZero = (amount: Amount) => toCents(amount) === 0

/** Throws if the server has sent no price: the user must not pay an amount that they can't see. */
function assertHasPrice(offer: Offer) {
  const hasPrice = Boolean(offer.priceInfo) && !Number.isNaN(toCents(priceOf(offer)))
  if (!hasPrice) throw new RequestError('价格没有加载出来，请稍后再试')
}

/** Adds what the order says. That takes precedence over what the page and the pay sheet have said. */
const addOrder = (payment: Payment, order: Order): Payment => ({
  ...payment,
  orderNo: order.orderNo,
  orderId: order.orderId,
  product: order.product ?? payment.product,
  target: order.target ?? payment.target,
  queryType: order.queryType ?? payment.queryType,
  businessId: order.businessId ?? payment.businessId,
  isFromLiveRoom: order.isFromLiveRoom,
})
