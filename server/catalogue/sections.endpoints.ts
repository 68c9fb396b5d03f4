/**
 * The endpoints for the lists of all audio lessons, articles, videos and lectures. The home tab shows the beginning of
 * each list in a section.
 */

import { defineEndpoints, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getUsers } from '../core/users'
import { DAY, sendAsMilliseconds } from '../core/time'
import { categories } from '../database/lessons/categories'
import type { Lesson, LessonKind } from '../database/lessons/lesson'
import { getListedLessons, getStudyCount } from '../database/lessons/lessons'
import { hasPlayed } from '../database/player/playbackRecords'
import { getActivityArticles, getActivityVideos } from '../database/videos/review'
import { getSectionName } from './sectionName'

/**
 * Returns the requested page of a list, and the fields that the responses of all lists share. By default, the order is
 * that of the request.
 */
function getLessonPage(call: Call, kind: LessonKind, { searchText = '', order = call.fields.order } = {}) {
  const { currentPage, pageSize } = call.fields
  const categoryId = Number(call.fields.categoryId)
  const allLessons = getListedLessons(kind)
  const isInCategory = (lesson: Lesson) => !categoryId || lesson.categoryId === categoryId
  const foundLessons = allLessons.filter((lesson) => isInCategory(lesson) && lesson.title.includes(searchText.trim()))
  // The catalogue starts with the oldest lesson.
  const sortedLessons = order === 'asc' ? foundLessons : [...foundLessons].reverse()
  const usedCategories = categories.filter(({ id }) => allLessons.some((lesson) => lesson.categoryId === id))
  return {
    lessons: paginate(sortedLessons, currentPage, pageSize),
    commonFields: {
      cateName: getSectionName(call),
      total: foundLessons.length,
      categoryPojoList: usedCategories.map(({ id, name }) => ({ code: id, value: name })),
    },
  }
}

const OLD_LESSON_AGE = 25 * DAY

/** Returns 1 if the user has opened the lesson, and otherwise 0. The first user has opened all old lessons. */
function getReadStatus({ db, user }: Call, { kind, id, publishedAt }: Lesson) {
  const isFirstUser = user === getUsers(db)[0]
  const isOld = publishedAt < db.now() - OLD_LESSON_AGE
  return Number((isFirstUser && isOld) || hasPlayed(db, kind, id, user?.userId))
}

const getRecordingUrl = ({ origin }: Call, { audioPath }: Lesson) => (audioPath ? origin + audioPath : '')

// The app expects the times of articles and videos in milliseconds. All other times are sent in seconds.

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

  /** The pages about exams list the same recordings. For these pages, the app sends the order in another format. */
  getLearningList: (call) => {
    const order = call.fields.order === 'sort asc' ? 'asc' : 'desc'
    const { lessons, commonFields } = getLessonPage(call, 'audio', { order })
    const audioList = lessons.map((audio) => ({
      ...toAudioRow(call, audio),
      hasVideo: Boolean(audio.video),
      userReadStatus: getReadStatus(call, audio),
      isBuy: 1,
    }))
    return { total: commonFields.total, audioList }
  },

  getArticleList: (call) => {
    // If there is a type, the app wants the articles about a past class, which the server calls an activity.
    if (call.fields.articleType) return getActivityArticles(call)
    const { lessons, commonFields } = getLessonPage(call, 'article', { searchText: call.fields.courseTitle })
    const articleList = lessons.map((article) => ({
      articleId: article.id,
      articleTitle: article.title,
      articleLogo: article.cover,
      articleCreateTime: sendAsMilliseconds(article.publishedAt),
      articleReadCounts: getStudyCount(call.db, article),
    }))
    return { ...commonFields, articleList }
  },

  getVideoList: (call) => {
    // If there is a type, the app wants the videos of a past class.
    if (call.fields.videoType) return getActivityVideos(call)
    const { lessons, commonFields } = getLessonPage(call, 'video', { searchText: call.fields.videoName })
    const videoList = lessons.map((video) => ({
      videoId: video.id,
      videoTitle: video.title,
      videoLogo: video.cover,
      videoThumbnail: undefined,
      videoDuration: video.video?.seconds,
      videoCreateTime: sendAsMilliseconds(video.publishedAt),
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
