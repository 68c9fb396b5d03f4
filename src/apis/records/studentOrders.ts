/**
 * The tickets of students to practical classes, as staff see and manage them. Field names are the server's, which calls
 * a practical class a "strategy", and each run of it an "activity".
 */

import type { CodeOf } from '@/utils/codes'
import type { ServerTime } from './common'

/**
 * The `status` of an order. `DEPOSIT`: the student has only paid a deposit. `OPEN`: the student has tickets to use.
 * `DONE`: the student has signed in at the class.
 */
export const STUDENT_ORDER_STATUS = { DEPOSIT: 1, OPEN: 2, DONE: 3, REFUNDED: 4 } as const

/**
 * `ticketStatus` for staff. The numbers differ from those that the holder gets: see `TICKET_STATUS` in `tickets.ts`.
 */
export const STUDENT_TICKET_STATUS = { UNUSED: 0, SIGNED_UP: 1, SIGNED_IN: 2, POSTPONED: 3 } as const

export interface StudentOrderRow {
  orderId: number
  /** The name of the class. */
  strategyName?: string
  status?: CodeOf<typeof STUDENT_ORDER_STATUS>
  headImg?: string
  name?: string
  /** How many tickets the student hasn't used. */
  freeCount?: number
  phone?: string
  createTime?: ServerTime
  /** 0 if the student has deleted their account, otherwise 1. */
  memberStatus?: number
}

export interface StudentOrders {
  totalCount?: number
  studentList?: StudentOrderRow[]
}

/** All practical classes, by which staff can filter the orders. */
export interface PracticalClassList {
  strategyList?: Array<{ strategyId: number; strategyName: string }>
}

export interface StudentTicket {
  ticketId: number
  title?: string
  ticketStatus?: CodeOf<typeof STUDENT_TICKET_STATUS>
  /** When the ticket expires. */
  usefulTime?: ServerTime
}

export interface StudentOrderDetail extends Omit<StudentOrderRow, 'orderId'> {
  nickname?: string
  idCard?: string
  ticketList?: StudentTicket[]
}

/** The activities for which staff can sign a student up. */
export interface OpenActivityList {
  activityList?: Array<{
    activityId: number
    activityName: string
    /** The id of the type of class. The app sends it back when staff sign the student up. */
    typeId: number
  }>
}
