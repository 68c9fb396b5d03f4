import { TRAIN_TYPE, type TrainingTicketDetail } from '@/apis/records/training'
import { getSummitPriceOptions, getTrainType, isSoldInPriceOptions } from '../priceOptions'

const TITLES: Record<number, string | undefined> = {
  [TRAIN_TYPE.CAMP]: '线下实训营',
  [TRAIN_TYPE.OTHER_CAMP]: '线下实训营',
  [TRAIN_TYPE.SOJOURN]: '康养旅居',
  [TRAIN_TYPE.AI]: 'AI短视频',
}

/** Returns the title of a ticket's page, or `undefined` if the page keeps the title of its route. */
export const getPageTitle = (ticket: TrainingTicketDetail) =>
  isSoldInPriceOptions(ticket) ? '健康产业峰会' : TITLES[getTrainType(ticket)]

/** Returns the lowest and the highest price of a summit, such as `80-100`, and the price of any other ticket. */
export function formatTicketPrice(ticket: TrainingTicketDetail): string {
  const summitOptions = getSummitPriceOptions(ticket) ?? []
  const prices = summitOptions.filter(({ price }) => price || price === 0).map(({ price }) => Number(price))
  if (!prices.length) return String(ticket.price ?? '')
  const minPrice = Math.min(...prices)
  const maxPrice = Math.max(...prices)
  return minPrice === maxPrice ? String(minPrice) : `${minPrice}-${maxPrice}`
}

export function countTicketsLeft(ticket: TrainingTicketDetail): number {
  const summitOptions = getSummitPriceOptions(ticket)
  if (summitOptions) return summitOptions.reduce((sum, { ticketCount = 0 }) => sum + ticketCount, 0)
  return ticket.surplusCount ?? 0
}
