import { beforeEach, describe, expect, test, vi } from 'vitest'
import { ALREADY_CREDITED_CODE } from '@/apis/records/wallet'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import {
  confirmDialog,
  getDialogTexts,
  getPendingIds,
  getPendingKey,
  openCoinPage,
  OTHER_USER_ID,
  resetCoinPage,
  storePendingPayments,
  USER_ID,
} from './coinPage'
import { COIN_PRODUCT_ID, createPayment, getFinishedIds, buyAppleProduct, setUnfinishedPayments } from './fakeApplePay'

/** Users buy coins from Apple. The app sends the payment to the endpoint `finance`, which credits the coins. */

vi.mock('@/platform/applePay', () => import('./fakeApplePay'))

const { respond, respondWithEnvelope, loseResponse, getPendingEndpoints } = holdRequests()
beforeEach(resetCoinPage)

const ALREADY_CREDITED = { code: ALREADY_CREDITED_CODE, msg: '该笔充值已经到账' }

/**
 * After a lost response, the app sends the payment once more. Loses both responses, and returns the id of the payment.
 */
async function loseBothResponses() {
  const firstRequest = await loseResponse('finance')
  const secondRequest = await loseResponse('finance')
  expect(secondRequest.transactionId).toBe(firstRequest.transactionId)
  return firstRequest.transactionId
}

test('a payment is stored before it is sent, and removed by its response after the page has closed', async () => {
  const { buyCoins } = await openCoinPage()
  void buyCoins(COIN_PRODUCT_ID)
  await advanceTime()
  expect(getPendingIds()).toEqual(['new'])
  expect(getPendingEndpoints()).toEqual(['finance'])

  setUnfinishedPayments('new', 'other')
  await openCoinPage()
  expect(getPendingEndpoints(), 'the new page only sends the other payment').toEqual(['finance', 'finance'])
  expect(await respond('finance')).toMatchObject({
    transactionId: 'new',
    verifyUrlString: 'receipt of new',
    productId: COIN_PRODUCT_ID,
  })
  await respondWithEnvelope('finance', { code: 1, msg: '凭证有误' })
  expect(getPendingIds()).toEqual(['other'])
})

describe('payments that the phone delivers again', () => {
  test('are stored once, and only sent if they belong to the user', async () => {
    storePendingPayments(OTHER_USER_ID, 'of other user')
    setUnfinishedPayments('own', 'of other user')
    for (let visit = 0; visit < 3; visit++) {
      await openCoinPage()
      expect(await loseBothResponses()).toBe('own')
    }
    expect(getPendingIds()).toEqual(['own'])
    expect(getPendingIds(OTHER_USER_ID)).toEqual(['of other user'])
    expect(getPendingEndpoints()).toEqual([])
  })

  test('are finished as soon as the server has credited them', async () => {
    setUnfinishedPayments('restored')
    await openCoinPage()
    expect(getFinishedIds()).toEqual([])
    await respond('finance')
    expect(getFinishedIds()).toEqual(['restored'])
    expect(getDialogTexts()).toEqual(['支付成功'])
    expect(getPendingIds()).toBeUndefined()
  })

  test('are finished without a message if the server has credited them before', async () => {
    setUnfinishedPayments('restored')
    await openCoinPage()
    await respondWithEnvelope('finance', ALREADY_CREDITED)
    expect(getFinishedIds()).toEqual(['restored'])
    expect(getDialogTexts()).toEqual([])
    expect(feedback.toast).toBeUndefined()
    expect(getPendingIds()).toBeUndefined()
  })
})

describe('if the app has ended while another user was paying', () => {
  async function endAppDuringPayment() {
    buyAppleProduct.mockReturnValueOnce(new Promise(() => {}))
    const { buyCoins } = await openCoinPage(OTHER_USER_ID)
    void buyCoins(COIN_PRODUCT_ID)
    await advanceTime()
    setUnfinishedPayments('of other user')
  }
  beforeEach(endAppDuringPayment)

  test('the next user only gets the coins that they have bought themselves', async () => {
    const { buyCoins } = await openCoinPage()
    void buyCoins(COIN_PRODUCT_ID)
    expect(await respond('finance')).toMatchObject({ transactionId: 'new' })
    expect(getPendingIds(OTHER_USER_ID)).toEqual(['of other user'])
    expect(getFinishedIds()).toEqual(['new'])
    expect(getPendingEndpoints()).toEqual([])
  })

  test('the next user is told if the phone returns that payment in place of a new one', async () => {
    const { buyCoins } = await openCoinPage()
    buyAppleProduct.mockResolvedValue(createPayment('of other user'))
    void buyCoins(COIN_PRODUCT_ID)
    await advanceTime()
    expect(getDialogTexts()).toEqual(['这笔充值由另一个账号付款，请登录那个账号查收'])
    expect(getPendingEndpoints()).toEqual([])
  })

  test('the other user gets the coins after the next login', async () => {
    await openCoinPage()
    await openCoinPage(OTHER_USER_ID)
    expect(await respond('finance')).toMatchObject({ transactionId: 'of other user' })
    expect(getPendingIds(OTHER_USER_ID)).toBeUndefined()
    expect(getFinishedIds()).toEqual(['of other user'])
  })
})

test('after a lost response, the app finds out whether the server has credited the coins', async () => {
  const { buyCoins } = await openCoinPage()
  void buyCoins(COIN_PRODUCT_ID)
  await loseResponse('finance')
  await respondWithEnvelope('finance', ALREADY_CREDITED)
  expect(getDialogTexts()).toEqual(['支付成功'])
  expect(getPendingIds()).toBeUndefined()
})

test('if coins were missing, the user gets them first, and is asked whether to buy more', async () => {
  const { buyCoins } = await openCoinPage()
  storePendingPayments(USER_ID, 'earlier')
  void buyCoins(COIN_PRODUCT_ID)
  await respond('finance')
  expect(getDialogTexts()).toEqual(['刚才的充值已经到账。要再充值一次吗？'])
  expect(getPendingIds()).toBeUndefined()
  expect(buyAppleProduct).not.toHaveBeenCalled()
})

test('a user with two pending payments can buy coins, but not with three', async () => {
  storePendingPayments(USER_ID, 'first', 'second')
  const { buyCoins } = await openCoinPage()
  void buyCoins(COIN_PRODUCT_ID)
  await loseResponse('finance')
  await loseResponse('finance')
  await confirmDialog()
  await loseBothResponses()
  expect(buyAppleProduct).toHaveBeenCalledOnce()

  void buyCoins(COIN_PRODUCT_ID)
  await advanceTime()
  expect(buyAppleProduct).toHaveBeenCalledOnce()
  expect(getDialogTexts()).toEqual(['您有未到账的充值订单，请稍后再试'])
})

test('if the phone has no space for a new payment, the earlier ones stay stored', async () => {
  storePendingPayments(USER_ID, 'earlier')
  const { buyCoins } = await openCoinPage()
  void buyCoins(COIN_PRODUCT_ID)
  await loseResponse('finance')
  const fullStorage = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new Error('The storage is full.')
  })
  await confirmDialog()
  fullStorage.mockRestore()
  expect(getPendingIds(), 'until the app ends').toEqual(['earlier', 'new'])
  expect(JSON.parse(localStorage.getItem(getPendingKey(USER_ID))!)).toEqual([createPayment('earlier')])
  await respond('finance')
})
