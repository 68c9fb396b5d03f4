/** Users buy coins from Apple. The app sends the payment to the endpoint `finance`, which credits the coins. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { ALREADY_CREDITED_CODE } from '@/apis/records/wallet'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import {
  confirmDialog,
  getDialogTexts,
  getStoredPaymentIds,
  getStoredPaymentsKey,
  openCoinPage,
  OTHER_USER_ID,
  REJECTION,
  resetCoinPage,
  storePayments,
  USER_ID,
} from './coinPage'
import {
  buyAppleProduct,
  COIN_PRODUCT_ID,
  createPayment,
  getFinishedPaymentIds,
  getUnfinishedAppleTransactions,
  NEW_PAYMENT_ID,
  setUnfinishedPayments,
} from './fakeApplePay'

// Vitest moves this call above the imports, so the app gets the fake too. It is the same module
// instance as the one imported above, which is why a response that a test sets there reaches the
// app.
vi.mock('@/platform/applePay', () => import('./fakeApplePay'))

/**
 * Requests wait until a test answers them or loses their response. This lets a test look at the
 * storage between the payment and its credit.
 */
const { respond, respondWithEnvelope, loseResponse, getPendingEndpoints } = holdRequests()
beforeEach(resetCoinPage)

/**
 * The answer for a payment whose coins were credited by an earlier request. It differs from a
 * plain success, but the app has to treat the payment as done: keeping it would mean sending it
 * forever.
 */
const ALREADY_CREDITED = { code: ALREADY_CREDITED_CODE, msg: '该笔充值已经到账' }

/**
 * Loses the responses to a payment and to its repetition, and returns the id of the payment. After a lost response, the
 * app sends a payment once more, except for the earlier payments that it sends before a purchase.
 */
async function loseBothResponses() {
  const firstRequest = await loseResponse('finance')
  const secondRequest = await loseResponse('finance')
  // Without this check, the second request could belong to another payment, and a missing
  // repetition would go unnoticed.
  expect(secondRequest.transactionId).toBe(firstRequest.transactionId)
  return firstRequest.transactionId
}

test('a payment is stored until the server has credited it, even if the page closes meanwhile', async () => {
  const { buyCoins } = await openCoinPage()
  // Not awaited, because the purchase waits for a response that the test only gives further down.
  void buyCoins(COIN_PRODUCT_ID)
  await advanceTime()
  expect(getStoredPaymentIds()).toEqual([NEW_PAYMENT_ID])

  await openCoinPage() // Closes the first page.
  const sentFields = await respond('finance')
  expect(sentFields).toMatchObject({
    transactionId: NEW_PAYMENT_ID,
    verifyUrlString: `receipt of ${NEW_PAYMENT_ID}`,
    productId: COIN_PRODUCT_ID,
  })
  // The page that started the request is closed by now, so removing the payment must not depend on
  // that page.
  expect(getStoredPaymentIds()).toEqual([])
})

test('a new page does not resend a payment while its request is still pending', async () => {
  const { buyCoins } = await openCoinPage()
  void buyCoins(COIN_PRODUCT_ID)
  await advanceTime()

  // The phone lists both the payment that is still being sent and one that the app hasn't seen
  // yet. The new page may only send the second one.
  setUnfinishedPayments(NEW_PAYMENT_ID, 'other')
  await openCoinPage()
  expect(await respond('finance')).toMatchObject({ transactionId: NEW_PAYMENT_ID })
  expect(await respond('finance')).toMatchObject({ transactionId: 'other' })
  // A resent payment would show up here, or in place of 'other' above.
  expect(getPendingEndpoints()).toEqual([])
})

test('a payment that the server rejects stays stored', async () => {
  const { buyCoins } = await openCoinPage()
  void buyCoins(COIN_PRODUCT_ID)
  await respondWithEnvelope('finance', REJECTION)
  // The user has paid, so dropping the payment here would lose the only stored record from which
  // the app can send it again.
  expect(getStoredPaymentIds()).toEqual([NEW_PAYMENT_ID])
})

