/**
 * Buying coins, the app's own currency, in Apple's App Store. (This isn't Apple Pay.)
 *
 * For each purchase, Apple charges the user and returns a transaction. The app sends it to the server, which credits
 * the coins, and then calls `finishAppleTransaction`. Until then the phone keeps the transaction, even if another user
 * logs in. So the app can send it again if the server couldn't be reached.
 */

import { confirmInMockApp } from './browser/mockApps'
import { addPhoneCommands } from './browser/phoneCommands'
import { callNative, isPackagedApp } from './bridge'
import { platformStorage } from './storage'
import { isIos } from './system'

/** The native part returns these fields, and the app stores them. So their names are fixed. */
export interface AppleTransaction {
  transactionIdentifier: string
  transactionReceipt: string
  transactionDate: string
  payment: { productid: string; quantity: number }
}

declare module './bridge' {
  interface BridgeCalls {
    /** Loads the products from Apple, which has to happen before `applePay`. */
    appleProducts(productIds: string[]): void
    /** Buys a product in the App Store. */
    applePay(productId: string): AppleTransaction
    /** Returns all transactions that aren't finished. */
    appleRestore(): AppleTransaction[]
    appleFinish(transactionIdentifier: string): void
  }
}

/**
 * Loads the products from Apple. Call this before the first purchase. Rejects if Apple doesn't offer these products,
 * and on Android.
 */
export async function loadAppleProducts(productIds: string[]): Promise<void> {
  if (isPackagedApp()) return callNative('appleProducts', productIds)
  if (!isIos()) throw new Error('Apple purchases are only available on iOS.')
}

/** Lets the user buy a product in the App Store. Rejects when the user cancels. */
export async function buyAppleProduct(productId: string): Promise<AppleTransaction> {
  if (isPackagedApp()) return callNative('applePay', productId)
  const isConfirmed = await confirmInMockApp({
    title: 'App Store',
    rows: [{ label: '商品', value: productId }],
    confirmText: '确认支付',
    cancelText: '取消支付',
  })
  if (!isConfirmed) throw new Error('The user canceled the payment.')
  return addMockTransaction(productId)
}

/** Returns the transactions that Apple has charged, and for which the server may not have credited the coins yet. */
export async function getUnfinishedAppleTransactions(): Promise<AppleTransaction[]> {
  if (isPackagedApp()) return callNative('appleRestore')
  return getMockTransactions()
}

/** Makes the phone forget a transaction. Call this only after the server has credited the coins. */
export async function finishAppleTransaction({ transactionIdentifier }: AppleTransaction): Promise<void> {
  if (isPackagedApp()) return callNative('appleFinish', transactionIdentifier)
  const unfinished = getMockTransactions().filter((other) => other.transactionIdentifier !== transactionIdentifier)
  platformStorage.set(MOCK_TRANSACTIONS_KEY, unfinished)
}

// The mock for browsers

declare module './browser/phoneCommands' {
  interface PhoneCommands {
    /** Adds a purchase that Apple has charged and the server hasn't credited yet. */
    addApplePurchase?(productId: string): void
  }
}
addPhoneCommands({
  addApplePurchase(productId) {
    addMockTransaction(productId)
  },
})

const MOCK_TRANSACTIONS_KEY = 'applePurchases'
const getMockTransactions = () => platformStorage.get<AppleTransaction[]>(MOCK_TRANSACTIONS_KEY) ?? []

let lastMockId = 0
function addMockTransaction(productId: string): AppleTransaction {
  // The current time is larger than all ids from before a restart. Adding 1 separates two purchases in the same
  // millisecond.
  lastMockId = Math.max(lastMockId + 1, Date.now())
  const transaction = {
    transactionIdentifier: String(lastMockId),
    transactionReceipt: `receipt-${lastMockId}-${productId}`,
    transactionDate: new Date().toISOString(),
    payment: { productid: productId, quantity: 1 },
  }
  platformStorage.set(MOCK_TRANSACTIONS_KEY, [...getMockTransactions(), transaction])
  return transaction
}
