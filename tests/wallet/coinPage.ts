/**
 * Helpers for tests of the page on which users buy coins from Apple. They run the logic of the page without its
 * template.
 */

import { usePaymentRecovery } from '@/pages/profile/recharge/usePaymentRecovery'
import { useTopUp } from '@/pages/profile/recharge/useTopUp'
import type { AppleTransaction } from '@/platform/applePay'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { startSession } from '@/store/session'
import { APPLE_PAYMENTS_KEY_PREFIX } from '@/store/storageKeys'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { createPayment, resetApplePay } from './fakeApplePay'

export const USER_ID = 1
export const OTHER_USER_ID = 2

export const logIn = (userId: number) => startSession({ token: `of ${userId}`, userinfo: { userId, telephone: '1' } })

/** The response with which the server rejects a payment. */
export const REJECTION = { code: 1, msg: '凭证有误' }

/** How long after its opening the page asks the phone for unfinished payments. */
const RESTORE_DELAY_MS = 200

/** Opens the page, and waits until it has asked the phone for unfinished payments. */
export async function openCoinPage(userId = USER_ID) {
  const onCredited = () => {} // The real page loads the balance again.
  const page = await runInPage(() => ({ buyCoins: useTopUp(onCredited), ...usePaymentRecovery(onCredited) }))
  logIn(userId) // Replaces the user whom `runInPage` has logged in.
  await advanceTime(RESTORE_DELAY_MS)
  return page
}

/** Call this before each test. `holdRequests` already clears the storage, with the payments in it. */
export function resetCoinPage() {
  feedback.dialogs.length = 0
  feedback.toast = undefined
  resetApplePay()
}

// Payments for which the user has no coins yet. The app stores them for each user.

export const getStoredPaymentsKey = (userId: number) => `${APPLE_PAYMENTS_KEY_PREFIX}${userId}`

/** Stores payments as if an earlier visit to the page had left them. */
export const storePayments = (userId: number, ...ids: string[]) =>
  storage.set(getStoredPaymentsKey(userId), ids.map(createPayment))

export function getStoredPaymentIds(userId = USER_ID): string[] {
  const payments = storage.get<AppleTransaction[]>(getStoredPaymentsKey(userId)) ?? []
  return payments.map(({ transactionIdentifier }) => transactionIdentifier)
}

// Dialogs

export const getDialogTexts = () => feedback.dialogs.map(({ text }) => text)

/** Waits for a dialog, confirms it, and lets the app react. */
export async function confirmDialog() {
  await advanceTime()
  feedback.dialogs.pop()!.close({ confirmed: true, value: '' })
  await advanceTime()
}
