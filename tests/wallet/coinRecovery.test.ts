import { beforeEach, expect, test, vi } from 'vitest'
import { ALREADY_CREDITED_CODE } from '@/apis/records/wallet'
import { feedback } from '@/platform/feedback'
import { advanceTime } from '../support/clock'
import { holdRequests } from '../support/heldRequests'
import {
  getPendingIds,
  logIn,
  openCoinPage,
  OTHER_USER_ID,
  resetCoinPage,
  storePendingPayments,
  USER_ID,
} from './coinPage'

/** Users who miss coins can send their payments to the server again. */

vi.mock('@/platform/applePay', () => import('./fakeApplePay'))

const { respond, respondWithEnvelope, getPendingEndpoints } = holdRequests()
beforeEach(resetCoinPage)

/** The page shows the result a second after the last response. */
const waitForResult = () => advanceTime(1000)

test('sends the other payments after one was rejected, and claims no success then', async () => {
  storePendingPayments(USER_ID, 'rejected', 'credited before', 'valid')
  const { recoverPayments, resultMessage } = await openCoinPage()
  void recoverPayments()
  await respondWithEnvelope('finance', { code: 1, msg: '凭证有误' })
  expect(feedback.toast?.text).toBe('凭证有误')
  expect(feedback.loadingOverlays).toHaveLength(0)
  expect(getPendingEndpoints()).toEqual(['finance'])

  await respondWithEnvelope('finance', { code: ALREADY_CREDITED_CODE, msg: '已到账' })
  await respond('finance')
  await waitForResult()
  expect(getPendingIds()).toEqual(['rejected'])
  expect(resultMessage.value).toBe('')
})

test('reports success when the user has all coins', async () => {
  storePendingPayments(USER_ID, 'valid')
  const { recoverPayments, resultMessage } = await openCoinPage()
  void recoverPayments()
  await respond('finance')
  await waitForResult()
  expect(getPendingIds()).toBeUndefined()
  expect(resultMessage.value).toBe('Lumiq币充值订单已成功恢复')
})

test('says so if there is nothing to recover', async () => {
  const { recoverPayments, resultMessage } = await openCoinPage()
  void recoverPayments()
  await waitForResult()
  expect(resultMessage.value).toContain('未查找到')
})

test('stops when another user logs in', async () => {
  storePendingPayments(USER_ID, 'first', 'second')
  const { recoverPayments } = await openCoinPage()
  void recoverPayments()
  logIn(OTHER_USER_ID)
  await respond('finance')
  expect(getPendingIds()).toEqual(['second'])
  expect(getPendingEndpoints()).toEqual([])
})
