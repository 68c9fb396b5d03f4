import type { ItemId } from '@/apis/records/common'
import type { Params, Query } from '@/navigation'
import type { Amount } from '@/utils/prices'

/** What the user has chosen on the page of a ticket. The sign-up form receives the choice in its query. */
export interface SignUpChoice {
  /** The price option, if the ticket is sold in several. */
  optionId?: number
  /** Whether the user has a ticket, and buys another one for a companion. */
  isAddingCompanion: boolean
  /** For an upgrade to a more expensive ticket: the order of the old ticket, and what the user has paid for it. */
  upgrade?: { orderId: ItemId; paidAmount: Amount }
}

export const toSignUpQuery = ({ optionId, isAddingCompanion, upgrade }: SignUpChoice): Params => ({
  isAdd: isAddingCompanion || undefined, // `readSignUpQuery` only checks whether the parameter is there.
  // The route contains the id of the option under two names. `readSignUpQuery` only needs the second.
  skuId: optionId,
  ticketItemIds: optionId,
  upgradeFromOrderId: upgrade?.orderId,
  currentOrderPrice: upgrade?.paidAmount,
})

export const readSignUpQuery = (query: Query): SignUpChoice => ({
  optionId: Number(query.ticketItemIds) || undefined,
  isAddingCompanion: 'isAdd' in query,
  upgrade: query.upgradeFromOrderId
    ? { orderId: query.upgradeFromOrderId, paidAmount: query.currentOrderPrice }
    : undefined,
})
