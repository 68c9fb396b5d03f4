/** What makes an order in the shop different from other orders: its goods, their delivery, and its states. */

import { ORDER_STATE } from '../../../src/apis/records/shop'
import type { Database } from '../../core/database'
import { sumBy } from '../../core/lists'
import { MINUTE } from '../../core/time'
import { onOrderClosed, onOrderPaid, type NewOrder, type Order } from '../payment/orders'
import type { Address } from './addresses'
import { calculateFreightCents } from './delivery'
import { getProduct, getSku, type Sku } from './products'

export interface OrderLine {
  sku: Sku
  quantity: number
}

type GoodsOrderDetails = {
  /** Copies of the SKUs, with their prices at the time of the order. */
  lines: OrderLine[]
  freightCents: number
  /** Missing if all products are virtual. */
  address?: Address
  /** Identifies the visit to the live room from which the buyer came. Missing if the buyer didn't come from one. */
  liveTraceId?: string
  /** Set once the goods have been sent. There is one number for each parcel. */
  trackingNumbers?: string[]
  isReceived?: boolean
  /** Whether the user has canceled the order. A closed order that wasn't canceled has expired. */
  isCanceled?: boolean
  /** Whether the user has removed the order from their list. */
  isDeleted?: boolean
}

/**
 * An order in the shop. One table contains the orders for everything that the platform sells. `details` is what only
 * the shop needs to know.
 */
export type GoodsOrder = Order & { details: GoodsOrderDetails }

/** The `kind` of these orders. */
const GOODS_ORDER_KIND = 'goods'

/** Orders in the shop expire after this time, unless they are paid. */
export const TIME_TO_PAY_MS = 15 * MINUTE

export const isGoodsOrder = (order: Order): order is GoodsOrder => order.kind === GOODS_ORDER_KIND

/** Returns the price of the goods, without the freight. */
export const getSubtotalCents = (lines: OrderLine[]) => sumBy(lines, ({ sku, quantity }) => sku.priceCents * quantity)

/** Returns the product of each line. */
export const getProducts = (db: Database, lines: OrderLine[]) => lines.map(({ sku }) => getProduct(db, sku.productId))

/** Returns the fields of a new order. The order isn't stored until the caller passes them to `placeOrder`. */
export function prepareGoodsOrder(
  db: Database,
  lines: OrderLine[],
  address: Address | undefined,
): NewOrder & { details: GoodsOrderDetails } {
  const products = getProducts(db, lines)
  const freightCents = calculateFreightCents(products, address)
  const [firstProduct] = products
  return {
    kind: GOODS_ORDER_KIND,
    productId: firstProduct.id,
    title: firstProduct.name + (lines.length > 1 ? ` 等${lines.length}件` : ''),
    picture: lines[0].sku.picture,
    price: getSubtotalCents(lines) + freightCents, // In cents.
    details: structuredClone({ lines, freightCents, address }),
  }
}

/** Returns the state that the app shows, which also depends on the delivery. */
export function getGoodsOrderState({ state, details }: GoodsOrder) {
  if (state === 'unpaid') return ORDER_STATE.UNPAID
  if (state === 'closed') return details.isCanceled ? ORDER_STATE.CANCELED : ORDER_STATE.CLOSED
  if (details.isReceived) return ORDER_STATE.RECEIVED
  return details.trackingNumbers ? ORDER_STATE.SHIPPED : ORDER_STATE.PAID
}

/** Takes the goods of a new order from the stock. They return to the stock if the order is closed without a payment. */
export function takeFromStock(db: Database, lines: OrderLine[]) {
  for (const { sku, quantity } of lines) getSku(db, sku.id).stock -= quantity
}

// Both listeners only get orders of this kind. TypeScript doesn't know that, so they check the kind again.

onOrderClosed(GOODS_ORDER_KIND, ({ db, order }) => {
  if (!isGoodsOrder(order)) return
  for (const { sku, quantity } of order.details.lines) getSku(db, sku.id).stock += quantity
})

onOrderPaid(GOODS_ORDER_KIND, ({ order }) => {
  if (!isGoodsOrder(order)) return
  const isVirtualOnly = !order.details.address
  if (isVirtualOnly) order.details.isReceived = true // There is nothing to deliver.
})
