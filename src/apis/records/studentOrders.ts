/** The tickets of students, as staff see and manage them. Field names are the server's. */

import type { Time } from './tickets'

/** The `status` of an order. An order is `OPEN` while the student has tickets to use, and `DONE` afterwards. */
export const STUDENT_ORDER_STATUS = { DEPOSIT: 1, OPEN: 2, DONE: 3, REFUNDED: 4 } as const
/**
 * `ticketStatus` for staff. The numbers differ from those that the holder gets: see `TICKET_STATUS` in `tickets.ts`.
 */
export const STUDENT_TICKET_STATUS = { UNUSED: 0, SIGNED_UP: 1, SIGNED_IN: 2, POSTPONED: 3 } as const

export interface StudentOrderRow {
  orderId: number
  /** The name of the class. */
  strategyName?: string
  /** One of `STUDENT_ORDER_STATUS`. */
  status?: number
  headImg?: string
  name?: string
  /** How many tickets the student hasn't used. */
  freeCount?: number
  phone?: string
  createTime?: Time
  /** 1, or 0 if the student's account has been deleted. */
  memberStatus?: number
}

export interface StudentOrders {
  totalCount?: number
  studentList?: StudentOrderRow[]
}

/** All practical classes, by which staff can filter the orders. */
export interface Strategies {
  strategyList?: Array<{ strategyId: number; strategyName: string }>
}

export interface StudentTicket {
  ticketId: number
  title?: string
  /** One of `STUDENT_TICKET_STATUS`. */
  ticketStatus?: number
  usefulTime?: Time
}

export interface StudentOrderDetail extends Omit<StudentOrderRow, 'orderId'> {
  nickname?: string
  idCard?: string
  ticketList?: StudentTicket[]
}

/** The activities for which staff can sign a student up. */
export interface OpenActivities {
  activityList?: Array<{ activityId: number; activityName: string; typeId: number }>
}
