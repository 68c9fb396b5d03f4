import type { Params, Query } from '@/navigation'
import { LIVE_PLATFORM } from '@/apis/records/shop'
import { clearLiveAll, clearLiveFlow, liveReentry, liveTrade } from '@/services/live/contexts'

/** What a live room asks of the shop, and where that leads. */

interface HandOff {
  title: string
  desc: string
  /** The shop's page, with the words of the button that opens it again. A hand-off that failed has none. */
  shop?: { path: string; query: Params; again: string }
}

const SYNCING_ORDERS = '请稍候，正在为你同步订单查询状态。'
const failed = (desc: string): HandOff => ({ title: '跳转失败', desc })

function toGoods(query: Query): HandOff {
  const handed = { ...query, action: 'goodsDetail' }
  liveReentry.set(handed)
  const trade = liveTrade.set(handed)
  if (!trade) {
    clearLiveAll()
    return failed('直播商品参数缺失，请返回直播间重新发起购买。')
  }
  return {
    title: '正在跳转商品页',
    desc: '请稍候，正在为你同步直播购买上下文。',
    shop: { path: 'pages/shoping/shopDetail/ShopDetail', query: { id: trade.goodsId }, again: '重新进入商品页' },
  }
}

/** Looking at orders ends a purchase that was begun. */
function keepOnlyWayBack(query: Query) {
  liveReentry.set(query)
  clearLiveFlow()
}

function toOrders(query: Query): HandOff {
  keepOnlyWayBack(query)
  const { orderPlatform } = query
  return {
    title: '正在跳转订单页',
    desc: SYNCING_ORDERS,
    shop: { path: 'pages/shoping/order/Order', query: { orderPlatform }, again: '重新进入订单页' },
  }
}

function toOrder(query: Query): HandOff {
  const { orderId } = query
  if (!orderId) return failed('订单参数缺失，请返回直播间重新进入订单。')
  keepOnlyWayBack(query)
  return {
    title: '正在跳转订单详情',
    desc: SYNCING_ORDERS,
    shop: { path: 'pages/shoping/orderDetail/OrderDetail', query: { orderId }, again: '重新进入订单详情' },
  }
}

/** Writes the records that the shop and the way back need. They take the keys that they know, and no others. */
export function takeHandOff(given: Query): HandOff {
  const query = { ...given, orderPlatform: given.orderPlatform || String(LIVE_PLATFORM) }
  if (given.action === 'orderList') return toOrders(query)
  return given.action === 'orderDetail' ? toOrder(query) : toGoods(query)
}
