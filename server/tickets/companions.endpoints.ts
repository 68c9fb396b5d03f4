import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { inMilliseconds } from '../core/time'
import { findActivity } from '../database/practice/activities'
import { findTicketForActivity } from '../database/tickets/classTickets'
import { getOffer, GRADES, isActivityOpen } from '../database/tickets/offers'
import { isIdentityInvalid, readChild } from './sales'

/** The child whom a user brings to a practical class. */

export default defineEndpoints({
  getGradeList: () => GRADES,

  /** The child on the user's ticket, and whether the user can still change it. */
  currentActiviteOrderLog(call) {
    const ticket = findTicket(call)
    const activity = findActivity(call.db, ticket?.activityId)
    const isOpen = activity && isActivityOpen(call.db, activity)
    const companionConf = isOpen ? getOffer(activity.strategyId).companion : undefined
    return {
      canSettingCompanion: Boolean(companionConf && !ticket?.signedInAt),
      companionName: ticket?.child?.name,
      companionIdCard: ticket?.child?.idCard,
      companionGradeId: ticket?.child?.gradeId,
      companionConf,
      serverTime: inMilliseconds(call.db.now()),
    }
  },

  addOrEditCompanion(call) {
    const ticket = findTicket(call) ?? rejectRequest('您还没有报名该活动')
    const child = readChild(call.fields)
    if (isIdentityInvalid(call.db, child)) rejectRequest('身份证号与姓名不匹配，请重新填写')
    ticket.child = child
  },
})

const findTicket = ({ db, user, fields }: Call) => findTicketForActivity(db, user?.userId, Number(fields.activiteId))
