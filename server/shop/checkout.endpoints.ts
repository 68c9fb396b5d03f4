import {
  BOUGHT_FROM,
  FREIGHT_CHANGED,
  LIVE_PLATFORM,
  LODGING_GOODS,
  type GoodsOrderConfirmation,
} from '../../src/apis/records/shop'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call, type Complete } from '../core/endpoints'
import { parseCents, placeOrder } from '../database/payment/orders'
import {
  findDeliveryAddress,
  calculateFreight,
  getOwnAddress,
  toOrderAddress,
  canDeliver,
} from '../database/shop/addresses'
import { getOwnCartRows, removeFromCart } from './cart'
import { getGoods, toGoodsToBuy, parseQuantity, getSku } from '../database/shop/goods'
import {
  getGoodsOfLines,
  getAllGoodsOrders,
  TIME_TO_PAY_MS,
  getTotalPrice,
  createGoodsOrder,
  type OrderLine,
} from '../database/shop/orders'

const isFromCart = (type: string) => Number(type) === BOUGHT_FROM.CART

/** The app sends ids of cart rows, or ids of specifications with their quantities in `goodsNum`. */
function parseOrderLines(call: Call, type: string): OrderLine[] {
  const { db, fields } = call
  const ids = (fields.ids ?? '').split(',')
  if (new Set(ids.map(Number)).size < ids.length) rejectRequest('商品信息有误')
  if (isFromCart(type))
    return getOwnCartRows(call, fields.ids).map(({ skuId, count }) => ({ sku: getSku(db, skuId), count }))
  const counts = (fields.goodsNum ?? '').split(',')
  return ids.map((id, i) => ({ sku: getSku(db, id), count: parseQuantity(counts[i] ?? counts[0]) }))
}

function confirmOrder(call: Call): Complete<GoodsOrderConfirmation> {
  const { db } = call
  getAllGoodsOrders(db) // This closes expired orders, which return their beans and goods.
  const lines = parseOrderLines(call, call.fields.type)
  const to = findDeliveryAddress(call)
  const freight = calculateFreight(getGoodsOfLines(db, lines), to)
  return {
    goodsList: lines.map(({ sku, count }) => {
      const goods = getGoods(db, sku.goodsId)
      return {
        ...toGoodsToBuy(db, sku, count),
        skuId: sku.id,
        enable: !goods.withdrawn,
        isPhysical: goods.virtual ? 0 : 1,
        isDelivery: canDeliver(goods, to),
      }
    }),
    integral: call.requireUser().beans / 100,
    payablePrice: (getTotalPrice(lines) + freight) / 100,
    deliveryCosts: freight / 100,
    addressPojo: toOrderAddress(to),
  }
}

export default defineEndpoints({
  confirmGoodsOrderAnywhere: confirmOrder,
  getConfirmAnOrderTemplate: confirmOrder,

  generateGoodsOrder: (call) => {
    const { db, fields } = call
    const lines = parseOrderLines(call, fields.orderType)
    const goods = getGoodsOfLines(db, lines)
    if (fields.goodsNum !== lines.map(({ count }) => count).join()) rejectRequest('商品数量已变化，请重新下单')
    if (goods.some(({ withdrawn }) => withdrawn)) rejectRequest('商品已下架')
    if (lines.some(({ sku, count }) => count > sku.stock)) rejectRequest('商品库存不足')
    if (lines.some(({ sku, count }) => sku.goodsId === LODGING_GOODS && count > 1)) rejectRequest('商品数量有误')

    const to = goods.every(({ virtual }) => virtual) ? undefined : getOwnAddress(call, fields.addressId)
    if (!goods.every((one) => canDeliver(one, to)))
      return { canDelivery: false, orderNO: undefined, orderId: undefined, payState: undefined }
    const newOrder = createGoodsOrder(db, lines, to)
    if (parseCents(fields.freight) !== newOrder.details.freight)
      rejectWithCode(FREIGHT_CHANGED, '运费已变化，请重新确认')
    const beans = parseCents(fields.integral)
    const maxBeans = goods.some(({ id }) => id === LODGING_GOODS) ? 0 : getTotalPrice(lines)
    if (beans > maxBeans) rejectRequest('健康豆抵扣金额有误')
    if (Number(fields.orderPlatform) === LIVE_PLATFORM)
      newOrder.details.trace = fields.traceId || rejectRequest('直播间信息有误')

    const order = placeOrder(call, { ...newOrder, beans, expiresAt: db.now() + TIME_TO_PAY_MS })
    for (const { sku, count } of lines) sku.stock -= count
    if (isFromCart(fields.orderType)) removeFromCart(db, getOwnCartRows(call, fields.ids))
    return { canDelivery: true, orderNO: order.orderNo, orderId: order.id, payState: order.state === 'paid' }
  },
})
