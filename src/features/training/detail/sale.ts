import {
  BUY_MESSAGE,
  TRAINING_KIND,
  type PriceItem,
  type TrainingSku,
  type TrainingTicketDetail,
  type TrainingTicketUserStatus,
} from '@/apis/records/training'
import { readTime } from '@/utils/dates'

/** How a ticket is sold, and what the member's status makes of the button under it. */

type Ticket = TrainingTicketDetail
type Status = TrainingTicketUserStatus
const { CAMP, OTHER_CAMP, SUMMIT, SOJOURN, AI } = TRAINING_KIND

const kindOf = ({ trainType }: Ticket) => Number(trainType)
const skuOf = ({ id, priceName, price, combatPrice, ticketCount }: PriceItem): TrainingSku => ({
  id,
  name: priceName,
  price,
  combatPrice,
  surplusCount: ticketCount,
})

export const hasOptions = (ticket: Ticket) =>
  kindOf(ticket) === SUMMIT || (kindOf(ticket) !== SOJOURN && Boolean(ticket.ticketList?.length))
const summitItems = (ticket: Ticket) => (kindOf(ticket) === SUMMIT ? ticket.priceItem : undefined)
export const optionsOf = (ticket: Ticket) => summitItems(ticket)?.map(skuOf) ?? ticket.ticketList ?? []
export const upgradesOf = (status: Status) => (status.canUpgrade ? (status.upgradeableItems ?? []).map(skuOf) : [])
export const asksTime = (ticket: Ticket) => kindOf(ticket) === CAMP || kindOf(ticket) === AI

const TITLES: Record<number, string | undefined> = {
  [CAMP]: '线下实训营',
  [OTHER_CAMP]: '线下实训营',
  [SOJOURN]: '康养旅居',
  [AI]: 'AI短视频',
}
export const titleOf = (ticket: Ticket) => (hasOptions(ticket) ? '健康产业峰会' : TITLES[kindOf(ticket)])

/** A summit's is the range of its options; empty where the ticket names none. */
export function priceOf(ticket: Ticket): string {
  const prices = (summitItems(ticket) ?? []).flatMap(({ price }) => (price || price === 0 ? Number(price) : []))
  if (!prices.length) return String(ticket.price ?? '')
  return [...new Set([Math.min(...prices), Math.max(...prices)])].join('-')
}

export const placesOf = (ticket: Ticket) =>
  summitItems(ticket)?.reduce((sum, { ticketCount = 0 }) => sum + ticketCount, 0) ?? ticket.surplusCount ?? 0

const CLOSED: unknown[] = [BUY_MESSAGE.SOLD_OUT, BUY_MESSAGE.REFUNDED, BUY_MESSAGE.CLOSED]
const isClosed = (status: Status) => CLOSED.includes(status.buyMessage)
export const isBought = (status: Status) => status.buyMessage === BUY_MESSAGE.BOUGHT || Boolean(status.canUpgrade)
/** Sold in options without being a summit: such a ticket has neither a countdown nor the lodging tip. */
const isOddlySold = (ticket: Ticket) => hasOptions(ticket) && kindOf(ticket) !== SUMMIT

/** When the sale begins, if that is still to be waited for. */
export function saleStartOf(ticket: Ticket, status: Status, now = Date.now()): number | undefined {
  const start = readTime(ticket.applyTime).getTime()
  return start > now && !isBought(status) && !isClosed(status) && !isOddlySold(ticket) ? start : undefined
}

export const sellsLodging = ({ supportAccMeal }: Ticket) => supportAccMeal === 1

export const remindsOfLodging = (ticket: Ticket, status: Status) =>
  sellsLodging(ticket) &&
  isBought(status) &&
  !isOddlySold(ticket) &&
  [ticket, status].some((one) => one.hasAccMealConfig && (one.hasPendingAccMealOrder || !one.hasAccMealOrder))

const FIRST_WITH_OWN_LODGING = 74
/** The early camps sold their lodging in the shop. */
export const lodgesInShop = (ticket: Ticket, id: number) =>
  id < FIRST_WITH_OWN_LODGING && (kindOf(ticket) === CAMP || kindOf(ticket) === OTHER_CAMP)

const UNITS = [
  [86_400, '天'],
  [3600, '时'],
  [60, '分'],
  [1, '秒'],
] as const

export interface BuyButton {
  text: string
  note?: string
  grey?: boolean
  does?: 'buy' | 'addCompanion' | 'upgrade'
}

export function buttonOf(status: Status, secondsToSale = 0): BuyButton {
  const { buyMessage: text = '', ticketNo = '' } = status
  const unit = UNITS.find(([seconds]) => secondsToSale >= seconds)
  if (isClosed(status)) return { text, grey: true }
  if (unit) return { text: `购买倒计时：${Math.floor(secondsToSale / unit[0])}${unit[1]}` }
  if (upgradesOf(status).length) return { text: '升级更高门票', note: `（当前票号：${ticketNo}）`, does: 'upgrade' }
  if (text === BUY_MESSAGE.BOUGHT) return { text: ticketNo ? `${text} (${ticketNo})` : text, grey: true }
  if (text === BUY_MESSAGE.BUY) return { text, does: 'buy' }
  return text === BUY_MESSAGE.ADD_COMPANION ? { text, does: 'addCompanion' } : { text }
}
