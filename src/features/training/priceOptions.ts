/**
 * The price options in which a ticket is sold, such as seats in the front or in the back. The server sends those of
 * summits as `SummitPriceOption`, and all others as `TicketPriceOption`. This file converts the former, so that the
 * rest of the app only has to know `TicketPriceOption`.
 */

import {
  TRAIN_TYPE,
  type SummitPriceOption,
  type TicketPriceOption,
  type TrainingTicketDetail,
  type TrainingTicketUserStatus,
} from '@/apis/records/training'
import { toList } from '@/utils/lists'

/** Returns the ticket's `TRAIN_TYPE`, which the server sends as a number or as a string. */
export const getTrainType = ({ trainType }: TrainingTicketDetail) => Number(trainType)

const isSummit = (ticket: TrainingTicketDetail) => getTrainType(ticket) === TRAIN_TYPE.SUMMIT

/** Returns the price options of a summit, and `undefined` for all other tickets. */
export const getSummitPriceOptions = (ticket: TrainingTicketDetail) =>
  isSummit(ticket) && ticket.priceItem ? toList(ticket.priceItem) : undefined

/**
 * Whether the ticket has price options and isn't for a summit. Sojourns are sold at one price, even if the server has
 * sent options.
 */
export function hasNonSummitPriceOptions(ticket: TrainingTicketDetail): boolean {
  const canHaveOptions = !isSummit(ticket) && getTrainType(ticket) !== TRAIN_TYPE.SOJOURN
  return canHaveOptions && Boolean(ticket.ticketList?.length)
}

/** Whether the user has to choose a price option. For a summit, they always have to. */
export const isSoldInPriceOptions = (ticket: TrainingTicketDetail) =>
  isSummit(ticket) || hasNonSummitPriceOptions(ticket)

export function getPriceOptions(ticket: TrainingTicketDetail): TicketPriceOption[] {
  if (!isSoldInPriceOptions(ticket)) return []
  const summitOptions = getSummitPriceOptions(ticket)
  if (summitOptions) return summitOptions.map(toPriceOption)
  return toList(ticket.ticketList) // Also for a summit whose record has no `priceItem`.
}

/**
 * The more expensive options for which the user can exchange their ticket. The server sends them in the format of
 * summits, whatever the training.
 */
export const getUpgradeOptions = ({ canUpgrade, upgradeableItems }: TrainingTicketUserStatus): TicketPriceOption[] =>
  canUpgrade ? toList(upgradeableItems).map(toPriceOption) : []

const toPriceOption = ({ id, priceName, price, combatPrice, ticketCount }: SummitPriceOption): TicketPriceOption => ({
  id,
  name: priceName,
  price,
  combatPrice,
  surplusCount: ticketCount,
})
