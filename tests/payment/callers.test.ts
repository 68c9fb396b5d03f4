/*
 * Runs the composables of many sellers against a stubbed `fetch` and a stubbed phone bridge on
 * which a payment ends as 'unknown'. A test puts records into `answers`, opens a composable with
 * `open`, and moves the fake clock by hand. It then reads the outcome from the requested paths,
 * the calls of the mocked `replace`, and the shared `feedback`. The tests about doubt have two
 * acts: an attempt whose end stays unclear, then other answers and a second attempt, which must
 * first settle the earlier one.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { ref } from 'vue'
// Both are fetched when they are needed, and no fake clock waits for that.
import '@/app/PaymentNotice.vue'
import '@/services/purchase/proofs'
import { REFUND_STATUS } from '@/apis/records/training'
import { INTRO_STATUS } from '@/apis/records/tickets'
import { config } from '@/config'
import { useTip } from '@/features/circle/tips/useTip'
import { useRegistrationForm } from '@/features/exams/registration/useRegistrationForm'
import { useRegistrationPurchase } from '@/features/exams/registration/useRegistrationPurchase'
import { useUnpaidOrder } from '@/features/exams/registration/useUnpaidOrder'
import { useMembershipPurchase } from '@/features/membership/useMembershipPurchase'
import { useOrderOperations } from '@/features/shop/useOrderOperations'
import { useLodgingForm } from '@/features/training/lodging/useLodgingForm'
import { useLodgingOrder } from '@/features/training/lodging/useLodgingOrder'
import { useTicketPurchase } from '@/features/training/signUp/useTicketPurchase'
import { useSignUp } from '@/features/training/signUp/useSignUp'
import { useProject } from '@/features/training/useProject'
import { useRequest } from '@/composables'
import { replace, type Params } from '@/navigation'
import { usePosterPurchase } from '@/pages/profile/columnPurchase/usePosterPurchase'
import { useClassPurchase } from '@/pages/profile/offlineSignUp/useClassPurchase'
import { useSignUpForm } from '@/pages/profile/offlineSignUp/useSignUpForm'
import { useRefund } from '@/pages/profile/ticketForm/useRefund'
import { useRetrainTicket } from '@/pages/profile/ticketSignUp/useRetrainTicket'
import { useTeamPurchase } from '@/pages/team/teamPurchase/useTeamPurchase'
import { useFishGift } from '@/pages/zarvic/record/useFishGift'
import { feedback } from '@/platform/feedback'
import { launchState } from '@/services/launch'
import { METHOD, QUERY_TYPE, type Purchase } from '@/services/purchase'
import { payingPages } from '@/services/purchase/paymentResults'
import { payments } from '@/services/purchase/payments'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

/** What each seller adds to the shared purchase, and the gifts and applications beside it, on a bad network. */

vi.mock('@/navigation', async (original) => ({ ...(await original<object>()), replace: vi.fn() }))

/**
 * As an answer, this makes `fetch` throw, so the app can't tell whether the server has acted.
 * `REFUSED` is a clear no: the request succeeds, but its body carries an error code.
 */
const LOST = Symbol('lost')
const REFUSED = Symbol('refused')
/** By the end of the path; every other call succeeds with an empty record. */
let answers: Record<string, unknown> = {}
let paths: string[] = []
const calls = (end: string) => paths.filter((path) => path.endsWith(end)).length
/**
 * Reduces each replaced path to the name of its page: '/pages/a/B?id=1' becomes 'B'. The list
 * grows during a test, and `beforeEach` empties it.
 */
const opened = () => vi.mocked(replace).mock.calls.map(([path]) => path.replace(/.*\/|\?.*/g, ''))

window.velmoraBridge = {
  os: 'android',
  on: () => () => {},
  // The channel never says how the payment ended.
  call: async (name: string) => (name.startsWith('payWith') ? 'unknown' : name === 'isInstalled' || undefined),
} as never
/**
 * Call this before `open`, so that the setup already sees iOS. `beforeEach` switches back to
 * Android.
 */
const onIos = () => (window.velmoraBridge!.os = 'ios')

