/**
 * Team columns (团队服务), with their courses and videos. A team column contains the lessons of a coach. Users buy access
 * to it for a number of days.
 *
 * Some names in the responses are misleading: `canBuy` means that the user has access to the column or course,
 * `canShelves` that the column is published, `isPower` that the user can study the course, and `isGiving` that the user
 * can give it to friends.
 */

import { ITEM_TYPE } from '../../src/apis/records/player'
import type { Database } from '../core/database'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { hasClaimedCourse } from '../database/catalogue/gifts'
import type { Lesson } from '../database/lessons/lesson'
import { getRecording } from '../database/lessons/recordings'
import { getViewerFields } from '../database/lessons/responseFields'
import { toHtml } from '../database/lessons/toHtml'
import { getPlayCountSinceStart } from '../database/player/playbackRecords'
import { definePlaylist } from '../database/player/playlists'
import { hasFinishedItem } from '../database/reports/reports'
import { countDaysLeft, findTeamAccess } from '../database/team/access'
import { findTeamColumn, getSquareTeamCover, getTeamColumnCover } from '../database/team/columns'
import { teamColumns, type TeamColumn } from '../database/team/columnSeeds'
import { findTeamCourse, findTeamVideo, getPublishedLessons, teamCourses, teamVideos } from '../database/team/lessons'

/** With this value of `type`, the list contains only the columns that the user has bought. */
const BOUGHT_ONLY = '1'

export default defineEndpoints({
  getTeamColumnList(call) {
    // Withdrawn columns are missing even for users who have bought them, because nobody can open them.
    const publishedColumns = teamColumns.filter(({ isPublished }) => isPublished)
    const rows = publishedColumns.map((column) => ({
      columnId: column.id,
      title: column.title,
      mainImg: getTeamColumnCover(column),
      surplusDay: countDaysLeft(call.db, findUserAccess(call, column)),
    }))
    const boughtRows = rows.filter(({ surplusDay }) => surplusDay > 0)
    const otherRows = rows.filter(({ surplusDay }) => surplusDay === 0)
    return {
      payColumnList: boughtRows,
      total: boughtRows.length,
      columnList: call.fields.type === BOUGHT_ONLY ? [] : otherRows,
    }
  },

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

  /** Without access to the column, the list of courses is empty. */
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

  /** Unlike the courses, the videos are free for everyone. */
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

  getTeamCourseDetail(call) {
    const { db, user, origin, fields } = call
    const course = findTeamCourse(fields.courseId) ?? rejectRequest('课程不存在')
    const column = findTeamColumn(course.columnId)!
    const access = findUserAccess(call, column)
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
      // `path` and `seconds` of a lesson belong to its audio recording.
      resourceAddress: canStudy && course.audioPath ? origin + course.audioPath : undefined,
      resourceDuration: course.audioSeconds,
      orderId: access?.orderId,
      isGiving: access !== undefined && !course.isFree,
    }
  },

  getTeamVideoDetail(call) {
    const lesson = findTeamVideo(call.fields.videoId) ?? rejectRequest('视频不存在')
    return {
      ...toLessonFields(call, lesson),
      videoTitle: lesson.title,
      videoLogo: lesson.cover,
      videoContent: toHtml(lesson.text, call.origin),
      resourceAddress: lesson.video && call.origin + lesson.video.path,
      resourceDuration: lesson.video?.seconds,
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

const getRequestedColumn = ({ fields }: Call) => findTeamColumn(fields.columnId) ?? rejectRequest('专栏不存在')

const findUserAccess = ({ db, user }: Call, column: TeamColumn) => findTeamAccess(db, user?.userId, column.id)

/** Users can also study free courses, and those that a friend has given them. */
const canStudyCourse = (db: Database, userId: number | undefined, { id, isFree, columnId }: Lesson): boolean =>
  isFree || findTeamAccess(db, userId, columnId!) !== undefined || hasClaimedCourse(db, userId, id)

/** `lessons` are sorted from old to new. By default, the server sends the newest first. */
const sortAsRequested = <L extends Lesson>({ fields }: Call, lessons: L[]) =>
  fields.order === 'asc' ? lessons : lessons.toReversed()

const toColumnFields = (call: Call, column: TeamColumn) => ({
  title: column.title,
  canBuy: findUserAccess(call, column) !== undefined,
  canShelves: column.isPublished,
  shareDescribe: column.subtitle,
  shareImg: getSquareTeamCover(column),
})

const toCourseRow = ({ db, user, origin }: Call, { id, title, video, initialStudyCount, audioPath }: Lesson) => ({
  courseId: id,
  courseTitle: title,
  canVideo: video !== undefined,
  studyCount: initialStudyCount + getPlayCountSinceStart(db, 'team', id),
  audioUrl: audioPath && origin + audioPath,
  // Reports of finished lessons don't distinguish team courses from other courses. No two of them have the same id.
  userReadStatus: user !== undefined && hasFinishedItem(db, user.userId, 'course', id),
})

/** The fields that courses and videos have in common with all other kinds of lessons. */
const toLessonFields = (call: Call, lesson: Lesson) => ({
  shelves: lesson.isPublished,
  publisherName: lesson.expert.name,
  publisherLogo: lesson.expert.avatar,
  publishTime: lesson.publishedAt,
  black: getViewerFields(call).black, // A moderator has banned the user from writing.
  shareTitle: lesson.title,
  shareContent: findTeamColumn(lesson.columnId)?.subtitle,
  shareLogo: lesson.cover,
  // The server never sends these fields for team columns, but the type of the response requires them here.
  userAttention: undefined,
  unconcernedImage: undefined,
  favorites: undefined,
  pre: undefined,
  next: undefined,
  recommendReadPojoList: undefined,
  recommendTel: undefined,
  recommendHeadPortrait: undefined,
  recommendRealName: undefined,
  lockStatus: undefined,
  qrCodeUrl: undefined,
})
