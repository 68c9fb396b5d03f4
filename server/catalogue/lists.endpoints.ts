import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { users } from '../core/users'
import { DAY, inMilliseconds } from '../core/time'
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
} from '../database/lessons/content'
import { hasOpened } from '../database/player/playbackRecords'
import { getActivityArticles, getActivityVideos } from '../database/videos/review'

/**
 * The sections of the catalogue: teachers, audio lessons, articles, videos, lectures and the latest content of all
 * kinds.
 */

const PLATFORM_WRITER_ID = 1
const teacherColumns = columns.filter(({ writerId }) => writerId !== PLATFORM_WRITER_ID)

const getSectionName = ({ db, fields }: Call) =>
  homePage(db).sections.find(({ cateId }) => cateId === Number(fields.cateId))?.name

/** Returns the requested page of a section, and the fields that the responses of all sections share. */
function getSection(call: Call, kind: Kind, searchText = '') {
  const { categoryId, order, currentPage, pageSize } = call.fields
  const allPieces = offered(kind)
  const isInCategory = ({ category }: Piece) => !Number(categoryId) || category === Number(categoryId)
  const foundPieces = allPieces.filter((piece) => isInCategory(piece) && piece.title.includes(searchText.trim()))
  const usedCategories = categories.filter(({ id }) => allPieces.some(({ category }) => category === id))
  return {
    pieces: paginate(order === 'asc' ? foundPieces : foundPieces.reverse(), currentPage, pageSize),
    commonFields: {
      cateName: getSectionName(call),
      total: foundPieces.length,
      categoryPojoList: usedCategories.map(({ id, name }) => ({ code: id, value: name })),
    },
  }
}

/** 1 if the user has opened the piece. The first user has also opened everything that is older than 25 days. */
function getReadStatus({ db, user }: Call, { kind, id, created }: Piece) {
  const isOldForFirstUser = user === users(db).all[0] && created < db.now() - 25 * DAY
  return Number(isOldForFirstUser || hasOpened(db, user?.userId, kind, id))
}

const toAudioRow = (call: Call, audio: Piece) => ({
  audioId: audio.id,
  audioTitle: audio.title,
  audioCreateTime: audio.created,
  audioPlayAddress: audio.path && call.origin + audio.path,
  audioReadCounts: readsOf(call.db, audio),
})

function getTeacher(column: Column) {
  const { avatar, name, motto, job, about } = experts.find(({ id }) => id === column.expert)!
  return { teacherFields: { teacherLogo: avatar, expertName: name, vision: motto, job }, about }
}

/** The types of the weekly updates. For courses of teachers, the category's id is that of the column. */
const UPDATE_TYPE = { COURSE: 1, TEACHER: 2, AUDIO: 3, VIDEO: 4, ARTICLE: 5, LECTURE: 7 }
const OLDEST_FIRST = '1'

export default defineEndpoints({
  getAudioList: (call) => {
    const { pieces, commonFields } = getSection(call, 'audio')
    return { ...commonFields, audioList: pieces.map((audio) => toAudioRow(call, audio)) }
  },

  getLearningList: (call) => {
    const order = call.fields.order === 'sort asc' ? 'asc' : 'desc'
    const { pieces, commonFields } = getSection({ ...call, fields: { ...call.fields, order } }, 'audio')
    const audioList = pieces.map((audio) => ({
      ...toAudioRow(call, audio),
      hasVideo: Boolean(audio.video),
      userReadStatus: getReadStatus(call, audio),
      isBuy: 1,
    }))
    return { total: commonFields.total, audioList }
  },

  getArticleList: (call) => {
    if (call.fields.articleType) return getActivityArticles(call)
    const { pieces, commonFields } = getSection(call, 'article', call.fields.courseTitle)
    const articleList = pieces.map((article) => ({
      articleId: article.id,
      articleTitle: article.title,
      articleLogo: article.cover,
      articleCreateTime: inMilliseconds(article.created),
      articleReadCounts: readsOf(call.db, article),
    }))
    return { ...commonFields, articleList }
  },

  getVideoList: (call) => {
    if (call.fields.videoType) return getActivityVideos(call)
    const { pieces, commonFields } = getSection(call, 'video', call.fields.videoName)
    const videoList = pieces.map((video) => ({
      videoId: video.id,
      videoTitle: video.title,
      videoLogo: video.cover,
      videoThumbnail: undefined,
      videoDuration: video.video?.seconds,
      videoCreateTime: inMilliseconds(video.created),
      videoReadCounts: readsOf(call.db, video),
      userReadStatus: getReadStatus(call, video),
    }))
    return { ...commonFields, videoList }
  },

  getPublicLectureList: (call) => {
    const { pieces, commonFields } = getSection(call, 'publicLecture')
    const publicLectureListPojo = pieces.map((lecture) => ({
      id: lecture.id,
      title: lecture.title,
      createTime: lecture.created,
      playAddress: lecture.path && call.origin + lecture.path,
      readCounts: readsOf(call.db, lecture),
      userReadStatus: getReadStatus(call, lecture),
    }))
    return { ...commonFields, publicLectureListPojo }
  },

  getWeeklyUpdatesScreen: () => [
    { type: UPDATE_TYPE.COURSE, id: 0, name: '家庭健康课' },
    ...teacherColumns.map(({ id, name }) => ({ type: UPDATE_TYPE.TEACHER, id, name })),
    { type: UPDATE_TYPE.AUDIO, id: 0, name: '每天一分钟' },
    { type: UPDATE_TYPE.VIDEO, id: 0, name: '视频' },
    { type: UPDATE_TYPE.ARTICLE, id: 0, name: '图文' },
    { type: UPDATE_TYPE.LECTURE, id: 0, name: '公益讲座' },
  ],

  getWeeklyUpdates: ({ fields }) => {
    const { type, cateId, sort, pageIndex, pageSize } = fields
    const updates = news().filter(({ resourceType, writerId, columnId }) => {
      if (!type) return true
      if (Number(type) === UPDATE_TYPE.TEACHER) return columnId === Number(cateId)
      return resourceType === Number(type) && writerId === PLATFORM_WRITER_ID
    })
    const sortedUpdates = sort === OLDEST_FIRST ? updates : updates.reverse()
    return {
      count: updates.length,
      weeklyUpdatesPojoList: paginate(sortedUpdates, pageIndex, pageSize).map((update) => ({
        id: update.id,
        type: update.resourceType,
        writerId: update.writerId,
        audioId: update.kind === 'audio' && update.path ? update.id : update.audioId,
        unid: `${update.id}_${update.resourceType}`,
        title: update.title,
        showImg: update.cover,
        createTime: update.created,
      })),
    }
  },

  TeacherColumn: (call) => ({
    cateName: getSectionName(call),
    total: teacherColumns.length,
    teacherColumnPojo: paginate(teacherColumns, call.fields.pageNumber, call.fields.pageSize).map((column) => ({
      ...getTeacher(column).teacherFields,
      columnId: column.id,
      writerId: column.writerId,
      readCounts: column.learners,
    })),
  }),

  TeacherBrief: ({ fields, origin }) => {
    const column = columnOf(fields.columnId) ?? rejectRequest('专栏不存在')
    const { teacherFields, about } = getTeacher(column)
    const introduction = `## 关于${teacherFields.expertName}\n${about.trim()}${column.introduction}`
    return { ...teacherFields, introduction: html(introduction, origin) }
  },
})
