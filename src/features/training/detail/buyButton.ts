import { BUY_MESSAGE, type TrainingTicketDetail, type TrainingTicketUserStatus } from '@/apis/records/training'
import { parseTime } from '@/utils/dates'
import { getUpgradeOptions, hasNonSummitPriceOptions } from '../priceOptions'
import { isBought } from '../ticketStatus'

/** The buy button on the page of a ticket. */
export interface BuyButton {
  text: string
  /** A second line below the text. */
  note?: string
  /** Whether the button is gray. A countdown has no action either, but isn't gray. */
  isDisabled?: boolean
  /** What a tap does. Without an action, the button only informs the user. */
  action?: 'buy' | 'addCompanion' | 'upgrade'
}

/** With these messages, the user can't buy anything, not even an upgrade. */
const UNAVAILABLE_MESSAGES: Array<string | undefined> = [BUY_MESSAGE.SOLD_OUT, BUY_MESSAGE.REFUNDED, BUY_MESSAGE.CLOSED]
const isUnavailable = ({ buyMessage }: TrainingTicketUserStatus) => UNAVAILABLE_MESSAGES.includes(buyMessage)

const COUNTDOWN_UNITS = [
  { seconds: 86_400, name: '天' },
  { seconds: 3600, name: '时' },
  { seconds: 60, name: '分' },
  { seconds: 1, name: '秒' },
]

/**
 * Returns the buy button. The server's `buyMessage` says whether the user can buy the ticket, and is also the text on
 * the button. Before the sale, the button counts down.
 */
export function getBuyButton(status: TrainingTicketUserStatus, secondsToSale = 0): BuyButton {
  const { buyMessage = '', ticketNo = '' } = status
  if (isUnavailable(status)) return { text: buyMessage, isDisabled: true }
  if (secondsToSale > 0) return { text: `购买倒计时：${formatCountdown(secondsToSale)}` }

  const hasUpgradeOptions = getUpgradeOptions(status).length > 0
  if (hasUpgradeOptions) return { text: '升级更高门票', note: `（当前票号：${ticketNo}）`, action: 'upgrade' }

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

/** Returns the time in the largest unit that fits, such as `2天`. */
function formatCountdown(secondsLeft: number): string {
  const unit = COUNTDOWN_UNITS.find(({ seconds }) => secondsLeft >= seconds)!
  return `${Math.floor(secondsLeft / unit.seconds)}${unit.name}`
}

/**
 * Returns when the countdown on the button ends, in ms. Returns `undefined` if there is none: the sale has begun, the
 * user has bought the ticket or can't buy it, or the user has to choose a price option (except for summits).
 */
export function getCountdownEnd(
  ticket: TrainingTicketDetail,
  status: TrainingTicketUserStatus,
  now = Date.now(),
): number | undefined {
  const startsAt = parseTime(ticket.applyTime).getTime()
  const showsCountdown = !isBought(status) && !isUnavailable(status) && !hasNonSummitPriceOptions(ticket)
  return startsAt > now && showsCountdown ? startsAt : undefined
}
