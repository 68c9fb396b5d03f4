/** The endpoints for the ratings that users give their assistant and the practical class. */

import { TICKET_ERROR, type Rating } from '../../src/apis/records/tickets'
import { defineTable } from '../core/database'
import { defineEndpoints, throwRejection, throwRejectionWithCode, type Call, type Complete } from '../core/endpoints'
import { getPaidTicketsOfUser, isActivityTicket } from '../database/tickets/classTickets'

/** The ratings by the id of the user. Each user can rate their assistant once, and practical classes once. */
export const getRatings = defineTable(() => ({
  ofAssistant: new Map<number, Complete<Rating>>(),
  ofClass: new Map<number, Complete<Rating>>(),
}))

/** What users give stars for. */
type Criterion = Exclude<keyof Rating, 'opinion'>

/** A stored rating has to list all fields, but each kind of rating has stars for only some criteria. */
const NO_STARS = { assistant: undefined, meeting: undefined, studentShare: undefined, teacher: undefined }

export default defineEndpoints({
  /** The user's rating of their assistant. */
  getAssistantScore(call) {
    const rating = getRatings(call.db).ofAssistant.get(call.requireUser().userId)
    if (!rating) return throwRejectionWithCode(TICKET_ERROR.NOT_RATED, '暂未评价')
    return rating
  },

  submitAssistantScore(call) {
    saveRating(call, getRatings(call.db).ofAssistant, ['assistant'])
  },

  /** The user's rating of the class. */
  getTicketScore(call) {
    return {
      permission: canRateClass(call),
      ticketScorePojo: getRatings(call.db).ofClass.get(call.requireUser().userId),
    }
  },

  /** Rates the class. The API misspells this name. */
  sumbitTicketScore(call) {
    if (!canRateClass(call)) throwRejection('签到后才能评价')
    saveRating(call, getRatings(call.db).ofClass, ['meeting', 'studentShare', 'teacher'])
  },
})

/** Whether the user can rate practical classes. Only those who have signed in at the venue of a class can. */
const canRateClass = ({ db, requireUser }: Call) =>
  getPaidTicketsOfUser(db, requireUser().userId).some((ticket) => isActivityTicket(ticket) && ticket.signedInAt)

/**
 * Adds the user's rating to `ratings`, which contains those of one kind. It can't be changed later. Rejects the request
 * unless each criterion has stars.
 */
function saveRating({ requireUser, fields }: Call, ratings: Map<number, Complete<Rating>>, criteria: Criterion[]) {
  const { userId } = requireUser()
  if (ratings.has(userId)) throwRejection('您已评价过了')
  const isComplete = criteria.every((criterion) => /^[1-5]$/.test(fields[criterion]))
  if (!isComplete) throwRejection('请完成所有评价')
  const stars = Object.fromEntries(criteria.map((criterion) => [criterion, Number(fields[criterion])]))
  ratings.set(userId, { ...NO_STARS, ...stars, opinion: fields.opinion })
}
