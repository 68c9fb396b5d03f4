import type { Flag } from './common'
import type { Amount } from '@/utils/prices'
/** Electronic tickets are sold separately from those above, on pages of their own, and only through the link of an assistant. */
export interface ElectronicTicketRow {
  id: number
  title?: string
  startTime?: number
  address?: string
  price?: Amount
  /** The user has bought it. */
  receive?: Flag
  /** 0 while the ticket is on sale, and 1 afterwards. */
  isExpired?: number
}

/** `refundStatus` of an electronic ticket. */
export const REFUND_STATUS = { NONE: 0, APPLIED: 1, REFUNDED: 2, REFUSED: 3, SIGNED_IN: 4 } as const

/** The person who will use an electronic ticket. */
export interface TicketHolder {
  name?: string
  mobile?: string
  certCode?: string
  address?: string
  professorName?: string
}

export interface ElectronicTicketDetail {
  /** Until the unpaid order expires, in seconds. */
  surplusTime?: number
  currentTicket?: {
    id: number
    ticketImg?: string
    /** The title of the ticket. */
    subtitle?: string
    description?: string
    /** 0 while the ticket is on sale, and 1 afterwards. */
    isExpired?: number
    /** The user has bought the ticket. */
    receive?: Flag
    /** The form for the buyer asks for an assistant. */
    openAssistant?: Flag
  }
  /** How many tickets are left. */
  leftover?: number
  /** The ticket that the user has bought. `assistant` is the name of the assistant. */
  ticketInfo?: TicketHolder & { id?: number; refundStatus?: number; assistant?: string }
  /** The user can apply for a refund. */
  isRefund?: Flag
  unpaidOrderInfo?: TicketHolder & { orderId: number; orderCode: string }
  /** 0 if the user has no phone number. */
  userStatus?: number
  /** The link through which the user came belongs to an assistant. */
  haveProfessor?: Flag
}
