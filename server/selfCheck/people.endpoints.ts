/** Lists of past health self-checks, and of the people who have made them: friends and invited users. */

import { CHECK_SOURCE } from '../../src/apis/records/selfCheck'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { getPreferences } from '../database/account/preferences'
import { getPerson } from '../database/circle/people'
import { findReferral } from '../database/referral/referrals'
import { compareByNewest, getChecks, getChecksOf, type Check } from '../database/selfCheck/checks'
import { getForm } from '../database/selfCheck/forms'
import { getFriends, type Friend } from '../database/selfCheck/friends'
import { getAnswers, getNames } from './answers'
import { getRequestedFriend, parseBirthday, requireSex } from './fields'
import { requireStudent } from './students'

export default defineEndpoints({
  getUserCheckList: (call) => {
    const { pageNumber, pageSize } = call.fields
    // So a new check is on the last page, where the app can't rely on finding it.
    const oldestFirst = getRequestedChecks(call).toReversed()
    return paginate(oldestFirst, pageNumber, pageSize).map((check) => ({
      id: check.id,
      checkedItem: JSON.stringify(getNames(getAnswers(check).symptoms)),
      checkDate: sendAsMilliseconds(check.submittedAt),
    }))
  },

  getUserFriendList: ({ db, fields, requireUser }) => {
    const { friendKey: searchText = '', currentPage, pageSize } = fields
    const { userId } = requireUser()
    const ownFriends = getFriends(db).filter((friend) => friend.userId === userId)
    const foundFriends = ownFriends.filter(
      ({ friendName, friendTelephone }) => friendName.includes(searchText) || friendTelephone.includes(searchText),
    )
    return paginate(foundFriends, currentPage, pageSize).map(({ id, friendName, friendTelephone, sex, birthday }) => ({
      id,
      friendName,
      friendTelephone,
      sex,
      birthday: sendAsMilliseconds(birthday),
    }))
  },

  addOrUpdateMemberFriend: (call) => {
    const { db, fields } = call
    const { userId } = requireStudent(call)
    const existingFriend = getRequestedFriend(call)
    if (!fields.friendName) return rejectRequest('姓名不能为空')
    if (!/^\d{7,15}$/.test(fields.friendTelephone)) return rejectRequest('手机号格式有误')
    const friend: Friend = {
      id: existingFriend?.id ?? db.createId(),
      userId,
      friendName: fields.friendName,
      friendTelephone: fields.friendTelephone,
      sex: requireSex(call),
      birthday: parseBirthday(call),
    }
    if (existingFriend) Object.assign(existingFriend, friend)
    else getFriends(db).push(friend)
    return { friendId: friend.id }
  },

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
 * - with neither: the current user
 */
function getRequestedChecks(call: Call): Check[] {
  const { db, fields } = call
  const { userId } = call.requireUser()
  const formId = getForm(fields.id).id
  const otherUserId = Number(fields.fansId)
  if (!otherUserId) return getChecksOf(db, { userId, friendId: getRequestedFriend(call)?.id }, formId)

  const isInvitedUser = fields.source === CHECK_SOURCE.INVITATION
  if (isInvitedUser) {
    return getInvitedChecks(call).filter((check) => check.userId === otherUserId && check.formId === formId)
  }

  if (findReferral(db, otherUserId)?.referrerId !== userId) return rejectRequest('对方不是您的粉丝')
  if (!getPreferences(db, otherUserId).sharesSelfChecksWithReferrer) return rejectRequest('对方已关闭自检表权限')
  return getChecksOf(db, { userId: otherUserId }, formId)
}
