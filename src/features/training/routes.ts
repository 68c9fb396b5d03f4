import { RESULT_PAGE } from '@/services/purchase'

export const TICKET_ORDER_PAGE = '/pages/profile/myNewTickets/MyNewTickets'
export const ELECTRONIC_TICKET_PAGE = '/pages/profile/ticketDetail/TicketDetail'

/** What opens once a ticket has been paid for. */
export const TICKET_PAID_ROUTE = `${RESULT_PAGE}?state=true&trainTicket=1`

/**
 * The route of the user's unpaid order for a ticket. `optionId` is the price option that the user has chosen now. If
 * the order is for another option, its page explains that the order has to be canceled first.
 */
export const getUnpaidOrderRoute = (ticketId: number, optionId?: number) =>
  [TICKET_ORDER_PAGE, { id: ticketId, type: 'purchase', skuId: optionId }] as const
