import type { MaybeId } from '@/apis/records/common'
import type { Params, Query } from '@/navigation'
import type { Amount } from '@/utils/prices'

/** What a member wants of a training. Its ticket's page settles that once; the form, its price and the order go by it. */
export interface Wanted {
  /** The price option, where the ticket is sold in several. */
  optionId?: number
  /** A companion joins a ticket that is bought already. */
  companion?: boolean
  /** The order whose ticket gives way to a dearer one, and what has been paid for it. */
  upgrade?: { orderId: MaybeId; paid: Amount }
}

/** As it stands in the form's address. */
export const wantedQuery = ({ optionId, companion, upgrade }: Wanted): Params => ({
  isAdd: companion || undefined,
  skuId: optionId,
  ticketItemIds: optionId,
  upgradeFromOrderId: upgrade?.orderId,
  currentOrderPrice: upgrade?.paid,
})

export const readWanted = (query: Query): Wanted => ({
  optionId: Number(query.ticketItemIds) || undefined,
  companion: 'isAdd' in query,
  upgrade: query.upgradeFromOrderId ? { orderId: query.upgradeFromOrderId, paid: query.currentOrderPrice } : undefined,
})
