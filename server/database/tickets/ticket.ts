import type { Order } from '../payment/orders'
import type { Identity } from '../training/identities'

export interface Child extends Identity {
  gradeId: number
}

/** A ticket for an activity of a class, a deposit, or a voucher that can be exchanged for a ticket. */
export interface ClassTicket extends Identity {
  id: number
  /** One of `TICKET_TYPE`. */
  type: number
  /**
   * The order that the user has paid. It has the kind `practicalClass`, and the strategy as its subject. If a voucher is
   * exchanged for a ticket, or a ticket for a voucher, the new one keeps this order.
   */
  order: Order
  /** The free order with which the user has exchanged a voucher. */
  exchangeOrder?: Order
  /** Missing for deposits and vouchers. */
  activityId?: number
  phone: string
  assistantId: number
  /** For vouchers. */
  expiresAt: number
  /** The deposit or the voucher that this ticket has used up. */
  redeemedTicket?: ClassTicket
  child?: Child
  signedInAt?: number
  isPostponed?: boolean
  refund?: { refundedAt: number; amount: number }
  /** The holder has deleted their account. */
  isHolderDeleted?: boolean
}
