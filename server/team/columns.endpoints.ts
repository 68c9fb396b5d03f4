/**
 * The endpoints for team columns (团队服务), with the lists of their courses and videos. A team column contains the lessons
 * of a coach. Users buy access to it for a number of days.
 *
 * Some names in the responses are misleading: `canBuy` means that the user has access to the column, `canShelves` that
 * the column is published, and `canShelvesVideo` that it has videos.
 */

import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import type { Lesson } from '../database/lessons/lesson'
import { getRecording } from '../database/lessons/recordings'
import { getPlayCountSinceStart } from '../database/player/playbackRecords'
import { hasFinishedItem } from '../database/reports/reports'
import { countDaysLeft, findTeamAccess } from '../database/team/access'
import { findTeamColumn, getSquareTeamCover, getTeamColumnCover } from '../database/team/columns'
import { teamColumns, type TeamColumn } from '../database/team/columnSeeds'
import { getPublishedLessons, teamCourses, teamVideos } from '../database/team/lessons'

/** With this `type`, the response lacks the columns that the user can't study. */
const ACCESSIBLE_ONLY = '1'

export default defineEndpoints({
  /** All columns. Those to which the user has access are in a list of their own. */
  getTeamColumnList(call) {
    // Withdrawn columns are missing even for users who have bought them, because the app doesn't open them.
    const publishedColumns = teamColumns.filter(({ isPublished }) => isPublished)
    const rows = publishedColumns.map((column) => ({
      columnId: column.id,
      title: column.title,
      mainImg: getTeamColumnCover(column),
      surplusDay: countDaysLeft(call.db, findUserAccess(call, column)),
    }))
    const rowsWithAccess = rows.filter(({ surplusDay }) => surplusDay > 0)
    const rowsWithoutAccess = rows.filter(({ surplusDay }) => surplusDay === 0)
    return {
      payColumnList: rowsWithAccess,
      total: rowsWithAccess.length,
      columnList: call.fields.type === ACCESSIBLE_ONLY ? [] : rowsWithoutAccess,
    }
  },

  /** The page that sells a column. */
  getTeamColumnIntroduce(call) {
    const column = getRequestedColumn(call)
    const introVideo = getRecording(column.introVideoFile)
    return {
      ...toColumnFields(call, column),
      columnId: column.id,
      price: column.price / 100,
      introduceImg: `${call.origin}/team-posters/${column.id}.svg`,
      videoUrl: call.origin + introVideo.path,
      videoImg: `/static/cover/${column.topic}-2.png`,
      videoDuration: introVideo.seconds,
      qrCode: '/static/icon/qr-code.png',
    }
  },

  /** The courses of a column. The list is empty if the user has no access to the column. */
  getTeamCourseList(call) {
    const column = getRequestedColumn(call)
    const access = findUserAccess(call, column)
    const courses = access ? sortAsRequested(call, getPublishedLessons(teamCourses, column.id)) : []
    const stages = [...new Set(courses.map(({ stage }) => stage))]
    return {
      ...toColumnFields(call, column),
      canShelvesVideo: getPublishedLessons(teamVideos, column.id).length > 0,
      stageThemeList: stages.map((stage) => ({
        stageThemeName: stage,
        courseList: courses.filter((course) => course.stage === stage).map((course) => toCourseRow(call, course)),
      })),
      courseTotal: courses.length,
      surplusDay: countDaysLeft(call.db, access),
      mainImg: getTeamColumnCover(column),
      coverImg: getSquareTeamCover(column),
    }
  },

  /** The videos of a column. They are free for everyone, unlike the courses. */
  getTeamVideoList(call) {
    const videos = sortAsRequested(call, getPublishedLessons(teamVideos, getRequestedColumn(call).id))
    return {
      videoTotal: videos.length,
      teamVideoList: videos.map(({ id, title, cover, publishedAt }) => ({
        videoId: id,
        videoTitle: title,
        coverImg: cover,
        createTime: publishedAt,
      })),
    }
  },
})

const getRequestedColumn = ({ fields }: Call) => findTeamColumn(fields.columnId) ?? throwRejection('专栏不存在')

const findUserAccess = ({ db, user }: Call, column: TeamColumn) => findTeamAccess(db, user?.userId, column.id)

/**
 * Returns the lessons in the requested order, which is the newest first by default. `lessons` has to start with the
 * oldest.
 */
const sortAsRequested = <L extends Lesson>({ fields }: Call, lessons: L[]) =>
  fields.order === 'asc' ? lessons : lessons.toReversed()

const toColumnFields = (call: Call, column: TeamColumn) => ({
  title: column.title,
  canBuy: findUserAccess(call, column) !== undefined,
  canShelves: column.isPublished,
  shareDescribe: column.subtitle,
  shareImg: getSquareTeamCover(column),
})

/**
 * Converts a course to the row of a list. The row contains the recording, so send it only to users with access to the
 * column.
 */
const toCourseRow = ({ db, user, origin }: Call, { id, title, video, initialStudyCount, audioPath }: Lesson) => ({
  courseId: id,
  courseTitle: title,
  canVideo: video !== undefined,
  studyCount: initialStudyCount + getPlayCountSinceStart(db, 'team', id),
  audioUrl: audioPath && origin + audioPath,
  // Reports of finished lessons don't distinguish team courses from other courses. No two of them have the same id.
  userReadStatus: user !== undefined && hasFinishedItem(db, user.userId, 'course', id),
})
