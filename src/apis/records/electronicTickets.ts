/**
 * Electronic tickets to events. Unlike the tickets in `training.ts`, they have pages of their own, and are only sold
 * through the link of an assistant, whom the server calls a "professor". Field names are the server's.
 */

import type { CodeOf } from '@/utils/codes'
import type { Amount } from '@/utils/prices'
import type { Flag, ServerTime } from './common'

/** A ticket in the list of electronic tickets. */
export interface ElectronicTicketRow {
  id: number
  title?: string
  startTime?: ServerTime
  /** Where the event takes place. */
  address?: string
  price?: Amount
  /** Whether the user has bought the ticket. */
  receive?: Flag
  /** 0 while the ticket is on sale, and 1 afterwards. */
  isExpired?: number
}

/** The `refundStatus` of a ticket. Once its holder has signed in at the event (`SIGNED_IN`), there is no refund. */
export const REFUND_STATUS = { NONE: 0, APPLIED: 1, REFUNDED: 2, REFUSED: 3, SIGNED_IN: 4 } as const

/** The person who will use an electronic ticket. */
export interface TicketHolder {
  name?: string
  mobile?: string
  /** The identity number. */
  certCode?: string
  /** The home address. */
  address?: string
  /** The name of the assistant. */
  professorName?: string
}

interface ElectronicTicket {
  id: number
  ticketImg?: string
  /** The title of the ticket. */
  subtitle?: string
  description?: string
  /** 0 while the ticket is on sale, and 1 afterwards. */
  isExpired?: number
  /** Whether the user has bought the ticket. */
  receive?: Flag
  /** Whether the form for the buyer asks for an assistant. */
  openAssistant?: Flag
}

interface BoughtTicket extends TicketHolder {
  id?: number
  refundStatus?: CodeOf<typeof REFUND_STATUS>
  /** The same name as `professorName`, which is the one that the app shows. */
  assistant?: string
}

export interface ElectronicTicketDetail {
  /** The number of seconds until the unpaid order expires. */
  surplusTime?: number
  currentTicket?: ElectronicTicket
  /** How many tickets are left. */
  leftover?: number
  /** The ticket that the user has bought. */
  ticketInfo?: BoughtTicket
  /** Whether the user can apply for a refund. */
  isRefund?: Flag
  unpaidOrderInfo?: TicketHolder & { orderId: number; orderCode: string }
  /** 0 if the user has no phone number. */
  userStatus?: number
  /** Whether the link through which the user came belongs to an assistant. */
  haveProfessor?: Flag
}
