/**
 * The checkout, which starts in the cart or on the page of a product. First, the app loads a confirmation with all
 * amounts, and does so again whenever the user changes the address. Then it places the order with these amounts.
 *
 * The field `integral` contains health beans (健康豆), with which users pay a part of the price. One bean is worth one
 * yuan, and like prices, the server stores beans in hundredths.
 */

import {
  CHECKOUT_SOURCE,
  FREIGHT_CHANGED_CODE,
  LIVE_ROOM_PLATFORM,
  LODGING_GOODS_ID,
  type GoodsOrderConfirmation,
} from '../../src/apis/records/shop'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call, type Complete } from '../core/endpoints'
import { closeExpiredOrders, parseCents, placeOrder } from '../database/payment/orders'
import { findDeliveryAddress, getOwnAddress, toOrderAddress } from '../database/shop/addresses'
import { calculateFreightCents, canDeliver } from '../database/shop/delivery'
import {
  getProducts,
  getSubtotalCents,
  prepareGoodsOrder,
  TIME_TO_PAY_MS,
  type OrderLine,
} from '../database/shop/goodsOrder'
import { getProduct, getSku } from '../database/shop/products'
import { getRequestedCartRows, removeFromCart } from './cart'
import { parseQuantity, toCheckoutItem } from './checkoutItem'

export default defineEndpoints({
  // The app calls the first one until it knows the address, and then the second one.
  confirmGoodsOrderAnywhere: confirmOrder,
  getConfirmAnOrderTemplate: confirmOrder,

  generateGoodsOrder: (call) => {
    const { db, fields } = call
    closeExpiredOrders(db) // This returns their goods, which may be needed for this order.
    const lines = parseOrderLines(call, fields.orderType)
    // The cart may have changed since the user saw the confirmation.
    const quantities = lines.map(({ quantity }) => quantity).join(',')
    if (fields.goodsNum !== quantities) rejectRequest('商品数量已变化，请重新下单')
    assertCanBeBought(db, lines)

    const products = getProducts(db, lines)
    const isVirtualOnly = products.every(({ isVirtual }) => isVirtual)
    const address = isVirtualOnly ? undefined : getOwnAddress(call, fields.addressId)
    if (!products.every((product) => canDeliver(product, address))) {
      return { canDelivery: false, orderNO: undefined, orderId: undefined, payState: undefined }
    }

    const newOrder = prepareGoodsOrder(db, lines, address)
    if (parseCents(fields.freight) !== newOrder.details.freightCents) {
      rejectWithCode(FREIGHT_CHANGED_CODE, '运费已变化，请重新确认')
    }
    if (Number(fields.orderPlatform) === LIVE_ROOM_PLATFORM) {
      newOrder.details.liveTraceId = fields.traceId || rejectRequest('直播间信息有误')
    }
    const beanCents = parseBeanCents(fields.integral, lines)
    const order = placeOrder(call, { ...newOrder, beans: beanCents, expiresAt: db.now() + TIME_TO_PAY_MS })

    for (const { sku, quantity } of lines) sku.stock -= quantity
    if (isFromCart(fields.orderType)) removeFromCart(db, getRequestedCartRows(call, fields.ids))
    return { canDelivery: true, orderNO: order.orderNo, orderId: order.id, payState: order.state === 'paid' }
  },
})

function confirmOrder(call: Call): Complete<GoodsOrderConfirmation> {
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

/** Confirmations send the source as `type`, and orders as `orderType`. */
const isFromCart = (checkoutSource: string) => Number(checkoutSource) === CHECKOUT_SOURCE.CART

/**
 * Reads the goods that the app has sent. From the cart, it sends the ids of cart rows, and from the page of a product
 * the ids of SKUs. Both are in the field `ids`.
 */
function parseOrderLines(call: Call, checkoutSource: string): OrderLine[] {
  const { db, fields } = call
  const ids = (fields.ids ?? '').split(',')
  const hasDuplicates = new Set(ids.map(Number)).size < ids.length
  if (hasDuplicates) rejectRequest('商品信息有误')
  if (isFromCart(checkoutSource)) {
    return getRequestedCartRows(call, fields.ids).map(({ skuId, quantity }) => ({ sku: getSku(db, skuId), quantity }))
  }
  const quantities = (fields.goodsNum ?? '').split(',')
  const isSameForAll = quantities.length === 1
  return ids.map((skuId, index) => ({
    sku: getSku(db, skuId),
    quantity: parseQuantity(isSameForAll ? quantities[0] : quantities[index]),
  }))
}

const isLodging = ({ sku }: OrderLine) => sku.productId === LODGING_GOODS_ID

function assertCanBeBought(db: Call['db'], lines: OrderLine[]) {
  if (getProducts(db, lines).some(({ isWithdrawn }) => isWithdrawn)) rejectRequest('商品已下架')
  if (lines.some(({ sku, quantity }) => quantity > sku.stock)) rejectRequest('商品库存不足')
  const hasRepeatedLodging = lines.some((line) => isLodging(line) && line.quantity > 1)
  if (hasRepeatedLodging) rejectRequest('商品数量有误')
}

/** Reads how many beans the user spends. Beans can't pay the freight, nor any part of an order with lodging. */
function parseBeanCents(sentBeans: string, lines: OrderLine[]): number {
  const maxBeanCents = lines.some(isLodging) ? 0 : getSubtotalCents(lines)
  const beanCents = parseCents(sentBeans)
  const isAllowed = beanCents <= maxBeanCents // False for `NaN`, too.
  return isAllowed ? beanCents : rejectRequest('健康豆抵扣金额有误')
}
