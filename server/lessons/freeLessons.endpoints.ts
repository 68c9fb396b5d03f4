/** The lessons that are free for all users: articles, audio lessons, lectures and videos. */

import { LECTURE_GONE_ERROR } from '../../src/apis/records/lessons'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import { formatDuration } from '../core/time'
import { isFavorite } from '../database/account/favorites'
import type { Lesson } from '../database/lessons/lesson'
import { findLesson, findNeighbors } from '../database/lessons/lessons'
import { getRankingRows } from '../database/lessons/rankings'
import { getRecommendedItems } from '../database/lessons/recommendations'
import { getAudioFields, getUserFields, NO_COURSE_FIELDS } from '../database/lessons/responseFields'
import { toHtml } from '../database/lessons/toHtml'

const PLATFORM_NAME = 'Velmora课堂'
const PLATFORM_LOGO = '/static/icon/logo.png'

const MAX_SUMMARY_LENGTH = 50
const HTML_TAGS = /<[^>]*>/g

/** Returns the beginning of a lesson as plain text, without its headings. Shared links show it below their title. */
function getSummary({ text }: Lesson): string {
  const [introduction] = text.trim().split('\n## ')
  return toHtml(introduction, '').replace(HTML_TAGS, '').slice(0, MAX_SUMMARY_LENGTH)
}

/** Returns the fields that all of these lessons have in common. */
function getBaseFields(call: Call, lesson: Lesson) {
  const { previousId = '', nextId = '' } = findNeighbors(lesson)
  return {
    ...getUserFields(call),
    shelves: lesson.isPublished,
    favorites: isFavorite(call.db, call.user?.userId, { type: lesson.kind, id: lesson.id }),
    pre: previousId,
    next: nextId,
  }
}

/** Returns the fields that all of these lessons have in common, except for lectures. */
const getFieldsExceptForLectures = (call: Call, lesson: Lesson) => ({
  ...getBaseFields(call, lesson),
  publisherName: lesson.expert.name,
  publisherLogo: lesson.expert.avatar,
  publishTime: lesson.publishedAt,
  shareTitle: lesson.title,
  shareContent: getSummary(lesson),
  shareLogo: lesson.cover,
})

/** The best-ranked videos are marked as recommended. */
const RECOMMENDED_VIDEO_COUNT = 3

function getAudioDetail(call: Call) {
  const audio = findLesson('audio', call.fields.audioId) ?? rejectRequest('音频不存在')
  return {
    ...getFieldsExceptForLectures(call, audio),
    ...getAudioFields(call, audio),
    ...NO_COURSE_FIELDS,
    audioTitle: audio.title,
    audioLogo: audio.cover,
    audioIntroduction: toHtml(audio.text, call.origin),
    recommendReadPojoList: getRecommendedItems(audio),
  }
}

export default defineEndpoints({
  getArticleDetail: (call) => {
    const article = findLesson('article', call.fields.articleId) ?? rejectRequest('文章不存在')
    return {
      ...getFieldsExceptForLectures(call, article),
      ...getAudioFields(call, article),
      ...NO_COURSE_FIELDS,
      articleTitle: article.title,
      articleLogo: article.cover,
      articleContent: toHtml(article.text, call.origin),
      recommendReadPojoList: getRecommendedItems(article),
    }
  },

  getAudioDetail,
  // The app loads the audio lessons of the learning zone from an endpoint of its own. The response is the same.
  getSpecialAudioDetail: getAudioDetail,

  getPublicLectureDetail: (call) => {
    const { origin, fields } = call
    const lecture =
      findLesson('publicLecture', fields.publicLectureId) ?? rejectWithCode(LECTURE_GONE_ERROR, '讲座不存在')
    const { path: audioPath, seconds: audioSeconds } = lecture
    return {
      ...getBaseFields(call, lecture),
      title: lecture.title,
      showImg: lecture.cover,
      lectureName: lecture.expert.name,
      lectureCompany: lecture.organizer,
      publisherName: PLATFORM_NAME,
      publisherLogo: PLATFORM_LOGO,
      createTime: lecture.publishedAt,
      content: toHtml(lecture.text, origin),
      playAddress: audioPath ? origin + audioPath : '',
      duration: formatDuration(audioSeconds),
      shareDiscript: getSummary(lecture),
      shareImgUrl: lecture.cover,
    }
  },

  getVideoDetail: (call) => {
    const { db, origin, fields } = call
    const lesson = findLesson('video', fields.videoId) ?? rejectRequest('视频不存在')
    const { id, title, text, cover, video, expert } = lesson
    const recommendedVideos = getRankingRows(db, 'video', RECOMMENDED_VIDEO_COUNT)
    const teacherIntroduction = `**${expert.name}**，${expert.job}\n${expert.biography.trim()}`
    return {
      ...getFieldsExceptForLectures(call, lesson),
      videoTitle: title,
      videoLogo: cover,
      recommended: recommendedVideos.some((row) => row.id === id),
      resourceAddress: video ? origin + video.path : undefined,
      resourceDuration: video?.seconds,
      teacherIntroduction: toHtml(teacherIntroduction, origin),
      videoIntroduction: toHtml(text, origin),
      recommendReadPojoList: undefined, // The server recommends nothing below videos.
    }
  },
})
