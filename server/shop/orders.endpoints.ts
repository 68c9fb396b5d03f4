/**
 * The endpoints for the user's orders in the shop. In responses, `integral` means health beans, with which the user has
 * paid a part of the price. The database contains prices in cents, and beans in hundredths as well.
 */

import { ALL_ORDERS, LIVE_ROOM_PLATFORM, ORDER_STATE, type ShopOrder } from '../../src/apis/records/shop'
import { PAY_METHOD } from '../../src/services/payCodes'
import type { Database } from '../core/database'
import { defineEndpoints, throwRejection, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { formatChinaTime } from '../core/time'
import { deletionObstacles } from '../database/account/accountDeletion'
import { closeOrder, getAmountDue } from '../database/payment/orders'
import { formatRegion } from '../database/shop/addresses'
import { getGoodsOrderState, getSubtotalCents, type GoodsOrder, type OrderLine } from '../database/shop/goodsOrder'
import { getRequestedGoodsOrder, getUserGoodsOrders, hasUnfinishedGoodsOrders } from '../database/shop/orders'
import { getProduct } from '../database/shop/products'

// Users can't delete their account while they have unfinished orders. The app tells them that these are in the shop.
deletionObstacles.addSource((db, userId) => (hasUnfinishedGoodsOrders(db, userId) ? ['商城订单'] : []))

const PAYMENT_METHOD_NAMES: Record<number, string> = {
  [PAY_METHOD.WECHAT]: '微信支付',
  [PAY_METHOD.ALIPAY]: '支付宝支付',
  [PAY_METHOD.CASHIER]: '微信支付', // The cashier is a mini program in WeChat.
  [PAY_METHOD.CARD]: '快捷支付',
}

/** Returns the fields that the list of orders and the page of an order have in common. */
const toGoodsFields = (db: Database, { sku }: OrderLine) => ({
  goodsName: getProduct(db, sku.productId).name,
  goodsSku: sku.name,
  price: sku.priceCents / 100,
})

const toOrderRow = (db: Database, order: GoodsOrder): Complete<ShopOrder> => ({
  orderId: order.id,
  orderNo: order.orderNo,
  orderState: getGoodsOrderState(order),
  totalPrice: getAmountDue(order) / 100, // What the user pays in cash. `getOrderDetail` calls this `amountPrice`.
  integral: order.beans / 100,
  goodsListBeanList: order.details.lines.map((line) => ({
    ...toGoodsFields(db, line),
    logoImage: line.sku.picture,
    number: line.quantity,
  })),
})

/** Returns the minutes and seconds that are left to pay an order, such as `14&59`. For other orders, this is empty. */
function formatTimeToPay(db: Database, { state, expiresAt }: GoodsOrder): string {
  if (state !== 'unpaid') return ''
  // This isn't negative, because the database closes expired orders before it returns any.
  const seconds = Math.floor((expiresAt! - db.now()) / 1000)
  return `${Math.floor(seconds / 60)}&${seconds % 60}`
}

/** Returns how the user has paid. For an unpaid order, this is empty. */
function formatPaymentMethod({ paidAt, method }: GoodsOrder): string {
  if (!paidAt) return ''
  const isPaidWithBeansOnly = !method
  return isPaidWithBeansOnly ? '健康豆支付' : PAYMENT_METHOD_NAMES[method]
}

/**
 * Returns the order that the user wants to change. Rejects the request if the order isn't in one of `allowedStates`.
 * Also rejects it if the user has seen an outdated state, which the app sends as `orderState`.
 */
function getOrderInState(call: Call, ...allowedStates: number[]): GoodsOrder {
  const order = getRequestedGoodsOrder(call)
  const state = getGoodsOrderState(order)
  const hasSeenOldState = Number(call.fields.orderState) !== state
  if (hasSeenOldState || !allowedStates.includes(state)) throwRejection('订单状态已变化，请刷新')
  return order
}

export default defineEndpoints({
  getOrderList: ({ db, requireUser, fields }) => {
    const requestedState = Number(fields.orderState ?? ALL_ORDERS)
    // With any other platform, or without one, the list contains all orders.
    const isLiveRoomOnly = Number(fields.orderPlatform) === LIVE_ROOM_PLATFORM
    const orders = getUserGoodsOrders(db, requireUser().userId)
      .filter((order) => requestedState === ALL_ORDERS || getGoodsOrderState(order) === requestedState)
      .filter((order) => !isLiveRoomOnly || order.details.liveTraceId)
    return {
      total: orders.length,
      orderList: paginate(orders, fields.currentPage, fields.pageSize).map((order) => toOrderRow(db, order)),
    }
  },

  getOrderDetail: (call) => {
    const order = getRequestedGoodsOrder(call)
    const { lines, freightCents, address, trackingNumbers = [] } = order.details
    return {
      orderInfo: {
        orderId: order.id,
        orderNo: order.orderNo,
        orderState: getGoodsOrderState(order),
        totalPrice: getSubtotalCents(lines) / 100, // The price of the goods. In `getOrderList`, it is the cash part.
        freight: freightCents / 100,
        useIntegral: order.beans / 100,
        amountPrice: getAmountDue(order) / 100,
        orderTime: formatChinaTime(order.createdAt),
        payTime: order.paidAt ? formatChinaTime(order.paidAt) : '',
        payMethod: formatPaymentMethod(order),
        distributionMode: address ? '快递配送' : '无需配送',
        logisticsNo: trackingNumbers.join('&'),
      },
      addressInfo: address && {
        consigneeName: address.name,
        phone: address.phone,
        region: formatRegion(address),
        detailAddress: address.street,
      },
      goodsInfoList: lines.map((line) => ({
        ...toGoodsFields(call.db, line),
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
    const order = getOrderInState(call, ORDER_STATE.SHIPPED)
    order.details.isReceived = true
    return true
  },

  /** Removes a canceled or closed order from the user's list. */
  deleteOrder: (call) => {
    const order = getOrderInState(call, ORDER_STATE.CANCELED, ORDER_STATE.CLOSED)
    order.details.isDeleted = true
    return true
  },
})