// `answers` isn't reset here and keeps what the previous test left, so a test that depends on
// certain records must assign it. Clearing the storage and `payingPages` keeps a payment or tip in
// doubt from reaching the next test.
beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(replace).mockClear()
  vi.stubGlobal('fetch', async (url: string) => {
    paths.push(url)
    // The first key that ends the URL wins, in the order of insertion. An endpoint without a key
    // gets an empty record, which is how `orderPayQuery` first says nothing about a payment.
    const data = Object.entries(answers).find(([end]) => url.endsWith(end))?.[1] ?? {}
    if (data === LOST) throw new TypeError()
    const envelope = data === REFUSED ? { code: 1, msg: '不能重复操作' } : { code: 0, data }
    return { status: 200, text: async () => JSON.stringify(envelope) }
  })
  localStorage.clear()
  paths = []
  window.velmoraBridge!.os = 'android'
  payingPages.clear()
  feedback.toast = undefined
  feedback.dialogs.length = 0
})

async function open<T>(setup: () => T, query: Params = {}) {
  const made = await runInPage(setup, { query })
  await advanceTime()
  return made
}
/**
 * The payment isn't awaited, because it may wait for timers that move only when the test advances
 * the clock.
 */
async function pay(purchase: Purchase, amount: string) {
  void purchase.pay({ method: METHOD.WECHAT, amount })
  await advanceTime(10)
}

function useTicket() {
  const project = useProject('deveruvo', 'signup')
  return useTicketPurchase(project, useSignUp(project))
}
const useStay = () => useLodgingForm(useProject('deveruvo', 'lodging'))
const useExam = () => useRegistrationPurchase(useRegistrationForm('3'))
const useClass = () => useClassPurchase(useSignUpForm())
const ORDER = { orderCode: 'N1', orderId: 1 }
/**
 * The keys are endings of endpoints, as in `answers`. The price is 100 throughout, which matches
 * the '100.00' that the tests pass as the shown amount.
 */
const SELLING = {
  getBuyTicketExplain: { type: 1, price: 100 },
  getTrainingTicketDetail: { trainType: 3 },
  'accMeal/config': { accommodationAmount: 100 },
  WriteData: { price: 100 },
  trainingGenerateOrder: { ...ORDER, totalPrice: 100 },
  actualCombatClassCreateOrder: ORDER,
}

describe('the amount', () => {
  test.each([
    ['a ticket', useTicket, 'MyNewTickets'],
    ['lodging', useStay, 'AccMealOrderDetail'],
    ['an exam', useExam, 'orderInfo'],
  ])('an order for %s that costs more than was shown opens its own page, and no channel', async (_, use, page) => {
    // One cent more than the buyer was shown. Both price fields are set, so it doesn't matter
    // which of them a seller reads.
    const dearer = { ...ORDER, totalPrice: 100.01, price: 100.01 }
    answers = { ...SELLING, trainingGenerateOrder: dearer, 'order/create': dearer }
    // One query serves all three sellers.
    const { purchase } = await open<{ purchase: Purchase }>(use, { id: 8, ticketId: 8, certExamId: 3 })
    await pay(purchase, '100.00')
    feedback.dialogs[0]?.close({ confirmed: true, value: '' }) // a training says so first
    await advanceTime(10)
    // The right page alone isn't enough: the sum of 0 shows that neither payment endpoint was
    // asked to charge the higher price.
    expect([opened(), calls('callWeixin') + calls('certExamOrderPay')]).toEqual([[page], 0])
  })

  test('an unpaid lodging order without a price is not offered for nothing', async () => {
    const status = { hasPendingAccMealOrder: true }
    // `Number(null)` is 0, so a missing total that was simply converted would look like a free
    // order. The sheet has to stay closed, and a toast explains why.
    answers = { ...SELLING, UserStatus: status, 'order/detail': { ...ORDER, orderStatus: 0, totalPrice: null } }
    const stay = await open(() => useLodgingOrder(useProject('deveruvo', 'lodgingDetail')), { ticketId: 8 })
    await stay.pay()
    expect([stay.purchase.sheetOffer, feedback.toast?.text]).toEqual([undefined, '价格没有加载出来，请稍后再试'])
  })

  test("a class's sheet closes when a reload brings another price", async () => {
    answers = { ...SELLING }
    const { form, purchase } = await open(() => {
      const form = useSignUpForm()
      return { form, ...useClassPurchase(form) }
    })
    await purchase.start({ priceInfo: { price: 100 } })
    // This reload brings the same price and must leave the sheet open. It shows that the later
    // closing is due to the change from 100 to 200 and not to the reload itself.
    await form.request.reload()
    expect(purchase.sheetOffer).toBeDefined()
    answers.WriteData = { price: 200 }
    await form.request.reload()
    expect(purchase.sheetOffer).toBeUndefined()
  })

  test('no coins are taken for an upgrade whose price ran out while the agreement was read', async () => {
    onIos()
    // Coins are accepted on iOS only with this version. Without it the test could count no
    // purchase for the wrong reason.
    launchState.onlineVersion = config.unifiedVersion
    const membership = await open(() =>
      useMembershipPurchase({
        columnId: () => 1,
        columnName: () => '',
        target: () => '/',
        promoterId: () => '',
        request: useRequest(async () => ({})),
        isOwned: () => false,
        queryTypes: { column: QUERY_TYPE.COLUMN, vip: QUERY_TYPE.CONTENT },
        // The getter keeps returning 3 while five seconds pass below. The purchase must therefore
        // notice by itself that the time has run out since `start`.
        upgradeSecondsLeft: () => 3,
        acceptsCoins: true,
      }),
    )
    membership.start('vip')
    await advanceTime(5000)
    membership.acceptAgreement()
    await advanceTime()
    expect(calls('buyRightnow')).toBe(0)
  })
})

