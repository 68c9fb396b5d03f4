/*
 * Runs the selling composables of tickets, lodging, exams, classes, memberships, posters and teams
 * against canned responses, and checks what they do around a payment. A test fills
 * `server.responses`, opens a page with `openPageWith`, and pays through the returned purchase.
 * The outcome is then read from three places: the calls of the mocked `replace`, the requests that
 * were sent, and the dialogs and toast in `feedback`. Time is simulated, so nothing that waits for
 * a timer goes on until `advanceTime` is called.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { INTRO_STATUS } from '@/apis/records/tickets'
import { TRAIN_TYPE } from '@/apis/records/training'
import { useRequest } from '@/composables'
import { config } from '@/config'
import { useRegistrationForm } from '@/features/exams/registration/useRegistrationForm'
import { useRegistrationPurchase } from '@/features/exams/registration/useRegistrationPurchase'
import { useMembershipPurchase } from '@/features/membership/useMembershipPurchase'
import { useLodgingForm } from '@/features/training/lodging/useLodgingForm'
import { useLodgingOrder } from '@/features/training/lodging/useLodgingOrder'
import { useSignUp } from '@/features/training/signUp/useSignUp'
import { useTicketPurchase } from '@/features/training/signUp/useTicketPurchase'
import { useProject } from '@/features/training/useProject'
import { replace, type Params } from '@/navigation'
import { usePosterPurchase } from '@/pages/profile/columnPurchase/usePosterPurchase'
import { useClassPurchase } from '@/pages/profile/offlineSignUp/useClassPurchase'
import { useSignUpForm } from '@/pages/profile/offlineSignUp/useSignUpForm'
import { useTeamPurchase } from '@/pages/team/teamPurchase/useTeamPurchase'
import { feedback } from '@/platform/feedback'
import { launchState } from '@/services/launchState'
import { QUERY_TYPE, type Purchase } from '@/services/purchase'
import { advanceTime } from '../support/clock'
import {
  confirmDialog,
  countRequests,
  openPageWith,
  payWithWechat,
  server,
  startEachTestAnew,
  switchToIos,
} from './sellers'

/** What the pages that sell something add to `usePurchase`. */

vi.mock('@/navigation', async (importOriginal) => ({ ...(await importOriginal<object>()), replace: vi.fn() }))
/** The names of the pages that have replaced the selling page. */
const getOpenedPages = () =>
  vi.mocked(replace).mock.calls.map(([route]) => {
    // Reduces a route to its last path segment without the query: "/pages/a/orderInfo?id=1"
    // becomes "orderInfo".
    const [path] = route.split('?')
    return path.split('/').at(-1)
  })

startEachTestAnew()
beforeEach(() => {
  // Forgets the calls of the previous test, which `getOpenedPages` would otherwise report again.
  // The mock itself stays in place, so no page is really replaced.
  vi.mocked(replace).mockClear()
  // A copy, because tests add and overwrite keys in `server.responses`, and `SELLING` must stay
  // the same for the next test. A shallow copy is enough as long as tests replace whole responses
  // instead of changing fields inside them.
  server.responses = { ...SELLING }
})

const ORDER = { orderCode: 'N1', orderId: 1 }
/** The responses with which all pages sell for 100 yuan. */
const SELLING = {
  getBuyTicketExplain: { type: 1, price: 100 }, // A training ticket.
  getTrainingTicketDetail: { trainType: TRAIN_TYPE.CAMP },
  'accMeal/config': { accommodationAmount: 100 }, // Lodging.
  WriteData: { price: 100 }, // The form for a class.
  trainingGenerateOrder: { ...ORDER, totalPrice: 100 },
  actualCombatClassCreateOrder: ORDER,
}
/**
 * The amount the user has seen, as the page passes it to `pay`: 100 yuan as text with two
 * decimals. It has to match the prices in `SELLING`, or the tests of unchanged prices would run
 * into a price change.
 */
const PRICE = '100.00'

type SellingSetup = () => { purchase: Purchase }
/**
 * The sign-up and the purchase must share one project, so it is created once here and passed to
 * both.
 */
function useTicket() {
  const project = useProject('deveruvo', 'signup')
  return useTicketPurchase(project, useSignUp(project))
}
const useLodging = () => useLodgingForm(useProject('deveruvo', 'lodging'))
const useExam = () => useRegistrationPurchase(useRegistrationForm('3'))
const useClass = () => useClassPurchase(useSignUpForm())

