import { shallowReactive, watch } from 'vue'
import { isUnanswered, RequestError, tellIfWordless, untold } from '@/apis/http'
import { routeText, usePage } from '@/navigation'
import { cover, showModal, toast } from '@/platform/feedback'
import { METHOD } from '@/services/payCodes'
import { clearWord } from '@/services/payStorage'
import { openLoginAfter } from '@/store/gate'
import { userId } from '@/store/session'
import { asPrice, fromCents, toCents, type Amount } from '@/utils/prices'
import { discountOf, priceOf, quote } from './amounts'
import { hindrance, launch, prepare } from './channels'
import { isHeld, payers, payingPage, settle } from './clearUp'
import { COIN, knowCurrency, offerTopUp, takesCoins } from './coins'
import { earlierPayments } from './earlier'
import { noteOrder } from './endings'
import { payments, type Payment } from './payments'
import { begin, happen, onPaid } from './life'
import { isComplete, trades } from './trades'
import type { Choice, Offer, Order, Purchase, PurchaseOptions, Purpose } from './types'

export const CLOSED = '订单已关闭'

/** What the order says counts before what the page and the sheet have said. */
const withOrder = (payment: Payment, order: Order): Payment => ({
  ...payment,
  orderNo: order.orderNo,
  orderId: order.orderId,
  product: order.product ?? payment.product,
  target: order.target ?? payment.target,
  queryType: order.queryType ?? payment.queryType,
  businessId: order.businessId ?? payment.businessId,
  live: order.live,
})

const isFree = (amount: Amount) => toCents(amount) === 0
const NO_CHOICE: Choice = { amount: '', integral: '0' }

/** Nobody is asked to pay an amount that the sheet can't show. */
function priced(offer: Offer): Offer {
  if (!offer.info || Number.isNaN(toCents(priceOf(offer)))) throw new RequestError('价格没有加载出来，请稍后再试')
  return offer
}

/**
 * One purchase of a page, from the tap to the truth about the money. In setup:
 *
 *     const purchase = usePurchase('course', {
 *       product: () => ({ kind: 'course', id, name: course.value.courseTitle }),
 *       target: () => `/pages/home/courseDetail/CourseDetail?courseId=${id}&teacher=${teacher}`,
 *       order: ({ integral }) => generateOrderNO({ articleId: id, integral, buyType: 'SINGLE', payWay: 'MONEY' }),
 *       coins: () => buyRightnow({ articleId: id, teacId: columnId, integral: 0 }),
 *       owned: () => record.reload().then((found) => found && found.userBuyStatus !== 'MEMBER'),
 *     })
 *     const price = async () => ({ queryType: QUERY_TYPE.COURSE, info: await getUserIntegralPayInfo({ articleId: id }) })
 *     const buy = () => passGate() && purchase.offer(price)
 *
 * and in the template:
 *
 *     <button :disabled="purchase.locked" @click="buy">购买</button>
 *     <PaySheet :purchase="purchase" />
 *
 * The sheet pays by itself; a page without one calls `purchase.pay({ method, amount })`. Either takes coins where
 * the phone asks for that. Double taps, covers, toasts, records, free orders, earlier payments whose end is open
 * and the way to the next page are looked after here.
 */