test('after a lost response, the app finds out whether the server has credited the coins', async () => {
  const { buyCoins } = await openCoinPage()
  void buyCoins(COIN_PRODUCT_ID)
  await loseResponse('finance')
  // This answers the repetition. It means that the first request did arrive and only its response
  // got lost, so the user sees the success message for the purchase they have just made.
  await respondWithEnvelope('finance', ALREADY_CREDITED)
  expect(getDialogTexts()).toEqual(['支付成功'])
  expect(getStoredPaymentIds()).toEqual([])
})

describe('payments that the phone delivers again', () => {
  test('redelivered payments are stored once, and only sent if they belong to the user', async () => {
    // The entry in the other user's storage is what marks the payment as theirs. Nobody has stored
    // 'own', so it goes to the user who is logged in.
    storePayments(OTHER_USER_ID, 'of other user')
    setUnfinishedPayments('own', 'of other user')
    // The phone delivers them at each visit to the page.
    for (let visit = 0; visit < 3; visit++) {
      await openCoinPage()
      // Each visit sends 'own' twice, which makes six requests in all, and still leaves a single
      // stored entry.
      expect(await loseBothResponses()).toBe('own')
    }
    expect(getStoredPaymentIds()).toEqual(['own'])
    expect(getStoredPaymentIds(OTHER_USER_ID)).toEqual(['of other user'])
    expect(getPendingEndpoints()).toEqual([])
  })

  test('redelivered payments are finished as soon as the server has credited them', async () => {
    setUnfinishedPayments('restored')
    await openCoinPage()
    // Apple stops delivering a transaction once it is finished. Finishing it before the credit
    // would take away the chance to get it again if the request failed.
    expect(getFinishedPaymentIds()).toEqual([])
    await respond('finance')
    expect(getFinishedPaymentIds()).toEqual(['restored'])
    expect(getDialogTexts()).toEqual(['支付成功'])
    expect(getStoredPaymentIds()).toEqual([])
  })

  test('redelivered payments are finished without a message if the server has credited them before', async () => {
    setUnfinishedPayments('restored')
    await openCoinPage()
    await respondWithEnvelope('finance', ALREADY_CREDITED)
    expect(getFinishedPaymentIds()).toEqual(['restored'])
    expect(getDialogTexts()).toEqual([])
    // Neither a dialog nor a toast: the user has bought nothing during this visit, and already has
    // the coins.
    expect(feedback.toast).toBeUndefined()
    expect(getStoredPaymentIds()).toEqual([])
  })
})

describe('if the app has ended while another user was paying', () => {
  /** The app ends before Apple has responded. The phone delivers the payment after the next start. */
  async function endAppDuringPayment() {
    // A promise that never settles, so no code behind the payment runs, just as if the app had
    // ended. It applies to one purchase only; the next one gets the usual response of the fake.
    const noResponse = new Promise<never>(() => {})
    buyAppleProduct.mockReturnValueOnce(noResponse)
    const { buyCoins } = await openCoinPage(OTHER_USER_ID)
    void buyCoins(COIN_PRODUCT_ID) // Before the payment, the app stores who is paying.
    await advanceTime()
    // Set only after the page has opened, so the payment first turns up on the next visit.
    setUnfinishedPayments('of other user')
  }
  // Runs after the `beforeEach` at the top of the file, so the reset doesn't wipe what is prepared
  // here.
  beforeEach(endAppDuringPayment)

  test('the next user only gets the coins that they have bought themselves', async () => {
    const { buyCoins } = await openCoinPage()
    void buyCoins(COIN_PRODUCT_ID)
    // The first request is for the new payment, so the other user's payment wasn't sent ahead of
    // it.
    expect(await respond('finance')).toMatchObject({ transactionId: NEW_PAYMENT_ID })
    expect(getStoredPaymentIds(OTHER_USER_ID)).toEqual(['of other user'])
    expect(getFinishedPaymentIds()).toEqual([NEW_PAYMENT_ID])
    expect(getPendingEndpoints()).toEqual([])
  })

  test('the next user can buy nothing while the phone cannot list that payment', async () => {
    // Fails for each call, not just once, so neither opening the page nor the purchase can learn
    // about the open payment.
    getUnfinishedAppleTransactions.mockRejectedValue(new Error('The phone is offline.'))
    const { buyCoins } = await openCoinPage()
    void buyCoins(COIN_PRODUCT_ID)
    await advanceTime()
    expect(getDialogTexts()).toEqual(['支付失败'])

    // Now the phone can list the payment again, and it must still go to the user who paid. That
    // would fail if the attempt above had replaced the record of who was paying.
    setUnfinishedPayments('of other user')
    await openCoinPage()
    expect(getStoredPaymentIds(OTHER_USER_ID)).toEqual(['of other user'])
    expect(getPendingEndpoints(), 'nobody else gets the coins').toEqual([])
  })

  test('the next user is told if the phone returns that payment in place of a new one', async () => {
    const { buyCoins } = await openCoinPage()
    // The purchase itself returns the old payment here, so the app has to check the owner of that
    // result too, not only of the listed payments.
    buyAppleProduct.mockResolvedValueOnce(createPayment('of other user'))
    void buyCoins(COIN_PRODUCT_ID)
    await advanceTime()
    expect(getDialogTexts()).toEqual(['这笔充值由另一个账号付款，请登录那个账号查收'])
    expect(getPendingEndpoints()).toEqual([])
  })

  test('the other user gets the coins after the next login', async () => {
    // This visit of the first user puts the payment into the other user's storage without sending
    // it. The visit after it sends it.
    await openCoinPage()
    await openCoinPage(OTHER_USER_ID)
    expect(await respond('finance')).toMatchObject({ transactionId: 'of other user' })
    expect(getStoredPaymentIds(OTHER_USER_ID)).toEqual([])
    expect(getFinishedPaymentIds()).toEqual(['of other user'])
  })
})

