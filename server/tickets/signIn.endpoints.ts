import { SIGN_IN_STATE } from '../../src/apis/records/tickets'
import { identityCardDesensitization } from '../../src/utils/identity'
import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { DAY } from '../core/time'
import { findTicketForActivity } from '../database/tickets/classTickets'
import { getActivity, isActivityOpen } from '../database/tickets/offers'
import { findAssistant } from '../database/training/assistants'

/** Students sign in when they arrive at the venue of a practical class. */

/** The personal details in the response to a user without a ticket. */
const NO_DETAILS = {
  headimgurl: undefined,
  name: undefined,
  telphone: undefined,
  idNumber: undefined,
  professorName: undefined,
  checkType: undefined,
}

export default defineEndpoints({
  /** What the student sees before signing in. */
  confirmOfflineSignIn({ db, requireUser, fields }) {
    const activity = getActivity(db, fields.activityId)
    const ticket = findTicketForActivity(db, requireUser().userId, activity.id)
    if (!ticket) return { ...NO_DETAILS, title: activity.name, signInState: SIGN_IN_STATE.NO_TICKET }
    return {
      title: activity.name,
      signInState: ticket.signedInAt ? SIGN_IN_STATE.SIGNED_IN : SIGN_IN_STATE.NOT_SIGNED_IN,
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
    const isTooEarly = db.now() < activity.startsAt - DAY
    if (isTooEarly || !isActivityOpen(db, activity)) rejectRequest('现在不是签到时间')
    ticket.signedInAt ??= db.now()
  },
})