// The two purchases in a row are nearly the same: the deposit and its balance differ only in
// `payType`, the ticket and its upgrade only in `upgradeFromOrderId`. If the app took one for the
// other, the payment found for the first would open a page as if the second were paid. Instead no
// page opens, and a dialog asks whether to go on buying.
describe('a payment in doubt that turns out paid', () => {
  const deposit = { payType: INTRO_STATUS.DEPOSIT, strategyId: 2 }
  test.each([
    ['a deposit', 'its balance', useClass, deposit, { ...deposit, payType: INTRO_STATUS.PRESALE_BALANCE }],
    ['a ticket', 'its upgrade', useTicket, { id: 8 }, { id: 8, upgradeFromOrderId: 1 }],
  ])('for %s does not pass for %s', async (_, __, use, first, second) => {
    answers = { ...SELLING }
    await pay((await open<{ purchase: Purchase }>(use, first)).purchase, '100.00')
    answers.orderPayQuery = 'SUCCESS'
    await pay((await open<{ purchase: Purchase }>(use, second)).purchase, '100.00')
    await advanceTime(2000)
    expect([opened(), feedback.dialogs.map(({ confirmText }) => confirmText)]).toEqual([[], ['继续购买']])
  })

  const useTeam = () =>
    useTeamPurchase(
      '4',
      useRequest(async () => ({ columnId: 4 })),
    )
  test('is found also where the record leaves out its "not bought"', async () => {
    // The column's record has a price but no field that says whether it was bought. A missing
    // field must be treated like a "no", or the earlier payment would not be looked up.
    answers = { generateOrderNO: { orderNo: 'N1', orderId: 1 }, columnProfile: { columnPrice: 9 } }
    const sellers: Array<[() => { buy(): unknown; purchase?: Purchase }, string]> = [
      [usePosterPurchase, 'Curriculum'],
      [useTeam, 'CallResult'],
    ]
    for (const [use, page] of sellers) {
      const { buy, purchase } = await open(use, { type: 2, columnId: 4 })
      // Both attempts happen on the same page. After the first the server reports no payment, and
      // after the second it reports success, which must lead to the seller's result page.
      for (const state of ['NOTPAY', 'SUCCESS']) {
        answers.orderPayQuery = state
        void (purchase ? pay(purchase, '9.00') : buy())
        await advanceTime(2000)
      }
      // `replace` isn't cleared between the two sellers, so only the last page belongs to the
      // current one.
      expect(opened().at(-1)).toBe(page)
    }
  })
})

