/**
 * Electronic tickets are for events at which people repeat a training. `promoterId` is the id of the assistant whose
 * link led to the ticket, or 0.
 */

import { RequestError, requireData } from '@/apis/http'
import { electronicTicketDetail } from '@/apis/training'
import { ORDER_TYPE, QUERY_TYPE, type Order, type Product } from '@/services/purchase'

export async function loadElectronicTicket(ticketId: string | undefined, promoterId = 0) {
  if (!ticketId) throw new RequestError('缺少门票参数')
  const detail = requireData(await electronicTicketDetail({ ticketId, promoteId: promoterId || undefined }))
  return { ...detail, currentTicket: requireData(detail.currentTicket) }
}

export const createElectronicTicketProduct = (id: number | string, name?: string): Product => ({
  kind: 'electronicTicket',
  id,
  name,
})

export const toElectronicTicketOrder = (orderNo: string, orderId: number | undefined, promoterId = 0): Order => ({
  orderNo,
  orderId,
  queryType: QUERY_TYPE.TICKET,
  payFields: { type: ORDER_TYPE.ACTIVITY, promoteId: promoterId || undefined },
})
