/** The endpoints for lists of past health self-checks: those of one person, and the latest ones of invited users. */

import { CHECK_SOURCE } from '../../src/apis/records/selfCheck'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { getPreferences } from '../database/account/preferences'
import { getPerson } from '../database/circle/people'
import { findReferral } from '../database/referral/referrals'
import { compareByNewest, getChecks, getChecksOf, type Check } from '../database/selfCheck/checks'
import { getForm } from '../database/selfCheck/forms'
import { getAnswers, getNames } from './answers'
import { getRequestedFriend } from './fields'

export default defineEndpoints({
  /** The checks of one person. */
  getUserCheckList: (call) => {
    const { pageNumber, pageSize } = call.fields
    // The platform may use any order. The mock server sends the oldest first, which is the worst case for the app:
    // after a lost response, the new check is on the last page.
    const oldestFirst = getRequestedChecks(call).toReversed()
    return paginate(oldestFirst, pageNumber, pageSize).map((check) => ({
      id: check.id,
      checkedItem: JSON.stringify(getNames(getAnswers(check).symptoms)), // The app expects JSON in this field.
      checkDate: sendAsMilliseconds(check.submittedAt),
    }))
  },

  /** The users whom the current user has invited to a check, each with their latest check. */
  invitationCheckList: (call) => {
    const { userName: searchText = '', pageNumber, pageSize } = call.fields
    const latestCheckByUser = new Map<number, Check>()
    // The newest checks come first, so the first check of each user is the latest one.
    for (const check of getInvitedChecks(call)) {
      if (!latestCheckByUser.has(check.userId)) latestCheckByUser.set(check.userId, check)
    }
    const rows = [...latestCheckByUser.values()].map(({ id, userId, submittedAt }) => {
      const { headImgUrl, nickName } = getPerson(call.db, userId)
      return { id, userId, headImg: headImgUrl, userName: nickName, checkDate: sendAsMilliseconds(submittedAt) }
    })
    const foundRows = rows.filter(({ userName }) => userName.includes(searchText))
    return paginate(foundRows, pageNumber, pageSize)
  },
})

/** Returns the checks that others have made after an invitation by the current user, the newest first. */
function getInvitedChecks({ db, requireUser }: Call): Check[] {
  const { userId } = requireUser()
  return getChecks(db)
    .filter(({ source, promoterId }) => source === CHECK_SOURCE.INVITATION && promoterId === userId)
    .sort(compareByNewest)
}

/**
 * Returns the checks of the person whom the request names, the newest first:
 * - with `fansId` and the source "invitation": a user whom the current user has invited to a check
 * - with `fansId` only: a fan, who has come to the app through the current user
 * - with `friendId`: a friend
 * - otherwise: the current user
 */
function getRequestedChecks(call: Call): Check[] {
  const { db, fields } = call
  const { userId } = call.requireUser()
  const { id: formId } = getForm(fields.id) // The main form if the request names none.
  const fanId = Number(fields.fansId)

  if (fanId && fields.source === CHECK_SOURCE.INVITATION) {
    // Only the checks that were made by invitation, so these users needn't share their checks as fans do.
    return getInvitedChecks(call).filter((check) => check.userId === fanId && check.formId === formId)
  }
  if (fanId) {
    if (findReferral(db, fanId)?.referrerId !== userId) return throwRejection('对方不是您的粉丝')
    if (!getPreferences(db, fanId).sharesSelfChecksWithReferrer) return throwRejection('对方已关闭自检表权限')
    return getChecksOf(db, { userId: fanId }, formId)
  }
  return getChecksOf(db, { userId, friendId: getRequestedFriend(call)?.id }, formId)
}
