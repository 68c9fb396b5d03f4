import { vi } from 'vitest'
import { createApp, defineComponent, h } from 'vue'
import { BOUGHT_FROM } from '@/apis/records/shop'
import { getCourseDetail } from '@/apis/study'
import App from '@/app/App.vue'
import '@/app/PaymentNotice.vue' // loaded here, because a fake clock doesn't wait until the app has loaded it
import { useAssistantPopup } from '@/components/pay/useAssistantPopup'
import { config } from '@/config'
import { openCheckout } from '@/features/shop/checkout'
import { useRequest } from '@/composables'
import { push, relaunch, topPage, usePage, type Page } from '@/navigation'
import { setPageLoader } from '@/navigation/pageCode'
import { useCoursePurchase } from '@/pages/home/courseDetail/purchase/useCoursePurchase'
import { readPayInfo } from '@/pages/shoping/fastPayment/payInfo'
import { useCardPayment } from '@/pages/shoping/fastPayment/useCardPayment'
import { useOrders } from '@/pages/shoping/order/useOrders'
import { useConfirmation } from '@/pages/shoping/placeOrders/useConfirmation'
import { usePlacing } from '@/pages/shoping/placeOrders/usePlacing'
import { watchAppState } from '@/platform/appState'
import { feedback } from '@/platform/feedback'
import { launchState } from '@/services/launch'
import { METHOD } from '@/services/purchase'
import { payingPages } from '@/services/purchase/paymentResults'
import { payments } from '@/services/purchase/payments'
import { isPending, paymentStates, findUnreadNotice } from '@/services/purchase/paymentStates'
import { setBindTel, startSession } from '@/store/session'
import type { Call, Handler, ApiError } from '../../server/core/endpoints'
import { users } from '../../server/core/users'
import { Database } from '../../server/core/database'
import courses from '../../server/lessons/courses.endpoints'
import purchases from '../../server/membership/purchases.endpoints'
import { bankCodes, cards } from '../../server/payment/bank'
import { getAllOrders, payOrder, orders } from '../../server/database/payment/orders'
import payment from '../../server/payment/payment.endpoints'
import addresses from '../../server/shop/addresses.endpoints'
import checkout from '../../server/shop/checkout.endpoints'
import shopOrders from '../../server/shop/orders.endpoints'

/** A member on course and shop pages without their looks: the app's own purchase and card payment, against the mock server's handlers. */

export const HOME = 'pages/index/Index'
const COURSE = 'pages/home/courseDetail/CourseDetail'
const CARDS = 'pages/shoping/fastPayment/paymentList'
const GOODS = 'pages/shoping/placeOrders/PlaceOrders'
const ORDERS = 'pages/shoping/order/Order'
const CARD = { id: 1, agreeId: 'mine', bankName: '', cardNumber: '' }
const handlers = {
  ...courses,
  ...purchases,
  ...payment,
  ...addresses,
  ...shopOrders,
  ...checkout,
  confirmGoodsOrder: checkout.confirmGoodsOrderAnywhere,
} as unknown as Record<string, Handler>

function useCoursePage() {
  const { courseId } = usePage().query
  const record = useRequest(() => getCourseDetail({ courseId }))
  return { record, ...useCoursePurchase(record), greeting: useAssistantPopup(record.reload) }
}
const useCardPage = () => useCardPayment(readPayInfo(usePage().query.payInfo)!, () => CARD)
function useGoodsPage() {
  const confirmation = useConfirmation()
  return { ...confirmation, ...usePlacing(confirmation) }
}

const made = new WeakMap<Page, unknown>()
const setups: Record<string, (() => unknown) | undefined> = {
  [COURSE]: useCoursePage,
  [CARDS]: useCardPage,
  [GOODS]: useGoodsPage,
  [ORDERS]: useOrders,
}
setPageLoader(async (path) => ({
  default: defineComponent(() => {
    made.set(usePage(), setups[path]?.())
    return () => h('p')
  }),
}))
export const coursePage = () => made.get(topPage.value!) as ReturnType<typeof useCoursePage>
const cardPage = () => made.get(topPage.value!) as ReturnType<typeof useCardPage>
export const goodsPage = () => made.get(topPage.value!) as ReturnType<typeof useGoodsPage>
export const ordersPage = () => made.get(topPage.value!) as ReturnType<typeof useOrders>

