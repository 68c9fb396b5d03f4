/**
 * Tickets to practical classes. This file is about the tickets that a user has. Related files: `classSignUp.ts`,
 * `ticketInvitations.ts`, and `studentOrders.ts` for what staff see.
 *
 * A class runs several times. The server calls each run an "activity". Before the date of the next activity is fixed,
 * the class is in presale: users can pay a deposit, or buy a voucher and exchange it later for a ticket to an activity.
 * Users who have attended the class can retrain, which means to attend it again for less money. An assistant is a
 * member of staff who sells tickets and looks after the buyers.
 *
 * Field names are the server's. There, a class is a "strategy", an assistant a "professor", and a presale a "presell".
 * `activite` is a misspelled activity, and `typeId` is the id of the type of class.
 */

import type { CodeOf } from '@/utils/codes'
import type { Flag, ServerTime } from './common'

// Codes

/** `activityType` of activities and orders. */
export const ACTIVITY_TYPE = { PRESALE: 0, OFFLINE: 1, ONLINE: 2 } as const

/**
 * `ticketType`. The server stores deposits and vouchers as tickets, too. `REGULAR` is an ordinary ticket to an
 * activity.
 */
export const TICKET_TYPE = { DEPOSIT: 1, REGULAR: 2, RETRAIN: 3, VOUCHER: 4 } as const

/** Codes with which the server rejects a request. */
export const TICKET_ERROR = {
  /** The user hasn't rated an assistant yet. */
  NOT_RATED: 300007,
  /** The student has deleted their account. */
  STUDENT_DELETED: 340035,
  SIGN_UP_CLOSED: 370001,
} as const

// Rating a class

/** One to five stars for each criterion, and a text. */
export interface Rating {
  assistant?: number
  meeting?: number
  studentShare?: number
  teacher?: number
  /** The text. */
  opinion?: string
}

export interface ClassRating {
  /** Whether the user has attended a class, and can rate it. */
  permission?: Flag
  /** The rating that the user has given. */
  ticketScorePojo?: Rating
}

// The user's tickets

/** A row in the list of the user's tickets. The list also contains tickets to trainings. */
export interface TicketListItem {
  ticketId: number
  orderId?: number
  /** Missing for trainings. */
  ticketType?: CodeOf<typeof TICKET_TYPE>
  title?: string
  site?: string
  /** When the event begins, or when a voucher expires. */
  usefulTime?: ServerTime
  ticketNo?: string
  /**
   * Whether the user has exchanged the ticket for a more expensive one. If so, it is no longer valid. Only for
   * trainings.
   */
  upgraded?: Flag
}

export interface TicketList {
  /** Whether the server knows the user's legal name. */
  identify?: Flag
  ticketList?: TicketListItem[]
}

/**
 * `ticketStatus` for the holder of a ticket. With any other value, the ticket can still be used. `USED`: the user has
 * exchanged the voucher, or paid the rest after the deposit.
 */
export const TICKET_STATUS = { USED: 1, SIGNED_IN: 2, REFUNDED: 3, POSTPONED: 4 } as const

/** A ticket on its own page. */
export interface OfflineTicket {
  title?: string
  ticketStatus?: CodeOf<typeof TICKET_STATUS>
  ticketType?: CodeOf<typeof TICKET_TYPE>
  phone?: string
  name?: string
  idCard?: string
  /** The name of the user's assistant. */
  recommendName?: string
  companion?: { name?: string; idCard?: string }
}

// Signing in at the venue

/** The `signInState` of a user at the venue. */
export const SIGN_IN_STATE = { NOT_SIGNED_IN: 1, SIGNED_IN: 2, NO_TICKET: 3 } as const

/** What a student confirms at the venue. */
export interface OfflineSignInInfo {
  /** The name of the activity. */
  title?: string
  signInState?: CodeOf<typeof SIGN_IN_STATE>
  headimgurl?: string
  name?: string
  telphone?: string
  idNumber?: string
  professorName?: string
  /** The app sends it back as the `type` of the sign-in. */
  checkType?: number
}
