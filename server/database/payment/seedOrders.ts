import { PAY_METHOD } from '../../../src/services/payCodes'
import type { Database } from '../../core/database'
import { DAY, MINUTE } from '../../core/time'
import { addSeedOrder, createOrderNo, type Order } from './orders'
import { TIME_TO_PAY_MS } from './timeToPay'

/** In the seed data, users pay this long after they have ordered. */
const MS_TO_PAYMENT = 1.5 * MINUTE

export type SeedOrderFields = Pick<Order, 'id' | 'userId' | 'kind' | 'productId' | 'title' | 'price'> & Partial<Order>

/** Adds an order that the user placed and paid `daysAgo`. Without `daysAgo`, the order is new and unpaid. */
export function placeSeedOrder(db: Database, fields: SeedOrderFields, daysAgo?: number): Order {
  const createdAt = db.now() - (daysAgo ?? 0) * DAY
  const payment: Pick<Order, 'state' | 'paidAt' | 'method' | 'expiresAt'> = daysAgo
    ? { state: 'paid', paidAt: createdAt + MS_TO_PAYMENT, method: PAY_METHOD.WECHAT }
    : { state: 'unpaid', expiresAt: createdAt + TIME_TO_PAY_MS }
  const orderNo = createOrderNo(createdAt, fields.id)
  const order: Order = { orderNo, createdAt, beans: 0, details: {}, ...payment, ...fields }
  addSeedOrder(db, order)
  return order
}
