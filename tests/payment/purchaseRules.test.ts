/** Rules for every purchase, checked with the composables of the pages that sell something. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { INTRO_STATUS } from '@/apis/records/classSignUp'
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
import { confirmDialogIfOpen, openPageWith, payWithWechat, resetAppBeforeEach } from './composables'
import { countRequests, NETWORK_FAILURE, REJECTION, server } from './fakeServer'
import { setOs } from './simulatedPhone'
import { letAppReact, waitForNextStatusCheck } from './waits'

// Everything in the navigation module stays real except `replace`, which only records its calls
// and opens nothing. Vitest moves this call above the imports, so the composables imported above
// get the spy too.
vi.mock('@/navigation', async (importOriginal) => ({ ...(await importOriginal<object>()), replace: vi.fn() }))

/** Returns the names of the pages that have replaced the selling page. */
const getReplacementPages = () =>
  vi.mocked(replace).mock.calls.map(([route]) => {
    // The query is cut off first, because a slash in one of its values would otherwise be taken
    // for a part of the path. A route such as '/pages/a/B?id=1' gives 'B'.
    const [path] = route.split('?')
    return path.split('/').at(-1)
  })

/**
 * The order has no price of its own. Responses add it as `totalPrice` or `price`, and a test that
 * adds another amount makes the order differ from the price that was shown.
 */
const ORDER = { orderCode: 'N1', orderId: 1 }
/**
 * `payWithWechat` takes the shown price as text with two decimals, while the responses hold the
 * number 100.
 */
const PRICE = '100.00'

/** The products in these responses cost `PRICE`. */
const DEFAULT_RESPONSES = {
  getBuyTicketExplain: { type: 1, price: 100 }, // A training ticket.
  getTrainingTicketDetail: { trainType: TRAIN_TYPE.CAMP },
  getTrainAccMealConfig: { accommodationAmount: 100 }, // Lodging.
  actualCombatClassActivityWriteData: { price: 100 }, // The form for a class.
  actualCombatClassPresellWriteData: { price: 100 }, // The form for a class without a date.
  trainingGenerateOrder: { ...ORDER, totalPrice: 100 },
  actualCombatClassCreateOrder: ORDER,
}

// This hook is registered before the one below, so the default responses are set after the general
// reset.
resetAppBeforeEach()
beforeEach(() => {
  vi.mocked(replace).mockClear()
  // Each test gets its own copy, because tests add and replace keys on `server.responses`. The
  // copy is shallow, so a test must replace a whole response and not change a field inside a
  // default one.
  server.responses = { ...DEFAULT_RESPONSES }
})

/** The offline training camps. */
const PROJECT = 'deveruvo'

/**
 * The tables below need only `purchase` from a seller. A composable may return more than that.
 */
type SellingSetup = () => { purchase: Purchase }
/**
 * The sign-up is built from the same project object that the purchase gets, so both see one
 * project.
 */
function useTicket() {
  const project = useProject(PROJECT, 'signup')
  return useTicketPurchase(project, useSignUp(project))
}
const useLodging = () => useLodgingForm(useProject(PROJECT, 'lodging'))
/**
 * The id is the same as `certExamId` in the query of the test on prices.
 */
const useExam = () => useRegistrationPurchase(useRegistrationForm('3'))
const useClass = () => useClassPurchase(useSignUpForm())
const useTeamColumn = () =>
  useTeamPurchase(
    '4',
    useRequest(async () => ({ columnId: 4 })),
  )

/** Upgrades a column to the membership. The server offers this for a limited time. */
const useUpgrade = (secondsLeft: number) =>
  useMembershipPurchase({
    getColumnId: () => 1,
    getColumnName: () => '',
    getRouteAfterPayment: () => '/',
    getPromoterId: () => '',
    request: useRequest(async () => ({})),
    // Nothing is owned, so ownership can't be the reason when a test counts no purchase.
    isOwned: () => false,
    queryTypes: { column: QUERY_TYPE.COLUMN, vip: QUERY_TYPE.CONTENT },
    // This getter keeps returning the same number and doesn't count down. The composable has to
    // notice by itself, from the clock, that the offer has ended.
    getUpgradeSecondsLeft: () => secondsLeft,
    acceptsCoins: true,
  })

