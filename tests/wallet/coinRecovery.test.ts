/** Users who haven't received their coins can send their payments to the server again. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { ALREADY_CREDITED_CODE } from '@/apis/records/wallet'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import {
  getStoredPaymentIds,
  logIn,
  openCoinPage,
  OTHER_USER_ID,
  REJECTION,
  resetCoinPage,
  storePayments,
  USER_ID,
} from './coinPage'

// `coinPage` imports the same fake, so its reset acts on the very module that the app uses here.
vi.mock('@/platform/applePay', () => import('./fakeApplePay'))

const { respond, respondWithEnvelope, getPendingEndpoints } = holdRequests()
beforeEach(resetCoinPage)

/** The page shows the result a second after the last response. */
const waitForResult = () => advanceTime(1000)

// The tests don't await `recoverPayments`, because it only ends after they have responded to its requests.
describe('the recovery of payments', () => {
  test('the recovery continues after a rejected payment, but does not report success', async () => {
    storePayments(USER_ID, 'rejected', 'credited before', 'valid')
    const { recoverPayments, resultMessage } = await openCoinPage()
    void recoverPayments()
    await respondWithEnvelope('finance', REJECTION)
    expect(feedback.toast?.text).toBe(REJECTION.msg)
    expect(feedback.loadingOverlays, 'an overlay would cover the message').toHaveLength(0)
    // Payments are sent one after the other: two are left, but only one request is waiting.
    expect(getPendingEndpoints()).toEqual(['finance'])

    await respondWithEnvelope('finance', { code: ALREADY_CREDITED_CODE, msg: '已到账' })
    await respond('finance')
    await waitForResult()
    // A payment that was credited before counts as settled, just like the valid one, so both leave
    // the storage. The rejected one is kept, and therefore no success is reported.
    expect(getStoredPaymentIds()).toEqual(['rejected'])
    expect(resultMessage.value).toBe('')
  })

  test('the recovery reports success when the user has all coins', async () => {
    storePayments(USER_ID, 'valid')
    const { recoverPayments, resultMessage } = await openCoinPage()
    void recoverPayments()
    await respond('finance')
    await waitForResult()
    expect(getStoredPaymentIds()).toEqual([])
    expect(resultMessage.value).toBe('Lumiq币充值订单已成功恢复')
  })

  // Nothing is stored, so no response is needed before the result appears.
  test('the app tells the user if there is nothing to recover', async () => {
    const { recoverPayments, resultMessage } = await openCoinPage()
    void recoverPayments()
    await waitForResult()
    expect(resultMessage.value).toContain('未查找到')
  })

  test('the recovery stops when another user logs in', async () => {
    storePayments(USER_ID, 'first', 'second')
    const { recoverPayments } = await openCoinPage()
    void recoverPayments()
    // The user changes while the request for `first` is still waiting for its response.
    logIn(OTHER_USER_ID)
    await respond('finance')
    // The late response still removes `first` from the payments of the user who made it, not from
    // those of the new user. `second` stays stored under the old user and is not sent, because the
    // session now belongs to someone else.
    expect(getStoredPaymentIds(USER_ID)).toEqual(['second'])
    expect(getPendingEndpoints()).toEqual([])
  })
})
