import { TRAIN_TYPE, type TrainingTicketDetail, type TrainingTicketUserStatus } from '@/apis/records/training'
import { getTrainType, hasNonSummitPriceOptions } from '../priceOptions'
import { isBought } from '../ticketStatus'

/** Lodging and meals are sold separately, to users who have a ticket. */
export const offersLodging = ({ supportAccMeal }: TrainingTicketDetail) => supportAccMeal === 1

/** Whether the page of the ticket reminds the user that the lodging isn't paid yet. */
export function needsLodgingReminder(ticket: TrainingTicketDetail, status: TrainingTicketUserStatus): boolean {
  if (!offersLodging(ticket) || !isBought(status) || hasNonSummitPriceOptions(ticket)) return false
  // The server sends the flags with the ticket, with the user's status, or with both.
  return [ticket, status].some(
    ({ hasAccMealConfig, hasAccMealOrder, hasPendingAccMealOrder }) =>
      hasAccMealConfig && (hasPendingAccMealOrder || !hasAccMealOrder),
  )
}

const FIRST_TICKET_ID_WITH_LODGING_FORM = 74

/** Whether the lodging is a product in the shop, as for the first camps. Later ones have a form of their own for it. */
export function isLodgingSoldInShop(ticket: TrainingTicketDetail, ticketId: number): boolean {
  const isCamp = getTrainType(ticket) === TRAIN_TYPE.CAMP || getTrainType(ticket) === TRAIN_TYPE.OTHER_CAMP
  return isCamp && ticketId < FIRST_TICKET_ID_WITH_LODGING_FORM
}
