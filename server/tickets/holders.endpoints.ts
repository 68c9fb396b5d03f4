/*
 * Answers a logged-in user's requests about their own tickets: listing them, showing one, signing
 * in to an activity and rating. Nearly everything starts from the user's class tickets, which the
 * handlers filter by id, by order or by whether they are unused; tickets to trainings come from a
 * separate table and are converted to the same row shape. Signing in writes `signedInAt` on the
 * ticket, and that one field then moves the ticket out of the unused list, changes its status and
 * unlocks the rating of the class. Ratings are kept in two maps with one entry per user, so the
 * second attempt is rejected. The same test for unused tickets also feeds the check before an
 * account is deleted.
 */
import {
  SIGN_IN_STATE,
  TICKET_STATUS,
  TICKET_ERROR,
  type OfflineTicket,
  type Rating,
  type TicketListItem,
} from '../../src/apis/records/tickets'
import { identityCardDesensitization } from '../../src/utils/identity'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call, type Complete } from '../core/endpoints'
import { DAY, HOUR } from '../core/time'
import { defineTable, type Database } from '../core/database'
import { unfinishedBusiness } from '../database/account/deregistration'
import { findActivity } from '../database/practice/runs'
import {
  isValidTicket,
  isForActivity,
  isRedeemed,
  findTicketForActivity,
  getUserClassTickets,
  getTicketTitle,
} from '../database/tickets/classTickets'
import { isActivityOpen, getActivity, VENUES } from '../database/tickets/offers'
import type { ClassTicket } from '../database/tickets/ticket'
import { findAssistant } from '../database/training/assistants'
import { findIdentity } from '../database/training/identities'
import { getTicketState, tickets } from '../database/training/tickets'
import { getTraining } from '../database/training/trainings'

/** What users do with the tickets that they have: they look at them, sign in at the venue, and rate the class. */

/** `ticketType` of a request for the tickets to trainings. */
const TRAININGS = '1'
/** `type` of a request for the tickets that haven't been used. */
const UNUSED = '2'
/** The time at which classes begin. */
const START_TIME = 9 * HOUR

/**
 * Fills the holder's fields in the sign-in answer when the user has no ticket, so that the
 * response has the same keys in both cases.
 */
const NOBODY = {
  headimgurl: undefined,
  name: undefined,
  telphone: undefined,
  idNumber: undefined,
  professorName: undefined,
  checkType: undefined,
}

/** By the id of the user. */
export const ratings = defineTable(() => ({
  ofAssistant: new Map<number, Complete<Rating>>(),
  ofClass: new Map<number, Complete<Rating>>(),
}))

// An account can't be deleted while the user has an unused ticket.
unfinishedBusiness.addSource((db, userId) => {
  const hasUnusedTicket = getUserClassTickets(db, userId).some((ticket) => isUnused(db, ticket))
  return hasUnusedTicket ? ['实战班门票'] : []
})

export default defineEndpoints({
  ticketManagementList({ db, requireUser, fields }) {
    const { userId } = requireUser()
    const classTickets = getUserClassTickets(db, userId)
    // Any `type` other than '2' selects the complement: tickets that are signed in, no longer
    // valid, or for an activity that isn't open any more.
    const wantsUnused = fields.type === UNUSED
    const shownTickets = classTickets.filter((ticket) => isUnused(db, ticket) === wantsUnused)
    return {
      identify: classTickets.length > 0 || Boolean(findIdentity(db, userId)),
      ticketList:
        fields.ticketType === TRAININGS ? getTrainingRows(db, userId) : shownTickets.map((ticket) => toRow(db, ticket)),
    }
  },
  formTicketDetail: (call) => getDetail(call, ({ id }) => id === Number(call.fields.ticketId)),
  // The default makes `exchangeOrder` fall back to `order`. A ticket with order 5 and exchange
  // order 8 is found by 8 and not by 5; without an exchange order, it is found by 5.
  payTicketDetail: (call) =>
    getDetail(call, ({ order, exchangeOrder = order }) => exchangeOrder.id === Number(call.fields.orderId)),

  confirmOfflineSignIn({ db, requireUser, fields }) {
    const activity = getActivity(db, fields.activityId)
    const ticket = findTicketForActivity(db, requireUser().userId, activity.id)
    // A missing ticket is a normal answer here, with its own state, whereas
    // `offlinePracticeSignIn` rejects the request.
    if (!ticket) return { ...NOBODY, title: activity.name, signInState: SIGN_IN_STATE.NO_TICKET }
    return {
      title: activity.name,
      signInState: ticket.signedInAt ? SIGN_IN_STATE.DONE : SIGN_IN_STATE.OPEN,
      headimgurl: requireUser().headImgUrl,
      name: ticket.name,
      telphone: ticket.phone,
      idNumber: identityCardDesensitization(ticket.idCard),
      professorName: findAssistant(ticket.assistantId)?.name,
      checkType: ticket.type,
    }
  },
  offlinePracticeSignIn({ db, requireUser, fields }) {
    const activity = getActivity(db, fields.activityId)
    const ticket = findTicketForActivity(db, requireUser().userId, activity.id) ?? rejectRequest('您不是本期实战班学员')
    // Signing in opens a full day before `startsAt`. Classes begin 9 hours after `startsAt`, so
    // that is 33 hours before the class.
    const isTooEarly = db.now() < activity.startsAt - DAY
    if (isTooEarly || !isActivityOpen(db, activity)) rejectRequest('现在不是签到时间')
    // `??=` keeps the time of the first sign-in, so repeating the request succeeds and changes
    // nothing.
    ticket.signedInAt ??= db.now()
  },

  // The separate code lets the caller tell a rating that doesn't exist yet from other rejections.
  getAssistantScore: ({ db, requireUser }) =>
    ratings(db).ofAssistant.get(requireUser().userId) ?? rejectWithCode(TICKET_ERROR.NOT_RATED, '暂未评价'),
  submitAssistantScore: (call) => saveRating(call, ratings(call.db).ofAssistant, ['assistant']),
  // `permission` stays true after the user has rated; a filled `ticketScorePojo` shows that a
  // rating exists.
  getTicketScore: (call) => ({
    permission: canRateClass(call),
    ticketScorePojo: ratings(call.db).ofClass.get(call.requireUser().userId),
  }),
  sumbitTicketScore(call) {
    // `getTicketScore` only reports the permission, so it has to be enforced again before saving.
    if (!canRateClass(call)) rejectRequest('学习结束后才能评价')
    saveRating(call, ratings(call.db).ofClass, ['meeting', 'studentShare', 'teacher'])
  },
})