describe('a purchase while coins for earlier payments are missing', () => {
  test('the app first sends the earlier payment again, and then asks whether to buy more', async () => {
    const { buyCoins } = await openCoinPage()
    // Stored after the page has opened, so it is the purchase that has to find it.
    storePayments(USER_ID, 'earlier')
    void buyCoins(COIN_PRODUCT_ID)
    expect(await respond('finance')).toMatchObject({ transactionId: 'earlier' })
    expect(getDialogTexts()).toEqual(['刚才的充值已经到账。要再充值一次吗？'])
    expect(getStoredPaymentIds()).toEqual([])
    // The earlier credit may be all that the user wanted, so Apple isn't asked for money before
    // they confirm.
    expect(buyAppleProduct).not.toHaveBeenCalled()
  })

  test('the purchase is possible with two earlier payments, but not with three', async () => {
    storePayments(USER_ID, 'first', 'second')
    const { buyCoins } = await openCoinPage()
    void buyCoins(COIN_PRODUCT_ID)
    expect(await loseResponse('finance')).toMatchObject({ transactionId: 'first' })
    expect(await loseResponse('finance')).toMatchObject({ transactionId: 'second' })
    await confirmDialog() // The app asks whether to buy more although coins are missing.
    expect(await loseBothResponses(), 'the third payment without coins').toBe(NEW_PAYMENT_ID)
    expect(buyAppleProduct).toHaveBeenCalledOnce()

    void buyCoins(COIN_PRODUCT_ID)
    await advanceTime()
    // Still the one call from the first purchase: with three payments stored, the app stops before
    // it reaches Apple.
    expect(buyAppleProduct).toHaveBeenCalledOnce()
    expect(getDialogTexts()).toEqual(['您有未到账的充值订单，请稍后再试'])
  })

  test('the earlier payments stay in the storage if there is no space for the new one', async () => {
    storePayments(USER_ID, 'earlier')
    const { buyCoins } = await openCoinPage()
    buyAppleProduct.mockResolvedValueOnce(createPayment('later'))
    void buyCoins(COIN_PRODUCT_ID)
    await loseResponse('finance')
    // Only writing fails, and only from here on: 'earlier' is already stored, and 'later' is paid
    // after the confirmation.
    const fullStorage = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
      throw new Error('The storage is full.')
    })
    // Restored even if the confirmation fails, or the following tests couldn't store anything.
    await confirmDialog().finally(() => fullStorage.mockRestore())
    expect(getStoredPaymentIds(), 'the app has the new payment in memory').toEqual(['earlier', 'later'])
    // Reads the storage directly, because `getStoredPaymentIds` also includes what the app holds
    // in memory. The failed write must leave the old text intact.
    const storedText = localStorage.getItem(getStoredPaymentsKey(USER_ID))!
    expect(JSON.parse(storedText)).toEqual([createPayment('earlier')])
  })
})
