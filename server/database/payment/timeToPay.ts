import type { Database } from '../../core/database'
import { HOUR } from '../../core/time'
import type { Order } from './orders'

/** How long an order for a ticket or for lodging can be paid. Until then it takes up a place. */
export const TIME_TO_PAY_MS = HOUR / 2

/** How many seconds the user has left to pay for the order, or 0 if it isn't unpaid. */
export const getSecondsToPay = (db: Database, order: Order | undefined) =>
  order?.state === 'unpaid' ? Math.ceil((order.expiresAt! - db.now()) / 1000) : 0
