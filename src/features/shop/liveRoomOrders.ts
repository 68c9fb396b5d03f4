import type { Fields } from '@/apis/http'
import { liveReentry, type LiveTrade } from '@/services/live/contexts'
import { getLiveOrderFields } from '@/services/live/order'
import { createStoredList } from '@/services/purchase/storedList'
import { getUserId } from '@/store/session'

/**
 * Orders for goods from a live room. The pay request has to name the room, also if the user pays later from the list of all
 * orders, where the room isn't known.
 */
const liveRoomOrders = createStoredList<{ orderNo: string; fields: Fields; userId?: number; createdAt: number }>(
  'roomOrders',
)

export const storeLiveRoom = (orderNo: string, room: LiveTrade) =>
  liveRoomOrders.put({ orderNo, fields: getLiveOrderFields(room), userId: getUserId(), createdAt: Date.now() })

/** `fields` are those of the pay request, if the order is from a live room. `isOpen`: the user can still return to that room. */
export function getLiveRoom(orderNo: string): { fields?: Fields; canReturn: boolean } {
  const order = liveRoomOrders.getOfCurrentUser().find((stored) => stored.orderNo === String(orderNo))
  const fields = order?.fields
  return { fields, canReturn: fields !== undefined && fields.liveId === liveReentry.get()?.liveId }
}
