import { shallowReactive } from 'vue'
import { isUnanswered, RequestError, untold } from '@/apis/http'
import { routeText, usePage } from '@/navigation'
import { cover, showModal, toast } from '@/platform/feedback'
import { METHOD } from '@/services/payCodes'
import { userId } from '@/store/session'
import { asPrice, toCents, type Amount } from '@/utils/prices'
import { celebrate } from './aftermath'
import { priceOf, quote } from './amounts'
import { hindrance, launch, prepare } from './channels'
import { knowCurrency, spendCoins, takesCoins } from './coins'
import { useEarlierPurchase } from './earlier'
import { givesWay } from './endings'
import { awaitOutcome } from './payer'
import { keepPayment, pendingPayment, type Payment } from './pending'
import { writeRecords } from './records'
import { dropPayment } from './settle'
import { isComplete, trades } from './trades'
import type { Choice, Offer, Order, Purchase, PurchaseOptions, Purpose } from './types'
import { cashierMayStillSpeak, clearWord } from './word'
import { CLOSED, COIN } from './words'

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
  /** `held`: an order is on its way to its end. */
  const state = shallowReactive({ running: false, held: false, sheet: undefined as Offer | undefined })
  const hold = (held: boolean) => {
    state.held = held
  }
  const earlier = useEarlierPurchase(page, purpose, options.owned, hold)
  const byCoins = () => options.coins !== undefined && takesCoins(purpose)
  // The page's prices name the right currency as soon as it is known; a sale asks again.
  const currency = async () => {
    if (options.coins && !trade.alwaysCoins) await knowCurrency()
  }
  currency().catch(() => undefined)

  /** Runs a step of the sale: one at a time, and only once the purchase before is cleared up. */
  async function step(run: (uncover: () => void) => Promise<unknown>) {
    if (state.running || state.held) return
    state.running = true
    state.sheet = undefined
    const uncover = cover('正在加载', page.key)
    try {
      await currency()
      if (await earlier.allows(options.product())) await run(uncover)
    } catch (error) {
      toast(untold(error))
      if (!(error instanceof RequestError)) console.error(error)
    } finally {
      uncover()
      state.running = false
    }
  }

  const paymentFor = (order: Order, { method = METHOD.WECHAT }: Choice, offer?: Offer): Payment => ({
    orderNo: order.orderNo,
    orderId: order.orderId,
    purpose,
    product: options.product(),
    method,
    target: order.target ?? options.target(),
    queryType: order.queryType ?? trade.queryType ?? offer?.queryType,
    businessId: order.businessId ?? offer?.businessId,
    page: routeText(page),
    live: order.live,
    owner: userId(),
    since: Date.now(),
    doubtful: cashierMayStillSpeak(),
  })

  /** The server knew of no money for the purchase before, and this one takes its place. */
  async function replaceEarlier() {
    const open = pendingPayment()
    earlier.forget()
    if (open) await dropPayment(open)
  }

  async function finishAtOnce(payment: Payment) {
    await replaceEarlier()
    hold(givesWay(purpose))
    await celebrate(payment, page.view.gone ? undefined : page, 'free')
  }

  async function buyWithCoins(choice: Choice) {
    const payment = paymentFor({ orderNo: '' }, choice)
    const outcome = await spendCoins(() => earlier.remember(payment, () => options.coins!(choice)))
    if (outcome === 'bought') await finishAtOnce(payment)
    if (outcome === 'lost' && !(await earlier.lostAnswer(payment))) toast('网络异常，还没有确认购买结果')
  }

  /** Beans that cover the price are taken with the order: when its answer is lost, the thing may be bought. */
  async function makeOrder(choice: Choice) {
    if (!options.owned || !isFree(choice.amount)) return options.order(choice)
    const payment = paymentFor({ orderNo: '' }, choice)
    try {
      return await earlier.remember(payment, async () => options.order(choice))
    } catch (error) {
      if (isUnanswered(error) && (await earlier.lostAnswer(payment))) return false
      throw error
    }
  }

  /** One question stands between a price in yuan and the coins that it takes. */
  async function askForCoins(offer: Offer, uncover: () => void) {
    const choice = { ...NO_CHOICE, ...quote(priced(offer), false) }
    const { name } = options.product()
    const texts = `${name ? `购买「${name}」\n` : ''}将从余额支付 ${asPrice(choice.amount)} ${COIN}`
    uncover()
    if (!(await showModal({ title: '确认购买', texts, confirmText: '确认支付' }))) return
    const done = cover('正在支付', page.key)
    await buyWithCoins(choice).finally(done)
  }

  async function buyWithMoney(choice: Choice, offer?: Offer) {
    if (offer?.closes && offer.closes <= Date.now()) return toast(CLOSED)
    const why = isFree(choice.amount) ? '' : await hindrance(purpose, choice.method)
    if (why) return toast(why)
    const order = await makeOrder(choice)
    if (order === false) return
    if (!order || !isComplete(purpose, order)) return toast('订单没有生成，请稍后再试')

    const amount = order.amount ?? choice.amount
    const payment = paymentFor(order, choice, offer)
    writeRecords(payment)
    if (isFree(amount)) return finishAtOnce(payment)
    if (!choice.method) return toast('当前未配置支付方式')
    const uncover = trade.launching ? cover(trade.launching, page.key) : undefined
    const open = await prepare(payment, order, amount, page)
      .finally(uncover)
      .catch(async (error) => {
        if (!page.view.gone) await options.stranded?.(order, error)
        throw error
      })
    if (page.view.gone) return // nobody is there to pay any more
    await replaceEarlier()
    await clearWord()
    keepPayment(payment)
    awaitOutcome({ orderNo: payment.orderNo, page, hold })
    hold(true)
    void launch(payment, open)
  }

  return {
    get locked() {
      return state.running || state.held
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
      return step(() => (byCoins() ? buyWithCoins(choice) : buyWithMoney(choice, offer)))
    },
    unlock: () => hold(false),
  }
}
