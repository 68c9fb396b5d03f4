/** The endpoints with which students sign in when they arrive at the venue of a practical class. */

import { SIGN_IN_STATE } from '../../src/apis/records/tickets'
import { maskIdCard } from '../../src/utils/identity'
import { defineEndpoints, throwRejection } from '../core/endpoints'
import { DAY } from '../core/time'
import { requireActivity } from '../database/practice/activities'
import { findTicketForActivity } from '../database/tickets/classTickets'
import { isActivityOpen } from '../database/tickets/offers'
import { findAssistant } from '../database/training/assistants'

/** A response has to list all fields, but a user without a ticket gets none of these. */
const NO_DETAILS = {
  headimgurl: undefined,
  name: undefined,
  telphone: undefined,
  idNumber: undefined,
  professorName: undefined,
  checkType: undefined,
}

export default defineEndpoints({
  /** Despite its name, this only returns what the student sees before signing in. */
  confirmOfflineSignIn({ db, requireUser, fields }) {
    const activity = requireActivity(db, fields.activityId)
    const ticket = findTicketForActivity(db, requireUser().userId, activity.id)
    if (!ticket) return { ...NO_DETAILS, title: activity.name, signInState: SIGN_IN_STATE.NO_TICKET }
    return {
      title: activity.name,
      signInState: ticket.signedInAt ? SIGN_IN_STATE.SIGNED_IN : SIGN_IN_STATE.NOT_SIGNED_IN,
      headimgurl: requireUser().headImgUrl,
      name: ticket.name,
      telphone: ticket.phone, // The API misspells this name.
      idNumber: maskIdCard(ticket.idCard),
      professorName: findAssistant(ticket.assistantId)?.name,
      checkType: ticket.type,
    }
  },

  /** Signs the student in. */
  offlinePracticeSignIn({ db, requireUser, fields }) {
    const activity = requireActivity(db, fields.activityId)
    const ticket =
      findTicketForActivity(db, requireUser().userId, activity.id) ?? throwRejection('您不是本期实战班学员')
    // Students can sign in from the day before the class until its end.
    const signInOpensAt = activity.startsAt - DAY
    if (db.now() < signInOpensAt || !isActivityOpen(db, activity)) throwRejection('现在不是签到时间')
    ticket.signedInAt ??= db.now()
  },
})
