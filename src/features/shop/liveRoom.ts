import type { Fields } from '@/apis/http'
import { usePage } from '@/navigation'
import { liveReentryStore, type LiveTrade } from '@/services/live/contexts'
import { getLiveOrderFields } from '@/services/live/order'
import { createStoredList } from '@/services/purchase/storedList'
import { getUserId } from '@/store/session'

/** Some users come from a live room to buy something in the shop, and return to the room afterwards. */

/** Whether a live room has opened this page, and the user can still return to the room. */
export const useCanReturnToLiveRoom = () => usePage().query.liveReentry === '1' && liveReentryStore.get() !== undefined

/**
 * The orders of users who came from a live room. The request that pays for such an order has to name the room. If the
 * user pays later, on the page with all orders, the app finds the room here.
 */
const liveRoomOrders = createStoredList<{
  orderNo: string
  /** The fields of the payment request that name the room. */
  fields: Fields
  userId?: number
  createdAt: number
}>('roomOrders')

export const storeLiveRoomOrder = (orderNo: string, room: LiveTrade) =>
  liveRoomOrders.put({ orderNo, fields: getLiveOrderFields(room), userId: getUserId(), createdAt: Date.now() })

interface LiveRoomOfOrder {
  /** The fields of the payment request that name the room. */
  payFields: Fields
  /** The user can still return to the room. */
  canReturn: boolean
}

/** Returns `undefined` for an order without a live room. */
export function findLiveRoomOfOrder(orderNo: string): LiveRoomOfOrder | undefined {
  const order = liveRoomOrders.getForCurrentUser().find((candidate) => candidate.orderNo === String(orderNo))
  if (!order) return undefined
  return { payFields: order.fields, canReturn: order.fields.liveId === liveReentryStore.get()?.liveId }
}
