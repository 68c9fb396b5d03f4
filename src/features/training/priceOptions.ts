import {
  TRAIN_TYPE,
  type SummitPriceOption,
  type TrainingSku,
  type TrainingTicketDetail,
  type TrainingTicketUserStatus,
} from '@/apis/records/training'

/** The price options in which a ticket is sold, such as seats in the front or in the back. */

/** One of `TRAIN_TYPE`. The server sends it as a number or as a string. */
export const getTrainType = ({ trainType }: TrainingTicketDetail) => Number(trainType)

const isSummit = (ticket: TrainingTicketDetail) => getTrainType(ticket) === TRAIN_TYPE.SUMMIT

/** Summits have their price options in `priceItem`. The field means nothing for other tickets. */
export const getSummitItems = (ticket: TrainingTicketDetail) => (isSummit(ticket) ? ticket.priceItem : undefined)

/** Other tickets have their price options in `ticketList`. Sojourns are sold at one price. */
export function hasTicketList(ticket: TrainingTicketDetail): boolean {
  const canHaveList = !isSummit(ticket) && getTrainType(ticket) !== TRAIN_TYPE.SOJOURN
  return canHaveList && Boolean(ticket.ticketList?.length)
}

export const hasPriceOptions = (ticket: TrainingTicketDetail) => isSummit(ticket) || hasTicketList(ticket)

export const getPriceOptions = (ticket: TrainingTicketDetail): TrainingSku[] =>
  getSummitItems(ticket)?.map(toSku) ?? ticket.ticketList ?? []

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
