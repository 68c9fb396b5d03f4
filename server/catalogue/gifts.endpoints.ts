import { family, pageOf, refuse, type Call } from '../core/family'
import { memberById, type Member } from '../core/members'
import { chinaTime, DAY } from '../core/time'
import { columnOf, experts, pieceOf } from '../world/lessons/content'
import { buyStatus, gain } from '../world/membership/ownership'
import { accessTo, teamAccess, teamCourseOf } from '../world/team/columns'
import { claimsOn, mayGive, PLACES, takePlace } from '../world/catalogue/gifts'

const BAD_LINK = '赠送链接无效'

/** The link names the giver; without one the caller looks at their own gift. */
function giverOf(call: Call): Member {
  const { givingUserId } = call.fields
  return givingUserId ? (memberById(call.world, Number(givingUserId)) ?? refuse(1, BAD_LINK)) : call.me()
}

function places(call: Call, giver: Member, courseId: number) {
  const taken = claimsOn(call.world, giver.userId, courseId).reverse()
  return {
    givingUserHeadImg: giver.headImgUrl,
    givingUserNickName: giver.nickName,
    givingNum: PLACES,
    getNum: taken.length,
    getUnclaimed: PLACES - taken.length,
    givingUsersPojoList: pageOf(taken, call.fields.pageNumber, call.fields.pageSize).map((claim) => ({
      headImgUrl: memberById(call.world, claim.userId)?.headImgUrl,
      nickName: memberById(call.world, claim.userId)?.nickName,
      payTime: chinaTime(claim.taken).slice(0, 16),
    })),
  }
}

function gift(call: Call, id: string) {
  const course = pieceOf('course', id) ?? refuse(1, '课程不存在')
  const giver = giverOf(call)
  if (course.onShelf && !course.free && !mayGive(call.world, giver, course)) refuse(1, '购买课程后才能赠送')
  return { course, giver }
}

/** A team gift hangs on the giver's order, and ends with the time that it bought. */
function teamGift(call: Call, id: string) {
  const { course, column } = teamCourseOf(id) ?? refuse(1, '课程不存在')
  const giver = giverOf(call)
  const access = teamAccess(call.world).find(({ orderId }) => orderId === Number(call.fields.orderId))
  if (access?.userId !== giver.userId || access.columnId !== column.id) refuse(1, BAD_LINK)
  return { course, column, giver, isOverdue: access.until <= call.world.now() }
}

export default family({
  getGivingCourseDetail: (call) => {
    const { course, giver } = gift(call, call.fields.courseId)
    return {
      ...places(call, giver, course.id),
      courseId: course.id,
      columnId: course.columnId,
      courseShelves: Number(course.onShelf),
      courseBeFree: course.free,
      shareTitle: course.title,
      shareContent: columnOf(course.columnId)?.line,
      shareLogo: course.cover,
      publisherLogo: course.expert.avatar,
      publisherName: course.expert.name,
      publishTime: course.created,
    }
  },

  givingLesson: (call) => {
    const { world, me, fields } = call
    const { course, giver } = gift(call, fields.pkId)
    if (!course.onShelf) refuse(1, '课程已下架')
    takePlace(call, giver, course.id, course.free || buyStatus(world, me(), course) !== 'MEMBER')
    gain(world, me().userId, 'courses', course.id)
  },

  getTeamGivingCourseDetail: (call) => {
    const { course, column, giver } = teamGift(call, call.fields.courseId)
    const expert = experts.find(({ id }) => id === column.expert)!
    return {
      ...places(call, giver, course.id),
      courseId: course.id,
      columnId: column.id,
      courseShelves: Number(column.onShelf),
      courseBeFree: Boolean(course.free),
      shareTitle: course.title,
      shareContent: column.line,
      shareLogo: `/static/square/${course.topic}-1.png`,
      publisherLogo: expert.avatar,
      publisherName: expert.name,
      publishTime: call.world.now() - course.age * DAY,
    }
  },

  teamGivingLesson: (call) => {
    const { course, column, giver, isOverdue } = teamGift(call, call.fields.pkId)
    const hasIt = Boolean(course.free || accessTo(call.world, call.me().userId, column.id))
    if (!isOverdue) takePlace(call, giver, course.id, hasIt)
    return { isOverdue }
  },
})
