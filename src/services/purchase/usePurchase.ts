import { shallowReactive } from 'vue'
import { RequestError, untold } from '@/apis/http'
import { usePage } from '@/navigation'
import { routeText } from '@/navigation/route'
import { cover, toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { userId } from '@/store/session'
import { toCents } from '@/utils/prices'
import { hindrance, launch, prepare } from './channels'
import { buyWithCoins } from './coins'
import { endings } from './endings'
import { keepPayment, pendingPayment, type Payment } from './pending'
import { awaitOutcome, celebrate, foundPaid, payingPage } from './settle'
import { trades } from './trades'
import type { Choice, Offer, Order, PayTarget, Purpose } from './types'
import { clearWord } from './word'

/**
 * One purchase of a page, from the tap to the truth about the money. In setup:
 *
 *     const purchase = usePurchase('course', {
 *       target: () => `/pages/home/courseDetail/CourseDetail?courseId=${id}&teacher=${teacher}`,
 *       order: ({ integral }) => generateOrderNO({ articleId: id, columnId, integral, buyType: 'SINGLE', payWay: 'MONEY' }),
 *     })
 *     const buy = useAction(async () => {
 *       if (passGate()) purchase.offer({ queryType: 14, info: await getUserIntegralPayInfo({ articleId: id, columnId }) })
 *     })
 *
 * and in the template:
 *
 *     <button :disabled="purchase.locked" @click="buy()">购买</button>
 *     <PaySheet :purchase="purchase" />
 *
 * The sheet pays by itself; a page without one calls `purchase.pay({ method, amount })`. Covers, toasts, records,
 * free orders and the way to the next page are looked after here.
 */
export interface PurchaseOptions {
  /** Where a paid order leads; the order may name another target. */
  target: () => PayTarget
  /**
   * Makes the order, or finds the one to pay. Only a confirmed choice gets here, and once.
   * Nothing as an answer: the page has said why there is no order.
   */
  order(choice: Choice): Promise<Order | undefined> | Order | undefined
  /** The order was made, and no channel could be asked for the money. By default the page just stays. */
  stranded?(order: Order): unknown
}

export interface Purchase {
  /** From the confirmed choice until it may be bought again: after a payment that didn't happen, or when the page was loaded afresh. */
  readonly locked: boolean
  /** What the pay sheet shows; nothing while it is closed. */
  readonly sheet: Offer | undefined
  offer(offer: Offer): void
  /** Closes the sheet without buying. */
  close(): void
  pay(choice?: Partial<Choice>): Promise<void>
  /** iOS members buy content from their coin balance while `sellsForCoins()`; `buy` sends the request. */
  payWithCoins(buy: () => Promise<unknown>): Promise<void>
  /** For a page that loads its record afresh in place of being replaced. */
  unlock(): void
}

export function usePurchase(purpose: Purpose, options: PurchaseOptions): Purchase {
  const page = usePage()
  const trade = trades[purpose]
  const state = shallowReactive({ locked: false, sheet: undefined as Offer | undefined })
  /** `held`: an order is on its way to its end. */
  let running = false
  let held = false
  const lock = (change: { running?: boolean; held?: boolean }) => {
    ;({ running = running, held = held } = change)
    state.locked = running || held
  }
  const unlock = () => lock({ held: false })
  /** Once something is paid, most pages give way to what was bought. */
  const givesWay = (what: Purpose) => endings[what].paid.then !== 'stay'

  async function alone(run: () => Promise<unknown>) {
    if (state.locked) return
    lock({ running: true })
    state.sheet = undefined
    const uncover = cover('正在加载', page.key)
    try {
      await run()
    } catch (error) {
      toast(untold(error))
      if (!(error instanceof RequestError)) console.error(error)
    } finally {
      uncover()
      lock({ running: false })
    }
  }

  async function buy(choice: Choice, offer?: Offer): Promise<unknown> {
    const earlier = pendingPayment()
    if (earlier && (await foundPaid(earlier)))
      return lock({ held: payingPage(earlier) === page && givesWay(earlier.purpose) })

    const isFree = (amount: Order['amount']) => toCents(amount) === 0
    const why = isFree(choice.amount) ? '' : await hindrance(purpose, choice.method)
    if (why) return toast(why)
    const order = await options.order(choice)
    if (!order) return
    if (!order.orderNo) return toast('订单没有生成，请稍后再试')

    const amount = order.amount ?? choice.amount
    const { method = 1 } = choice
    const payment: Payment = {
      orderNo: order.orderNo,
      orderId: order.orderId,
      purpose,
      method,
      target: order.target ?? options.target(),
      queryType: order.queryType ?? trade.queryType ?? offer?.queryType,
      businessId: order.businessId ?? offer?.businessId,
      page: routeText(page),
      live: order.live,
      owner: userId(),
      since: Date.now(),
      doubtful: earlier?.method === 6,
    }
    writeRecords(payment)
    if (isFree(amount)) return finishFree(payment)
    if (!choice.method) return toast('当前未配置支付方式')
    const open = await prepare(payment, order, amount, page).catch(async (error) => {
      if (!page.view.gone) await options.stranded?.(order)
      throw error
    })
    if (page.view.gone) return // nobody is there to pay any more
    await clearWord()
    keepPayment(payment)
    awaitOutcome({ orderNo: payment.orderNo, page, free: unlock })
    lock({ held: true })
    void launch(payment, open)
  }

  function finishFree(payment: Payment) {
    lock({ held: givesWay(purpose) })
    return celebrate(payment, page, 'free')
  }

  return Object.assign(state, {
    unlock,
    offer(offer: Offer) {
      if (!state.locked) state.sheet = offer
    },
    close() {
      state.sheet = undefined
    },
    pay(choice: Partial<Choice> = {}) {
      const offer = state.sheet
      return alone(() => buy({ amount: '', integral: '0', ...choice }, offer))
    },
    payWithCoins: (send: () => Promise<unknown>) =>
      alone(async () => {
        if (await buyWithCoins(send))
          await finishFree({
            orderNo: '',
            purpose,
            method: 1,
            target: options.target(),
            page: routeText(page),
            since: Date.now(),
          })
      }),
  })
}

/** Result pages read these. */
function writeRecords({ purpose, orderNo, orderId, method, queryType, businessId }: Payment) {
  const { record } = trades[purpose]
  const records = {
    ...(record ? { [record]: orderNo } : { payOrderNo: orderNo, payOrderId: orderId }),
    payType: method,
    queryType,
    businessId,
  }
  for (const [key, value] of Object.entries(records))
    value === undefined ? storage.remove(key) : storage.set(key, value)
}
