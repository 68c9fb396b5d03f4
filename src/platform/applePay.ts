import { confirmInMockApp } from './browser/mockApps'
import { addPhoneCommands } from './browser/phoneCommands'
import { callPhone, isPackagedApp } from './bridge'
import { runtimeStorage } from './storage'
import { isIos } from './system'

/**
 * Buying coins, the app's own currency, from Apple. For each payment, Apple returns a transaction, for which the
 * server credits the coins. The phone keeps the transaction until `finishApplePurchase`, even if another user
 * logs in, so that no payment is lost.
 */

export interface AppleTransaction {
  transactionIdentifier: string
  transactionReceipt: string
  transactionDate: string
  payment: { productid: string; quantity: number }
}

declare module './bridge' {
  interface BridgeCalls {
    appleProducts(productIds: string[]): void
    applePay(productId: string): AppleTransaction
    /** Returns all transactions that aren't finished. */
    appleRestore(): AppleTransaction[]
    appleFinish(transactionIdentifier: string): void
  }
}

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    /** Adds a paid transaction that the server hasn't credited yet. */
    applePurchase?(productId: string): void
  }
}
addPhoneCommands({ applePurchase: (productId) => void addMockTransaction(productId) })

/** Call this before the first purchase. Rejects if Apple doesn't offer these products. */
export async function loadAppleProducts(productIds: string[]): Promise<void> {
  if (isPackagedApp()) return callPhone('appleProducts', productIds)
  if (!isIos()) throw new Error('Apple sells on iOS only.')
}

/** Rejects when the user cancels. */
export async function payWithApple(productId: string): Promise<AppleTransaction> {
  if (isPackagedApp()) return callPhone('applePay', productId)
  const isConfirmed = await confirmInMockApp({
    title: 'App Store',
    rows: [{ label: '商品', value: productId }],
    confirm: '确认支付',
    cancel: '取消支付',
  })
  if (!isConfirmed) throw new Error('The user canceled the payment.')
  return addMockTransaction(productId)
}

export const getUnfinishedApplePurchases = async (): Promise<AppleTransaction[]> =>
  isPackagedApp() ? callPhone('appleRestore') : getMockTransactions()

/** Call it only after the server has credited the purchase, because the phone then forgets the transaction. */
export async function finishApplePurchase({ transactionIdentifier }: AppleTransaction): Promise<void> {
  if (isPackagedApp()) return callPhone('appleFinish', transactionIdentifier)
  const unfinished = getMockTransactions().filter((other) => other.transactionIdentifier !== transactionIdentifier)
  runtimeStorage.set(MOCK_TRANSACTIONS_KEY, unfinished)
}

const MOCK_TRANSACTIONS_KEY = 'applePurchases'
const getMockTransactions = () => runtimeStorage.get<AppleTransaction[]>(MOCK_TRANSACTIONS_KEY) ?? []

let lastMockId = 0
function addMockTransaction(productId: string): AppleTransaction {
  // The time is unique across restarts, except for two purchases within the same millisecond.
  lastMockId = Math.max(lastMockId + 1, Date.now())
  const transaction = {
    transactionIdentifier: String(lastMockId),
    transactionReceipt: `receipt-${lastMockId}-${productId}`,
    transactionDate: new Date().toISOString(),
    payment: { productid: productId, quantity: 1 },
  }
  runtimeStorage.set(MOCK_TRANSACTIONS_KEY, [...getMockTransactions(), transaction])
  return transaction
}