describe('an order whose payment is in doubt is asked about before it is cancelled', () => {
  // Gives both kinds of order the same two steps, so that one test body can run them.
  interface OpenOrder {
    pay(): Promise<unknown>
    cancel(): Promise<unknown>
  }
  function useExamOrder(): OpenOrder {
    const { purchase, cancel } = useUnpaidOrder()
    return { pay: () => pay(purchase, '100.00'), cancel: () => cancel('订单已取消') }
  }
  function useGoodsOrder(): OpenOrder {
    const { purchase, runOperation } = useOrderOperations({ onChanged() {}, onOutdated() {} })
    // Reads the order code during setup, so `answers` must hold 'order/toPay' before the page is
    // opened.
    const { orderCode: orderNo } = answers['order/toPay'] as typeof ORDER
    const order = { orderId: 1, orderNo, orderState: 2, cash: 100 }
    return {
      async pay() {
        await runOperation('pay', order)
        await pay(purchase, '100.00')
      },
      async cancel() {
        // The operation waits for the dialog that is confirmed below. Awaiting it here would block
        // the test.
        const done = runOperation('cancel', order)
        await advanceTime()
        feedback.dialogs[0].close({ confirmed: true, value: '' })
        await done
      },
    }
  }
  // Adds up both cancelling endpoints. No URL can have both endings, so a request isn't counted
  // twice.
  const cancelled = () => calls('order/cancel') + calls('cancelOrder')

  test.each([
    ['an exam', useExamOrder],
    ['goods', useGoodsOrder],
  ])('%s', async (_, use) => {
    answers = { 'order/toPay': { ...ORDER, certExamId: 3, price: 100, surplusTime: 900 }, cancelOrder: true }
    const order = await open(use)
    await order.pay()
    // The server now knows of the payment. Cancelling has to ask first, find it paid, and send no
    // cancellation.
    answers.orderPayQuery = 'SUCCESS'
    await order.cancel()
    expect([cancelled(), payments()[0].state]).toEqual([0, 'confirmed'])

    // A new order code makes this a second payment, whose record is the last in the list. The
    // server keeps answering that it isn't paid.
    answers = { ...answers, orderPayQuery: 'NOTPAY', 'order/toPay': { ...ORDER, orderCode: 'N2' } }
    const other = await open(use)
    await other.pay()
    void other.cancel()
    await advanceTime(10_000)
    // One "not paid" isn't taken as final, since the payment may still arrive. After 10 seconds
    // the state is still unknown and nothing is cancelled. Within the next 3 seconds the app gives
    // up waiting, marks the payment as unpaid, and cancels once.
    expect([cancelled(), payments().at(-1)!.state]).toEqual([0, 'unknown'])
    await advanceTime(3000)
    expect([cancelled(), payments().at(-1)!.state]).toEqual([1, 'unpaid'])
  })
})

