import {
  CHECKOUT_SOURCE,
  FREIGHT_CHANGED_CODE,
  LIVE_ROOM_PLATFORM,
  LODGING_GOODS_ID,
  type GoodsOrderConfirmation,
} from '../../src/apis/records/shop'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call, type Complete } from '../core/endpoints'
import { parseCents, placeOrder } from '../database/payment/orders'
import { findDeliveryAddress, getOwnAddress, toOrderAddress } from '../database/shop/addresses'
import { calculateFreightCents, canDeliver } from '../database/shop/delivery'
import { getGoods, getSku, parseQuantity, toGoodsToBuy, type Goods } from '../database/shop/goods'
import { createGoodsOrder, getGoodsOfLines, getTotalPriceCents, type OrderLine } from '../database/shop/goodsOrder'
import { getAllGoodsOrders, TIME_TO_PAY_MS } from '../database/shop/orders'
import { getOwnCartRows, removeFromCart } from './cart'

/**
 * From the cart or the page of a product to an order. First, the app loads a confirmation with all amounts, and does so
 * again whenever the user changes the address. Then it places the order with these amounts. The field `integral`
 * contains health beans (健康豆), with which users pay a part of the price.
 */

const isFromCart = (checkoutSource: string) => Number(checkoutSource) === CHECKOUT_SOURCE.CART

/**
 * Reads the goods that the app has sent. In requests from the cart, `ids` are the ids of cart rows. In requests from
 * the page of a product, `ids` are the ids of SKUs, and `goodsNum` contains either one quantity for each SKU or a
 * single quantity for all of them.
 */
function parseOrderLines(call: Call, checkoutSource: string): OrderLine[] {
  const { db, fields } = call
  const ids = (fields.ids ?? '').split(',')
  const hasDuplicates = new Set(ids.map(Number)).size < ids.length
  if (hasDuplicates) rejectRequest('商品信息有误')
  if (isFromCart(checkoutSource)) {
    return getOwnCartRows(call, fields.ids).map(({ skuId, quantity }) => ({ sku: getSku(db, skuId), quantity }))
  }
  const sentQuantities = (fields.goodsNum ?? '').split(',')
  return ids.map((id, index) => ({
    sku: getSku(db, id),
    quantity: parseQuantity(sentQuantities[index] ?? sentQuantities[0]),
  }))
}

function confirmOrder(call: Call): Complete<GoodsOrderConfirmation> {
  const { db } = call
  getAllGoodsOrders(db) // This closes expired orders, which return their beans and goods.
  const lines = parseOrderLines(call, call.fields.type)
  const address = findDeliveryAddress(call)
  const freightCents = calculateFreightCents(getGoodsOfLines(db, lines), address)
  return {
    goodsList: lines.map(({ sku, quantity }) => {
      const goods = getGoods(db, sku.goodsId)
      return {
        ...toGoodsToBuy(db, sku, quantity),
        skuId: sku.id,
        enable: !goods.isWithdrawn,
        isPhysical: goods.isVirtual ? 0 : 1,
        isDelivery: canDeliver(goods, address),
      }
    }),
    integral: call.requireUser().beans / 100,
    payablePrice: (getTotalPriceCents(lines) + freightCents) / 100,
    deliveryCosts: freightCents / 100,
    addressPojo: toOrderAddress(address),
  }
}

/** Rejects the call if the goods aren't available as the app has confirmed them. */
function assertAvailable(lines: OrderLine[], goods: Goods[], sentQuantities: string) {
  const quantities = lines.map(({ quantity }) => quantity).join()
  if (sentQuantities !== quantities) rejectRequest('商品数量已变化，请重新下单')
  if (goods.some(({ isWithdrawn }) => isWithdrawn)) rejectRequest('商品已下架')
  if (lines.some(({ sku, quantity }) => quantity > sku.stock)) rejectRequest('商品库存不足')
  const hasRepeatedLodging = lines.some(({ sku, quantity }) => sku.goodsId === LODGING_GOODS_ID && quantity > 1)
  if (hasRepeatedLodging) rejectRequest('商品数量有误')
}

/** Returns the beans to use. They can't pay the freight, nor any part of an order with lodging. */
function parseBeans(sentBeans: string, lines: OrderLine[]): number {
  const hasLodging = lines.some(({ sku }) => sku.goodsId === LODGING_GOODS_ID)
  const maxBeans = hasLodging ? 0 : getTotalPriceCents(lines)
  const beans = parseCents(sentBeans)
  return beans <= maxBeans ? beans : rejectRequest('健康豆抵扣金额有误')
}

export default defineEndpoints({
  // Two endpoints of the platform do the same.
  confirmGoodsOrderAnywhere: confirmOrder,
  getConfirmAnOrderTemplate: confirmOrder,

  generateGoodsOrder: (call) => {
    const { db, fields } = call
    const lines = parseOrderLines(call, fields.orderType)
    const goods = getGoodsOfLines(db, lines)
    assertAvailable(lines, goods, fields.goodsNum)

    const isVirtualOnly = goods.every(({ isVirtual }) => isVirtual)
    const address = isVirtualOnly ? undefined : getOwnAddress(call, fields.addressId)
    if (!goods.every((item) => canDeliver(item, address))) {
      return { canDelivery: false, orderNO: undefined, orderId: undefined, payState: undefined }
    }

    const newOrder = createGoodsOrder(db, lines, address)
    if (parseCents(fields.freight) !== newOrder.details.freightCents) {
      rejectWithCode(FREIGHT_CHANGED_CODE, '运费已变化，请重新确认')
    }
    const beans = parseBeans(fields.integral, lines)
    if (Number(fields.orderPlatform) === LIVE_ROOM_PLATFORM) {
      newOrder.details.liveTraceId = fields.traceId || rejectRequest('直播间信息有误')
    }

    const order = placeOrder(call, { ...newOrder, beans, expiresAt: db.now() + TIME_TO_PAY_MS })
    for (const { sku, quantity } of lines) sku.stock -= quantity
    if (isFromCart(fields.orderType)) removeFromCart(db, getOwnCartRows(call, fields.ids))
    return { canDelivery: true, orderNO: order.orderNo, orderId: order.id, payState: order.state === 'paid' }
  },
})
