import type { Order } from '../payment/orders'
import type { Identity } from '../training/identities'

export interface Child extends Identity {
  gradeId: number
}

/** A deposit, a voucher or a place in a run. Its order has the kind 'practicalClass', and the strategy as its subject. */
export interface ClassTicket extends Identity {
  id: number
  type: number
  /** The order that paid for it; what a voucher or a postponement brings stays with the same. */
  order: Order
  /** An exchange's own order, which costs nothing. */
  exchange?: Order
  runId?: number
  phone: string
  assistantId: number
  /** A voucher's last moment. */
  until: number
  /** The deposit or voucher that it uses up. */
  redeems?: ClassTicket
  child?: Child
  signedIn?: number
  postponed?: boolean
  refund?: { time: number; amount: number }
  /** Its holder has deregistered. */
  holderGone?: boolean
}
