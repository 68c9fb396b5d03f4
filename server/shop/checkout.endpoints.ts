/**
 * The endpoints for the checkout, which starts in the cart or on the page of a product. First, the app loads a
 * confirmation with all amounts, and does so again whenever the user changes the address. Then it places the order with
 * these amounts.
 *
 * The field `integral` contains health beans (健康豆), with which users pay a part of the price. One bean is worth one
 * yuan. So beans are counted in cents here, like prices.
 */

import {
  CHECKOUT_SOURCE,
  FREIGHT_CHANGED_CODE,
  LIVE_ROOM_PLATFORM,
  LODGING_GOODS_ID,
  type GoodsOrderConfirmation,
} from '../../src/apis/records/shop'
import { defineEndpoints, throwRejection, throwRejectionWithCode, type Call, type Complete } from '../core/endpoints'
import { closeExpiredOrders, parseCents, placeOrder } from '../database/payment/orders'
import { findDeliveryAddress, getOwnAddress, toOrderAddress } from '../database/shop/addresses'
import { calculateFreightCents, canDeliver } from '../database/shop/delivery'
import {
  getProducts,
  getSubtotalCents,
  prepareGoodsOrder,
  takeFromStock,
  TIME_TO_PAY_MS,
  type OrderLine,
} from '../database/shop/goodsOrder'
import { getProduct, getSku } from '../database/shop/products'
import { getRequestedCartRows, removeFromCart } from './cart'
import { parseQuantity, toCheckoutItem } from './checkoutItem'

/** The response if the shop doesn't deliver one of the products to the address. No order is created then. */
const UNDELIVERABLE = { canDelivery: false, orderNO: undefined, orderId: undefined, payState: undefined }

export default defineEndpoints({
  /** The order that the user is about to place, while the app doesn't know the address yet. */
  confirmGoodsOrderAnywhere: getConfirmation,
  /** The same order, once the app knows the address. */
  getConfirmAnOrderTemplate: getConfirmation,

  /** Places the order. */
  generateGoodsOrder: (call) => {
    const { db, fields } = call
    closeExpiredOrders(db) // This returns their goods, which may be needed for this order.
    const lines = parseOrderLines(call, fields.orderType)
    assertCanBeBought(db, lines, fields.goodsNum)

    const products = getProducts(db, lines)
    const isVirtualOnly = products.every(({ isVirtual }) => isVirtual)
    const address = isVirtualOnly ? undefined : getOwnAddress(call, fields.addressId)
    if (!products.every((product) => canDeliver(product, address))) return UNDELIVERABLE

    const newOrder = prepareGoodsOrder(db, lines, address)
    if (parseCents(fields.freight) !== newOrder.details.freightCents) {
      throwRejectionWithCode(FREIGHT_CHANGED_CODE, '运费已变化，请重新确认')
    }
    if (Number(fields.orderPlatform) === LIVE_ROOM_PLATFORM) {
      if (!fields.traceId) throwRejection('直播间信息有误')
      newOrder.details.liveTraceId = fields.traceId
    }
    const beanCents = parseSpentBeans(fields.integral, lines)
    const order = placeOrder(call, { ...newOrder, beans: beanCents, expiresAt: db.now() + TIME_TO_PAY_MS })

    takeFromStock(db, lines)
    if (isFromCart(fields.orderType)) removeFromCart(db, getRequestedCartRows(call, fields.ids))
    return { canDelivery: true, orderNO: order.orderNo, orderId: order.id, payState: order.state === 'paid' }
  },
})

/** Returns what the user sees before they order: the goods, the address and all amounts. */
function getConfirmation(call: Call): Complete<GoodsOrderConfirmation> {
  const { db } = call
  closeExpiredOrders(db) // This returns their beans and goods, which the user can then spend and buy.
  const lines = parseOrderLines(call, call.fields.type)
  const address = findDeliveryAddress(call)
  const freightCents = calculateFreightCents(getProducts(db, lines), address)
  return {
    goodsList: lines.map(({ sku, quantity }) => {
      const product = getProduct(db, sku.productId)
      return {
        ...toCheckoutItem(db, sku, quantity),
        skuId: sku.id,
        enable: !product.isWithdrawn,
        isPhysical: product.isVirtual ? 0 : 1,
        isDelivery: canDeliver(product, address),
      }
    }),
    integral: call.requireUser().beans / 100,
    payablePrice: (getSubtotalCents(lines) + freightCents) / 100,
    deliveryCosts: freightCents / 100,
    addressPojo: toOrderAddress(address),
  }
}

/**
 * Whether the user comes from the cart, and not from the page of a product. The app sends the source as `type` when it
 * loads a confirmation, and as `orderType` when it places the order.
 */
const isFromCart = (checkoutSource: string) => Number(checkoutSource) === CHECKOUT_SOURCE.CART

/**
 * Reads the goods that the app has sent. From the cart, it sends the ids of cart rows, and from the page of a product
 * the ids of SKUs. Both are in the field `ids`.
 */
function parseOrderLines(call: Call, checkoutSource: string): OrderLine[] {
  const { db, fields } = call
  const ids = (fields.ids ?? '').split(',')
  const hasDuplicates = new Set(ids.map(Number)).size < ids.length
  if (hasDuplicates) throwRejection('商品信息有误')
  if (isFromCart(checkoutSource)) {
    return getRequestedCartRows(call, fields.ids).map(({ skuId, quantity }) => ({ sku: getSku(db, skuId), quantity }))
  }
  const quantities = (fields.goodsNum ?? '').split(',')
  // A user who comes from a live room can buy several parts of the lodging at once. The confirmation is then requested
  // with several SKUs, and one quantity for all.
  const isSameForAll = quantities.length === 1
  return ids.map((skuId, index) => ({
    sku: getSku(db, skuId),
    quantity: parseQuantity(isSameForAll ? quantities[0] : quantities[index]),
  }))
}

const isLodging = ({ sku }: OrderLine) => sku.productId === LODGING_GOODS_ID

/**
 * Rejects the request if the goods can't be bought. `shownQuantities` are the quantities that the user has seen in the
 * confirmation, separated by commas.
 */
function assertCanBeBought(db: Call['db'], lines: OrderLine[], shownQuantities: string) {
  const quantities = lines.map(({ quantity }) => quantity).join(',')
  // The cart may have changed since then.
  if (quantities !== shownQuantities) throwRejection('商品数量已变化，请重新下单')
  if (getProducts(db, lines).some(({ isWithdrawn }) => isWithdrawn)) throwRejection('商品已下架')
  if (lines.some(({ sku, quantity }) => quantity > sku.stock)) throwRejection('商品库存不足')
  const hasRepeatedLodging = lines.some((line) => isLodging(line) && line.quantity > 1)
  if (hasRepeatedLodging) throwRejection('商品数量有误')
}

/**
 * Reads how many beans the user spends. Beans can't pay the freight, nor any part of an order with lodging. All other
 * invalid amounts are rejected by `placeOrder`.
 */
function parseSpentBeans(sentBeans: string, lines: OrderLine[]): number {
  const beanCents = parseCents(sentBeans)
  const maxBeanCents = lines.some(isLodging) ? 0 : getSubtotalCents(lines)
  if (beanCents > maxBeanCents) throwRejection('健康豆抵扣金额有误')
  return beanCents
}
