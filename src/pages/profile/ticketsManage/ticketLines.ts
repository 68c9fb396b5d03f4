import { TICKET_TYPE, type TicketListItem } from '@/apis/records/tickets'
import { getDateToDay, formatToMinute } from '@/utils/dates'

const UNDECIDED = '待定'

/** Returns the lines on the card of a ticket: where and when the event takes place. */
export const getEventLines = ({ site, usefulTime }: TicketListItem) => [
  `地址：${site || UNDECIDED}`,
  `时间：${usefulTime ? formatToMinute(usefulTime) : UNDECIDED}`,
]

/** Like `getEventLines`, for the tickets to classes. Among these are deposits and vouchers, which have no event yet. */
export function getClassLines(ticket: TicketListItem): string[] {
  if (ticket.ticketType === TICKET_TYPE.DEPOSIT) return []
  if (ticket.ticketType === TICKET_TYPE.VOUCHER) return [`有效期：${getDateToDay(ticket.usefulTime)}`]
  return getEventLines(ticket)
}