describe('a lost answer', () => {
  const post = (id: number) => ({
    product: { kind: 'post', id },
    fields: {},
    orderFields: {},
    terms: { path: '', query: {} },
  })
  // A tip costs 6.5 coins, so a balance that falls from 20 to 13.5 shows that the lost order went
  // through.
  const balance = (remainingSum: number) => ({ gratitudeAmount: [6.5], remainingSum })

  async function loseTip(thanked?: boolean, isThanked?: () => Promise<boolean | 'unknown'>) {
    onIos()
    answers = { interactRewardView: balance(20) }
    const given = vi.fn()
    const target = () => '/pages/home/courseDetail/CourseDetail'
    const tip = await open(() => useTip('postTip', { target, onTipped: given, checkTipped: isThanked }))
    // The popup opens while the balance can still be read, so the app knows of the 20 coins before
    // the tip. Only then do the order and the balance both get lost.
    await tip.openPopup({ ...post(1), isFirstTip: thanked === false })
    answers = { interactRewardView: LOST, createGratitudeOrder: LOST }
    await tip.giveTip()
    return { tip, thanked: () => given.mock.calls.map(([item]) => item.product.id) }
  }

  test.each([
    [13.5, 1],
    [20, 2],
  ])(
    'to a tip that has left %s of 20 coins makes %s orders in all, a second one only after a question',
    async (left, orders) => {
      const { tip, thanked } = await loseTip()
      // The balance still can't be read, so this attempt must neither order again nor report the
      // tip as given.
      await tip.giveTip()
      expect([calls('createGratitudeOrder'), thanked()]).toEqual([1, []])
      answers = { interactRewardView: balance(left) }
      void tip.giveTip()
      await advanceTime()
      feedback.dialogs[0]?.close({ confirmed: true, value: '' })
      await advanceTime()
      // With 13.5 coins left the first order counts, and with 20 it doesn't, so the confirmed
      // second one follows. `onTipped` runs exactly once in both rows.
      expect([calls('createGratitudeOrder'), thanked()]).toEqual([orders, [1]])
    },
  )

  // The balances point the wrong way on purpose. 5 isn't the expected 13.5, yet the tip stands
  // under the post, so no second order follows. 13.5 looks like a paid tip, but none stands there,
  // so the app orders again.
  test.each([
    [5, true, 1],
    [13.5, false, 2],
  ])('to a first tip: %s coins are left, but only what stands under the post counts', async (left, stands, orders) => {
    // The check reads `answers` when it is called, so it knows nothing while the network is down
    // and gives a clear result afterwards.
    const { tip } = await loseTip(false, async () => (answers.interactRewardView === LOST ? 'unknown' : stands))
    answers = { interactRewardView: balance(left) }
    await tip.giveTip()
    await advanceTime()
    expect(calls('createGratitudeOrder')).toBe(orders)
  })

  test('to a tip is remembered past its page and the app', async () => {
    await loseTip()
    const tip = await open(() => useTip('postTip', { target: () => '/pages/home/courseDetail/CourseDetail' }))
    answers = { interactRewardView: balance(13.5) }
    // The new popup itself reads 13.5. Only the remembered 20 can show that the earlier tip has
    // been paid.
    await tip.openPopup(post(1))
    await tip.giveTip()
    await advanceTime()
    expect([calls('createGratitudeOrder'), feedback.dialogs]).toEqual([1, []])
  })

  test('to a tip lights what it was for, whatever the popup shows by then', async () => {
    const { tip, thanked } = await loseTip()
    answers = { interactRewardView: balance(13.5) }
    await tip.openPopup(post(2))
    // The popup shows post 2, but the tip in doubt was for post 1. That one is settled and
    // reported first, and only the confirmed dialog orders a tip for post 2.
    void tip.giveTip()
    await advanceTime()
    expect([calls('createGratitudeOrder'), thanked()]).toEqual([1, [1]])
    feedback.dialogs[0].close({ confirmed: true, value: '' })
    await advanceTime()
    expect([calls('createGratitudeOrder'), thanked()], 'the next one is in no doubt').toEqual([2, [1, 2]])
  })

  test.each([
    [2, 1],
    [3, 2],
  ])('to a fish that has left a quota of %s out of 3 sends %s in all', async (fishUsable, sent) => {
    // Holds just what the gift uses of a discussion. `runSheetAction` swallows the error of the
    // lost request, so that the test can go on to the second attempt.
    const discussion = {
      runSheetAction: (run: () => Promise<unknown>) => run().catch(() => {}),
      guardAction() {},
      showError() {},
      sheet: ref(),
      sheetError: ref(''),
      list: { reload() {} },
      fishCount: ref(0),
    }
    const props = { model: { myStudentId: 1, authorStudentId: 2 }, keys: {}, drafts: {} }
    const gift = await open(() => useFishGift(props as never, discussion as never))
    answers = { myFishConcern: { fishBalance: 9, fishUsable: 3 }, sendFish: LOST }
    await gift.open()
    await gift.send()
    // `fishBalance` stays at 9, so only the quota tells whether the fish arrived: 2 of 3 left
    // means yes, 3 means that it must be sent again. Either way the post gains one fish and the
    // sheet closes.
    answers = { myFishConcern: { fishBalance: 9, fishUsable }, sendFish: { flag: true } }
    await gift.send()
    expect([calls('sendFish'), discussion.fishCount.value, discussion.sheet.value]).toEqual([sent, 1, undefined])
  })

  test('to a refund that has arrived does not end in "退票失败"', async () => {
    const held = (refundStatus: number) => ({ currentTicket: { receive: true }, ticketInfo: { id: 1, refundStatus } })
    answers = { electronicTicketDetail: held(REFUND_STATUS.NONE), refundTicket: LOST }
    const { reason, submit, status } = await open(() => useRefund('5'))
    reason.value = '有事'
    await submit()
    // The first request had arrived, so the server refuses the repeated one. The ticket's status
    // shows that the refund is under way, and this must outweigh the refusal.
    answers = { electronicTicketDetail: held(REFUND_STATUS.APPLIED), refundTicket: REFUSED }
    await submit()
    expect(status.value).toBe('accepted')
  })

  test('to the exchange of a presale ticket does not end in "已过期"', async () => {
    answers = { signUpForFree: LOST, IntroducePage: LOST }
    const { signUp } = await open(useRetrainTicket, { activityId: 1, payType: 6 })
    await signUp()
    // A repeated request would get state 0, which must not be shown as an expired ticket. The
    // other record already says that the user is signed up, so the app has to read it first and
    // send no second request.
    answers = { signUpForFree: { state: 0 }, IntroducePage: { type: INTRO_STATUS.SIGNED_UP } }
    void signUp()
    // Nothing closes the dialog here, so the test waits for its text and not for `signUp`. With
    // fake timers, `vi.waitFor` also advances the clock between its checks.
    await vi.waitFor(() => expect(feedback.dialogs[0]?.text).toContain('您已报名'))
    expect(calls('signUpForFree')).toBe(1)
  })
})
