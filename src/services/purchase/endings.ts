import { back, openPath, push, replace, topPage, type Page } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { clearLiveFlow } from '@/services/live/contexts'
import { returnToRoomAfterPay } from '@/services/live/room'
import { leaveMark, writeOrder, type Mark } from '@/services/payStorage'
import { finishTrainingPayment } from '@/services/training'
import { closePlayer } from '@/store/player'
import { setNews } from './life'
import type { Payment } from './payments'
import { byAlipay, trades } from './trades'
import type { Purpose } from './types'

/** Where the outcome of a payment leads, by what was bought. */

interface Step {
  /** Said at once. */
  says?: string
  /** `open`: the target, in place of the page that paid. */
  then: 'open' | 'back' | 'stay'
  /** How long the words stand before the page changes, in ms. */
  after?: number
}
interface Paid extends Step {
  /** Set to 1 for the page that shows what was bought. */
  mark?: Mark
}
interface Unpaid extends Step {
  /** The page that says so. Without one the target opens, and `again` loads the paying page afresh. */
  url?: string
  /** That page lies on top of the one that paid, whose form is still filled in when the member is back. */
  over?: boolean
}
interface Ending {
  paid: Paid
  /** What Alipay does differently; it has said itself that it was paid. */
  alipay: Partial<Paid>
  /** What an order does differently that cost nothing. */
  free?: Partial<Paid>
  unpaid: Unpaid
}

export const RESULT_PAGE = '/pages/shoping/callResult/CallResult'

const opens: Paid = { says: '购买成功', then: 'open', after: 1500 }
const silent = { says: undefined }
const afresh: Unpaid = { says: '支付未完成', then: 'open' }
const classTicket: Ending = {
  paid: opens,
  alipay: silent,
  free: { says: '报名成功' },
  unpaid: { then: 'open', url: `${RESULT_PAGE}?state=false&offlineTicket=1`, over: true },
}

export const endings: Record<Purpose, Ending> = {
  course: { paid: { ...opens, mark: 'pay' }, alipay: silent, unpaid: afresh },
  newColumn: { paid: opens, alipay: silent, unpaid: { ...afresh, url: 'again' } },
  team: { paid: opens, alipay: silent, unpaid: { then: 'open', url: '/pages/team/callResult/CallResult?state=false' } },
  postTip: { paid: { then: 'stay', mark: 'trendPaySuccess' }, alipay: {}, unpaid: afresh },
  lessonTip: {
    paid: { then: 'stay', mark: 'mutualPaySuccess' },
    alipay: {},
    unpaid: { says: '支付未完成', then: 'stay' },
  },
  ticket: { paid: opens, alipay: silent, unpaid: { then: 'open', url: `${RESULT_PAGE}?state=false&trainTicket=1` } },
  lodging: { paid: opens, alipay: silent, unpaid: { then: 'open', url: `${RESULT_PAGE}?state=false` } },
  offlineClass: classTicket,
  retrainTicket: classTicket,
  exam: {
    paid: { then: 'back', mark: 'practicalClassPaySuccess' },
    alipay: { says: '购买成功', after: 1500 },
    free: { says: '购买成功', mark: undefined, after: 1500 },
    unpaid: { says: '支付失败', then: 'back', after: 1500 },
  },
  goods: { paid: opens, alipay: silent, free: { says: undefined, after: 0 }, unpaid: { then: 'open' } },
}

/** Once something is paid, most pages give way to what was bought. */
export const givesWay = (purpose: Purpose) => endings[purpose].paid.then !== 'stay'

const wayOf = (payment: Payment) => (payment.free ? 'free' : byAlipay(payment) ? 'alipay' : 'paid')
const paidEnding = (payment: Payment): Paid => {
  const ending = endings[payment.purpose]
  return { ...ending.paid, ...ending[wayOf(payment)] }
}

/**
 * A bare "购买成功" is said only on the page that sold the thing; anywhere else the words name the product.
 */
