import {
  BOUGHT_FROM,
  FREIGHT_CHANGED,
  LIVE_PLATFORM,
  LODGING_GOODS,
  type GoodsOrderConfirmation,
} from '../../src/apis/records/shop'
import { family, refuse, type Call, type Said } from '../core/family'
import { cents, placeOrder } from '../world/payment/orders'
import { addressFor, freightOf, myAddress, orderAddress, reaches } from '../world/shop/addresses'
import { myCartRows, removeFromCart } from './cart'
import { goodsOf, goodsToBuy, quantity, skuOf } from '../world/shop/goods'
import { goodsIn, goodsOrders, TIME_TO_PAY, totalOf, wareOf, type Line } from '../world/shop/orders'

const isFromCart = (type: string) => Number(type) === BOUGHT_FROM.CART

/** `ids` are rows of the cart, or specifications with their quantities in `goodsNum`. */
function linesOf(call: Call, type: string): Line[] {
  const { world, fields } = call
  const ids = (fields.ids ?? '').split(',')
  if (new Set(ids.map(Number)).size < ids.length) refuse(1, '商品信息有误')
  if (isFromCart(type))
    return myCartRows(call, fields.ids).map(({ skuId, count }) => ({ sku: skuOf(world, skuId), count }))
  const counts = (fields.goodsNum ?? '').split(',')
  return ids.map((id, i) => ({ sku: skuOf(world, id), count: quantity(counts[i] ?? counts[0]) }))
}

function confirmation(call: Call): Said<GoodsOrderConfirmation> {
  const { world } = call
  goodsOrders(world) // overdue orders give their beans and stock back first
  const lines = linesOf(call, call.fields.type)
  const to = addressFor(call)
  const freight = freightOf(goodsIn(world, lines), to)
  return {
    goodsList: lines.map(({ sku, count }) => {
      const goods = goodsOf(world, sku.goodsId)
      return {
        ...goodsToBuy(world, sku, count),
        skuId: sku.id,
        enable: !goods.withdrawn,
        isPhysical: goods.virtual ? 0 : 1,
        isDelivery: reaches(goods, to),
      }
    }),
    integral: call.me().beans / 100,
    payablePrice: (totalOf(lines) + freight) / 100,
    deliveryCosts: freight / 100,
    addressPojo: orderAddress(to),
  }
}

export default family({
  confirmGoodsOrderAnywhere: confirmation,
  getConfirmAnOrderTemplate: confirmation,

  generateGoodsOrder: (call) => {
    const { world, fields } = call
    const lines = linesOf(call, fields.orderType)
    const goods = goodsIn(world, lines)
    if (fields.goodsNum !== lines.map(({ count }) => count).join()) refuse(1, '商品数量已变化，请重新下单')
    if (goods.some(({ withdrawn }) => withdrawn)) refuse(1, '商品已下架')
    if (lines.some(({ sku, count }) => count > sku.stock)) refuse(1, '商品库存不足')
    if (lines.some(({ sku, count }) => sku.goodsId === LODGING_GOODS && count > 1)) refuse(1, '商品数量有误')

    const to = goods.every(({ virtual }) => virtual) ? undefined : myAddress(call, fields.addressId)
    if (!goods.every((one) => reaches(one, to)))
      return { canDelivery: false, orderNO: undefined, orderId: undefined, payState: undefined }
    const ware = wareOf(world, lines, to)
    if (cents(fields.freight) !== ware.more.freight) refuse(FREIGHT_CHANGED, '运费已变化，请重新确认')
    const beans = cents(fields.integral)
    const mostBeans = goods.some(({ id }) => id === LODGING_GOODS) ? 0 : totalOf(lines)
    if (beans > mostBeans) refuse(1, '健康豆抵扣金额有误')
    if (Number(fields.orderPlatform) === LIVE_PLATFORM) ware.more.trace = fields.traceId || refuse(1, '直播间信息有误')

    const order = placeOrder(call, { ...ware, beans, closes: world.now() + TIME_TO_PAY })
    for (const { sku, count } of lines) sku.stock -= count
    if (isFromCart(fields.orderType)) removeFromCart(world, myCartRows(call, fields.ids))
    return { canDelivery: true, orderNO: order.no, orderId: order.id, payState: order.state === 'paid' }
  },
})
