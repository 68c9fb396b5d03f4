import { electronicTicketDetail } from '@/apis/growth'
import { RequestError, required } from '@/apis/http'
import { ORDER_TYPE, QUERY_TYPE, type Order, type Product } from '@/services/purchase'

/** The record in which a ticket's page hands it to the buyer form. */
export const HANDED_TICKET = 'ticketAdmin'

export async function loadElectronicTicket(ticketId: string | undefined, promoteId = 0) {
  if (!ticketId) throw new RequestError('缺少门票参数')
  const found = required(await electronicTicketDetail({ ticketId, promoteId: promoteId || undefined }))
  return { ...found, currentTicket: required(found.currentTicket) }
}

export const electronicProduct = (id: number | string, name?: string): Product => ({
  kind: 'electronicTicket',
  id,
  name,
})

export const electronicOrder = (orderNo: string, orderId: number | undefined, promoteId = 0): Order => ({
  orderNo,
  orderId,
  queryType: QUERY_TYPE.TICKET,
  request: { type: ORDER_TYPE.ACTIVITY, promoteId: promoteId || undefined },
})
