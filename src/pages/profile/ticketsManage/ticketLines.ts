import { TICKET_TYPE, type TicketListItem } from '@/apis/records/tickets'
import { formatDay, formatToMinute } from '@/utils/dates'

const UNDECIDED = '待定'

/** Returns the lines on the card of a ticket to a training: where and when it takes place. */
export const getTrainingLines = ({ site, usefulTime }: TicketListItem) => [
  `地址：${site || UNDECIDED}`,
  `时间：${usefulTime ? formatToMinute(usefulTime) : UNDECIDED}`,
]

/**
 * Returns the lines on the card of a ticket to a class. Deposits and vouchers are also such tickets, but have no place
 * or time.
 */
export function getClassLines(ticket: TicketListItem): string[] {
  if (ticket.ticketType === TICKET_TYPE.DEPOSIT) return []
  if (ticket.ticketType === TICKET_TYPE.VOUCHER) return [`有效期：${formatDay(ticket.usefulTime)}`]
  return getTrainingLines(ticket)
}