const phone = { launched: '', bills: 0, answer: (_outcome: string) => {}, heard: {} as Record<string, () => void> }
window.velmoraBridge = {
  os: 'android',
  on(name: string, heard: () => void) {
    phone.heard[name] = heard
    return () => {}
  },
  async call(name: string) {
    if (name === 'isInstalled') return true
    if (name === 'launchArguments') return phone.launched
    if (name === 'clearLaunchArguments') phone.launched = ''
    if (!name.startsWith('payWith')) return
    phone.bills++
    return new Promise((done) => (phone.answer = done))
  },
} as never
watchAppState()
createApp(App).mount(document.body.appendChild(document.createElement('div')))

/** What the shell's card says, and of which product. */
export function told() {
  const one = findUnreadNotice()
  return one && `${paymentStates[one.state].outcome} ${one.product.name}`
}
/** The payment of which nobody knows yet how it ends. */
export const openPayment = () => payments().find(isPending)

export const pass = (ms = 20) => vi.advanceTimersByTimeAsync(ms)
export async function tap(words: string) {
  await pass()
  const button = [...document.querySelectorAll('button')].find((one) => one.textContent?.trim() === words)
  button!.click()
  await pass()
}
export const WAYS = ['WECHAT', 'ALIPAY', 'CASHIER', 'CARD', 'COINS'] as const
export type Way = (typeof WAYS)[number]
export const onIos = (yes: boolean) => (window.velmoraBridge!.os = yes ? 'ios' : 'android')

export async function openCourse(courseId: number) {
  await push(COURSE, { courseId, teacher: 2 })
  await pass()
}

/** "立即购买" on their page leads to a new confirmation. */
export async function openGoods(skuId: number) {
  await openCheckout({ type: BOUGHT_FROM.GOODS, skuIds: String(skuId), goodsNums: 1 })
  await pass()
}
export async function openOrders() {
  await push(ORDERS)
  await pass()
}

