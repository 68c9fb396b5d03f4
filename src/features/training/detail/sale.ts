import {
  BUY_MESSAGE,
  TRAIN_TYPE,
  type PriceItem,
  type TrainingSku,
  type TrainingTicketDetail,
  type TrainingTicketUserStatus,
} from '@/apis/records/training'
import { parseTime } from '@/utils/dates'

/** The rules by which the page of a ticket sells it: price options, titles, the buy button, and the lodging. */

type Ticket = TrainingTicketDetail
/** What the user has bought of the ticket, and may buy. */
type UserStatus = TrainingTicketUserStatus

const { CAMP, OTHER_CAMP, SUMMIT, SOJOURN, AI } = TRAIN_TYPE
const trainTypeOf = ({ trainType }: Ticket) => Number(trainType)
const isSummit = (ticket: Ticket) => trainTypeOf(ticket) === SUMMIT
const getSummitItems = (ticket: Ticket) => (isSummit(ticket) ? ticket.priceItem : undefined)

// Price options

/** Summits have their price options in `priceItem`, other tickets in `ticketList`. Sojourns are sold at one price. */
const hasTicketList = (ticket: Ticket) =>
  !isSummit(ticket) && trainTypeOf(ticket) !== SOJOURN && Boolean(ticket.ticketList?.length)

export const hasOptions = (ticket: Ticket) => isSummit(ticket) || hasTicketList(ticket)

export const getOptions = (ticket: Ticket): TrainingSku[] =>
  getSummitItems(ticket)?.map(toSku) ?? ticket.ticketList ?? []

/** The more expensive options for which the user can exchange the ticket. */
export const getUpgradeOptions = ({ canUpgrade, upgradeableItems }: UserStatus): TrainingSku[] =>
  canUpgrade ? (upgradeableItems ?? []).map(toSku) : []

const toSku = ({ id, priceName, price, combatPrice, ticketCount }: PriceItem): TrainingSku => ({
  id,
  name: priceName,
  price,
  combatPrice,
  surplusCount: ticketCount,
})

// What the page shows

const TITLES: Record<number, string | undefined> = {
  [CAMP]: '线下实训营',
  [OTHER_CAMP]: '线下实训营',
  [SOJOURN]: '康养旅居',
  [AI]: 'AI短视频',
}
export const getPageTitle = (ticket: Ticket) => (hasOptions(ticket) ? '健康产业峰会' : TITLES[trainTypeOf(ticket)])

/** Such as `80-100` for a summit with several prices. Empty if the server has sent no price. */
export function formatTicketPrice(ticket: Ticket): string {
  const summitItems = getSummitItems(ticket) ?? []
  const prices = summitItems.filter(({ price }) => price || price === 0).map(({ price }) => Number(price))
  if (!prices.length) return String(ticket.price ?? '')
  // A set, because the lowest and the highest price may be the same.
  const range = new Set([Math.min(...prices), Math.max(...prices)])
  return [...range].join('-')
}

export function countTicketsLeft(ticket: Ticket): number {
  const summitItems = getSummitItems(ticket)
  if (summitItems) return summitItems.reduce((sum, { ticketCount = 0 }) => sum + ticketCount, 0)
  return ticket.surplusCount ?? 0
}

/** Whether the user has to confirm that they have time for the event. */
export const needsTimeConfirmation = (ticket: Ticket) => trainTypeOf(ticket) === CAMP || trainTypeOf(ticket) === AI

// The sale

const CLOSED_MESSAGES: unknown[] = [BUY_MESSAGE.SOLD_OUT, BUY_MESSAGE.REFUNDED, BUY_MESSAGE.CLOSED]
const isClosed = ({ buyMessage }: UserStatus) => CLOSED_MESSAGES.includes(buyMessage)
export const isBought = ({ buyMessage, canUpgrade }: UserStatus) =>
  buyMessage === BUY_MESSAGE.BOUGHT || Boolean(canUpgrade)

/** When the sale begins, if the page has to count down to that. */
export function getSaleStart(ticket: Ticket, status: UserStatus, now = Date.now()): number | undefined {
  const startsAt = parseTime(ticket.applyTime).getTime()
  const canBuyLater = !isBought(status) && !isClosed(status) && !hasTicketList(ticket)
  return startsAt > now && canBuyLater ? startsAt : undefined
}

const COUNTDOWN_UNITS = [
  { seconds: 86_400, name: '天' },
  { seconds: 3600, name: '时' },
  { seconds: 60, name: '分' },
  { seconds: 1, name: '秒' },
]

/** The main button of the page. */
export interface BuyButton {
  text: string
  note?: string
  isDisabled?: boolean
  /** What a tap does. Without it the button only tells how things stand. */
  action?: 'buy' | 'addCompanion' | 'upgrade'
}

export function getBuyButton(status: UserStatus, secondsToSale = 0): BuyButton {
  const { buyMessage = '', ticketNo = '' } = status
  if (isClosed(status)) return { text: buyMessage, isDisabled: true }

  const unit = COUNTDOWN_UNITS.find(({ seconds }) => secondsToSale >= seconds)
  if (unit) return { text: `购买倒计时：${Math.floor(secondsToSale / unit.seconds)}${unit.name}` }

  const canUpgrade = getUpgradeOptions(status).length > 0
  if (canUpgrade) return { text: '升级更高门票', note: `（当前票号：${ticketNo}）`, action: 'upgrade' }

  switch (buyMessage) {
    case BUY_MESSAGE.BOUGHT:
      return { text: ticketNo ? `${buyMessage} (${ticketNo})` : buyMessage, isDisabled: true }
    case BUY_MESSAGE.BUY:
      return { text: buyMessage, action: 'buy' }
    case BUY_MESSAGE.ADD_COMPANION:
      return { text: buyMessage, action: 'addCompanion' }
    default:
      return { text: buyMessage }
  }
}

// The lodging

export const sellsLodging = ({ supportAccMeal }: Ticket) => supportAccMeal === 1

/** Whether the page reminds the user that the lodging isn't paid yet. */
export function needsLodgingReminder(ticket: Ticket, status: UserStatus): boolean {
  if (!sellsLodging(ticket) || !isBought(status) || hasTicketList(ticket)) return false
  // Either record may have the flags.
  return [ticket, status].some(
    ({ hasAccMealConfig, hasAccMealOrder, hasPendingAccMealOrder }) =>
      hasAccMealConfig && (hasPendingAccMealOrder || !hasAccMealOrder),
  )
}

const FIRST_ID_WITH_LODGING_FORM = 74

/** The first camps sold their lodging in the shop. */
export function sellsLodgingInShop(ticket: Ticket, ticketId: number): boolean {
  const isCamp = trainTypeOf(ticket) === CAMP || trainTypeOf(ticket) === OTHER_CAMP
  return isCamp && ticketId < FIRST_ID_WITH_LODGING_FORM
}
