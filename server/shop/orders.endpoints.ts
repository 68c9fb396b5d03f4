import { ALL_ORDERS, LIVE_ROOM_PLATFORM, ORDER_STATE, type ShopOrder } from '../../src/apis/records/shop'
import { PAY_METHOD } from '../../src/services/payCodes'
import type { Database } from '../core/database'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { formatChinaTime } from '../core/time'
import { deletionObstacles } from '../database/account/accountDeletion'
import { closeOrder, getAmountDue } from '../database/payment/orders'
import { formatRegion } from '../database/shop/addresses'
import { getGoods } from '../database/shop/goods'
import { getOrderState, getTotalPriceCents, type GoodsOrder, type OrderLine } from '../database/shop/goodsOrder'
import { getGoodsOrders, getOwnGoodsOrder, hasUnfinishedGoodsOrders } from '../database/shop/orders'

/**
 * The user's orders in the shop. The field `integral` contains the part of the price that was paid with health beans.
 */

// Users can't delete their account while they have unfinished orders.
deletionObstacles.addSource((db, userId) => (hasUnfinishedGoodsOrders(db, userId) ? ['商城订单'] : []))

const PAYMENT_METHOD_NAMES: Record<number, string> = {
  [PAY_METHOD.WECHAT]: '微信支付',
  [PAY_METHOD.ALIPAY]: '支付宝支付',
  [PAY_METHOD.CASHIER]: '微信支付',
  [PAY_METHOD.CARD]: '快捷支付',
}

const getGoodsFields = (db: Database, { sku }: OrderLine) => ({
  goodsName: getGoods(db, sku.goodsId).name,
  goodsSku: sku.name,
  price: sku.priceCents / 100,
})

const toOrderRow = (db: Database, order: GoodsOrder): Complete<ShopOrder> => ({
  orderId: order.id,
  orderNo: order.orderNo,
  orderState: getOrderState(order),
  totalPrice: getAmountDue(order) / 100,
  integral: order.beans / 100,
  goodsListBeanList: order.details.lines.map((line) => ({
    ...getGoodsFields(db, line),
    logoImage: line.sku.picture,
    number: line.quantity,
  })),
})

/** The time that is left to pay: minutes, "&" and seconds. Empty for other orders. */
function formatTimeToPay(db: Database, { state, expiresAt = 0 }: GoodsOrder): string {
  if (state !== 'unpaid') return ''
  const seconds = Math.floor((expiresAt - db.now()) / 1000)
  return `${Math.floor(seconds / 60)}&${seconds % 60}`
}

/**
 * Returns the user's order if it is in one of `allowedStates`. Rejects the call otherwise, and also if the app has
 * shown the order in another state, which it sends as `orderState`.
 */
function getOrderInState(call: Call, ...allowedStates: number[]): GoodsOrder {
  const order = getOwnGoodsOrder(call)
  const state = getOrderState(order)
  const wasShownInState = Number(call.fields.orderState) === state
  if (!wasShownInState || !allowedStates.includes(state)) rejectRequest('订单状态已变化，请刷新')
  return order
}

export default defineEndpoints({
  getOrderList: ({ db, requireUser, fields }) => {
    const requestedState = Number(fields.orderState ?? ALL_ORDERS)
    const isLiveRoomOnly = Number(fields.orderPlatform) === LIVE_ROOM_PLATFORM
    const orders = getGoodsOrders(db, requireUser().userId)
      .filter((order) => requestedState === ALL_ORDERS || getOrderState(order) === requestedState)
      .filter((order) => !isLiveRoomOnly || order.details.liveTraceId)
    return {
      total: orders.length,
      orderList: paginate(orders, fields.currentPage, fields.pageSize).map((order) => toOrderRow(db, order)),
    }
  },

  getOrderDetail: (call) => {
    const order = getOwnGoodsOrder(call)
    const { lines, freightCents, address, trackingNumbers = [] } = order.details
    return {
      orderInfo: {
        orderId: order.id,
        orderNo: order.orderNo,
        orderState: getOrderState(order),
        totalPrice: getTotalPriceCents(lines) / 100,
        freight: freightCents / 100,
        useIntegral: order.beans / 100,
        amountPrice: getAmountDue(order) / 100,
        orderTime: formatChinaTime(order.createdAt),
        payTime: order.paidAt ? formatChinaTime(order.paidAt) : '',
        // An order without a payment method was paid with beans only.
        payMethod: order.method ? PAYMENT_METHOD_NAMES[order.method] : '健康豆支付',
        distributionMode: address ? '快递配送' : '无需配送',
        logisticsNo: trackingNumbers.join('&'),
      },
      addressInfo: address && {
        consigneeName: address.name,
        phone: address.phone,
        region: formatRegion(address),
        detailAddress: address.address,
      },
      goodsInfoList: lines.map((line) => ({
        ...getGoodsFields(call.db, line),
        goodsImage: line.sku.picture,
        goodsNumber: line.quantity,
      })),
      expireTime: formatTimeToPay(call.db, order),
    }
  },

  cancelOrder: (call) => {
    const order = getOrderInState(call, ORDER_STATE.UNPAID)
    order.details.isCanceled = true
    closeOrder(call, order)
    return true
  },

  confirmReceipt: (call) => {
    getOrderInState(call, ORDER_STATE.SHIPPED).details.isReceived = true
    return true
  },

  deleteOrder: (call) => {
    getOrderInState(call, ORDER_STATE.CANCELED, ORDER_STATE.CLOSED).details.isDeleted = true
    return true
  },
})
