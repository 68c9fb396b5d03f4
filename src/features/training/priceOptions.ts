/**
 * The price options in which a ticket is sold, such as seats in the front or in the back. The server has two formats
 * for them. The app uses `TrainingSku`, that of all trainings but summits.
 */

import {
  TRAIN_TYPE,
  type SummitPriceOption,
  type TrainingSku,
  type TrainingTicketDetail,
  type TrainingTicketUserStatus,
} from '@/apis/records/training'

/** One of `TRAIN_TYPE`. The server sends it as a number or as a string. */
export const getTrainType = ({ trainType }: TrainingTicketDetail) => Number(trainType)

const isSummit = (ticket: TrainingTicketDetail) => getTrainType(ticket) === TRAIN_TYPE.SUMMIT

/** Summits have their price options in `priceItem`. For other tickets, this field has to be ignored. */
export const getSummitItems = (ticket: TrainingTicketDetail) => (isSummit(ticket) ? ticket.priceItem : undefined)

/** Other tickets have their price options in `ticketList`. Sojourns are sold at one price. */
export function hasTicketList(ticket: TrainingTicketDetail): boolean {
  const canHaveList = !isSummit(ticket) && getTrainType(ticket) !== TRAIN_TYPE.SOJOURN
  return canHaveList && Boolean(ticket.ticketList?.length)
}

/** A summit is only sold in price options, even if the server has sent none. */
export const hasPriceOptions = (ticket: TrainingTicketDetail) => isSummit(ticket) || hasTicketList(ticket)

export function getPriceOptions(ticket: TrainingTicketDetail): TrainingSku[] {
  if (!hasPriceOptions(ticket)) return []
  const summitItems = getSummitItems(ticket)
  return summitItems ? summitItems.map(toSku) : (ticket.ticketList ?? [])
}

/** The more expensive options for which the user can exchange their ticket. */
export const getUpgradeOptions = ({ canUpgrade, upgradeableItems }: TrainingTicketUserStatus): TrainingSku[] =>
  canUpgrade ? (upgradeableItems ?? []).map(toSku) : []

const toSku = ({ id, priceName, price, combatPrice, ticketCount }: SummitPriceOption): TrainingSku => ({
  id,
  name: priceName,
  price,
  combatPrice,
  surplusCount: ticketCount,
})
