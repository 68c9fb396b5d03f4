import { describe, expect, test } from 'vitest'
import { back, relaunch } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { PAY_METHOD, RESULT_PAGE, type Purpose } from '@/services/purchase'
import { advanceTime } from '../support/clock'
import {
  getLastPaymentState,
  getNoticeOutcome,
  getRouteOnTop,
  HOME_PAGE,
  openSellingPageBeforeEach,
  purchase,
  reopenSellingPage,
  seller,
  SELLING_PAGE,
  server,
  setPaymentStatus,
} from './sellingPage'
import { letAppReact, phone, returnToApp } from './simulatedPhone'

openSellingPageBeforeEach()

/** The page that the seller wants to open after the payment. */
const TARGET = `${RESULT_PAGE}?id=9`
// The routes on top have no slash at their beginning.
const TARGET_ON_TOP = TARGET.slice(1)
const RESULT_ON_TOP = RESULT_PAGE.slice(1)
const SELLING_PAGE_ON_TOP = `${SELLING_PAGE}?courseId=7`

interface NextPages {
  purpose: Purpose
  /** The route on top after a successful payment. */
  whenPaid: string
  /** The route on top after a canceled payment. */
  whenUnpaid: string
  /** The storage key of the flag that is set only after a successful payment. */
  paidFlag?: string
}
describe.each<NextPages>([
  { purpose: 'goods', whenPaid: TARGET_ON_TOP, whenUnpaid: TARGET_ON_TOP },
  { purpose: 'ticket', whenPaid: TARGET_ON_TOP, whenUnpaid: `${RESULT_ON_TOP}?state=false&trainTicket=1` },
  { purpose: 'offlineClass', whenPaid: TARGET_ON_TOP, whenUnpaid: `${RESULT_ON_TOP}?state=false&offlineTicket=1` },
  { purpose: 'team', whenPaid: TARGET_ON_TOP, whenUnpaid: 'pages/team/callResult/CallResult?state=false' },
  { purpose: 'newColumn', whenPaid: TARGET_ON_TOP, whenUnpaid: SELLING_PAGE_ON_TOP },
  {
    purpose: 'lessonTip',
    whenPaid: SELLING_PAGE_ON_TOP,
    whenUnpaid: SELLING_PAGE_ON_TOP,
    paidFlag: 'mutualPaySuccess',
  },
  { purpose: 'exam', whenPaid: HOME_PAGE, whenUnpaid: HOME_PAGE, paidFlag: 'practicalClassPaySuccess' },
])('the next page for $purpose', ({ purpose, whenPaid, whenUnpaid, paidFlag }) => {
  test.each([
    { outcome: 'paid', nextRoute: whenPaid },
    { outcome: 'unpaid', nextRoute: whenUnpaid },
  ] as const)('$outcome: $nextRoute', async ({ outcome, nextRoute }) => {
    Object.assign(server.responses, {
      '/shopOrderPay': {},
      '/certExamOrderPay': {},
      '/vlmr/study/practice/3.8.400/callWeixinPractice': {},
    })
    await reopenSellingPage({ purpose, target: TARGET })
    await purchase.pay({ method: PAY_METHOD.WECHAT, amount: '9.90' })
    phone.reportOutcome(outcome)
    await advanceTime(1600)
    expect(getRouteOnTop()).toBe(nextRoute)
    if (paidFlag) expect(storage.get(paidFlag)).toBe(outcome === 'paid' ? 1 : undefined)
  })
})

describe('after a purchase of goods', () => {
  async function orderGoods(method: typeof PAY_METHOD.WECHAT | typeof PAY_METHOD.CARD, isFromLiveRoom: boolean) {
    server.responses['/shopOrderPay'] = {}
    storage.set('LiveTradeReentryContext', {
      liveId: '9',
      source: 'velmora',
      sourceType: 'A',
      reentryUrl: `${location.origin}/live-web/#/pages/live/detail/index?liveId=9`,
      returnUrl: '',
      timestamp: Date.now(),
    })
    await reopenSellingPage({ purpose: 'goods' })
    seller.createOrder.mockResolvedValue({ orderNo: 'N1', isFromLiveRoom })
    await purchase.pay({ method, amount: '9.90' })
  }
  const hasOpenedLiveRoom = () => phone.calls.includes('openUrl')

  test('an ordinary order does not lead to a live room', async () => {
    await orderGoods(PAY_METHOD.WECHAT, false)
    phone.reportOutcome('paid')
    await letAppReact()
    expect(hasOpenedLiveRoom()).toBe(false)
    expect(feedback.toast?.text).toBe('购买成功')
    expect(getNoticeOutcome()).toBeUndefined()
  })

  test('an order from a live room leads back to the room', async () => {
    await orderGoods(PAY_METHOD.WECHAT, true)
    phone.reportOutcome('paid')
    await letAppReact()
    expect(hasOpenedLiveRoom()).toBe(true)
    expect(feedback.toast?.text).toBe('「睡眠课」支付成功')
    expect(getNoticeOutcome()).toBeUndefined()
  })

  test('an order from a live room leads back to the room if it is paid with a bank card', async () => {
    await orderGoods(PAY_METHOD.CARD, true)
    storage.set('fastPayStatus', 'success')
    await back()
    await letAppReact()
    expect(hasOpenedLiveRoom()).toBe(true)
    expect(feedback.toast?.text).toBe('「睡眠课」支付成功')
    expect(getNoticeOutcome()).toBeUndefined()
  })

  test('a successful payment does not look failed if something goes wrong afterwards', async () => {
    await orderGoods(PAY_METHOD.WECHAT, true)
    const roomWithInvalidAddress = { reentryUrl: '/room', returnUrl: 'https://', timestamp: Date.now() }
    storage.set('LiveTradeReentryContext', roomWithInvalidAddress)
    phone.reportOutcome('paid')
    await letAppReact()
    expect(feedback.toast).toBeUndefined()
    expect(getLastPaymentState()).toBe('paid')
  })

  test('a late result does not take a user on another page to the live room', async () => {
    await orderGoods(PAY_METHOD.WECHAT, true)
    await returnToApp()
    await advanceTime(3000)
    await relaunch(HOME_PAGE)
    setPaymentStatus('SUCCESS')
    await advanceTime(10_000)
    expect(hasOpenedLiveRoom()).toBe(false)
    expect(feedback.toast).toBeUndefined()
    expect(getNoticeOutcome()).toBe('paid')
  })
})
