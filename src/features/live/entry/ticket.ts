import { sendUnsigned, isSuccess, getErrorMessage } from '@/apis/unsigned'
import { throwTryLaterError } from './errors'
import type { EntryTarget, SourceType } from './options'
import { getLiveServiceUrl } from './serviceUrl'

/** What the live service needs to know to create a ticket. */
interface TicketRequest {
  entryTarget: EntryTarget
  /** 0, because the app only needs a ticket if the link names no room. */
  liveId: number
  scene: string
  shareCode: string
  shareUserId: string
  sourceType: SourceType
  traceId: string
  /** The login token. */
  velmoraToken: string
}

/** The live service has two names for each field, and sends one of them. */
interface TicketResponse {
  velmoraAuthCode?: string
  entryTicket?: string
  expireAt?: string | number
  expire_at?: string | number
  liveId?: string | number
  live_id?: string | number
}

interface Ticket {
  authCode: string
  expireAt: string | number
  /** The room that the live service has chosen for the user. */
  liveId: string
}

/**
 * Exchanges the login token for a ticket: a code that logs the user into the room once. The messages of its errors are
 * shown to the user.
 */
export async function requestTicket(ticketRequest: TicketRequest): Promise<Ticket> {
  const url = `${getLiveServiceUrl()}/api/v1/app/live/entry-ticket`
  const request = sendUnsigned<TicketResponse>(url, { json: ticketRequest })
  const { status, body } = await request.catch(throwTryLaterError)
  if (status !== 200) throw new Error(getErrorMessage(body) || `live entry ticket http ${status}`)
  // The live service sends the ticket with or without an envelope.
  const ticket = (isSuccess(body) ? body.data : body) ?? {}
  const authCode = ticket.velmoraAuthCode || ticket.entryTicket
  if (!authCode) throw new Error(getErrorMessage(body) || 'live entry ticket response invalid')
  return {
    authCode: String(authCode),
    expireAt: ticket.expireAt || ticket.expire_at || '',
    liveId: String(ticket.liveId || ticket.live_id || ''),
  }
}
