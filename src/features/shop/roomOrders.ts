import type { Fields } from '@/apis/http'
import { liveReentry, type LiveTrade } from '@/services/live/contexts'
import { liveOrderFields } from '@/services/live/order'
import { keptList } from '@/services/purchase/payments'
import { userId } from '@/store/session'

/** The orders that were made from a live room's goods. They may be paid later, among others that know no room. */
const made = keptList<{ orderNo: string; fields: Fields; owner?: number; since: number }>('roomOrders')

export const noteRoom = (orderNo: string, room: LiveTrade) =>
  made.put({ orderNo, fields: liveOrderFields(room), owner: userId(), since: Date.now() })

/** What its pay request says of the room, and whether there is still a way back into that one. */
export function roomOf(orderNo: string): { fields?: Fields; isOpen: boolean } {
  const fields = made.mine().find((one) => one.orderNo === String(orderNo))?.fields
  return { fields, isOpen: fields !== undefined && fields.liveId === liveReentry.get()?.liveId }
}
