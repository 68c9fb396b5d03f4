import { CHECK_SOURCE } from '../../src/apis/records/selfCheck'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { inMilliseconds } from '../core/time'
import { getPreferences } from '../database/account/preferences'
import { requireRole } from '../database/account/roles'
import { getPerson } from '../database/circle/people'
import { findReferral } from '../database/referral/referrals'
import { getChecks, getChecksOf, type Check } from '../database/selfCheck/checks'
import { getForm, STUDENTS_ONLY_MESSAGE } from '../database/selfCheck/forms'
import { getAnswers, getNames } from './answers'
import { parseBirthday, parseSex } from './fields'
import { getFriends, getFriend } from './friends'

/** Lists of past health self-checks, and of the people who have made them: friends and invited users. */

export default defineEndpoints({
  getUserCheckList: (call) => {
    const oldestFirst = getRequestedChecks(call).reverse()
    return paginate(oldestFirst, call.fields.pageNumber, call.fields.pageSize).map((check) => ({
      id: check.id,
      checkedItem: JSON.stringify(getNames(getAnswers(check).symptoms)),
      checkDate: inMilliseconds(check.submittedAt),
    }))
  },

  getUserFriendList: ({ db, fields, requireUser }) => {
    const { friendKey = '', currentPage, pageSize } = fields
    const { userId } = requireUser()
    const ownFriends = getFriends(db).filter((friend) => friend.userId === userId)
    const foundFriends = ownFriends.filter(
      ({ friendName, friendTelephone }) => friendName.includes(friendKey) || friendTelephone.includes(friendKey),
    )
    return paginate(foundFriends, currentPage, pageSize).map(({ id, friendName, friendTelephone, sex, birthday }) => ({
      id,
      friendName,
      friendTelephone,
      sex,
      birthday: inMilliseconds(birthday),
    }))
  },

  addOrUpdateMemberFriend: (call) => {
    const { db, fields } = call
    const { userId } = requireRole(call, 'checkResults', STUDENTS_ONLY_MESSAGE)
    const existingFriend = getFriend(call)
    const isPhoneValid = /^\d{7,15}$/.test(fields.friendTelephone)
    const friend = {
      id: existingFriend?.id ?? db.createId(),
      userId,
      friendName: fields.friendName || rejectRequest('姓名不能为空'),
      friendTelephone: isPhoneValid ? fields.friendTelephone : rejectRequest('手机号格式有误'),
      sex: parseSex(fields.sex) ?? rejectRequest('请选择性别'),
      birthday: parseBirthday(call),
    }
    if (existingFriend) Object.assign(existingFriend, friend)
    else getFriends(db).push(friend)
    return { friendId: friend.id }
  },

  invitationCheckList: (call) => {
    const { userName = '', pageNumber, pageSize } = call.fields
    const latestCheckByUser = new Map<number, Check>()
    for (const check of getInvitedChecks(call)) {
      if (!latestCheckByUser.has(check.userId)) latestCheckByUser.set(check.userId, check)
    }
    const rows = [...latestCheckByUser.values()].map(({ id, userId, submittedAt }) => {
      const { headImgUrl, nickName } = getPerson(call.db, userId)
      return { id, userId, headImg: headImgUrl, userName: nickName, checkDate: inMilliseconds(submittedAt) }
    })
    const foundRows = rows.filter((row) => row.userName.includes(userName))
    return paginate(foundRows, pageNumber, pageSize)
  },
})

/** The checks to which the current user has invited others, the newest first. */
const getInvitedChecks = ({ db, requireUser }: Call) =>
  getChecks(db)
    .filter(({ source, shareId }) => source === CHECK_SOURCE.INVITATION && shareId === requireUser().userId)
    .sort((a, b) => b.submittedAt - a.submittedAt)

/**
 * The checks of the person whom the request names, the newest first. This is the current user, a friend, an invited
 * user, or a fan: a user who came to the app through the current one.
 */
function getRequestedChecks(call: Call): Check[] {
  const { db, fields } = call
  const { userId } = call.requireUser()
  const formId = getForm(fields.id).id
  const otherUserId = Number(fields.fansId)
  if (!otherUserId) return getChecksOf(db, { userId, friendId: getFriend(call)?.id }, formId)

  const isInvitedUser = fields.source === CHECK_SOURCE.INVITATION
  if (isInvitedUser) return getInvitedChecks(call).filter((check) => check.userId === otherUserId)

  if (findReferral(db, otherUserId)?.referrerId !== userId) rejectRequest('对方不是您的粉丝')
  if (!getPreferences(db, otherUserId).showsSelfChecks) rejectRequest('对方已关闭自检表权限')
  return getChecksOf(db, { userId: otherUserId }, formId)
}