describe('prices', () => {
  test.each<{ product: string; setup: SellingSetup; orderPage: string }>([
    { product: 'a ticket', setup: useTicket, orderPage: 'MyNewTickets' },
    { product: 'lodging', setup: useLodging, orderPage: 'AccMealOrderDetail' },
    { product: 'an exam', setup: useExam, orderPage: 'orderInfo' },
  ])('an order for $product that costs more than shown opens its own page', async ({ setup, orderPage }) => {
    // One cent above the shown 100.00, the smallest difference that must be noticed. The amount
    // stands under both names, so that the same record can answer either of the two requests for
    // an order.
    const moreExpensiveOrder = { ...ORDER, totalPrice: 100.01, price: 100.01 }
    Object.assign(server.responses, { trainingGenerateOrder: moreExpensiveOrder, 'order/create': moreExpensiveOrder })
    const { purchase } = await openPageWith(setup, { id: 8, ticketId: 8, certExamId: 3 })
    // Returns although `pay` may still be waiting for an answer to its dialog, which is why the
    // dialog can be confirmed in the next step.
    await payWithWechat(purchase, PRICE)
    confirmDialog() // Tickets and lodging have a dialog about the new price.
    await advanceTime(10)
    expect(getOpenedPages()).toEqual([orderPage])
    // Opening the page of the order isn't enough: neither request that starts a payment may have
    // been sent, or the user would pay a price that was never shown.
    expect(countRequests('callWeixin')).toBe(0)
    expect(countRequests('certExamOrderPay')).toBe(0)
  })

  test('an order for lodging without a price cannot be paid', async () => {
    Object.assign(server.responses, {
      UserStatus: { hasPendingAccMealOrder: true },
      'order/detail': { ...ORDER, orderStatus: 0, totalPrice: null },
    })
    const order = await openPageWith(() => useLodgingOrder(useProject('deveruvo', 'lodgingDetail')), { ticketId: 8 })
    await order.pay()
    expect(order.purchase.sheetOffer).toBeUndefined()
    expect(feedback.toast?.text).toBe('价格没有加载出来，请稍后再试')
  })

  test('the pay sheet for a class closes when the price has changed', async () => {
    // The setup also returns the form, since the test has to reload the form's request while the
    // pay sheet is open.
    const { form, purchase } = await openPageWith(() => {
      const signUpForm = useSignUpForm()
      return { form: signUpForm, ...useClassPurchase(signUpForm) }
    })
    await purchase.start({ priceInfo: { price: 100 } })
    // The price is still 100 here. This first reload shows that the sheet stays open when nothing
    // has changed, so the closing below is due to the new price and not to the reload.
    await form.request.reload()
    expect(purchase.sheetOffer).toBeDefined()

    server.responses.WriteData = { price: 200 }
    await form.request.reload()
    expect(purchase.sheetOffer).toBeUndefined()
  })

  test('no coins are taken for an upgrade whose price has expired while the user was reading the agreement', async () => {
    switchToIos()
    launchState.onlineVersion = config.unifiedVersion
    const membership = await openPageWith(() =>
      useMembershipPurchase({
        columnId: () => 1,
        columnName: () => '',
        target: () => '/',
        promoterId: () => '',
        request: useRequest(async () => ({})),
        isOwned: () => false,
        queryTypes: { column: QUERY_TYPE.COLUMN, vip: QUERY_TYPE.CONTENT },
        // Keeps returning 3, so the price can only expire through the time that passes after the
        // page has opened. The 5000 ms below exceed these 3 seconds while the agreement is still
        // waiting for an answer.
        upgradeSecondsLeft: () => 3,
        acceptsCoins: true,
      }),
    )
    membership.start('vip')
    await advanceTime(5000)
    membership.acceptAgreement()
    await advanceTime()
    // `buyRightnow` is the request that spends coins. Accepting the agreement too late must not
    // send it.
    expect(countRequests('buyRightnow')).toBe(0)
  })
})

describe('a payment whose result was unknown', () => {
  const DEPOSIT = { payType: INTRO_STATUS.PAY_DEPOSIT, strategyId: 2 }

  test.each<{ product: string; nextProduct: string; setup: SellingSetup; query: Params; nextQuery: Params }>([
    {
      product: 'the deposit for a class',
      nextProduct: 'its balance',
      setup: useClass,
      query: DEPOSIT,
      nextQuery: { ...DEPOSIT, payType: INTRO_STATUS.PAY_VOUCHER_BALANCE },
    },
    {
      product: 'a ticket',
      nextProduct: 'its upgrade',
      setup: useTicket,
      query: { id: 8 },
      nextQuery: { id: 8, upgradeFromOrderId: 1 },
    },
  ])('for $product does not count for $nextProduct', async ({ setup, query, nextQuery }) => {
    const first = await openPageWith(setup, query)
    await payWithWechat(first.purchase, PRICE)
    // Until now `orderPayQuery` had no entry and was answered with an empty record, which leaves
    // the first payment open. From here on the server reports it as paid, just before the second
    // product is opened.
    server.responses.orderPayQuery = 'SUCCESS'
    const next = await openPageWith(setup, nextQuery)
    await payWithWechat(next.purchase, PRICE)
    await advanceTime(2000)
    // If the first payment counted for the second product, the page would be replaced as after a
    // purchase. Instead, there is exactly one dialog, which lets the user go on buying.
    expect(getOpenedPages()).toEqual([])
    expect(feedback.dialogs.map(({ confirmText }) => confirmText)).toEqual(['继续购买'])
  })

  test.each([
    { page: 'poster', resultPage: 'Curriculum', sellWith: usePosterPurchase },
    {
      page: 'team column',
      resultPage: 'CallResult',
      // Gives the team page the same shape as the poster page, an object with `buy`, so that the
      // test can treat both alike. The amount '9.00' matches the `columnPrice` of 9 in the
      // responses.
      sellWith() {
        const column = useRequest(async () => ({ columnId: 4 }))
        const { purchase } = useTeamPurchase('4', column)
        return { buy: () => payWithWechat(purchase, '9.00') }
      },
    },
  ])('is found on the page of a $page, although no record says what the user owns', async (seller) => {
    server.responses = { generateOrderNO: { orderNo: 'N1', orderId: 1 }, columnProfile: { columnPrice: 9 } }
    const { buy } = await openPageWith<{ buy(): unknown }>(seller.sellWith, { type: 2, columnId: 4 })
    // The first round pays and gets NOTPAY, so the result stays open. In the second round the user
    // buys again, and SUCCESS must lead to the result page.
    for (const paymentStatus of ['NOTPAY', 'SUCCESS']) {
      server.responses.orderPayQuery = paymentStatus
      // Not awaited, because the purchase may wait for the simulated clock, which only moves in
      // the next step.
      void buy()
      await advanceTime(2000)
    }
    expect(getOpenedPages().at(-1)).toBe(seller.resultPage)
  })
})