describe('prices', () => {
  test.each<{ product: string; setup: SellingSetup; query: Params; orderPage: string }>([
    { product: 'a ticket', setup: useTicket, query: { id: 8 }, orderPage: 'MyNewTickets' },
    { product: 'lodging', setup: useLodging, query: { ticketId: 8 }, orderPage: 'AccMealOrderDetail' },
    { product: 'an exam', setup: useExam, query: { certExamId: 3 }, orderPage: 'orderInfo' },
  ])('if the order for $product costs more than shown, its page opens and nothing is paid', async (seller) => {
    // One cent more than `PRICE` is enough to count as more expensive. The amount is in both
    // fields, so the same object can answer for each of the three products.
    const moreExpensiveOrder = { ...ORDER, totalPrice: 100.01, price: 100.01 }
    Object.assign(server.responses, {
      trainingGenerateOrder: moreExpensiveOrder,
      createTrainAccMealOrder: moreExpensiveOrder,
      examRegistrationOrder: moreExpensiveOrder,
    })
    // The responses above must be in place before this line, because the page may ask the server
    // as soon as it opens.
    const { purchase } = await openPageWith(seller.setup, seller.query)
    await payWithWechat(purchase, PRICE)
    confirmDialogIfOpen() // Tickets and lodging have a dialog about the new price.
    await letAppReact()
    // Comparing the whole list also proves that the page of the order was opened once, and that no
    // result page came before or after it.
    expect(getReplacementPages()).toEqual([seller.orderPage])
    // Both payment requests are counted, so a row can't pass by paying through the other one.
    expect(countRequests('callWeixin')).toBe(0)
    expect(countRequests('examRegistrationPrePay')).toBe(0)
  })

  test('an order for lodging without a price cannot be paid', async () => {
    // The pending order exists, but its price is null. The app must not treat null as 0 and offer
    // a payment of nothing.
    Object.assign(server.responses, {
      getTrainingTicketUserStatus: { hasPendingAccMealOrder: true },
      getTrainAccMealOrderDetail: { ...ORDER, orderStatus: 0, totalPrice: null },
    })
    const order = await openPageWith(() => useLodgingOrder(useProject(PROJECT, 'lodgingDetail')), { ticketId: 8 })
    // `pay` resolves even though it refuses. The refusal shows only in the toast and in the offer
    // that stays undefined.
    await order.pay()
    expect(order.purchase.sheetOffer).toBeUndefined()
    expect(feedback.toast?.text).toBe('价格没有加载出来，请稍后再试')
  })

  test('the pay sheet for a class closes when the price has changed', async () => {
    const { form, purchase } = await openPageWith(() => {
      // The purchase gets the very form that the test reloads below. With a second form, the
      // reload would not reach the purchase.
      const signUpForm = useSignUpForm()
      return { form: signUpForm, ...useClassPurchase(signUpForm) }
    })
    await purchase.start({ priceInfo: { price: 100 } })
    // This reload brings the same price, 100, and the sheet must stay open. It shows that the new
    // price closes the sheet later, and not the reload itself.
    await form.classRequest.reload()
    expect(purchase.sheetOffer).toBeDefined()

    // The page was opened without a query, and its form takes the price from this response, the
    // one for a class without a date. The price goes from 100 to 200 while the sheet is open.
    server.responses.actualCombatClassPresellWriteData = { price: 200 }
    await form.classRequest.reload()
    expect(purchase.sheetOffer).toBeUndefined()
  })

  test.each([
    { result: 'cannot be bought if its offer ends', secondsLeft: 3, purchases: 0 },
    { result: 'can be bought if its offer stays open', secondsLeft: 60, purchases: 1 },
  ])('an upgrade $result while the user reads the agreement', async ({ secondsLeft, purchases }) => {
    setOs('ios')
    // Content costs coins if this version of the app is the one in the store.
    launchState.onlineVersion = config.unifiedVersion
    server.responses.getUserIntegralPayInfo = { price: 100 }
    const membership = await openPageWith(() => useUpgrade(secondsLeft))
    membership.start('vip')
    // The pause is longer than an offer of 3 seconds, so that upgrade must not be bought. An offer
    // of 60 seconds still has 55 left.
    await advanceTime(5000) // The user reads the agreement.
    membership.acceptAgreement()
    // The first wait gives a dialog time to open, and the second lets the confirmed purchase send
    // its request. Without the first one, there might be no dialog to confirm yet.
    await letAppReact()
    confirmDialogIfOpen()
    await letAppReact()
    expect(countRequests('buyRightnow')).toBe(purchases)
  })
})