export const nameOf = ({ product }: Payment) => (product.name ? `「${product.name}」` : '')

export function onNextShow(page: Page, run: () => unknown) {
  const once = () => {
    page.handlers.show.delete(once)
    run()
  }
  page.handlers.show.add(once)
}

/** Leaves the page only while it is on top; one that is covered just then goes when it shows next. */
function leave(page: Page, after: number, go: () => unknown) {
  const now = () => {
    if (page.view.gone) return
    if (topPage.value === page) go()
    else onNextShow(page, go)
  }
  if (after) setTimeout(now, after)
  else now()
}

/** For the page that shows how it ended. */
export function noteOrder({ purpose, orderNo, orderId, method, queryType, businessId }: Payment) {
  const names = trades[purpose].isContent ? { contentOrderNo: orderNo } : { orderNo, orderId }
  writeOrder({ ...names, method, queryType, businessId })
}
/** Before an outcome opens its page, however late. Content has no result page, and coins make no order. */
function renewOrder(payment: Payment) {
  if (payment.orderNo && !trades[payment.purpose].isContent) noteOrder(payment)
}

function openTarget(payment: Payment, go: typeof openPath) {
  const { target } = payment
  renewOrder(payment)
  return typeof target === 'string' ? go(target) : finishTrainingPayment(target)
}

/** Opens what was bought for a member who is somewhere else by now. */
export const openNews = (payment: Payment) => openTarget(payment, openPath)

/** Where the page that paid goes. */
export function moveOn(payment: Payment) {
  const { then } = endings[payment.purpose].paid
  if (then === 'back') return back()
  if (then === 'open') return openTarget(payment, replace)
}

/** What a paid order changes in the app, whoever is told of it and how. */
export function book(payment: Payment) {
  const { mark } = paidEnding(payment)
  if (mark) leaveMark(mark, payment.target)
  // The player may hold a sample, and would go on playing that for the buyer.
  if (trades[payment.purpose].opensLessons) closePlayer()
  storage.remove('newColumnPayObj')
}

/** The records are written at once, only the way to the next page waits. */
export async function celebrate(payment: Payment, page: Page | undefined) {
  const { says, then, after = 0 } = paidEnding(payment)
  const { orderId, orderNo, method, free } = payment
  const byBeans = { orderId, orderNO: orderNo, payType: method, paidBy: 'bean' }
  book(payment)

  // Whoever has gone on by the time that the money is heard of isn't taken away from there.
  const isWaiting = page !== undefined && topPage.value === page
  if (payment.live && isWaiting && (await returnToRoomAfterPay(free ? byBeans : {}))) {
    toast(`${nameOf(payment)}支付成功`)
    return onNextShow(page, () => moveOn(payment))
  }
  if (!page && then === 'open') return setNews(payment, true)
  // Whether a free ticket is bought is known, and said, only once its target has asked.
  if (free && typeof payment.target !== 'string') return page && leave(page, 0, () => moveOn(payment))
  if (topPage.value !== page) toast(`${nameOf(payment)}支付成功`)
  else if (says) toast(says, undefined, wayOf(payment) === 'paid' ? 'success' : undefined)
  if (page) leave(page, after, () => moveOn(payment))
}

export function regret(payment: Payment, page: Page | undefined) {
  const { says, then, after = 0, url, over } = endings[payment.purpose].unpaid
  if (payment.live) clearLiveFlow()
  if (!page) return setNews(payment, true)
  if (says) toast(topPage.value === page ? says : nameOf(payment) + says)
  if (then === 'back') leave(page, after, back)
  if (then !== 'open') return
  const address = url === 'again' ? payment.page : (url ?? String(payment.target))
  leave(page, after, () => {
    renewOrder(payment)
    return (over ? push : replace)(address, payment.live ? { state: 'false', manualReturn: 1 } : undefined)
  })
}
