import type { Params, Query } from '@/navigation'
import { LIVE_ROOM_PLATFORM } from '@/apis/records/shop'
import { clearLiveContexts, clearLivePurchase, receiveLiveReentry, receiveLiveTrade } from '@/services/live/contexts'

/** A live room can send the user to the app's shop: to a product, to all orders or to one order. This is called a hand-off. */

interface HandOff {
  /** What the page shows until the shop opens. */
  title: string
  desc: string
  /** The page of the shop to open. Missing if the room hasn't sent the id of the product or the order. */
  shopPage?: { path: string; query: Params; retryText: string }
}

const SYNCING_ORDERS = '请稍候，正在为你同步订单查询状态。'
const createFailure = (desc: string): HandOff => ({ title: '跳转失败', desc })

/** Stores what the shop needs, and what the button that leads back to the room needs. Returns which page of the shop to open. */
export function acceptHandOff(roomQuery: Query): HandOff {
  const query: Query = { ...roomQuery, orderPlatform: roomQuery.orderPlatform || String(LIVE_ROOM_PLATFORM) }
  if (query.action === 'orderList') return handOffToOrders(query)
  if (query.action === 'orderDetail') return handOffToOrder(query)
  return handOffToProduct(query)
}

function handOffToProduct(query: Query): HandOff {
  const context = { ...query, action: 'goodsDetail' }
  receiveLiveReentry(context)
  const trade = receiveLiveTrade(context)
  if (!trade) {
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

function handOffToOrders(query: Query): HandOff {
  storeReentryOnly(query)
  const { orderPlatform } = query
  return {
    title: '正在跳转订单页',
    desc: SYNCING_ORDERS,
    shopPage: { path: 'pages/shoping/order/Order', query: { orderPlatform }, retryText: '重新进入订单页' },
  }
}

function handOffToOrder(query: Query): HandOff {
  const { orderId } = query
  if (!orderId) return createFailure('订单参数缺失，请返回直播间重新进入订单。')
  storeReentryOnly(query)
  return {
    title: '正在跳转订单详情',
    desc: SYNCING_ORDERS,
    shopPage: { path: 'pages/shoping/orderDetail/OrderDetail', query: { orderId }, retryText: '重新进入订单详情' },
  }
}

/** Stores what the button that leads back to the room needs. Ends a purchase that the user has begun in the room. */
function storeReentryOnly(query: Query) {
  receiveLiveReentry(query)
  clearLivePurchase()
}
