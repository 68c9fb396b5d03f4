import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { findUser, type User } from '../core/users'
import { formatChinaTime, DAY } from '../core/time'
import { findColumn } from '../database/lessons/columns'
import { getExpert } from '../database/lessons/experts'
import { findLesson } from '../database/lessons/lessons'
import { buyStatus, gain } from '../database/membership/ownership'
import { findAccess, teamAccess, teamCourseOf } from '../database/team/columns'
import { claimsOn, mayGive, PLACES, takePlace } from '../database/catalogue/gifts'

/** Courses that users give to their friends. */

const INVALID_LINK = '赠送链接无效'

/** The user who gives the course. Their friends send that user's id, and the giver sends none. */
function getGiver(call: Call): User {
  const { givingUserId } = call.fields
  if (!givingUserId) return call.requireUser()
  return findUser(call.db, Number(givingUserId)) ?? rejectRequest(INVALID_LINK)
}

function getClaimFields(call: Call, giver: User, courseId: number) {
  const claims = claimsOn(call.db, giver.userId, courseId).reverse()
  return {
    givingUserHeadImg: giver.headImgUrl,
    givingUserNickName: giver.nickName,
    givingNum: PLACES,
    getNum: claims.length,
    getUnclaimed: PLACES - claims.length,
    givingUsersPojoList: paginate(claims, call.fields.pageNumber, call.fields.pageSize).map((claim) => {
      const friend = findUser(call.db, claim.userId)
      return {
        headImgUrl: friend?.headImgUrl,
        nickName: friend?.nickName,
        payTime: formatChinaTime(claim.taken).slice(0, 16),
      }
    }),
  }
}

function getGift(call: Call, courseId: string) {
  const course = findLesson('course', courseId) ?? rejectRequest('课程不存在')
  const giver = getGiver(call)
  if (course.isPublished && !course.isFree && !mayGive(call.db, giver, course)) rejectRequest('购买课程后才能赠送')
  return { course, giver }
}

/** The gift of a team course belongs to the giver's order, and expires together with it. */
function getTeamGift(call: Call, courseId: string) {
  const { course, column } = teamCourseOf(courseId) ?? rejectRequest('课程不存在')
  const giver = getGiver(call)
  const access = teamAccess(call.db).find(({ orderId }) => orderId === Number(call.fields.orderId))
  if (access?.userId !== giver.userId || access.columnId !== column.id) rejectRequest(INVALID_LINK)
  return { course, column, giver, isOverdue: access.until <= call.db.now() }
}

export default defineEndpoints({
  getGivingCourseDetail: (call) => {
    const { course, giver } = getGift(call, call.fields.courseId)
    return {
      ...getClaimFields(call, giver, course.id),
      courseId: course.id,
      columnId: course.columnId,
      courseShelves: Number(course.isPublished),
      courseBeFree: course.isFree,
      shareTitle: course.title,
      shareContent: findColumn(course.columnId)?.subtitle,
      shareLogo: course.cover,
      publisherLogo: course.expert.avatar,
      publisherName: course.expert.name,
      publishTime: course.publishedAt,
    }
  },

  givingLesson: (call) => {
    const { db, requireUser, fields } = call
    const { course, giver } = getGift(call, fields.pkId)
    if (!course.isPublished) rejectRequest('课程已下架')
    const hasCourse = course.isFree || buyStatus(db, requireUser(), course) !== 'MEMBER'
    takePlace(call, giver, course.id, hasCourse)
    gain(db, requireUser().userId, 'courses', course.id)
  },

  getTeamGivingCourseDetail: (call) => {
    const { course, column, giver } = getTeamGift(call, call.fields.courseId)
    const expert = getExpert(column.expert)
    return {
      ...getClaimFields(call, giver, course.id),
      courseId: course.id,
      columnId: column.id,
      courseShelves: Number(column.onShelf),
      courseBeFree: Boolean(course.isFree),
      shareTitle: course.title,
      shareContent: column.line,
      shareLogo: `/static/square/${course.topic}-1.png`,
      publisherLogo: expert.avatar,
      publisherName: expert.name,
      publishTime: call.db.now() - course.age * DAY,
    }
  },

  teamGivingLesson: (call) => {
    const { course, column, giver, isOverdue } = getTeamGift(call, call.fields.pkId)
    const hasCourse = Boolean(course.isFree || findAccess(call.db, call.requireUser().userId, column.id))
    if (!isOverdue) takePlace(call, giver, course.id, hasCourse)
    return { isOverdue }
  },
})
