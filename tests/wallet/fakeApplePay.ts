import { vi } from 'vitest'
import type { AppleTransaction } from '@/platform/applePay'

/**
 * Replaces `@/platform/applePay`, which a test file has to declare:
 *
 *     vi.mock('@/platform/applePay', () => import('./fakeApplePay'))
 */

export const COIN_PRODUCT_ID = 'com.velmora.velmoraapp6'

/** All payments are for the same product. */
export const createPayment = (id: string): AppleTransaction => ({
  transactionIdentifier: id,
  transactionReceipt: `receipt of ${id}`,
  transactionDate: 'today',
  payment: { productid: COIN_PRODUCT_ID, quantity: 1 },
})

// The functions of the real module.

export const loadAppleProducts = async () => {}
export const buyAppleProduct = vi.fn<(productId: string) => Promise<AppleTransaction>>()
export const getUnfinishedAppleTransactions = vi.fn<() => Promise<AppleTransaction[]>>()
export const finishAppleTransaction = vi.fn<(payment: AppleTransaction) => Promise<void>>()

/** The phone has no unfinished payments, and the next one has the id `new`. */
export function resetApplePay() {
  buyAppleProduct.mockReset().mockResolvedValue(createPayment('new'))
  getUnfinishedAppleTransactions.mockReset().mockResolvedValue([])
  finishAppleTransaction.mockReset().mockResolvedValue()
}

/** From now on, the phone delivers these payments again whenever the app asks for unfinished ones. */
export const setUnfinishedPayments = (...ids: string[]) =>
  getUnfinishedAppleTransactions.mockResolvedValue(ids.map(createPayment))

/** The payments that the phone doesn't deliver any more, because the app has finished them. */
export const getFinishedIds = () =>
  finishAppleTransaction.mock.calls.map(([{ transactionIdentifier }]) => transactionIdentifier)
