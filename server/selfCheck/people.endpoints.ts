import { BY_INVITATION, checks, checksOf, type Check } from '../world/selfCheck/checks'
import { answersOf, namesOf } from './findings'
import { FOR_STUDENTS, formOf } from '../world/selfCheck/forms'
import { friendOf, friends } from './friends'
import { birthdayIn, sexIn } from './submission'
import { preferencesOf } from '../world/account/preferences'
import { callerAs } from '../world/account/standing'
import { personOf } from '../world/circle/people'
import { family, pageOf, refuse, type Call } from '../core/family'
import { inMs } from '../core/time'
import { bindingOf } from '../world/referral/fans'

/** The newest first. */
const invitedChecks = ({ world, me }: Call) =>
  checks(world)
    .filter(({ source, shareId }) => source === BY_INVITATION && shareId === me().userId)
    .sort((a, b) => b.time - a.time)

function listedChecks(call: Call): Check[] {
  const { world, fields } = call
  const { userId } = call.me()
  const formId = formOf(fields.id).id
  const fanId = Number(fields.fansId)
  if (!fanId) return checksOf(world, { userId, friendId: friendOf(call)?.id }, formId)
  if (Number(fields.source) === BY_INVITATION) return invitedChecks(call).filter((check) => check.userId === fanId)
  if (bindingOf(world, fanId)?.promoterId !== userId) refuse(1, '对方不是您的粉丝')
  if (!preferencesOf(world, fanId).showsSelfChecks) refuse(1, '对方已关闭自检表权限')
  return checksOf(world, { userId: fanId }, formId)
}

export default family({
  getUserCheckList: (call) =>
    pageOf(listedChecks(call).reverse(), call.fields.pageNumber, call.fields.pageSize).map((check) => ({
      id: check.id,
      checkedItem: JSON.stringify(namesOf(answersOf(check).symptoms)),
      checkDate: inMs(check.time),
    })),

  getUserFriendList: ({ world, fields, me }) => {
    const { friendKey = '', currentPage, pageSize } = fields
    const found = friends(world)
      .filter(({ userId }) => userId === me().userId)
      .filter(
        ({ friendName, friendTelephone }) => friendName.includes(friendKey) || friendTelephone.includes(friendKey),
      )
    return pageOf(found, currentPage, pageSize).map(({ id, friendName, friendTelephone, sex, birthday }) => ({
      id,
      friendName,
      friendTelephone,
      sex,
      birthday: inMs(birthday),
    }))
  },

  addOrUpdateMemberFriend: (call) => {
    const { world, fields } = call
    const { userId } = callerAs(call, 'checkResults', FOR_STUDENTS)
    const known = friendOf(call)
    const friend = {
      id: known?.id ?? world.id(),
      userId,
      friendName: fields.friendName || refuse(1, '姓名不能为空'),
      friendTelephone: /^\d{7,15}$/.test(fields.friendTelephone) ? fields.friendTelephone : refuse(1, '手机号格式有误'),
      sex: sexIn(fields.sex) ?? refuse(1, '请选择性别'),
      birthday: birthdayIn(call),
    }
    if (known) Object.assign(known, friend)
    else friends(world).push(friend)
    return { friendId: friend.id }
  },

  invitationCheckList: (call) => {
    const { userName = '', pageNumber, pageSize } = call.fields
    const rows = invitedChecks(call)
      .filter((check, place, all) => all.findIndex(({ userId }) => userId === check.userId) === place)
      .map(({ id, userId, time }) => {
        const { headImgUrl, nickName } = personOf(call.world, userId)
        return { id, userId, headImg: headImgUrl, userName: nickName, checkDate: inMs(time) }
      })
    return pageOf(
      rows.filter((row) => row.userName.includes(userName)),
      pageNumber,
      pageSize,
    )
  },
})
