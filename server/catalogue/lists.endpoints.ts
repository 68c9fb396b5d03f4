/*
 * Answers the requests for the catalogue's lists, the weekly updates and the teachers' columns.
 * The lists of audio, articles, videos and lectures go through `getSection`, which filters, sorts
 * and cuts out one page, and each endpoint then renames the lessons' fields to those of its own
 * response. Article and video requests with a type leave this path before that. The weekly updates
 * mix several kinds of lessons, so they filter and sort for themselves.
 */
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { users } from '../core/users'
import { DAY, inMilliseconds } from '../core/time'
import { homePage } from '../database/home/homePage'
import { categories } from '../database/lessons/categories'
import { columns, findColumn, PLATFORM_WRITER_ID, type Column } from '../database/lessons/columns'
import { getExpert } from '../database/lessons/experts'
import type { Lesson, LessonKind } from '../database/lessons/lesson'
import { getCatalogueLessons, getNews, getStudyCount } from '../database/lessons/lessons'
import { toHtml } from '../database/lessons/toHtml'
import { hasOpened } from '../database/player/playbackRecords'
import { getActivityArticles, getActivityVideos } from '../database/videos/review'

/**
 * The sections of the catalogue: teachers, audio lessons, articles, videos, lectures and the latest content of all
 * kinds.
 */

const teacherColumns = columns.filter(({ writerId }) => writerId !== PLATFORM_WRITER_ID)

/**
 * Without a `cateId`, `Number` gives NaN, which equals no section's id, so the name is
 * `undefined`.
 */
const getSectionName = ({ db, fields }: Call) =>
  homePage(db).sections.find(({ cateId }) => cateId === Number(fields.cateId))?.name

/** Returns the requested page of a section, and the fields that the responses of all sections share. */
function getSection(call: Call, kind: LessonKind, searchText = '') {
  const { categoryId, order, currentPage, pageSize } = call.fields
  const allLessons = getCatalogueLessons(kind)
  // A missing category gives NaN and "0" gives 0. Both are falsy, so every lesson passes. With
  // "3", only lessons whose `categoryId` is 3 remain.
  const isInCategory = (lesson: Lesson) => !Number(categoryId) || lesson.categoryId === Number(categoryId)
  const foundLessons = allLessons.filter((lesson) => isInCategory(lesson) && lesson.title.includes(searchText.trim()))
  // This looks at all lessons of the kind, not at the found ones. Otherwise, choosing a category
  // would remove the other categories from the options.
  const usedCategories = categories.filter(({ id }) => allLessons.some((lesson) => lesson.categoryId === id))
  // Any order except "asc", even a missing one, reverses the lessons. This has to happen before
  // `paginate`, so that the first page starts at the right end. `reverse` changes its array in
  // place, which is harmless to the catalogue because `filter` has created a new one.
  return {
    lessons: paginate(order === 'asc' ? foundLessons : foundLessons.reverse(), currentPage, pageSize),
    commonFields: {
      cateName: getSectionName(call),
      total: foundLessons.length,
      categoryPojoList: usedCategories.map(({ id, name }) => ({ code: id, value: name })),
    },
  }
}

/** 1 if the user has opened the lesson. The first user has also opened everything that is older than 25 days. */
function getReadStatus({ db, user }: Call, { kind, id, publishedAt }: Lesson) {
  // The comparison is strict: a lesson that is exactly 25 days old doesn't count as old, so
  // `hasOpened` decides.
  const isOldForFirstUser = user === users(db).all[0] && publishedAt < db.now() - 25 * DAY
  return Number(isOldForFirstUser || hasOpened(db, user?.userId, kind, id))
}

/**
 * The origin is only added to an existing path. Without a recording, the address is the falsy path
 * itself and not a bare origin.
 */
const toAudioRow = (call: Call, audio: Lesson) => ({
  audioId: audio.id,
  audioTitle: audio.title,
  audioCreateTime: audio.publishedAt,
  audioPlayAddress: audio.path && call.origin + audio.path,
  audioReadCounts: getStudyCount(call.db, audio),
})

/**
 * The biography stays outside `teacherFields`, because callers spread those into their responses
 * and only `TeacherBrief` needs the long text.
 */
function getTeacher(column: Column) {
  const { avatar, name, motto, job, biography } = getExpert(column.expertId)
  return { teacherFields: { teacherLogo: avatar, expertName: name, vision: motto, job }, biography }
}