describe('once there is an order', () => {
  test('the user can pay for an ordered ticket even if the request for its lodging fails', async () => {
    // Only the details of the ticket fail. The responses for its price and its order still say
    // 100, so no difference in price can stop the payment.
    server.responses.getTrainingTicketDetail = NETWORK_FAILURE
    const { purchase } = await openPageWith(useTicket, { id: 8 })
    await payWithWechat(purchase, PRICE)
    expect(countRequests('callWeixin')).toBe(1)
  })

  test('if the server refuses the payment for ordered lodging, the page of the order replaces the form', async () => {
    // The order costs 100, as shown, so the check of the price lets it through and the refusal
    // comes from `callWeixin`. By then the order exists, so the form must not stay open and offer
    // to order again.
    Object.assign(server.responses, { createTrainAccMealOrder: { ...ORDER, price: 100 }, callWeixin: REJECTION })
    const { purchase } = await openPageWith(useLodging, { ticketId: 8 })
    await payWithWechat(purchase, PRICE)
    expect(getReplacementPages()).toEqual(['AccMealOrderDetail'])
  })
})

describe('payments whose result was unknown', () => {
  // On this page, `payType` is the stage of the payment, and not the method.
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
  ])('a late payment for $product does not count for $nextProduct', async ({ setup, query, nextQuery }) => {
    // Both pages are opened in one test, without a reset between them, so whatever the app
    // remembers of the first payment is still there for the second.
    const first = await openPageWith(setup, query)
    await payWithWechat(first.purchase, PRICE)
    // This must come after the first payment. Set earlier, the first payment would simply succeed,
    // and there would be no late one.
    server.responses.orderPayQuery = 'SUCCESS' // The server has learned of the first payment.
    const next = await openPageWith(setup, nextQuery)
    await payWithWechat(next.purchase, PRICE)
    await waitForNextStatusCheck()
    // If the app took the first success for the second product, a result page would be in this
    // list. The calls are not cleared in between, so the list covers both purchases.
    expect(getReplacementPages()).toEqual([])
    // The app asks whether the user still wants the next product.
    expect(feedback.dialogs.map(({ confirmText }) => confirmText)).toEqual(['继续购买'])
  })

  test.each([
    { page: 'poster', resultPage: 'Curriculum', setup: usePosterPurchase },
    {
      page: 'team column',
      resultPage: 'CallResult',
      // The composable of the poster has a `buy` of its own. This wrapper gives the team column
      // the same shape, and '9.00' matches the `columnPrice` of 9 in the test.
      setup() {
        const { purchase } = useTeamColumn()
        return { buy: () => payWithWechat(purchase, '9.00') }
      },
    },
  ])(
    'a late payment is found at the next tap on the page of a $page, which cannot tell what the user owns',
    async (seller) => {
      // This replaces the default responses instead of adding to them, since these two pages
      // create their order with `generateOrderNO`.
      server.responses = { generateOrderNO: { orderNo: 'N1', orderId: 1 }, columnProfile: { columnPrice: 9 } }
      const { buy } = await openPageWith<{ buy(): unknown }>(seller.setup, { type: 2, columnId: 4 })
      server.responses.orderPayQuery = 'NOTPAY'
      // The purchase is not awaited, because the test has to move on to the next status check
      // while it is still running.
      void buy()
      await waitForNextStatusCheck()

      // The money arrives between the two taps. The page can't show this, so the second tap has to
      // find it.
      server.responses.orderPayQuery = 'SUCCESS'
      void buy()
      await waitForNextStatusCheck()
      // A second order would mean that the user could pay twice. The second tap must therefore
      // settle the first payment before it creates anything.
      expect(countRequests('generateOrderNO')).toBe(1)
      expect(getReplacementPages().at(-1)).toBe(seller.resultPage)
    },
  )
})