export function usePurchase(purpose: Purpose, options: PurchaseOptions): Purchase {
  const page = usePage()
  const trade = trades[purpose]
  const { owned } = options
  const state = shallowReactive({ running: false, sheet: undefined as Offer | undefined })
  const isLocked = () => state.running || isHeld(page)
  const earlier = earlierPayments(page, purpose, owned)
  const byCoins = () => options.coins !== undefined && takesCoins(purpose)
  // The page's prices name the right currency as soon as it is known; a sale asks again.
  const currency = async () => {
    if (options.coins && !trade.alwaysCoins) await knowCurrency()
  }
  currency().catch(() => undefined)

  // What the page shows may be out of date once the server has heard of a payment, or the member has read that nobody knows.
  // A page that is paid for just now gives way by itself.
  onPaid(
    (payment) =>
      payment.state === 'confirmed' &&
      (payment.heard || payers.get(payment.since) !== page) &&
      owned?.(payment.product),
  )
  const readDoubt = () => payments().find((one) => one.state === 'doubtful' && !one.news && payingPage(one) === page)
  watch(
    () => readDoubt()?.since,
    async () => {
      const doubt = readDoubt()
      if (doubt && (await owned?.(doubt.product))) await settle(doubt, 'confirmed')
    },
  )

  /** Runs a step of the sale: one at a time, and only once the purchase before is cleared up. `begins`: nothing was offered yet. */
  async function step(run: (uncover: () => void) => Promise<unknown>, begins = true) {
    if (isLocked()) return
    state.running = true
    state.sheet = undefined
    const since = Date.now()
    const uncover = cover('正在加载', page.key)
    try {
      await currency()
      const product = options.product()
      if (!(await earlier.allow(product))) return
      // On another phone, since the page was opened.
      if (begins && trade.opensLessons && (await owned?.(product))) return toast('您已购买，无需再次支付')
      await run(uncover)
    } catch (error) {
      toast(untold(error))
      openLoginAfter(error, since)
      if (!(error instanceof RequestError)) console.error(error)
    } finally {
      uncover()
      state.running = false
    }
  }

  const paymentFor = ({ method = METHOD.WECHAT, amount }: Choice, offer?: Offer): Payment => ({
    since: Date.now(),
    owner: userId(),
    state: 'new',
    purpose,
    product: options.product(),
    orderNo: '',
    method,
    free: isFree(amount),
    target: options.target(),
    queryType: trade.queryType ?? offer?.queryType,
    businessId: offer?.businessId,
    closes: offer?.closes,
    page: routeText(page),
  })

  function start(payment: Payment, what: Parameters<typeof begin>[1]) {
    payers.set(payment.since, page)
    begin(payment, what)
  }

  /**
   * Sends what takes coins or beans at once. It is written down first: its answer may find neither page nor app. After a lost
   * one the page's record is asked, now and before the next sale. Answers nothing where that shows it bought.
   */
  async function spend<T>(payment: Payment, send: () => Promise<T>): Promise<T | undefined> {
    start(payment, 'spent')
    try {
      return await send()
    } catch (error) {
      if (!(error instanceof RequestError) || !error.lost) happen(payment, 'closed')
      else if (!error.handled && (await owned?.(payment.product))) return void (await finishAtOnce(payment))
      throw error
    }
  }

  function finishAtOnce(payment: Payment) {
    earlier.replace(payment)
    start(payment, 'spent')
    return settle(payment, 'confirmed')
  }

  async function buyWithCoins(choice: Choice) {
    const payment = { ...paymentFor(choice), free: true }
    try {
      const sent = await spend(payment, () => options.coins!(choice).then(() => true))
      if (sent) await finishAtOnce(payment)
    } catch (error) {
      if (isUnanswered(error)) toast('网络异常，还没有确认购买结果')
      else await offerTopUp(error)
    }
  }

  /** One question stands between a price in yuan and the coins that it takes. */
  async function askForCoins(offer: Offer, uncover: () => void) {
    const choice = { ...NO_CHOICE, ...quote(priced(offer), false) }
    const { name } = options.product()
    const discount = discountOf(offer)
    const saved = discount ? `\n已优惠 ${asPrice(fromCents(discount))} ${COIN}` : ''
    const texts = `${name ? `购买「${name}」\n` : ''}将从余额支付 ${asPrice(choice.amount)} ${COIN}${saved}`
    uncover()
    if (!(await showModal({ title: '确认购买', texts, confirmText: '确认支付' }))) return
    const done = cover('正在支付', page.key)
    await buyWithCoins(choice).finally(done)
  }

  async function buyWithMoney(choice: Choice, offer?: Offer) {
    if (offer?.closes && offer.closes <= Date.now()) return toast(CLOSED)
    const why = isFree(choice.amount) ? '' : await hindrance(purpose, choice.method)
    if (why) return toast(why)
    const begun = paymentFor(choice, offer)
    const makeOrder = async () => options.order(choice)
    // Beans that cover the price are taken with the order.
    const made = await (begun.free && owned ? spend(begun, makeOrder) : makeOrder())
    if (made === false || made === undefined) return
    if (!made || !isComplete(purpose, made)) return toast('订单没有生成，请稍后再试')

    // Some servers send a number, and whoever looks for the order later has a text.
    const order = { ...made, orderNo: String(made.orderNo) }
    const amount = order.amount ?? choice.amount
    const payment = withOrder({ ...begun, free: isFree(amount) }, order)
    noteOrder(payment)
    if (payment.free) return finishAtOnce(payment)
    if (!choice.method) return toast('当前未配置支付方式')
    const uncover = trade.launching ? cover(trade.launching, page.key) : undefined
    const open = await prepare(payment, order, amount, page)
      .finally(uncover)
      .catch(async (error) => {
        tellIfWordless(error)
        if (!page.view.gone) await options.stranded?.(order, error)
        throw error
      })
    if (page.view.gone) return // nobody is there to pay any more
    earlier.replace(payment)
    await clearWord()
    start(payment, choice.method === METHOD.CARD ? 'cards' : 'asked')
    void launch(payment, open)
  }

  return {
    get locked() {
      return isLocked()
    },
    get sheet() {
      return state.sheet
    },
    get byCoins() {
      return byCoins()
    },
    offer: (offer) =>
      step(async (uncover) => {
        if (byCoins() && !trade.sheetBeforeCoins && !trade.asksForCoins) return buyWithCoins(NO_CHOICE)
        const found = typeof offer === 'function' ? await offer() : offer
        if (byCoins() && trade.asksForCoins) return askForCoins(found, uncover)
        state.sheet = priced(found)
      }),
    close() {
      state.sheet = undefined
    },
    pay(chosen) {
      const offer = state.sheet
      const choice = { ...NO_CHOICE, ...chosen }
      return step(() => (byCoins() ? buyWithCoins(choice) : buyWithMoney(choice, offer)), !offer)
    },
  }
}