/** The types of the weekly updates. For courses of teachers, the category's id is that of the column. */
const UPDATE_TYPE = { COURSE: 1, TEACHER: 2, AUDIO: 3, VIDEO: 4, ARTICLE: 5, LECTURE: 7 }
/**
 * This is a string because the field is compared with `===`. The number 1 would give the reversed
 * order.
 */
const OLDEST_FIRST = '1'

export default defineEndpoints({
  getAudioList: (call) => {
    const { lessons, commonFields } = getSection(call, 'audio')
    return { ...commonFields, audioList: lessons.map((audio) => toAudioRow(call, audio)) }
  },

  getLearningList: (call) => {
    const order = call.fields.order === 'sort asc' ? 'asc' : 'desc'
    // `getSection` only understands "asc", so it gets a copy of the call with the translated
    // order. The original call keeps its fields and still serves the rows below.
    const { lessons, commonFields } = getSection({ ...call, fields: { ...call.fields, order } }, 'audio')
    const audioList = lessons.map((audio) => ({
      ...toAudioRow(call, audio),
      hasVideo: Boolean(audio.video),
      userReadStatus: getReadStatus(call, audio),
      isBuy: 1,
    }))
    return { total: commonFields.total, audioList }
  },

  getArticleList: (call) => {
    // With a type, the whole response comes from `getActivityArticles`, without the fields that
    // sections share.
    if (call.fields.articleType) return getActivityArticles(call)
    const { lessons, commonFields } = getSection(call, 'article', call.fields.courseTitle)
    const articleList = lessons.map((article) => ({
      articleId: article.id,
      articleTitle: article.title,
      articleLogo: article.cover,
      articleCreateTime: inMilliseconds(article.publishedAt),
      articleReadCounts: getStudyCount(call.db, article),
    }))
    return { ...commonFields, articleList }
  },

  getVideoList: (call) => {
    if (call.fields.videoType) return getActivityVideos(call)
    const { lessons, commonFields } = getSection(call, 'video', call.fields.videoName)
    const videoList = lessons.map((video) => ({
      videoId: video.id,
      videoTitle: video.title,
      videoLogo: video.cover,
      videoThumbnail: undefined,
      videoDuration: video.video?.seconds,
      videoCreateTime: inMilliseconds(video.publishedAt),
      videoReadCounts: getStudyCount(call.db, video),
      userReadStatus: getReadStatus(call, video),
    }))
    return { ...commonFields, videoList }
  },

  getPublicLectureList: (call) => {
    const { lessons, commonFields } = getSection(call, 'publicLecture')
    const publicLectureListPojo = lessons.map((lecture) => ({
      id: lecture.id,
      title: lecture.title,
      createTime: lecture.publishedAt,
      playAddress: lecture.path && call.origin + lecture.path,
      readCounts: getStudyCount(call.db, lecture),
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
    // Without a type, all news pass. For type "2", only the column decides, so a missing `cateId`
    // gives an empty list. For other types, such as "3", the update must have that resource type
    // and come from the platform, which keeps the teachers' content out of the general lists.
    const updates = getNews().filter(({ resourceType, writerId, columnId }) => {
      if (!type) return true
      if (Number(type) === UPDATE_TYPE.TEACHER) return columnId === Number(cateId)
      return resourceType === Number(type) && writerId === PLATFORM_WRITER_ID
    })
    const sortedUpdates = sort === OLDEST_FIRST ? updates : updates.reverse()
    // Ids alone may not be unique across types, so `unid` joins both: id 12 with type 3 gives
    // "12_3". Audio with a recording is its own `audioId`, and other updates pass on the one they
    // refer to.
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
        createTime: update.publishedAt,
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
      readCounts: column.studyCount,
    })),
  }),

  TeacherBrief: ({ fields, origin }) => {
    const column = findColumn(fields.columnId) ?? rejectRequest('专栏不存在')
    const { teacherFields, biography } = getTeacher(column)
    // Only the biography is trimmed. The column's introduction follows it directly, so the line
    // break between the two has to be at the start of that introduction.
    const introduction = `## 关于${teacherFields.expertName}\n${biography.trim()}${column.introduction}`
    return { ...teacherFields, introduction: toHtml(introduction, origin) }
  },
})
