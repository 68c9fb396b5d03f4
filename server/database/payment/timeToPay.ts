import type { Database } from '../../core/database'
import { HOUR } from '../../core/time'
import type { Order } from './orders'

/** How long users can pay an order for a ticket or for lodging. During this time, the order takes up a place. */
export const TIME_TO_PAY_MS = HOUR / 2

/**
 * Returns how many seconds the user has left to pay an unpaid order. The number is negative if the order has expired.
 * Returns 0 if the order is paid or closed, or if there is none.
 */
export const getSecondsToPay = (db: Database, order: Order | undefined) =>
  order?.state === 'unpaid' ? Math.ceil((order.expiresAt! - db.now()) / 1000) : 0
