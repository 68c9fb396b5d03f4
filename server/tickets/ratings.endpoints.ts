import { TICKET_ERROR, type Rating } from '../../src/apis/records/tickets'
import { defineTable } from '../core/database'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call, type Complete } from '../core/endpoints'
import { getUserClassTickets, isForActivity } from '../database/tickets/classTickets'

/** The ratings that users give their assistant and the practical class. */

/** By the id of the user. */
export const getRatings = defineTable(() => ({
  ofAssistant: new Map<number, Complete<Rating>>(),
  ofClass: new Map<number, Complete<Rating>>(),
}))

export default defineEndpoints({
  getAssistantScore: ({ db, requireUser }) =>
    getRatings(db).ofAssistant.get(requireUser().userId) ?? rejectWithCode(TICKET_ERROR.NOT_RATED, '暂未评价'),
  submitAssistantScore: (call) => saveRating(call, getRatings(call.db).ofAssistant, ['assistant']),

  getTicketScore: (call) => ({
    permission: canRateClass(call),
    ticketScorePojo: getRatings(call.db).ofClass.get(call.requireUser().userId),
  }),
  sumbitTicketScore(call) {
    if (!canRateClass(call)) rejectRequest('学习结束后才能评价')
    saveRating(call, getRatings(call.db).ofClass, ['meeting', 'studentShare', 'teacher'])
  },
})

const canRateClass = ({ db, requireUser }: Call) =>
  getUserClassTickets(db, requireUser().userId).some((ticket) => isForActivity(ticket) && ticket.signedInAt)

type Criterion = Exclude<keyof Rating, 'opinion'>

/**
 * Stores the user's rating, which can't be changed later. Rejects the request unless each of the criteria has stars.
 */
function saveRating({ requireUser, fields }: Call, savedRatings: Map<number, Complete<Rating>>, criteria: Criterion[]) {
  const { userId } = requireUser()
  if (savedRatings.has(userId)) rejectRequest('您已评价过了')
  const isComplete = criteria.every((criterion) => /^[1-5]$/.test(fields[criterion]))
  if (!isComplete) rejectRequest('请完成所有评价')
  const getStars = (criterion: Criterion) => (criteria.includes(criterion) ? Number(fields[criterion]) : undefined)
  savedRatings.set(userId, {
    assistant: getStars('assistant'),
    meeting: getStars('meeting'),
    studentShare: getStars('studentShare'),
    teacher: getStars('teacher'),
    opinion: fields.opinion,
  })
}
