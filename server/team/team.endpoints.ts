import { ITEM_TYPE } from '../../src/apis/records/player'
import { hasClaimedCourse } from '../database/catalogue/gifts'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import type { Database } from '../core/database'
import type { Lesson } from '../database/lessons/lesson'
import { getRecording } from '../database/lessons/recordings'
import { toHtml } from '../database/lessons/toHtml'
import { getUserFields } from '../database/lessons/responseFields'
import { countReportedPlays } from '../database/player/playbackRecords'
import { definePlaylist } from '../database/player/playlists'
import { hasFinishedItem } from '../database/reports/reports'
import {
  findAccess,
  getCover,
  getDaysLeft,
  findTeamColumn,
  teamColumns,
  type TeamColumn,
} from '../database/team/columns'
import { getPublished, findTeamLesson, teamLessons, findTeamVideo, teamVideos } from '../database/team/content'

/** The value of `type` for a list that contains only the user's own columns. */
const OWN_ONLY = '1'

const askedColumn = ({ fields }: Call) => findTeamColumn(fields.columnId) ?? rejectRequest('专栏不存在')
const accessOf = ({ db, user }: Call, { id }: TeamColumn) => findAccess(db, user?.userId, id)
const inOrder = <T>(rows: T[], { fields }: Call) => (fields.order === 'asc' ? rows : [...rows].reverse())

const mayStudy = (db: Database, userId: number | undefined, { id, isFree, columnId }: Lesson) =>
  isFree || Boolean(findAccess(db, userId, columnId!)) || hasClaimedCourse(db, userId, id)

definePlaylist(ITEM_TYPE.TEAM_COURSE, ({ db, fields, userId }) => {
  const column = findTeamColumn(findTeamLesson(fields.id)?.columnId)
  return getPublished(teamLessons, column?.id).map((lesson) => {
    const canBuy = mayStudy(db, userId, lesson)
    return { ...lesson, canBuy, canShelves: column?.onShelf, path: canBuy ? lesson.path : '' }
  })
})

const standing = (call: Call, column: TeamColumn) => ({
  title: column.title,
  canBuy: Boolean(accessOf(call, column)),
  canShelves: column.onShelf,
  shareDescribe: column.line,
  shareImg: `/static/square/${column.topic}-1.png`,
})

function courseRow({ db, user, origin }: Call, { id, title, video, initialStudyCount: reads, path }: Lesson) {
  return {
    courseId: id,
    courseTitle: title,
    canVideo: Boolean(video),
    studyCount: reads + countReportedPlays(db, 'team', id),
    audioUrl: path && origin + path,
    userReadStatus: user !== undefined && hasFinishedItem(db, user.userId, 'course', id),
  }
}

/** Fields that all lessons have. For team courses many are missing, such as the previous and next lesson. */
const common = (call: Call, { expert, isPublished, publishedAt, title, cover, columnId }: Lesson) => ({
  shelves: isPublished,
  publisherName: expert.name,
  publisherLogo: expert.avatar,
  publishTime: publishedAt,
  black: getUserFields(call).black,
  shareTitle: title,
  shareContent: findTeamColumn(columnId)?.line,
  shareLogo: cover,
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

export default defineEndpoints({
  getTeamColumnList: (call) => {
    const rows = teamColumns
      .filter(({ onShelf }) => onShelf)
      .map((column) => ({
        columnId: column.id,
        title: column.title,
        mainImg: getCover(column),
        surplusDay: getDaysLeft(call.db, accessOf(call, column)),
      }))
    const payColumnList = rows.filter(({ surplusDay }) => surplusDay > 0)
    const columnList = call.fields.type === OWN_ONLY ? [] : rows.filter(({ surplusDay }) => surplusDay === 0)
    return { payColumnList, columnList, total: payColumnList.length }
  },

  getTeamColumnIntroduce: (call) => {
    const column = askedColumn(call)
    const { path, seconds } = getRecording(column.trailer)
    return {
      ...standing(call, column),
      columnId: column.id,
      price: column.price / 100,
      introduceImg: `${call.origin}/team-posters/${column.id}.svg`,
      videoUrl: call.origin + path,
      videoImg: `/static/cover/${column.topic}-2.png`,
      videoDuration: seconds,
      qrCode: '/static/icon/qr-code.png',
    }
  },

  getTeamCourseList: (call) => {
    const column = askedColumn(call)
    const access = accessOf(call, column)
    const lessons = access ? inOrder(getPublished(teamLessons, column.id), call) : []
    return {
      ...standing(call, column),
      canShelvesVideo: getPublished(teamVideos, column.id).length > 0,
      stageThemeList: [...new Set(lessons.map(({ stage }) => stage))].map((stageThemeName) => ({
        stageThemeName,
        courseList: lessons.filter(({ stage }) => stage === stageThemeName).map((one) => courseRow(call, one)),
      })),
      courseTotal: lessons.length,
      surplusDay: getDaysLeft(call.db, access),
      mainImg: getCover(column),
      coverImg: `/static/square/${column.topic}-1.png`,
    }
  },

  getTeamVideoList: (call) => {
    const videos = inOrder(getPublished(teamVideos, askedColumn(call).id), call)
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

  getTeamCourseDetail: (call) => {
    const { db, user, origin, fields } = call
    const lesson = findTeamLesson(fields.courseId) ?? rejectRequest('课程不存在')
    const column = findTeamColumn(lesson.columnId)!
    const access = accessOf(call, column)
    const isPower = mayStudy(db, user?.userId, lesson)
    /** Without access, the user can't see the content. */
    const ifAllowed = <T>(what: T) => (isPower ? what : undefined)
    return {
      ...common(call, lesson),
      courseId: lesson.id,
      columnId: column.id,
      canShelves: column.onShelf,
      isPower,
      writerId: column.expert,
      courseBeFree: lesson.isFree,
      courseTitle: lesson.title,
      courseLogo: lesson.cover,
      courseContent: ifAllowed(toHtml(lesson.text, origin)),
      videoAddress: ifAllowed(lesson.video && origin + lesson.video.path),
      videoDuration: lesson.video?.seconds,
      resourceAddress: ifAllowed(lesson.path && origin + lesson.path),
      resourceDuration: lesson.seconds,
      orderId: access?.orderId,
      isGiving: Boolean(access) && !lesson.isFree,
    }
  },

  getTeamVideoDetail: (call) => {
    const video = findTeamVideo(call.fields.videoId) ?? rejectRequest('视频不存在')
    return {
      ...common(call, video),
      videoTitle: video.title,
      videoLogo: video.cover,
      videoContent: toHtml(video.text, call.origin),
      resourceAddress: video.video && call.origin + video.video.path,
      resourceDuration: video.video?.seconds,
      createTime: video.publishedAt,
    }
  },
})
