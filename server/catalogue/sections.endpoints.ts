/**
 * The endpoints for the lists of all audio lessons, articles, videos and lectures. The home tab shows the beginning of
 * each list in a section.
 */

import { defineEndpoints, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getSeedUser } from '../core/users'
import { DAY, sendAsMilliseconds } from '../core/time'
import { categories } from '../database/lessons/categories'
import type { Lesson, LessonKind } from '../database/lessons/lesson'
import { getListedLessons, getStudyCount } from '../database/lessons/lessons'
import { hasPlayed } from '../database/player/playbackRecords'
import { getActivityArticles, getActivityVideos } from '../database/videos/review'
import { getSectionName, toFilterOption } from './listFields'

interface LessonListOptions {
  searchText?: string
  /** By default, this depends on the field `order` of the request. */
  isOldestFirst?: boolean
}

/** Returns the requested page of a list, and the fields that the responses of all lists share. */
function getLessonPage(call: Call, kind: LessonKind, options: LessonListOptions = {}) {
  const { currentPage, pageSize, order } = call.fields
  const { searchText = '', isOldestFirst = order === 'asc' } = options
  const categoryId = Number(call.fields.categoryId)
  const allLessons = getListedLessons(kind) // The oldest lesson is the first.
  const isInCategory = (lesson: Lesson) => !categoryId || lesson.categoryId === categoryId
  const foundLessons = allLessons.filter((lesson) => isInCategory(lesson) && lesson.title.includes(searchText.trim()))
  const sortedLessons = isOldestFirst ? foundLessons : foundLessons.toReversed()
  const usedCategories = categories.filter(({ id }) => allLessons.some((lesson) => lesson.categoryId === id))
  return {
    lessons: paginate(sortedLessons, currentPage, pageSize),
    commonFields: {
      cateName: getSectionName(call),
      total: foundLessons.length,
      categoryPojoList: usedCategories.map(toFilterOption),
    },
  }
}

/** In the seed data, the main user has opened all lessons that are older than this. */
const OLD_LESSON_AGE = 25 * DAY

/** Returns 1 if the user has opened the lesson, and otherwise 0. */
function getReadStatus({ db, user }: Call, { kind, id, publishedAt }: Lesson) {
  const isOld = publishedAt < db.now() - OLD_LESSON_AGE
  const wasOpenedInSeedData = isOld && user === getSeedUser(db, 'main')
  return wasOpenedInSeedData || hasPlayed(db, kind, id, user?.userId) ? 1 : 0
}

const getRecordingUrl = ({ origin }: Call, { audioPath }: Lesson) => (audioPath ? origin + audioPath : '')

const toAudioRow = (call: Call, audio: Lesson) => ({
  audioId: audio.id,
  audioTitle: audio.title,
  audioCreateTime: audio.publishedAt,
  audioPlayAddress: getRecordingUrl(call, audio),
  audioReadCounts: getStudyCount(call.db, audio),
})

export default defineEndpoints({
  getAudioList: (call) => {
    const { lessons, commonFields } = getLessonPage(call, 'audio')
    return { ...commonFields, audioList: lessons.map((audio) => toAudioRow(call, audio)) }
  },

  /** The same recordings as in `getAudioList`, for the pages about exams. */
  getLearningList: (call) => {
    const isOldestFirst = call.fields.order === 'sort asc' // All other endpoints get "asc" for this order.
    const { lessons, commonFields } = getLessonPage(call, 'audio', { isOldestFirst })
    const audioList = lessons.map((audio) => ({
      ...toAudioRow(call, audio),
      hasVideo: Boolean(audio.video),
      userReadStatus: getReadStatus(call, audio),
      isBuy: 1,
    }))
    return { total: commonFields.total, audioList }
  },

  getArticleList: (call) => {
    // With a type, the request is for the articles about a past class. The server calls a class an activity.
    if (call.fields.articleType) return getActivityArticles(call)
    const { lessons, commonFields } = getLessonPage(call, 'article', { searchText: call.fields.courseTitle })
    const articleList = lessons.map((article) => ({
      articleId: article.id,
      articleTitle: article.title,
      articleLogo: article.cover,
      articleCreateTime: sendAsMilliseconds(article.publishedAt), // Unlike the times of audio.
      articleReadCounts: getStudyCount(call.db, article),
    }))
    return { ...commonFields, articleList }
  },

  getVideoList: (call) => {
    // With a type, the request is for the videos of a past class.
    if (call.fields.videoType) return getActivityVideos(call)
    const { lessons, commonFields } = getLessonPage(call, 'video', { searchText: call.fields.videoName })
    const videoList = lessons.map((video) => ({
      videoId: video.id,
      videoTitle: video.title,
      videoLogo: video.cover,
      videoThumbnail: undefined, // Only for the videos of a past class.
      videoDuration: video.video?.seconds,
      videoCreateTime: sendAsMilliseconds(video.publishedAt), // Unlike the times of audio.
      videoReadCounts: getStudyCount(call.db, video),
      userReadStatus: getReadStatus(call, video),
    }))
    return { ...commonFields, videoList }
  },

  getPublicLectureList: (call) => {
    const { lessons, commonFields } = getLessonPage(call, 'publicLecture')
    const publicLectureListPojo = lessons.map((lecture) => ({
      id: lecture.id,
      title: lecture.title,
      createTime: lecture.publishedAt,
      playAddress: getRecordingUrl(call, lecture),
      readCounts: getStudyCount(call.db, lecture),
      userReadStatus: getReadStatus(call, lecture),
    }))
    return { ...commonFields, publicLectureListPojo }
  },
})
