/**
 * A fake of `@/platform/applePay`. To use it, add this line to a test file:
 *
 *     vi.mock('@/platform/applePay', () => import('./fakeApplePay'))
 */

import { vi } from 'vitest'
import type { AppleTransaction } from '@/platform/applePay'

export const COIN_PRODUCT_ID = 'com.velmora.velmoraapp6'

/** The id of each payment that `buyAppleProduct` returns, unless a test replaces its result. */
export const NEW_PAYMENT_ID = 'new'

/** All payments are for the same product. */
export const createPayment = (id: string): AppleTransaction => ({
  transactionIdentifier: id,
  transactionReceipt: `receipt of ${id}`,
  transactionDate: 'today',
  payment: { productid: COIN_PRODUCT_ID, quantity: 1 },
})

// The functions of the real module

export const loadAppleProducts = async () => {}
export const buyAppleProduct = vi.fn<(productId: string) => Promise<AppleTransaction>>()
export const getUnfinishedAppleTransactions = vi.fn<() => Promise<AppleTransaction[]>>()
export const finishAppleTransaction = vi.fn<(payment: AppleTransaction) => Promise<void>>()

// Functions for tests

/** Call this before each test. Afterwards, no payment is unfinished, and the user can buy coins. */
export function resetApplePay() {
  buyAppleProduct.mockReset().mockResolvedValue(createPayment(NEW_PAYMENT_ID))
  getUnfinishedAppleTransactions.mockReset().mockResolvedValue([])
  finishAppleTransaction.mockReset().mockResolvedValue()
}

/** From now on, the phone reports these payments as unfinished, even after the app has finished them. */
export const setUnfinishedPayments = (...ids: string[]) =>
  getUnfinishedAppleTransactions.mockResolvedValue(ids.map(createPayment))

/** Returns the ids of the payments that the app has finished, in this order. */
export const getFinishedPaymentIds = () =>
  finishAppleTransaction.mock.calls.map(([{ transactionIdentifier }]) => transactionIdentifier)
