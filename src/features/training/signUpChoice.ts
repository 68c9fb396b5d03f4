import type { MaybeId } from '@/apis/records/common'
import type { Params, Query } from '@/navigation'
import type { Amount } from '@/utils/prices'

/** What the user has chosen on the page of a ticket. The sign-up form receives it in its route. */
export interface SignUpChoice {
  /** The price option, if the ticket is sold in several. */
  optionId?: number
  /** The user has a ticket, and buys one for a companion. */
  addsCompanion?: boolean
  /** The order whose ticket is exchanged for a more expensive one, and what the user has paid for it. */
  upgrade?: { orderId: MaybeId; paid: Amount }
}

export const toSignUpQuery = ({ optionId, addsCompanion, upgrade }: SignUpChoice): Params => ({
  isAdd: addsCompanion || undefined,
  skuId: optionId,
  ticketItemIds: optionId,
  upgradeFromOrderId: upgrade?.orderId,
  currentOrderPrice: upgrade?.paid,
})

export const readSignUpQuery = (query: Query): SignUpChoice => ({
  optionId: Number(query.ticketItemIds) || undefined,
  addsCompanion: 'isAdd' in query,
  upgrade: query.upgradeFromOrderId ? { orderId: query.upgradeFromOrderId, paid: query.currentOrderPrice } : undefined,
})
