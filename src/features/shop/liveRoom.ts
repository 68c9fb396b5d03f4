/** Some users come from a live room to buy something in the shop, and return to the room afterwards. */

import type { Fields } from '@/apis/http'
import { usePage } from '@/navigation'
import { liveReentryStore, type LiveTrade } from '@/services/live/contexts'
import { getLiveOrderFields } from '@/services/live/order'
import { createStoredList } from '@/services/purchase/storedList'
import { getUserId } from '@/store/session'

/** Whether a live room has opened this page, and the user can still return to the room. */
export function useCanReturnToLiveRoom(): boolean {
  const wasOpenedByLiveRoom = usePage().query.liveReentry === '1'
  return wasOpenedByLiveRoom && liveReentryStore.get() !== undefined
}

interface LiveRoomOrder {
  orderNo: string
  /** The fields of the payment request that name the room. */
  fields: Fields
  userId?: number
  createdAt: number
}

/**
 * The orders of users who came from a live room. The request that pays for such an order has to name the room. If the
 * user pays later, on the page with all orders, the app finds the room here.
 */
const liveRoomOrders = createStoredList<LiveRoomOrder>('roomOrders')

export const storeLiveRoomOrder = (orderNo: string, room: LiveTrade) =>
  liveRoomOrders.put({ orderNo, fields: getLiveOrderFields(room), userId: getUserId(), createdAt: Date.now() })

/**
 * Returns the fields of the payment request that name the room of an order, and whether the user can still return to
 * that room. Returns `undefined` for an order without a live room.
 */
export function findLiveRoomOfOrder(orderNo: number | string) {
  const order = liveRoomOrders.getForCurrentUser().find((candidate) => candidate.orderNo === String(orderNo))
  if (!order) return undefined
  const { fields: payFields } = order
  return { payFields, canReturn: liveReentryStore.get()?.liveId === payFields.liveId }
}
