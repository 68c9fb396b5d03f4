import { useRecovery } from '@/pages/profile/recharge/useRecovery'
import { useTopUp } from '@/pages/profile/recharge/useTopUp'
import type { AppleTransaction } from '@/platform/applePay'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { startSession } from '@/store/session'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { createPayment, resetApplePay } from './fakeApplePay'

/** The page on which users buy coins from Apple, without its template. */

export const USER_ID = 1
export const OTHER_USER_ID = 2

export const logIn = (userId: number) => startSession({ token: `of ${userId}`, userinfo: { userId, telephone: '1' } })

/** Opens the page, and waits until it has asked the phone for unfinished payments. */
export async function openCoinPage(userId = USER_ID) {
  const page = await runInPage(() => ({ buyCoins: useTopUp(() => {}), ...useRecovery(() => {}) }))
  logIn(userId)
  await advanceTime(200)
  return page
}

export function resetCoinPage() {
  feedback.dialogs.length = 0
  feedback.toast = undefined
  resetApplePay()
}

export const getPendingKey = (userId: number) => `iosRecoverPayInfo${userId}`
/** Payments for which the user has no coins yet, as an earlier visit has left them. */
export const storePendingPayments = (userId: number, ...ids: string[]) =>
  storage.set(getPendingKey(userId), ids.map(createPayment))
/** Returns `undefined` if nothing is stored. */
export const getPendingIds = (userId = USER_ID) =>
  storage.get<AppleTransaction[]>(getPendingKey(userId))?.map(({ transactionIdentifier }) => transactionIdentifier)

export const getDialogTexts = () => feedback.dialogs.map(({ text }) => text)
export async function confirmDialog() {
  await advanceTime()
  feedback.dialogs.pop()!.close({ confirmed: true, value: '' })
  await advanceTime()
}
