/**
 * The endpoints for the courses and videos of team columns: their detail pages, and the courses as a playlist.
 *
 * Some names in the responses are misleading: `canShelves` means that the column is published, `isPower` that the user
 * can study the course, and `isGiving` that the user can give it to friends.
 */

import { ITEM_TYPE } from '../../src/apis/records/player'
import type { Database } from '../core/database'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { hasClaimedCourse } from '../database/catalogue/gifts'
import type { Lesson } from '../database/lessons/lesson'
import { getViewerFields } from '../database/lessons/responseFields'
import { toHtml } from '../database/lessons/toHtml'
import { definePlaylist } from '../database/player/playlists'
import { findTeamAccess } from '../database/team/access'
import { findTeamColumn } from '../database/team/columns'
import { findTeamCourse, findTeamVideo, getPublishedLessons, teamCourses } from '../database/team/lessons'

export default defineEndpoints({
  getTeamCourseDetail(call) {
    const { db, user, origin, fields } = call
    const course = findTeamCourse(fields.courseId) ?? throwRejection('课程不存在')
    const column = findTeamColumn(course.columnId)!
    const access = findTeamAccess(db, user?.userId, column.id)
    const canStudy = canStudyCourse(db, user?.userId, course)
    return {
      ...toLessonFields(call, course),
      courseId: course.id,
      columnId: column.id,
      canShelves: column.isPublished,
      isPower: canStudy,
      writerId: column.coachId,
      courseBeFree: course.isFree,
      courseTitle: course.title,
      courseLogo: course.cover,
      courseContent: canStudy ? toHtml(course.text, origin) : undefined,
      videoAddress: canStudy && course.video ? origin + course.video.path : undefined,
      videoDuration: course.video?.seconds,
      resourceAddress: canStudy && course.audioPath ? origin + course.audioPath : undefined,
      resourceDuration: course.audioSeconds,
      orderId: access?.orderId,
      isGiving: access !== undefined && !course.isFree,
    }
  },

  getTeamVideoDetail(call) {
    const { video, ...lesson } = findTeamVideo(call.fields.videoId) ?? throwRejection('视频不存在')
    return {
      ...toLessonFields(call, lesson),
      videoTitle: lesson.title,
      videoLogo: lesson.cover,
      videoContent: toHtml(lesson.text, call.origin),
      resourceAddress: video && call.origin + video.path,
      resourceDuration: video?.seconds,
      createTime: lesson.publishedAt,
    }
  },
})

/** The player gets all published courses of the column. It can't play those that the user hasn't bought. */
definePlaylist(ITEM_TYPE.TEAM_COURSE, ({ db, fields, user }) => {
  const currentCourse = findTeamCourse(fields.id)
  const column = findTeamColumn(currentCourse?.columnId)
  return getPublishedLessons(teamCourses, column?.id).map((course) => {
    const canStudy = canStudyCourse(db, user?.userId, course)
    return {
      ...course,
      hasColumnAccess: canStudy,
      isColumnPublished: column?.isPublished,
      audioPath: canStudy ? course.audioPath : '',
    }
  })
})

/**
 * Whether the user can study a course. Users can study free courses, the courses of columns that they have bought, and
 * gifts from friends.
 */
const canStudyCourse = (db: Database, userId: number | undefined, { id, isFree, columnId }: Lesson): boolean =>
  isFree || findTeamAccess(db, userId, columnId!) !== undefined || hasClaimedCourse(db, userId, id)

/** Returns the fields that courses and videos have in common. */
const toLessonFields = (call: Call, lesson: Lesson) => ({
  shelves: lesson.isPublished,
  publisherName: lesson.expert.name,
  publisherLogo: lesson.expert.avatar,
  publishTime: lesson.publishedAt,
  black: getViewerFields(call).black, // A moderator has banned the user from writing.
  shareTitle: lesson.title,
  shareContent: findTeamColumn(lesson.columnId)?.subtitle,
  shareLogo: lesson.cover,
})
