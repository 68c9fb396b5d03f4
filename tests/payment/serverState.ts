/** What tests of purchases read from the mock server's database. */

import type { Database } from '../../server/core/database.ts'
import { getOrders, type Order } from '../../server/database/payment/orders.ts'
import { getBankSmsCodes } from '../../server/payment/bank.ts'

/**
 * Returns a function that returns all orders placed since this call, the oldest first. Call this before the purchase.
 */
export function trackNewOrders(db: Database): () => Order[] {
  const earlierOrders = new Set(getOrders(db))
  return () => getOrders(db).filter((order) => !earlierOrders.has(order))
}

/** Returns the code in the last SMS from the bank. */
export const getLastSmsCode = (db: Database) => [...getBankSmsCodes(db).values()].at(-1)!.code
