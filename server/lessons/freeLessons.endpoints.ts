import { LECTURE_GONE_ERROR } from '../../src/apis/records/lessons'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import { formatDuration } from '../core/time'
import { isFavorite } from '../database/account/favorites'
import type { Lesson } from '../database/lessons/lesson'
import { findLesson, findNeighbors } from '../database/lessons/lessons'
import { getAudioFields, getRankingRows, getRecommendedItems, getUserFields } from '../database/lessons/responseFields'
import { toHtml } from '../database/lessons/toHtml'

/** The lessons that are free for all users: articles, audio lessons, lectures and videos. */

const PLATFORM_NAME = 'Velmora课堂'
const PLATFORM_LOGO = '/static/icon/logo.png'

const SUMMARY_LENGTH = 50
const HTML_TAGS = /<[^>]*>/g
const getSummary = ({ text }: Lesson) => toHtml(text, '').replace(HTML_TAGS, '').slice(0, SUMMARY_LENGTH)

/** The fields that depend on the user, and the ids of the previous and the next lesson. */
function getStatusFields(call: Call, lesson: Lesson) {
  const { previousId = '', nextId = '' } = findNeighbors(lesson)
  return {
    ...getUserFields(call),
    shelves: lesson.isPublished,
    favorites: isFavorite(call.db, call.user?.userId, { type: lesson.kind, id: lesson.id }),
    pre: previousId,
    next: nextId,
  }
}

/** The fields that articles, audio lessons and videos have in common. */
const getCommonFields = (call: Call, lesson: Lesson) => ({
  ...getStatusFields(call, lesson),
  publisherName: lesson.expert.name,
  publisherLogo: lesson.expert.avatar,
  publishTime: lesson.publishedAt,
  shareTitle: lesson.title,
  shareContent: getSummary(lesson),
  shareLogo: lesson.cover,
})

function getAudioDetail(call: Call) {
  const audio = findLesson('audio', call.fields.audioId) ?? rejectRequest('音频不存在')
  return {
    ...getCommonFields(call, audio),
    ...getAudioFields(call, audio),
    audioTitle: audio.title,
    audioLogo: audio.cover,
    audioIntroduction: toHtml(audio.text, call.origin),
    recommendReadPojoList: getRecommendedItems(audio),
  }
}

/** This number of videos at the top of the ranking are marked as recommended. */
const RECOMMENDED_VIDEO_COUNT = 3

export default defineEndpoints({
  getArticleDetail: (call) => {
    const article = findLesson('article', call.fields.articleId) ?? rejectRequest('文章不存在')
    return {
      ...getCommonFields(call, article),
      ...getAudioFields(call, article),
      articleTitle: article.title,
      articleLogo: article.cover,
      articleContent: toHtml(article.text, call.origin),
      recommendReadPojoList: getRecommendedItems(article),
    }
  },

  getAudioDetail,
  // The audio lessons of the learning zone are the same as all others.
  getSpecialAudioDetail: getAudioDetail,

  getPublicLectureDetail: (call) => {
    const { origin, fields } = call
    const lecture =
      findLesson('publicLecture', fields.publicLectureId) ?? rejectWithCode(LECTURE_GONE_ERROR, '讲座不存在')
    return {
      ...getStatusFields(call, lecture),
      title: lecture.title,
      showImg: lecture.cover,
      lectureName: lecture.expert.name,
      lectureCompany: lecture.organizer,
      publisherName: PLATFORM_NAME,
      publisherLogo: PLATFORM_LOGO,
      createTime: lecture.publishedAt,
      content: toHtml(lecture.text, origin),
      playAddress: lecture.path && origin + lecture.path,
      duration: formatDuration(lecture.seconds),
      shareDiscript: getSummary(lecture),
      shareImgUrl: lecture.cover,
    }
  },

  getVideoDetail: (call) => {
    const { db, origin, fields } = call
    const lesson = findLesson('video', fields.videoId) ?? rejectRequest('视频不存在')
    const { id, title, text, cover, video, expert } = lesson
    const recommendedVideos = getRankingRows(db, 'video', RECOMMENDED_VIDEO_COUNT)
    return {
      ...getCommonFields(call, lesson),
      videoTitle: title,
      videoLogo: cover,
      recommended: recommendedVideos.some((row) => row.id === id),
      resourceAddress: video && origin + video.path,
      resourceDuration: video?.seconds,
      teacherIntroduction: toHtml(`**${expert.name}**，${expert.job}${expert.biography}`, origin),
      videoIntroduction: toHtml(text, origin),
      recommendReadPojoList: undefined,
    }
  },
})
