import { TICKET_TYPE, type TicketListItem } from '@/apis/records/tickets'
import { getDateToDay, toTheMinute } from '@/utils/dates'

const OPEN = '待定'

export const placeAndTime = ({ site, usefulTime }: TicketListItem) => [
  `地址：${site || OPEN}`,
  `时间：${usefulTime ? toTheMinute(usefulTime) : OPEN}`,
]

export function classLines(ticket: TicketListItem): string[] {
  if (ticket.ticketType === TICKET_TYPE.DEPOSIT) return []
  return ticket.ticketType === TICKET_TYPE.VOUCHER
    ? [`有效期：${getDateToDay(ticket.usefulTime)}`]
    : placeAndTime(ticket)
}
