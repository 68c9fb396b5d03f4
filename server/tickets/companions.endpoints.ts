/** The endpoints for the child whom a user brings to a practical class. The API calls the child a companion. */

import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { sendAsMilliseconds } from '../core/time'
import { findActivity } from '../database/practice/activities'
import { findTicketForActivity } from '../database/tickets/classTickets'
import { getOffer, GRADES, isActivityOpen } from '../database/tickets/offers'
import { isIdentityValid, readChild } from './participants'

export default defineEndpoints({
  /** The school grades from which the user selects that of the child. */
  getGradeList: () => GRADES,

  /** The child on the user's ticket, and whether the user can still add or change it. */
  currentActiviteOrderLog(call) {
    const ticket = findTicket(call)
    const activity = findActivity(call.db, ticket?.activityId)
    const isOpen = activity !== undefined && isActivityOpen(call.db, activity)
    const childRules = isOpen ? getOffer(activity.strategyId).companion : undefined
    return {
      canSettingCompanion: childRules !== undefined && !ticket?.signedInAt,
      companionName: ticket?.child?.name,
      companionIdCard: ticket?.child?.idCard,
      companionGradeId: ticket?.child?.gradeId,
      companionConf: childRules,
      serverTime: sendAsMilliseconds(call.db.now()),
    }
  },

  /** Replaces the child on the user's ticket. */
  addOrEditCompanion(call) {
    const ticket = findTicket(call) ?? throwRejection('您还没有报名该活动')
    const child = readChild(call.fields)
    if (!isIdentityValid(call.db, child)) throwRejection('身份证号与姓名不匹配，请重新填写')
    ticket.child = child
  },
})

/** The user's ticket to the activity in the request. The API misspells `activiteId`. */
const findTicket = ({ db, user, fields }: Call) => findTicketForActivity(db, user?.userId, Number(fields.activiteId))
