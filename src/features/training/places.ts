import { RESULT_PAGE } from '@/services/purchase'

export const ORDER_PAGE = '/pages/profile/myNewTickets/MyNewTickets'
export const ELECTRONIC_TICKET = '/pages/profile/ticketDetail/TicketDetail'
export const TICKET_PAID = `${RESULT_PAGE}?state=true&trainTicket=1`

/** `skuId` is the option that the member would rather have. */
export const unpaidOrderOf = (id: number, skuId?: number) => [ORDER_PAGE, { id, type: 'purchase', skuId }] as const
