import { family, pageOf, refuse, type Call } from '../core/family'
import { members } from '../core/members'
import { DAY, inMs } from '../core/time'
import {
  categories,
  columnOf,
  columns,
  experts,
  homePage,
  html,
  news,
  offered,
  readsOf,
  type Column,
  type Kind,
  type Piece,
} from '../world/lessons/content'
import { listening } from '../world/lessons/listening'
import { articlesOfRun, videosOfRun } from '../world/videos/review'

/** The lists of whole sections: teachers, audio, articles, videos, lectures and the week's news. */

const PLATFORM = 1

const sectionName = ({ world, fields }: Call) =>
  homePage(world).sections.find(({ cateId }) => cateId === Number(fields.cateId))?.name

/** One page of a kind, by category, word and order, with what all these lists say beside their rows. */
function section(call: Call, kind: Kind, word = '') {
  const { categoryId, order, currentPage, pageSize } = call.fields
  const all = offered(kind)
  const found = all.filter(
    ({ category, title }) => (!Number(categoryId) || category === Number(categoryId)) && title.includes(word.trim()),
  )
  return {
    pieces: pageOf(order === 'asc' ? found : found.reverse(), currentPage, pageSize),
    about: {
      cateName: sectionName(call),
      total: found.length,
      categoryPojoList: categories
        .filter(({ id }) => all.some(({ category }) => category === id))
        .map(({ id, name }) => ({ code: id, value: name })),
    },
  }
}

/** The first member has been through all but the last few weeks. */
function readStatus({ world, member }: Call, { kind, id, created }: Piece) {
  const before = member === members(world).all[0] && created < world.now() - 25 * DAY
  return Number(before || listening(world).opened.has(`${member?.userId} ${kind} ${id}`))
}

const audioRow = (call: Call, one: Piece) => ({
  audioId: one.id,
  audioTitle: one.title,
  audioCreateTime: one.created,
  audioPlayAddress: one.path && call.origin + one.path,
  audioReadCounts: readsOf(call.world, one),
})

function teacherOf({ expert }: Column) {
  const { avatar, name, motto, job, about } = experts.find(({ id }) => id === expert)!
  return { card: { teacherLogo: avatar, expertName: name, vision: motto, job }, about }
}

/** By the weekly news' own numbers. A teacher's courses have one of their own, with the column as its id. */
const WEEKLY = { COURSE: 1, TEACHER: 2, AUDIO: 3, VIDEO: 4, ARTICLE: 5, LECTURE: 7 }
const OLDEST_FIRST = '1'
const teacherColumns = columns.filter(({ writerId }) => writerId !== PLATFORM)

export default family({
  getAudioList: (call) => {
    const { pieces, about } = section(call, 'audio')
    return { ...about, audioList: pieces.map((one) => audioRow(call, one)) }
  },

  getLearningList: (call) => {
    const order = call.fields.order === 'sort asc' ? 'asc' : 'desc'
    const { pieces, about } = section({ ...call, fields: { ...call.fields, order } }, 'audio')
    const audioList = pieces.map((one) => ({
      ...audioRow(call, one),
      hasVideo: Boolean(one.video),
      userReadStatus: readStatus(call, one),
      isBuy: 1,
    }))
    return { total: about.total, audioList }
  },

  getArticleList: (call) => {
    if (call.fields.articleType) return articlesOfRun(call)
    const { pieces, about } = section(call, 'article', call.fields.courseTitle)
    const articleList = pieces.map((one) => ({
      articleId: one.id,
      articleTitle: one.title,
      articleLogo: one.cover,
      articleCreateTime: inMs(one.created),
      articleReadCounts: readsOf(call.world, one),
    }))
    return { ...about, articleList }
  },

  getVideoList: (call) => {
    if (call.fields.videoType) return videosOfRun(call)
    const { pieces, about } = section(call, 'video', call.fields.videoName)
    const videoList = pieces.map((one) => ({
      videoId: one.id,
      videoTitle: one.title,
      videoLogo: one.cover,
      videoThumbnail: undefined,
      videoDuration: one.video?.seconds,
      videoCreateTime: inMs(one.created),
      videoReadCounts: readsOf(call.world, one),
      userReadStatus: readStatus(call, one),
    }))
    return { ...about, videoList }
  },

  getPublicLectureList: (call) => {
    const { pieces, about } = section(call, 'publicLecture')
    const publicLectureListPojo = pieces.map((one) => ({
      id: one.id,
      title: one.title,
      createTime: one.created,
      playAddress: one.path && call.origin + one.path,
      readCounts: readsOf(call.world, one),
      userReadStatus: readStatus(call, one),
    }))
    return { ...about, publicLectureListPojo }
  },

  getWeeklyUpdatesScreen: () => [
    { type: WEEKLY.COURSE, id: 0, name: '家庭健康课' },
    ...teacherColumns.map(({ id, name }) => ({ type: WEEKLY.TEACHER, id, name })),
    { type: WEEKLY.AUDIO, id: 0, name: '每天一分钟' },
    { type: WEEKLY.VIDEO, id: 0, name: '视频' },
    { type: WEEKLY.ARTICLE, id: 0, name: '图文' },
    { type: WEEKLY.LECTURE, id: 0, name: '公益讲座' },
  ],

  getWeeklyUpdates: ({ fields: { type, cateId, sort, pageIndex, pageSize } }) => {
    const found = news().filter(({ resourceType, writerId, columnId }) =>
      Number(type) === WEEKLY.TEACHER
        ? columnId === Number(cateId)
        : !type || (resourceType === Number(type) && writerId === PLATFORM),
    )
    return {
      count: found.length,
      weeklyUpdatesPojoList: pageOf(sort === OLDEST_FIRST ? found : found.reverse(), pageIndex, pageSize).map(
        (one) => ({
          id: one.id,
          type: one.resourceType,
          writerId: one.writerId,
          audioId: one.kind === 'audio' && one.path ? one.id : one.audioId,
          unid: `${one.id}_${one.resourceType}`,
          title: one.title,
          showImg: one.cover,
          createTime: one.created,
        }),
      ),
    }
  },

  TeacherColumn: (call) => ({
    cateName: sectionName(call),
    total: teacherColumns.length,
    teacherColumnPojo: pageOf(teacherColumns, call.fields.pageNumber, call.fields.pageSize).map((column) => ({
      ...teacherOf(column).card,
      columnId: column.id,
      writerId: column.writerId,
      readCounts: column.learners,
    })),
  }),

  TeacherBrief: ({ fields, origin }) => {
    const column = columnOf(fields.columnId) ?? refuse(1, '专栏不存在')
    const { card, about } = teacherOf(column)
    return { ...card, introduction: html(`## 关于${card.expertName}\n${about.trim()}${column.introduction}`, origin) }
  },
})
