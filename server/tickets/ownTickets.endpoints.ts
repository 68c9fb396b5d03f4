/** The endpoints for a user's own tickets to practical classes. The list can also show tickets to trainings. */

import { TICKET_STATUS, type OfflineTicket, type TicketListItem } from '../../src/apis/records/tickets'
import { maskIdCard } from '../../src/utils/identity'
import type { Database } from '../core/database'
import { defineEndpoints, throwRejection, type Complete } from '../core/endpoints'
import { HOUR } from '../core/time'
import { deletionObstacles } from '../database/account/accountDeletion'
import { findActivity, type Activity } from '../database/practice/activities'
import {
  getTicketTitle,
  getPaidTicketsOfUser,
  isRedeemed,
  isValidTicket,
  type ClassTicket,
} from '../database/tickets/classTickets'
import { isActivityOpen, VENUES } from '../database/tickets/offers'
import { findAssistant } from '../database/training/assistants'
import { findIdentity } from '../database/training/identities'
import { getTrainingRows } from './trainingRows'

/** The `ticketType` with which the app requests tickets to trainings instead of practical classes. */
const TRAINING_TICKETS = '1'

/** The `type` with which the app requests tickets that can still be used. With any other value, it gets the rest. */
const USABLE_TICKETS = '2'

/** The `ticketStatus` of a ticket that is in none of the states of `TICKET_STATUS`. */
const NO_SPECIAL_STATUS = 0

/** The time of day at which classes begin. */
const CLASS_START_TIME = 9 * HOUR

// Users can't delete their account while they have a ticket that can still be used. The text is shown to them.
deletionObstacles.addSource((db, userId) => {
  const hasUsableTicket = getPaidTicketsOfUser(db, userId).some((ticket) => isUsable(db, ticket))
  return hasUsableTicket ? ['实战班门票'] : []
})

export default defineEndpoints({
  /** The user's tickets to practical classes or to trainings. */
  ticketManagementList({ db, requireUser, fields }) {
    const { userId } = requireUser()
    const hasClassTicket = getPaidTicketsOfUser(db, userId).length > 0
    return {
      // Whether the server knows the user's legal name.
      identify: hasClassTicket || Boolean(findIdentity(db, userId)),
      ticketList:
        fields.ticketType === TRAINING_TICKETS
          ? getTrainingRows(db, userId)
          : getClassRows(db, userId, { areUsable: fields.type === USABLE_TICKETS }),
    }
  },

  /** A ticket, by its id. */
  formTicketDetail({ db, requireUser, fields }) {
    const ownTickets = getPaidTicketsOfUser(db, requireUser().userId)
    const ticket = ownTickets.find(({ id }) => id === Number(fields.ticketId))
    return toDetail(db, ticket ?? throwRejection('门票不存在'))
  },

  /** A ticket, by the id of its order. After a purchase, the app doesn't know the id of the ticket yet. */
  payTicketDetail({ db, requireUser, fields }) {
    const ownTickets = getPaidTicketsOfUser(db, requireUser().userId)
    const ticket = ownTickets.find((ownTicket) => getLatestOrder(ownTicket).id === Number(fields.orderId))
    return toDetail(db, ticket ?? throwRejection('门票不存在'))
  },
})

/**
 * Returns the order that the app knows. A ticket in exchange for a voucher has two orders, and the app knows that of
 * the exchange.
 */
const getLatestOrder = ({ order, exchangeOrder }: ClassTicket) => exchangeOrder ?? order

function isUsable(db: Database, ticket: ClassTicket): boolean {
  const activity = findActivity(db, ticket.activityId)
  if (activity && !isActivityOpen(db, activity)) return false
  return isValidTicket(db, ticket) && !ticket.signedInAt
}

/** Returns either the tickets that can still be used, or all others. */
function getClassRows(db: Database, userId: number, { areUsable }: { areUsable: boolean }) {
  const tickets = getPaidTicketsOfUser(db, userId).filter((ticket) => isUsable(db, ticket) === areUsable)
  return tickets.map((ticket) => toClassRow(db, ticket))
}

function toClassRow(db: Database, ticket: ClassTicket): Complete<TicketListItem> {
  const activity = findActivity(db, ticket.activityId)
  return {
    ticketId: ticket.id,
    orderId: ticket.order.id,
    ticketType: ticket.type,
    title: getTicketTitle(db, ticket),
    site: activity && getVenue(activity),
    // When the class begins. Deposits and vouchers show when they expire.
    usefulTime: activity ? activity.startsAt + CLASS_START_TIME : ticket.expiresAt,
    ticketNo: undefined,
    upgraded: false,
  }
}

const getVenue = ({ id, deliveryMode }: Activity) => (deliveryMode === 'OFFLINE' ? VENUES[id] : '线上')

function toDetail(db: Database, ticket: ClassTicket): Complete<OfflineTicket> {
  const { type: ticketType, phone, name, idCard, assistantId, child } = ticket
  return {
    title: getTicketTitle(db, ticket),
    ticketStatus: getStatus(db, ticket),
    ticketType,
    phone,
    name,
    idCard, // In full: the app masks this one, but not that of the child.
    recommendName: findAssistant(assistantId)?.name,
    companion: child && { name: child.name, idCard: maskIdCard(child.idCard) },
  }
}

function getStatus(db: Database, ticket: ClassTicket): number {
  if (ticket.refundedAt) return TICKET_STATUS.REFUNDED
  if (ticket.isPostponed) return TICKET_STATUS.POSTPONED
  if (ticket.signedInAt) return TICKET_STATUS.SIGNED_IN
  return isRedeemed(db, ticket) ? TICKET_STATUS.USED : NO_SPECIAL_STATUS
}