/** A fresh world, and its third member on the home tab. */
export async function newBuyer(way: Way) {
  const db = new Database()
  const user = users(db).all[2]
  const seeded = getAllOrders(db).length
  const mine = () => orders(db).slice(seeded)
  const orderOf = (subject: number) => mine().find((one) => one.subject === subject)!
  /** What an answer waits for after the server has done its work, by endpoint; a rejection loses it, another answer replaces it. */
  const network = new Map<string, () => Promise<Response | void>>()
  const worlds = new Map<string, Database>()
  const changes = new Map<string, object>()
  cards(db).push({ ...CARD, userId: user.userId, number: '' })

  vi.useFakeTimers()
  vi.stubGlobal('fetch', async (url: string, { body }: { body: string }) => {
    const name = url.slice(url.lastIndexOf('/') + 1)
    const fields = Object.fromEntries(new URLSearchParams(body))
    const call: Call = {
      db: worlds.get(name) ?? db,
      fields,
      user,
      requireUser: () => user,
      platform: 'A',
      pathParam: '',
      origin: '',
      log() {},
    }
    const envelope = await (async () => ({ code: 0, data: (await handlers[name]?.(call)) ?? null }))().catch(
      ({ code, msg }: ApiError) => ({ code, msg }),
    )
    if ('data' in envelope && changes.has(name)) Object.assign(envelope.data!, changes.get(name))
    return (await network.get(name)?.()) ?? new Response(JSON.stringify(envelope))
  })
  localStorage.clear()
  Object.assign(phone, { launched: '', bills: 0 })
  onIos(way === 'COINS')
  launchState.onlineVersion = config.unifiedVersion
  payingPages.clear()
  feedback.dialogs.splice(0)
  feedback.toast = undefined
  startSession({ token: 't', userinfo: { userId: user.userId } })
  setBindTel(true)
  await relaunch(HOME)

  async function comeBack(word = '') {
    phone.heard.appHide()
    phone.launched = word
    phone.heard.appShow()
    await pass()
  }
  /** Comes back by hand, hears that nobody knows how it ended, and leaves it at that. */
  async function putOff() {
    await comeBack()
    await pass(3000)
    await tap('稍后再说')
  }
  /** "立即支付" in the open sheet, or "确认支付" for coins. */
  async function confirm(taps = 1) {
    const question = feedback.dialogs.find(({ title }) => title === '确认购买')
    question?.close({ confirmed: true, value: '' })
    if (question) return pass()
    const { purchase } = coursePage()
    if (!purchase.sheetOffer) return
    for (let tap = 0; tap < taps; tap++)
      void purchase.pay({ method: way === 'COINS' ? undefined : METHOD[way], amount: '19.90' })
    await pass()
  }

  return {
    user,
    comeBack,
    putOff,
    confirm,
    /** Every order as "subject state". */
    ledger: () => mine().map(({ subject, state }) => `${subject} ${state}`),
    titles: () => mine().map(({ title }) => title),
    orderOf,
    /** How often WeChat or Alipay was opened to pay. */
    bills: () => phone.bills,

    /** The answers of these endpoints are lost until the returned function is called. */
    lose(...names: string[]) {
      for (const name of names) network.set(name, () => Promise.reject(new Error('offline')))
      return () => names.forEach((name) => network.delete(name))
    },
    /** These endpoints are broken until the returned function is called. */
    breakDown(...names: string[]) {
      for (const name of names) network.set(name, async () => new Response('', { status: 500 }))
      return () => names.forEach((name) => network.delete(name))
    },
    /** The server hasn't heard of the last payment yet, and answers as it did before until the returned function is called. */
    lag() {
      const stale = new Database()
      orders(stale).push({ ...mine().at(-1)!, state: 'unpaid' })
      for (const name of ['orderPayQuery', 'getCourseDetail']) worlds.set(name, stale)
      return () => worlds.clear()
    },
    /** The course's record says so, whatever the member has. */
    stands(userBuyStatus: string) {
      changes.set('getCourseDetail', { userBuyStatus })
    },
    /** The member's orders are further down in their list. */
    hideOrders() {
      changes.set('getOrderList', { orderList: [] })
    },
    /** The next answer of these endpoints comes when the returned function is called. */
    delay(...names: string[]) {
      let arrive = () => {}
      const arrival = new Promise<void>((done) => (arrive = done))
      for (const name of names) network.set(name, () => (network.delete(name), arrival))
      return async () => {
        arrive()
        await pass()
      }
    },

    /** From the buy button to the open channel; coins have paid by then. */
    async order({ column = false, taps = 1 } = {}) {
      for (let tap = 0; tap < taps; tap++) void coursePage().buyCourse({ column })
      await pass()
      await confirm(taps)
    },

    /** The same for the goods on the page. */
    async orderGoods() {
      void goodsPage().pay()
      await pass()
      await confirm()
    },

    /** Pays in the open channel, which says nothing to the app; the server hears of it when the returned function is called. */
    giveLate(subject = mine().at(-1)!.subject) {
      const order = orderOf(subject)
      return () => payOrder(db, order, METHOD.WECHAT)
    },
    /** Pays in the open channel. Answers how another app would then tell this one. */
    async giveMoney(): Promise<() => Promise<unknown>> {
      if (way === 'COINS') return pass
      if (way === 'CARD') {
        const page = cardPage()
        await page.sendCode()
        void page.confirm([...bankCodes(db).values()].at(-1)!.code)
        await pass()
        return () => pass(1100)
      }
      const { answer } = phone
      payOrder(db, mine().at(-1)!, METHOD[way])
      return way === 'CASHIER' ? () => comeBack('success') : () => (answer('paid'), pass())
    },
  }
}
export type Buyer = Awaited<ReturnType<typeof newBuyer>>
