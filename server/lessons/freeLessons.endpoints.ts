/**
 * The endpoints for the pages of free lessons: articles, audio lessons, lectures and videos. The names of the fields,
 * with their mistakes, are the API's.
 */

import { LECTURE_GONE_ERROR } from '../../src/apis/records/lessons'
import { defineEndpoints, throwRejection, throwRejectionWithCode, type Call } from '../core/endpoints'
import { formatDuration } from '../core/time'
import { PLATFORM_NAME } from '../database/lessons/columns'
import type { Lesson } from '../database/lessons/lesson'
import { findLesson } from '../database/lessons/lessons'
import { getRankingRows } from '../database/lessons/rankings'
import { getRecommendedItems } from '../database/lessons/recommendations'
import { EMPTY_COURSE_FIELDS, getAudioFields, getCommonFields } from '../database/lessons/responseFields'
import { toHtml } from '../database/lessons/toHtml'

const PLATFORM_LOGO = '/static/icon/logo.png'

/** The best-ranked videos are marked as recommended. */
const RECOMMENDED_VIDEO_COUNT = 3

const MAX_SUMMARY_LENGTH = 50
const HTML_TAGS = /<[^>]*>/g

/** Returns the text before the first heading without its markup. Shared links show it below their title. */
function getSummary({ text }: Lesson): string {
  const [introduction] = text.trim().split('\n## ')
  const origin = '' // Only pictures need it, and they are removed with all other tags.
  return toHtml(introduction, origin).replace(HTML_TAGS, '').slice(0, MAX_SUMMARY_LENGTH)
}

/** Returns who has published the lesson, and how a shared link to it looks. Lectures have other fields for this. */
const getPublisherAndShareFields = (lesson: Lesson) => ({
  publisherName: lesson.expert.name,
  publisherLogo: lesson.expert.avatar,
  publishTime: lesson.publishedAt,
  shareTitle: lesson.title,
  shareContent: getSummary(lesson),
  shareLogo: lesson.cover,
})

function getAudioDetail(call: Call) {
  const audio = findLesson('audio', call.fields.audioId) ?? throwRejection('音频不存在')
  return {
    ...getCommonFields(call, audio),
    ...getPublisherAndShareFields(audio),
    ...getAudioFields(call, audio),
    ...EMPTY_COURSE_FIELDS,
    audioTitle: audio.title,
    audioLogo: audio.cover,
    audioIntroduction: toHtml(audio.text, call.origin),
    recommendReadPojoList: getRecommendedItems(audio),
  }
}

export default defineEndpoints({
  getArticleDetail: (call) => {
    const article = findLesson('article', call.fields.articleId) ?? throwRejection('文章不存在')
    return {
      ...getCommonFields(call, article),
      ...getPublisherAndShareFields(article),
      ...getAudioFields(call, article),
      ...EMPTY_COURSE_FIELDS,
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
      findLesson('publicLecture', fields.publicLectureId) ?? throwRejectionWithCode(LECTURE_GONE_ERROR, '讲座不存在')
    return {
      ...getCommonFields(call, lecture),
      title: lecture.title,
      showImg: lecture.cover,
      lectureName: lecture.expert.name,
      lectureCompany: lecture.organizer,
      publisherName: PLATFORM_NAME,
      publisherLogo: PLATFORM_LOGO,
      createTime: lecture.publishedAt,
      content: toHtml(lecture.text, origin),
      playAddress: lecture.audioPath ? origin + lecture.audioPath : '',
      duration: formatDuration(lecture.audioSeconds),
      shareDiscript: getSummary(lecture),
      shareImgUrl: lecture.cover,
    }
  },

  getVideoDetail: (call) => {
    const { db, origin, fields } = call
    const lesson = findLesson('video', fields.videoId) ?? throwRejection('视频不存在')
    const { id, title, text, cover, video, expert } = lesson
    const recommendedVideos = getRankingRows(db, 'video', RECOMMENDED_VIDEO_COUNT)
    const teacherIntroduction = `**${expert.name}**，${expert.job}\n${expert.biography.trim()}`
    return {
      ...getCommonFields(call, lesson),
      ...getPublisherAndShareFields(lesson),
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