// Tickets

function isUnused(db: Database, ticket: ClassTicket): boolean {
  const activity = findActivity(db, ticket.activityId)
  // Without an activity this is undefined, which counts as not over. Such a ticket is then judged
  // by its validity and sign-in alone.
  const isOver = activity && !isActivityOpen(db, activity)
  return isValidTicket(db, ticket) && !ticket.signedInAt && !isOver
}

function toRow(db: Database, ticket: ClassTicket): Complete<TicketListItem> {
  const activity = findActivity(db, ticket.activityId)
  // Without an activity there is no `site`, and `usefulTime` is the expiry instead of the start of
  // the class. If `startsAt` is midnight, the row shows 09:00.
  return {
    ticketId: ticket.id,
    orderId: ticket.order.id,
    ticketType: ticket.type,
    title: getTicketTitle(db, ticket),
    site: activity && (activity.deliveryMode === 'OFFLINE' ? VENUES[activity.id] : '线上'),
    usefulTime: activity ? activity.startsAt + START_TIME : ticket.expiresAt,
    ticketNo: undefined,
    upgraded: false,
  }
}

/** The tickets to trainings that the user has bought. A ticket that was upgraded stays in the list. */
function getTrainingRows(db: Database, userId: number): Complete<TicketListItem>[] {
  const ownTickets = tickets(db).filter(({ order, role }) => order.userId === userId && role === 'buyer')
  // The state is computed once per ticket and carried along, because both the filter and the
  // `upgraded` flag need it.
  return ownTickets
    .map((ticket) => ({ ticket, state: getTicketState(db, ticket) }))
    .filter(({ state }) => state === 'valid' || state === 'upgraded')
    .map(({ ticket, state }) => {
      const training = getTraining(db, ticket.order.subject)
      // `ticketId` holds the id of the training here; `ticketNo` is what belongs to the ticket
      // itself.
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

function getDetail({ db, requireUser }: Call, isWanted: (ticket: ClassTicket) => boolean): Complete<OfflineTicket> {
  // The search covers only the user's own tickets, so the id of someone else's ticket gets the
  // same rejection as one that doesn't exist.
  const ticket = getUserClassTickets(db, requireUser().userId).find(isWanted) ?? rejectRequest('门票不存在')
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

function getStatus(db: Database, ticket: ClassTicket): number {
  // The order matters, since several of these can be true at once: a ticket that was signed in and
  // then refunded counts as refunded. 0 means that none of the states applies.
  if (ticket.refund) return TICKET_STATUS.REFUNDED
  if (ticket.isPostponed) return TICKET_STATUS.POSTPONED
  if (ticket.signedInAt) return TICKET_STATUS.SIGNED_IN
  return isRedeemed(db, ticket) ? TICKET_STATUS.USED : 0
}

// Ratings

type Criterion = Exclude<keyof Rating, 'opinion'>

/**
 * One signed-in ticket for an activity is enough, whichever class it is for.
 */
const canRateClass = ({ db, requireUser }: Call) =>
  getUserClassTickets(db, requireUser().userId).some((ticket) => isForActivity(ticket) && ticket.signedInAt)

/** Stores the user's rating. It needs stars for each of the criteria, and can't be changed later. */
function saveRating({ requireUser, fields }: Call, savedRatings: Map<number, Complete<Rating>>, criteria: Criterion[]) {
  const { userId } = requireUser()
  if (savedRatings.has(userId)) rejectRequest('您已评价过了')
  // Accepts exactly one digit from 1 to 5, so '0', '6', '4.5' and a missing field all fail. This
  // runs before anything is stored, so an incomplete rating leaves no entry that would block a
  // second try.
  const isComplete = criteria.every((criterion) => /^[1-5]$/.test(fields[criterion]))
  if (!isComplete) rejectRequest('请完成所有评价')
  // Criteria outside the list are stored as undefined even if the request contains them, so a
  // rating of the assistant can't carry stars for the teacher. The opinion is optional.
  const getStars = (criterion: Criterion) => (criteria.includes(criterion) ? Number(fields[criterion]) : undefined)
  savedRatings.set(userId, {
    assistant: getStars('assistant'),
    meeting: getStars('meeting'),
    studentShare: getStars('studentShare'),
    teacher: getStars('teacher'),
    opinion: fields.opinion,
  })
}
