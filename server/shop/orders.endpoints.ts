import { ALL_ORDERS, LIVE_PLATFORM, ORDER_STATE, type ShopOrder } from '../../src/apis/records/shop'
import { unfinishedBusiness } from '../world/account/deregistration'
import { family, pageOf, refuse, type Call, type Said } from '../core/family'
import { chinaTime } from '../core/time'
import type { World } from '../core/world'
import { closeOrder, toPay } from '../world/payment/orders'
import { regionOf } from '../world/shop/addresses'
import { goodsOf } from '../world/shop/goods'
import {
  goodsOrdersOf,
  hasOpenGoodsOrders,
  myGoodsOrder,
  stateOf,
  totalOf,
  type GoodsOrder,
  type Line,
} from '../world/shop/orders'

unfinishedBusiness.add((world, userId) => (hasOpenGoodsOrders(world, userId) ? ['商城订单'] : []))

const METHODS: Record<number, string> = { 1: '微信支付', 2: '支付宝支付', 6: '微信支付', 7: '快捷支付' }

const named = (world: World, { sku }: Line) => ({
  goodsName: goodsOf(world, sku.goodsId).name,
  goodsSku: sku.text,
  price: sku.price / 100,
})

const rowOf = (world: World, order: GoodsOrder): Said<ShopOrder> => ({
  orderId: order.id,
  orderNo: order.no,
  orderState: stateOf(order),
  totalPrice: toPay(order) / 100,
  integral: order.beans / 100,
  goodsListBeanList: order.more.lines.map((line) => ({
    ...named(world, line),
    logoImage: line.sku.picture,
    number: line.count,
  })),
})

function timeToPay(world: World, { state, closes = 0 }: GoodsOrder): string {
  const seconds = Math.floor((closes - world.now()) / 1000)
  return state === 'unpaid' ? `${Math.floor(seconds / 60)}&${seconds % 60}` : ''
}

/** The caller's order, if it is in the state that the caller saw, and that is one of these. */
function orderIn(call: Call, ...states: number[]): GoodsOrder {
  const order = myGoodsOrder(call)
  const state = stateOf(order)
  if (state !== Number(call.fields.orderState) || !states.includes(state)) refuse(1, '订单状态已变化，请刷新')
  return order
}

export default family({
  getOrderList: ({ world, me, fields }) => {
    const wanted = Number(fields.orderState ?? ALL_ORDERS)
    const found = goodsOrdersOf(world, me().userId)
      .filter((one) => wanted === ALL_ORDERS || stateOf(one) === wanted)
      .filter((one) => Number(fields.orderPlatform) !== LIVE_PLATFORM || one.more.trace)
    return {
      total: found.length,
      orderList: pageOf(found, fields.currentPage, fields.pageSize).map((one) => rowOf(world, one)),
    }
  },

  getOrderDetail: (call) => {
    const order = myGoodsOrder(call)
    const { lines, freight, address, waybills = [] } = order.more
    return {
      orderInfo: {
        orderId: order.id,
        orderNo: order.no,
        orderState: stateOf(order),
        totalPrice: totalOf(lines) / 100,
        freight: freight / 100,
        useIntegral: order.beans / 100,
        amountPrice: toPay(order) / 100,
        orderTime: chinaTime(order.created),
        payTime: order.paid ? chinaTime(order.paid) : '',
        payMethod: order.method ? METHODS[order.method] : '健康豆支付',
        distributionMode: address ? '快递配送' : '无需配送',
        logisticsNo: waybills.join('&'),
      },
      addressInfo: address && {
        consigneeName: address.name,
        phone: address.phone,
        region: regionOf(address),
        detailAddress: address.address,
      },
      goodsInfoList: lines.map((line) => ({
        ...named(call.world, line),
        goodsImage: line.sku.picture,
        goodsNumber: line.count,
      })),
      expireTime: timeToPay(call.world, order),
    }
  },

  cancelOrder: (call) => {
    const order = orderIn(call, ORDER_STATE.UNPAID)
    order.more.cancelled = true
    closeOrder(call, order)
    return true
  },

  confirmReceipt: (call) => {
    orderIn(call, ORDER_STATE.SENT).more.received = true
    return true
  },

  deleteOrder: (call) => {
    orderIn(call, ORDER_STATE.CANCELLED, ORDER_STATE.CLOSED).more.deleted = true
    return true
  },
})
