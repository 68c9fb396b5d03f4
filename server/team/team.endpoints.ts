import { wasGiven } from '../world/catalogue/gifts'
import { family, refuse, type Call } from '../core/family'
import type { World } from '../core/world'
import { html, recording, type Piece } from '../world/lessons/content'
import { readerFields } from '../world/lessons/fields'
import { listening, shelve } from '../world/player/audio'
import { reports } from '../world/reports/reports'
import { accessTo, coverOf, daysLeft, teamColumnOf, teamColumns, type TeamColumn } from '../world/team/columns'
import { offeredIn, teamLessonOf, teamLessons, teamVideoOf, teamVideos } from '../world/team/content'

const PLAY_TYPE = 16
/** The list of this type holds the member's own columns alone. */
const OWN_ONLY = '1'

const askedColumn = ({ fields }: Call) => teamColumnOf(fields.columnId) ?? refuse(1, '专栏不存在')
const accessOf = ({ world, member }: Call, { id }: TeamColumn) => accessTo(world, member?.userId, id)
const inOrder = <T>(rows: T[], { fields }: Call) => (fields.order === 'asc' ? rows : [...rows].reverse())

const mayStudy = (world: World, userId: number | undefined, { id, free, columnId }: Piece) =>
  free || Boolean(accessTo(world, userId, columnId!)) || wasGiven(world, userId, id)

shelve(PLAY_TYPE, ({ world, fields, userId }) => {
  const column = teamColumnOf(teamLessonOf(fields.id)?.columnId)
  return offeredIn(teamLessons, column?.id).map((lesson) => {
    const canBuy = mayStudy(world, userId, lesson)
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

function courseRow({ world, member, origin }: Call, { id, title, video, reads, path }: Piece) {
  const finished = member && reports(world).finished.get(member.userId)
  return {
    courseId: id,
    courseTitle: title,
    canVideo: Boolean(video),
    studyCount: reads + (listening(world).plays.get(`team ${id}`) ?? 0),
    audioUrl: path && origin + path,
    userReadStatus: finished?.has(`course ${id}`) ?? false,
  }
}

/** What the lessons of a team share with all others. They have no neighbours, no further reading and no study group. */
const common = (call: Call, { expert, onShelf, created, title, cover, columnId }: Piece) => ({
  shelves: onShelf,
  publisherName: expert.name,
  publisherLogo: expert.avatar,
  publishTime: created,
  black: readerFields(call).black,
  shareTitle: title,
  shareContent: teamColumnOf(columnId)?.line,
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

export default family({
  getTeamColumnList: (call) => {
    const rows = teamColumns
      .filter(({ onShelf }) => onShelf)
      .map((column) => ({
        columnId: column.id,
        title: column.title,
        mainImg: coverOf(column),
        surplusDay: daysLeft(call.world, accessOf(call, column)),
      }))
    const payColumnList = rows.filter(({ surplusDay }) => surplusDay > 0)
    const columnList = call.fields.type === OWN_ONLY ? [] : rows.filter(({ surplusDay }) => surplusDay === 0)
    return { payColumnList, columnList, total: payColumnList.length }
  },

  getTeamColumnIntroduce: (call) => {
    const column = askedColumn(call)
    const { path, seconds } = recording(column.trailer)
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
    const lessons = access ? inOrder(offeredIn(teamLessons, column.id), call) : []
    return {
      ...standing(call, column),
      canShelvesVideo: offeredIn(teamVideos, column.id).length > 0,
      stageThemeList: [...new Set(lessons.map(({ stage }) => stage))].map((stageThemeName) => ({
        stageThemeName,
        courseList: lessons.filter(({ stage }) => stage === stageThemeName).map((one) => courseRow(call, one)),
      })),
      courseTotal: lessons.length,
      surplusDay: daysLeft(call.world, access),
      mainImg: coverOf(column),
      coverImg: `/static/square/${column.topic}-1.png`,
    }
  },

  getTeamVideoList: (call) => {
    const videos = inOrder(offeredIn(teamVideos, askedColumn(call).id), call)
    return {
      videoTotal: videos.length,
      teamVideoList: videos.map(({ id, title, cover, created }) => ({
        videoId: id,
        videoTitle: title,
        coverImg: cover,
        createTime: created,
      })),
    }
  },

  getTeamCourseDetail: (call) => {
    const { world, member, origin, fields } = call
    const lesson = teamLessonOf(fields.courseId) ?? refuse(1, '课程不存在')
    const column = teamColumnOf(lesson.columnId)!
    const access = accessOf(call, column)
    const isPower = mayStudy(world, member?.userId, lesson)
    /** Nothing to study for whoever may not. */
    const given = <T>(what: T) => (isPower ? what : undefined)
    return {
      ...common(call, lesson),
      courseId: lesson.id,
      columnId: column.id,
      canShelves: column.onShelf,
      isPower,
      writerId: column.expert,
      courseBeFree: lesson.free,
      courseTitle: lesson.title,
      courseLogo: lesson.cover,
      courseContent: given(html(lesson.text, origin)),
      videoAddress: given(lesson.video && origin + lesson.video.path),
      videoDuration: lesson.video?.seconds,
      resourceAddress: given(lesson.path && origin + lesson.path),
      resourceDuration: lesson.seconds,
      orderId: access?.orderId,
      isGiving: Boolean(access) && !lesson.free,
    }
  },

  getTeamVideoDetail: (call) => {
    const piece = teamVideoOf(call.fields.videoId) ?? refuse(1, '视频不存在')
    return {
      ...common(call, piece),
      videoTitle: piece.title,
      videoLogo: piece.cover,
      videoContent: html(piece.text, call.origin),
      resourceAddress: piece.video && call.origin + piece.video.path,
      resourceDuration: piece.video?.seconds,
      createTime: piece.created,
    }
  },
})
