import { ORDER_STATE } from '../../../src/apis/records/shop'
import type { Database } from '../../core/database'
import { sumBy } from '../../core/lists'
import { onOrderClosed, onOrderPaid, type NewOrder, type Order } from '../payment/orders'
import type { Address } from './addresses'
import { calculateFreightCents } from './delivery'
import { getGoods, getSku, type Sku } from './goods'

/**
 * An order in the shop. It is stored with the orders of all subjects, and `details` contains what only the shop needs
 * to know.
 */
export type GoodsOrder = Order & { details: GoodsOrderDetails }

/** The `kind` of these orders. */
const GOODS_ORDER_KIND = 'goods'

type GoodsOrderDetails = {
  /** Copies of the SKUs, with their prices at the time of the order. */
  lines: OrderLine[]
  freightCents: number
  /** Missing if all goods are virtual. */
  address?: Address
  /** If the buyer came from a live room: the id that the live service has given to the purchase. */
  liveTraceId?: string
  /** Set when the goods were sent, one for each parcel. */
  trackingNumbers?: string[]
  isReceived?: boolean
  /** The user has canceled the order. Otherwise a closed order has expired. */
  isCanceled?: boolean
  /** The user has removed the order from their list. */
  isDeleted?: boolean
}

export interface OrderLine {
  sku: Sku
  quantity: number
}

export const isGoodsOrder = (order: Order): order is GoodsOrder => order.kind === GOODS_ORDER_KIND

export const getTotalPriceCents = (lines: OrderLine[]) => sumBy(lines, ({ sku, quantity }) => sku.priceCents * quantity)

export const getGoodsOfLines = (db: Database, lines: OrderLine[]) => lines.map(({ sku }) => getGoods(db, sku.goodsId))

/** Returns an order for `placeOrder`. */
export function createGoodsOrder(
  db: Database,
  lines: OrderLine[],
  address: Address | undefined,
): NewOrder & { details: GoodsOrderDetails } {
  const goods = getGoodsOfLines(db, lines)
  const freightCents = calculateFreightCents(goods, address)
  return {
    kind: GOODS_ORDER_KIND,
    productId: goods[0].id,
    title: goods[0].name + (lines.length > 1 ? ` 等${lines.length}件` : ''),
    picture: lines[0].sku.picture,
    price: getTotalPriceCents(lines) + freightCents,
    details: structuredClone({ lines, freightCents, address }),
  }
}

export function getOrderState({ state, details }: GoodsOrder) {
  if (state === 'unpaid') return ORDER_STATE.UNPAID
  if (state === 'closed') return details.isCanceled ? ORDER_STATE.CANCELED : ORDER_STATE.CLOSED
  if (details.isReceived) return ORDER_STATE.RECEIVED
  return details.trackingNumbers ? ORDER_STATE.SHIPPED : ORDER_STATE.PAID
}

onOrderClosed(GOODS_ORDER_KIND, ({ db, order }) => {
  if (!isGoodsOrder(order)) return
  for (const { sku, quantity } of order.details.lines) getSku(db, sku.id).stock += quantity
})

onOrderPaid(GOODS_ORDER_KIND, ({ order }) => {
  if (!isGoodsOrder(order)) return
  const isVirtualOnly = !order.details.address
  if (isVirtualOnly) order.details.isReceived = true // There is nothing to deliver.
})
