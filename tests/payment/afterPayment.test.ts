/** Which page opens when the result of a payment is known, and what the user reads there. */

import { describe, expect, test } from 'vitest'
import { back, relaunch } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { PAY_METHOD, RESULT_PAGE, type PayMethod, type Purpose } from '@/services/purchase'
import { server } from './fakeServer'
import {
  getCurrentUrl,
  getLastPaymentState,
  getNoticeOutcome,
  getPurchase,
  HOME_PAGE,
  openSellingPageBeforeEach,
  PRODUCT,
  purchaseOptions,
  reopenSellingPage,
  SELLING_PAGE_URL,
} from './sellingPage'
import { phone, returnToApp } from './simulatedPhone'
import { letAppReact, waitForMaxServerDelay, waitForNextPage, waitForReportTimeout } from './waits'

openSellingPageBeforeEach()

/** The page that the selling page asks to open after the payment. Some purposes open another page instead. */
const REQUESTED_URL = `${RESULT_PAGE}?id=9`

interface NextPages {
  purpose: Purpose
  urlWhenPaid: string
  /** What opens after the user has canceled the payment. */
  urlWhenUnpaid: string
}

describe.each<NextPages>([
  { purpose: 'goods', urlWhenPaid: REQUESTED_URL, urlWhenUnpaid: REQUESTED_URL },
  { purpose: 'ticket', urlWhenPaid: REQUESTED_URL, urlWhenUnpaid: `${RESULT_PAGE}?state=false&trainTicket=1` },
  { purpose: 'offlineClass', urlWhenPaid: REQUESTED_URL, urlWhenUnpaid: `${RESULT_PAGE}?state=false&offlineTicket=1` },
  { purpose: 'team', urlWhenPaid: REQUESTED_URL, urlWhenUnpaid: '/pages/team/callResult/CallResult?state=false' },
  { purpose: 'newColumn', urlWhenPaid: REQUESTED_URL, urlWhenUnpaid: SELLING_PAGE_URL },
  { purpose: 'lessonTip', urlWhenPaid: SELLING_PAGE_URL, urlWhenUnpaid: SELLING_PAGE_URL },
  { purpose: 'exam', urlWhenPaid: `/${HOME_PAGE}`, urlWhenUnpaid: `/${HOME_PAGE}` },
])('the next page for $purpose', ({ purpose, urlWhenPaid, urlWhenUnpaid }) => {
  test.each([
    { outcome: 'paid', nextUrl: urlWhenPaid },
    { outcome: 'unpaid', nextUrl: urlWhenUnpaid },
  ] as const)(
    `after the payment for ${purpose}, $nextUrl opens if the order is $outcome`,
    async ({ outcome, nextUrl }) => {
      await reopenSellingPage({ purpose, target: REQUESTED_URL })
      await getPurchase().pay({ method: PAY_METHOD.WECHAT, amount: '9.90' })
      phone.reportOutcome(outcome)
      await waitForNextPage()
      expect(getCurrentUrl()).toBe(nextUrl)
    },
  )
})

// These flags tell the next page what the user has just bought.
test.each([
  { purpose: 'lessonTip', flagKey: 'mutualPaySuccess', outcome: 'paid', flag: 1 },
  { purpose: 'lessonTip', flagKey: 'mutualPaySuccess', outcome: 'unpaid', flag: undefined },
  { purpose: 'exam', flagKey: 'practicalClassPaySuccess', outcome: 'paid', flag: 1 },
  { purpose: 'exam', flagKey: 'practicalClassPaySuccess', outcome: 'unpaid', flag: undefined },
] as const)(
  'if the $purpose is $outcome, the flag "$flagKey" is $flag',
  async ({ purpose, flagKey, outcome, flag }) => {
    await reopenSellingPage({ purpose })
    await getPurchase().pay({ method: PAY_METHOD.WECHAT, amount: '9.90' })
    phone.reportOutcome(outcome)
    await letAppReact()
    expect(storage.get(flagKey)).toBe(flag)
  },
)

describe('after a purchase of goods', () => {
  interface GoodsPurchase {
    returnsToLiveRoom: boolean
    method?: PayMethod
  }

  /** Stores from which live room the user has come. */
  const storeLiveRoom = (reentryUrl: string) =>
    storage.set('LiveTradeReentryContext', { reentryUrl, returnUrl: '', timestamp: Date.now() })

  /** Orders goods, and opens WeChat or the card page. */
  async function startPayment({ returnsToLiveRoom, method = PAY_METHOD.WECHAT }: GoodsPurchase) {
    // The user has come from a live room at some time. Only an order from there leads back to it.
    storeLiveRoom(`${location.origin}/live-web/#/pages/live/detail/index?liveId=9`)
    await reopenSellingPage({ purpose: 'goods' })
    purchaseOptions.getOrderToPay.mockResolvedValue({ orderNo: 'N1', returnsToLiveRoom })
    await getPurchase().pay({ method, amount: '9.90' })
  }
  /**
   * Whether the app has opened the live room. That is a web page, and the only URL that the app opens in these tests.
   */
  const hasOpenedLiveRoom = () => phone.calls.includes('openUrl')

  /**
   * Expects that the live room is open, and that a toast says that the payment was successful. The notice above all
   * pages would only repeat that.
   */
  function expectReturnToLiveRoom() {
    expect(hasOpenedLiveRoom()).toBe(true)
    expect(feedback.toast?.text).toBe(`「${PRODUCT.name}」支付成功`)
    expect(getNoticeOutcome()).toBeUndefined()
  }

  test('an ordinary order does not lead to a live room', async () => {
    await startPayment({ returnsToLiveRoom: false })
    phone.reportOutcome('paid')
    await letAppReact()
    expect(hasOpenedLiveRoom()).toBe(false)
    expect(feedback.toast?.text).toBe('购买成功')
    expect(getNoticeOutcome()).toBeUndefined()
  })

  test('an order from a live room leads back to the room', async () => {
    await startPayment({ returnsToLiveRoom: true })
    phone.reportOutcome('paid')
    await letAppReact()
    expectReturnToLiveRoom()
  })

  test('an order from a live room leads back to the room if it is paid with a bank card', async () => {
    await startPayment({ returnsToLiveRoom: true, method: PAY_METHOD.CARD })
    storage.set('fastPayStatus', 'success') // As the card page does before it closes.
    await back()
    await letAppReact()
    expectReturnToLiveRoom()
  })

  test('the user sees the usual message if the live room cannot be opened afterwards', async () => {
    await startPayment({ returnsToLiveRoom: true })
    storeLiveRoom('/not-a-page')
    phone.reportOutcome('paid')
    await letAppReact()
    expect(feedback.toast?.text).toBe('购买成功')
    expect(getLastPaymentState()).toBe('paid')
  })

  test('a late result does not take the user from another page to the live room', async () => {
    await startPayment({ returnsToLiveRoom: true })
    await returnToApp()
    await waitForReportTimeout()
    await relaunch(HOME_PAGE)
    server.responses.orderPayQuery = 'SUCCESS'
    await waitForMaxServerDelay()
    expect(hasOpenedLiveRoom()).toBe(false)
    expect(feedback.toast).toBeUndefined()
    expect(getNoticeOutcome()).toBe('paid')
  })
})
