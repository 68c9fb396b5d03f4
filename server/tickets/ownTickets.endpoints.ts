import { TICKET_STATUS, type OfflineTicket, type TicketListItem } from '../../src/apis/records/tickets'
import { identityCardDesensitization } from '../../src/utils/identity'
import type { Database } from '../core/database'
import { defineEndpoints, rejectRequest, type Complete } from '../core/endpoints'
import { HOUR } from '../core/time'
import { deletionObstacles } from '../database/account/accountDeletion'
import { findActivity } from '../database/practice/activities'
import {
  getTicketTitle,
  getUserClassTickets,
  isRedeemed,
  isValidTicket,
  type ClassTicket,
} from '../database/tickets/classTickets'
import { isActivityOpen, VENUES } from '../database/tickets/offers'
import { findAssistant } from '../database/training/assistants'
import { findIdentity } from '../database/training/identities'
import { getTicketState, getTickets } from '../database/training/tickets'
import { getTraining } from '../database/training/trainings'

/** The tickets that a user has, to practical classes and to trainings. */

/** `ticketType` of a request for the tickets to trainings. */
const TRAININGS = '1'
/** `type` of a request for the tickets that haven't been used. */
const UNUSED = '2'
/** The time of day at which classes begin. */
const CLASS_START_TIME = 9 * HOUR

// An account can't be deleted while the user has an unused ticket.
deletionObstacles.addSource((db, userId) => {
  const hasUnusedTicket = getUserClassTickets(db, userId).some((ticket) => isUnused(db, ticket))
  return hasUnusedTicket ? ['实战班门票'] : []
})

export default defineEndpoints({
  ticketManagementList({ db, requireUser, fields }) {
    const { userId } = requireUser()
    const wantsUnused = fields.type === UNUSED
    const classTickets = getUserClassTickets(db, userId)
    const shownTickets = classTickets.filter((ticket) => isUnused(db, ticket) === wantsUnused)
    const classRows = shownTickets.map((ticket) => toClassRow(db, ticket))
    return {
      // Whether the server knows the user's legal name.
      identify: classTickets.length > 0 || Boolean(findIdentity(db, userId)),
      ticketList: fields.ticketType === TRAININGS ? getTrainingRows(db, userId) : classRows,
    }
  },

  formTicketDetail({ db, requireUser, fields }) {
    const ownTickets = getUserClassTickets(db, requireUser().userId)
    return toDetail(
      db,
      ownTickets.find(({ id }) => id === Number(fields.ticketId)),
    )
  },

  /** After a purchase, the app only knows the order. */
  payTicketDetail({ db, requireUser, fields }) {
    const ownTickets = getUserClassTickets(db, requireUser().userId)
    return toDetail(
      db,
      ownTickets.find(({ order, exchangeOrder = order }) => exchangeOrder.id === Number(fields.orderId)),
    )
  },
})

function isUnused(db: Database, ticket: ClassTicket): boolean {
  const activity = findActivity(db, ticket.activityId)
  const isOver = activity && !isActivityOpen(db, activity)
  return isValidTicket(db, ticket) && !ticket.signedInAt && !isOver
}

function toClassRow(db: Database, ticket: ClassTicket): Complete<TicketListItem> {
  const activity = findActivity(db, ticket.activityId)
  return {
    ticketId: ticket.id,
    orderId: ticket.order.id,
    ticketType: ticket.type,
    title: getTicketTitle(db, ticket),
    site: activity && (activity.deliveryMode === 'OFFLINE' ? VENUES[activity.id] : '线上'),
    usefulTime: activity ? activity.startsAt + CLASS_START_TIME : ticket.expiresAt,
    ticketNo: undefined,
    upgraded: false,
  }
}

/** The tickets to trainings that the user has bought. A ticket that was upgraded stays in the list. */
function getTrainingRows(db: Database, userId: number): Complete<TicketListItem>[] {
  const ownTickets = getTickets(db).filter(({ order, role }) => order.userId === userId && role === 'buyer')
  return ownTickets
    .map((ticket) => ({ ticket, state: getTicketState(db, ticket) }))
    .filter(({ state }) => state === 'valid' || state === 'upgraded')
    .map(({ ticket, state }) => {
      const training = getTraining(db, ticket.order.productId)
      return {
        ticketId: training.id,
        orderId: ticket.order.id,
        ticketType: undefined,
        title: training.title,
        site: training.address,
        usefulTime: training.startsAt,
        ticketNo: ticket.ticketNo,
        upgraded: state === 'upgraded',
      }
    })
}

/** Rejects the request if there is no such ticket. */
function toDetail(db: Database, ticket: ClassTicket | undefined): Complete<OfflineTicket> {
  if (!ticket) return rejectRequest('门票不存在')
  const { type: ticketType, phone, name, idCard, assistantId, child } = ticket
  return {
    title: getTicketTitle(db, ticket),
    ticketStatus: getStatus(db, ticket),
    ticketType,
    phone,
    name,
    idCard,
    recommendName: findAssistant(assistantId)?.name,
    companion: child && { name: child.name, idCard: identityCardDesensitization(child.idCard) },
  }
}

/** One of `TICKET_STATUS`, or 0 if the ticket can be used. */
function getStatus(db: Database, ticket: ClassTicket): number {
  if (ticket.refund) return TICKET_STATUS.REFUNDED
  if (ticket.isPostponed) return TICKET_STATUS.POSTPONED
  if (ticket.signedInAt) return TICKET_STATUS.SIGNED_IN
  return isRedeemed(db, ticket) ? TICKET_STATUS.USED : 0
}
