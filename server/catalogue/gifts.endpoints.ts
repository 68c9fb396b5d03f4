import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { findUser, type User } from '../core/users'
import { formatChinaTime } from '../core/time'
import { findColumn } from '../database/lessons/columns'
import { findLesson } from '../database/lessons/lessons'
import { addCourse, canStudy } from '../database/membership/ownership'
import { findTeamAccess, getTeamAccess } from '../database/team/access'
import { findTeamColumn } from '../database/team/columns'
import { findTeamCourse } from '../database/team/lessons'
import { canGiveCourse, claimCourse, getClaims, MAX_CLAIMS } from '../database/catalogue/gifts'

/** Courses that users give to their friends. */

const INVALID_LINK = '赠送链接无效'

/**
 * Returns the user who gives the course. Friends send the id of that user. If it is missing, the caller is the giver.
 */
function getGiver(call: Call): User {
  const { givingUserId } = call.fields
  if (!givingUserId) return call.requireUser()
  return findUser(call.db, Number(givingUserId)) ?? rejectRequest(INVALID_LINK)
}

function getGift(call: Call, courseId: string) {
  const course = findLesson('course', courseId) ?? rejectRequest('课程不存在')
  const giver = getGiver(call)
  // The response tells the app if a course was withdrawn or is free, so these requests aren't rejected.
  const isGiftable = course.isPublished && !course.isFree
  if (isGiftable && !canGiveCourse(call.db, giver, course)) rejectRequest('购买课程后才能赠送')
  return { course, giver }
}

/** Returns the gift of a team course. The gift is overdue once the giver's access to the column has expired. */
function getTeamGift(call: Call, courseId: string) {
  const course = findTeamCourse(courseId) ?? rejectRequest('课程不存在')
  const column = findTeamColumn(course.columnId)!
  const giver = getGiver(call)
  const access = getTeamAccess(call.db).find(({ orderId }) => orderId === Number(call.fields.orderId))
  if (access?.userId !== giver.userId || access.columnId !== column.id) rejectRequest(INVALID_LINK)
  return { course, column, giver, isOverdue: access.expiresAt <= call.db.now() }
}

/**
 * Returns the fields about the giver, and about the friends who have claimed the course. The latest claim comes first.
 */
function getClaimFields(call: Call, giver: User, courseId: number) {
  const claims = getClaims(call.db, giver.userId, courseId).reverse()
  return {
    givingUserHeadImg: giver.headImgUrl,
    givingUserNickName: giver.nickName,
    givingNum: MAX_CLAIMS,
    getNum: claims.length,
    getUnclaimed: MAX_CLAIMS - claims.length,
    givingUsersPojoList: paginate(claims, call.fields.pageNumber, call.fields.pageSize).map((claim) => {
      const friend = findUser(call.db, claim.friendId)
      return {
        headImgUrl: friend?.headImgUrl,
        nickName: friend?.nickName,
        payTime: formatToMinute(claim.claimedAt),
      }
    }),
  }
}

const formatToMinute = (time: number) => formatChinaTime(time).slice(0, '2024-03-05 19:30'.length)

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
    const hasCourse = canStudy(db, requireUser(), course)
    claimCourse(call, { giver, courseId: course.id, hasCourse })
    addCourse(db, requireUser().userId, course.id)
  },

  getTeamGivingCourseDetail: (call) => {
    const { course, column, giver } = getTeamGift(call, call.fields.courseId)
    return {
      ...getClaimFields(call, giver, course.id),
      courseId: course.id,
      columnId: column.id,
      courseShelves: Number(column.isOnSale),
      courseBeFree: course.isFree,
      shareTitle: course.title,
      shareContent: column.subtitle,
      shareLogo: `/static/square/${course.topic}-1.png`,
      publisherLogo: course.expert.avatar,
      publisherName: course.expert.name,
      publishTime: course.publishedAt,
    }
  },

  teamGivingLesson: (call) => {
    const { course, column, giver, isOverdue } = getTeamGift(call, call.fields.pkId)
    const hasCourse = course.isFree || findTeamAccess(call.db, call.requireUser().userId, column.id) !== undefined
    if (!isOverdue) claimCourse(call, { giver, courseId: course.id, hasCourse })
    return { isOverdue }
  },
})
