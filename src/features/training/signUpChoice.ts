import type { MaybeId } from '@/apis/records/common'
import type { Params, Query } from '@/navigation'
import type { Amount } from '@/utils/prices'

/** What the user has chosen on the page of a ticket. The sign-up form receives the choice in its query. */
export interface SignUpChoice {
  /** The price option, if the ticket is sold in several. */
  optionId?: number
  /** The user has a ticket, and buys another one for a companion. */
  addsCompanion: boolean
  /** For an upgrade to a more expensive ticket: the order of the old ticket, and what the user has paid for that. */
  upgrade?: { orderId: MaybeId; paid: Amount }
}

export const toSignUpQuery = ({ optionId, addsCompanion, upgrade }: SignUpChoice): Params => ({
  isAdd: addsCompanion || undefined,
  // The route contains the id of the option under two names. `readSignUpQuery` only needs the second.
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
