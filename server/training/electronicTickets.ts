/** The tickets for refresher courses. The app calls these tickets electronic tickets. */

import { REFUND_STATUS } from '../../src/apis/records/electronicTickets'
import type { CodeOf } from '../../src/utils/codes'
import { defineTable, type Database } from '../core/database'
import { getSeedUser } from '../core/users'
import { isExpired, registerTableWithOrders, type NewOrder, type Order } from '../database/payment/orders'
import { placeSeedOrder } from '../database/payment/seedOrders'
import { DEFAULT_ASSISTANT_ID } from '../database/training/assistants'
import { findIdentity, type Identity } from '../database/training/identities'
import { getRefresherCourse, REFRESHER_ID, type RefresherCourse } from './refresherCourses'

export interface ElectronicTicket extends Identity {
  id: number
  /** Has the kind `electronicTicket`, and the id of the course as its `productId`. */
  order: Order
  phone: string
  city: string
  assistantId?: number
  /** When the user applies for a refund, this becomes `APPLIED`. The staff then accept or refuse the refund. */
  refundStatus: CodeOf<typeof REFUND_STATUS>
  /** Why the user applies for a refund. */
  reason?: string
}

/**
 * The tickets that the user `main` has paid for, one for each refund status. The API also uses this status to say that
 * the user has checked in at the course.
 */
const PAID_TICKETS = [
  { courseId: REFRESHER_ID.BOUGHT, refundStatus: REFUND_STATUS.NONE },
  { courseId: REFRESHER_ID.REFUND_APPLIED, refundStatus: REFUND_STATUS.APPLIED },
  { courseId: REFRESHER_ID.REFUNDED, refundStatus: REFUND_STATUS.REFUNDED },
  { courseId: REFRESHER_ID.REFUND_REFUSED, refundStatus: REFUND_STATUS.REFUSED },
  { courseId: REFRESHER_ID.CHECKED_IN, refundStatus: REFUND_STATUS.SIGNED_IN },
]
const PAID_DAYS_AGO = 6

export const getElectronicTickets = defineTable((db): ElectronicTicket[] => [
  createSeedTicket(db, { courseId: REFRESHER_ID.UNPAID, refundStatus: REFUND_STATUS.NONE }),
  ...PAID_TICKETS.map((ticket) => createSeedTicket(db, { ...ticket, paidDaysAgo: PAID_DAYS_AGO })),
])
registerTableWithOrders(getElectronicTickets)

interface TicketSeed {
  courseId: number
  refundStatus: CodeOf<typeof REFUND_STATUS>
  /** Without this, the order is unpaid. */
  paidDaysAgo?: number
}

/** Creates a ticket of the user `main`. */
function createSeedTicket(db: Database, { courseId, refundStatus, paidDaysAgo }: TicketSeed): ElectronicTicket {
  const { userId, telephone } = getSeedUser(db, 'main')
  const id = 83_000 + courseId // No other seed data has ids in this range.
  const newOrder = toNewTicketOrder(getRefresherCourse(db, courseId))
  return {
    ...findIdentity(db, userId)!,
    id,
    order: placeSeedOrder(db, { id, userId, ...newOrder }, paidDaysAgo),
    phone: telephone,
    city: '杭州',
    assistantId: DEFAULT_ASSISTANT_ID,
    refundStatus,
  }
}

export const toNewTicketOrder = ({ id, title, price }: RefresherCourse): NewOrder => ({
  kind: 'electronicTicket',
  productId: id,
  title,
  price,
})

/**
 * Returns the user's ticket whose order is in the given state. A refunded ticket still has a paid order. An expired
 * order stays unpaid until the user closes it. Guests have no tickets.
 */
export const findTicketByOrderState = (
  db: Database,
  userId: number | undefined,
  courseId: number,
  state: Order['state'],
) =>
  getElectronicTickets(db).find(
    ({ order }) => order.userId === userId && order.productId === courseId && order.state === state,
  )

/** The tickets that count against the capacity. An unpaid order reserves its ticket until it expires. */
export const getTicketsTakingPlaces = (db: Database, courseId: number) =>
  getElectronicTickets(db).filter(({ order, refundStatus }) => {
    const wasGivenUp = order.state === 'closed' || isExpired(db, order) || refundStatus === REFUND_STATUS.REFUNDED
    return order.productId === courseId && !wasGivenUp
  })

/** The ticket that the user has paid for, unless it was refunded. */
export const findValidElectronicTicket = (db: Database, userId: number, courseId: number) =>
  getTicketsTakingPlaces(db, courseId).find(({ order }) => order.userId === userId && order.state === 'paid')
