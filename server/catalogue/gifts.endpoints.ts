/** The endpoints for courses that users give to their friends. The friends claim them with a link. */

import type { Database } from '../core/database'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { findUser, type User } from '../core/users'
import { formatChinaTime } from '../core/time'
import { canGiveCourse, claimCourse, getClaims, MAX_CLAIMS, type Claim } from '../database/catalogue/gifts'
import { findColumn } from '../database/lessons/columns'
import type { Lesson } from '../database/lessons/lesson'
import { findLesson } from '../database/lessons/lessons'
import { canStudy, grantCourse } from '../database/membership/ownership'
import { findTeamAccess, getTeamAccessRecords } from '../database/team/access'
import { findTeamColumn } from '../database/team/columns'
import { findTeamCourse } from '../database/team/lessons'

const INVALID_LINK = '赠送链接无效'
const WITHDRAWN = '课程已下架'

/**
 * Returns the user who gives the course. Requests from friends contain the giver's id. A request without it comes from
 * the giver.
 */
function requireGiver(call: Call): User {
  const { givingUserId } = call.fields
  if (!givingUserId) return call.requireUser()
  return findUser(call.db, Number(givingUserId)) ?? throwRejection(INVALID_LINK)
}

/** Returns the gift that the request is about, or rejects the request if the giver can't give the course. */
function requireGift(call: Call, courseId: string) {
  const course = findLesson('course', courseId) ?? throwRejection('课程不存在')
  const giver = requireGiver(call)
  // If the course was withdrawn or is free, the response says so. The app then shows a message or opens the course.
  const hasToBeBought = course.isPublished && !course.isFree
  if (hasToBeBought && !canGiveCourse(call.db, giver, course)) throwRejection('购买课程后才能赠送')
  return { course, giver }
}

/**
 * Returns the gift of a team course, or rejects the request if the giver hasn't bought the column. The gift expires
 * together with the giver's access to the column.
 */
function requireTeamGift(call: Call, courseId: string) {
  const course = findTeamCourse(courseId) ?? throwRejection('课程不存在')
  const column = findTeamColumn(course.columnId)!
  const giver = requireGiver(call)
  const orderId = Number(call.fields.orderId)
  // The link contains the order with which the giver has bought the column.
  const access = getTeamAccessRecords(call.db).find(
    (record) => record.orderId === orderId && record.userId === giver.userId && record.columnId === column.id,
  )
  if (!access) throwRejection(INVALID_LINK)
  return { course, column, giver, isExpired: access.expiresAt <= call.db.now() }
}

/** Formats a time without its seconds, such as "2024-03-05 19:30". */
const formatToMinute = (time: number) => formatChinaTime(time).slice(0, '2024-03-05 19:30'.length)

/** Returns the fields that gifts of catalogue courses and of team courses have in common. */
function getGiftFields(call: Call, giver: User, course: Lesson) {
  const { db, fields } = call
  const latestClaimsFirst = getClaims(db, giver.userId, course.id).toReversed()
  return {
    courseId: course.id,
    courseBeFree: course.isFree,
    shareTitle: course.title,
    publisherLogo: course.expert.avatar,
    publisherName: course.expert.name,
    publishTime: course.publishedAt,
    givingUserHeadImg: giver.headImgUrl,
    givingUserNickName: giver.nickName,
    givingNum: MAX_CLAIMS,
    getNum: latestClaimsFirst.length,
    getUnclaimed: MAX_CLAIMS - latestClaimsFirst.length,
    givingUsersPojoList: paginate(latestClaimsFirst, fields.pageNumber, fields.pageSize).map((claim) =>
      toClaimRow(db, claim),
    ),
  }
}

function toClaimRow(db: Database, { friendId, claimedAt }: Claim) {
  const friend = findUser(db, friendId)
  return { headImgUrl: friend?.headImgUrl, nickName: friend?.nickName, payTime: formatToMinute(claimedAt) }
}

export default defineEndpoints({
  /** Returns the gift, for the pages of the giver and of the friends. */
  getGivingCourseDetail: (call) => {
    const { course, giver } = requireGift(call, call.fields.courseId)
    return {
      ...getGiftFields(call, giver, course),
      columnId: course.columnId,
      courseShelves: Number(course.isPublished),
      shareContent: findColumn(course.columnId)?.subtitle,
      shareLogo: course.cover,
    }
  },

  /** Claims the gift for the friend who is logged in. */
  givingLesson: (call) => {
    const { db, requireUser, fields } = call
    const friend = requireUser()
    const { course, giver } = requireGift(call, fields.pkId)
    if (!course.isPublished) throwRejection(WITHDRAWN)
    claimCourse(call, { giver, courseId: course.id, friendHasCourse: canStudy(db, friend, course) })
    grantCourse(db, friend.userId, course.id)
  },

  /** Returns the gift of a team course. */
  getTeamGivingCourseDetail: (call) => {
    const { course, column, giver } = requireTeamGift(call, call.fields.courseId)
    return {
      ...getGiftFields(call, giver, course),
      columnId: column.id,
      courseShelves: Number(column.isPublished),
      shareContent: column.subtitle,
      shareLogo: `/static/square/${course.topic}-1.png`,
    }
  },

  /** Claims the gift of a team course for the friend who is logged in. */
  teamGivingLesson: (call) => {
    const friend = call.requireUser()
    const { course, column, giver, isExpired } = requireTeamGift(call, call.fields.pkId)
    if (!column.isPublished) throwRejection(WITHDRAWN)
    if (isExpired) return { isOverdue: true }
    const friendHasCourse = course.isFree || findTeamAccess(call.db, friend.userId, column.id) !== undefined
    // This needs no `grantCourse`, because the endpoints for team courses look up the claim.
    claimCourse(call, { giver, courseId: course.id, friendHasCourse })
    return { isOverdue: false }
  },
})
