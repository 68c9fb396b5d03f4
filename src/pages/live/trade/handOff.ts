/**
 * A live room can send the user to the app's shop: to a product, to all orders or to one order. This is called a
 * hand-off.
 */

import { LIVE_ROOM_PLATFORM } from '@/apis/records/shop'
import type { Params, Query } from '@/navigation'
import { clearLiveContexts, clearLiveTrade } from '@/services/live/contexts'
import { receiveLiveReentry, receiveLiveTrade } from '@/services/live/receiveContexts'

interface HandOffResult {
  /** What the page shows until the shop opens. */
  title: string
  desc: string
  /** The page of the shop to open. Missing if the room hasn't sent what the shop needs. */
  shopPage?: { path: string; query: Params; retryText: string }
}

const SYNCING_ORDERS = '请稍候，正在为你同步订单查询状态。'
const createFailure = (description: string): HandOffResult => ({ title: '跳转失败', desc: description })

/**
 * Prepares the hand-off that the room's query asks for. Stores what the shop needs, and what the button that leads back
 * to the room needs. Returns which page of the shop to open.
 */
export function prepareHandOff(roomQuery: Query): HandOffResult {
  // If the room names no platform, the list shows the orders from live rooms.
  const orderPlatform = roomQuery.orderPlatform || String(LIVE_ROOM_PLATFORM)
  const query: Query = { ...roomQuery, orderPlatform }
  if (query.action === 'orderList') return handOffToOrderList(query)
  if (query.action === 'orderDetail') return handOffToOrderDetail(query)
  // Any other action, or none, stands for a product.
  return handOffToProduct({ ...query, action: 'goodsDetail' })
}

function handOffToProduct(query: Query): HandOffResult {
  receiveLiveReentry(query)
  const trade = receiveLiveTrade(query)
  if (!trade) {
    // An earlier purchase may still be stored. With the way back to this room, it must not continue.
    clearLiveContexts()
    return createFailure('直播商品参数缺失，请返回直播间重新发起购买。')
  }
  return {
    title: '正在跳转商品页',
    desc: '请稍候，正在为你同步直播购买上下文。',
    shopPage: {
      path: 'pages/shoping/shopDetail/ShopDetail',
      query: { id: trade.goodsId },
      retryText: '重新进入商品页',
    },
  }
}

function handOffToOrderList(query: Query): HandOffResult {
  storeReentryAndEndPurchase(query)
  const { orderPlatform } = query
  return {
    title: '正在跳转订单页',
    desc: SYNCING_ORDERS,
    shopPage: { path: 'pages/shoping/order/Order', query: { orderPlatform }, retryText: '重新进入订单页' },
  }
}

function handOffToOrderDetail(query: Query): HandOffResult {
  const { orderId } = query
  if (!orderId) return createFailure('订单参数缺失，请返回直播间重新进入订单。')
  storeReentryAndEndPurchase(query)
  return {
    title: '正在跳转订单详情',
    desc: SYNCING_ORDERS,
    shopPage: { path: 'pages/shoping/orderDetail/OrderDetail', query: { orderId }, retryText: '重新进入订单详情' },
  }
}

/**
 * Stores the way back to the room, and ends a purchase that was started there: a user who opens their orders has left
 * it.
 */
function storeReentryAndEndPurchase(query: Query) {
  receiveLiveReentry(query)
  clearLiveTrade()
}
