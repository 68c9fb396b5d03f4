import { ALL_ORDERS, LIVE_PLATFORM, ORDER_STATE, type ShopOrder } from '../../src/apis/records/shop'
import { unfinishedBusiness } from '../database/account/deregistration'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { formatChinaTime } from '../core/time'
import type { Database } from '../core/database'
import { closeOrder, getCashCents } from '../database/payment/orders'
import { formatRegion } from '../database/shop/addresses'
import { getGoods } from '../database/shop/goods'
import {
  getGoodsOrders,
  hasOpenGoodsOrders,
  getOwnGoodsOrder,
  getOrderState,
  getTotalPrice,
  type GoodsOrder,
  type OrderLine,
} from '../database/shop/orders'

unfinishedBusiness.addSource((db, userId) => (hasOpenGoodsOrders(db, userId) ? ['商城订单'] : []))

const METHODS: Record<number, string> = { 1: '微信支付', 2: '支付宝支付', 6: '微信支付', 7: '快捷支付' }

const named = (db: Database, { sku }: OrderLine) => ({
  goodsName: getGoods(db, sku.goodsId).name,
  goodsSku: sku.text,
  price: sku.price / 100,
})

const rowOf = (db: Database, order: GoodsOrder): Complete<ShopOrder> => ({
  orderId: order.id,
  orderNo: order.orderNo,
  orderState: getOrderState(order),
  totalPrice: getCashCents(order) / 100,
  integral: order.beans / 100,
  goodsListBeanList: order.details.lines.map((line) => ({
    ...named(db, line),
    logoImage: line.sku.picture,
    number: line.count,
  })),
})

function timeToPay(db: Database, { state, expiresAt = 0 }: GoodsOrder): string {
  const seconds = Math.floor((expiresAt - db.now()) / 1000)
  return state === 'unpaid' ? `${Math.floor(seconds / 60)}&${seconds % 60}` : ''
}

/**
 * Returns the user's order if its state is one of `states`, and still the one that the app has shown. Otherwise rejects the
 * call.
 */
function getOrderInState(call: Call, ...states: number[]): GoodsOrder {
  const order = getOwnGoodsOrder(call)
  const state = getOrderState(order)
  if (state !== Number(call.fields.orderState) || !states.includes(state)) rejectRequest('订单状态已变化，请刷新')
  return order
}

export default defineEndpoints({
  getOrderList: ({ db, requireUser, fields }) => {
    const wanted = Number(fields.orderState ?? ALL_ORDERS)
    const found = getGoodsOrders(db, requireUser().userId)
      .filter((one) => wanted === ALL_ORDERS || getOrderState(one) === wanted)
      .filter((one) => Number(fields.orderPlatform) !== LIVE_PLATFORM || one.details.trace)
    return {
      total: found.length,
      orderList: paginate(found, fields.currentPage, fields.pageSize).map((one) => rowOf(db, one)),
    }
  },

  getOrderDetail: (call) => {
    const order = getOwnGoodsOrder(call)
    const { lines, freight, address, waybills = [] } = order.details
    return {
      orderInfo: {
        orderId: order.id,
        orderNo: order.orderNo,
        orderState: getOrderState(order),
        totalPrice: getTotalPrice(lines) / 100,
        freight: freight / 100,
        useIntegral: order.beans / 100,
        amountPrice: getCashCents(order) / 100,
        orderTime: formatChinaTime(order.createdAt),
        payTime: order.paidAt ? formatChinaTime(order.paidAt) : '',
        payMethod: order.method ? METHODS[order.method] : '健康豆支付',
        distributionMode: address ? '快递配送' : '无需配送',
        logisticsNo: waybills.join('&'),
      },
      addressInfo: address && {
        consigneeName: address.name,
        phone: address.phone,
        region: formatRegion(address),
        detailAddress: address.address,
      },
      goodsInfoList: lines.map((line) => ({
        ...named(call.db, line),
        goodsImage: line.sku.picture,
        goodsNumber: line.count,
      })),
      expireTime: timeToPay(call.db, order),
    }
  },

  cancelOrder: (call) => {
    const order = getOrderInState(call, ORDER_STATE.UNPAID)
    order.details.cancelled = true
    closeOrder(call, order)
    return true
  },

  confirmReceipt: (call) => {
    getOrderInState(call, ORDER_STATE.SENT).details.received = true
    return true
  },

  deleteOrder: (call) => {
    getOrderInState(call, ORDER_STATE.CANCELLED, ORDER_STATE.CLOSED).details.deleted = true
    return true
  },
})
