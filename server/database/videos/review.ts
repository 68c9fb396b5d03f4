/**
 * What users can look back on after a class: articles, videos and photos. The server calls a class that has dates an
 * activity.
 */

import type { ArticleListPage, VideoListPage } from '@/apis/records/catalogue'
import { countPlays } from './plays'
import { highlights } from './shortVideos'
import { rejectRequest, type Call, type Complete } from '../../core/endpoints'
import { findLesson, getStudyCount } from '../lessons/lessons'
import { findActivity } from '../practice/activities'

interface ActivityReview {
  articleIds: number[]
  photoNames: string[]
}

/** By the id of the activity. */
const REVIEWS: Partial<Record<number, ActivityReview>> = {
  403: {
    articleIds: [4007, 4010, 4004],
    photoNames: ['family-1', 'food-2', 'nature-3', 'reading-4', 'sport-5', 'talk-6'],
  },
}

/** For all other activities, the page shows only statistics. */
const EMPTY_REVIEW: ActivityReview = { articleIds: [], photoNames: [] }

/** Returns the activity that the app has named. Rejects the request if it doesn't exist. */
export const requireActivity = ({ db, fields }: Call) =>
  findActivity(db, fields.activityId) ?? rejectRequest('活动不存在')

const getRequestedReview = (call: Call) => REVIEWS[requireActivity(call).id] ?? EMPTY_REVIEW

// The app doesn't use the fields that are `undefined` in these responses.

export function getActivityArticles(call: Call): Complete<ArticleListPage> {
  const { articleIds } = getRequestedReview(call)
  const articles = articleIds.map((id) => findLesson('article', id)!)
  return {
    cateName: '精彩分享',
    categoryPojoList: undefined,
    total: articles.length,
    articleList: articles.map((article) => ({
      articleId: article.id,
      articleTitle: article.title,
      articleLogo: article.cover,
      articleCreateTime: article.publishedAt,
      articleReadCounts: getStudyCount(call.db, article),
    })),
  }
}

export function getActivityVideos(call: Call): Complete<VideoListPage> {
  const { id } = requireActivity(call)
  const videos = highlights.filter(({ activityId }) => activityId === id)
  return {
    cateName: '精彩视频',
    categoryPojoList: undefined,
    total: videos.length,
    videoList: videos.map((video) => ({
      videoId: video.id,
      videoTitle: video.title,
      videoLogo: undefined,
      videoThumbnail: video.cover,
      videoDuration: undefined,
      videoCreateTime: undefined,
      videoReadCounts: countPlays(call.db, video),
      userReadStatus: undefined,
    })),
  }
}

export function getActivityPhotos(call: Call) {
  const { photoNames } = getRequestedReview(call)
  return photoNames.map((name) => `/static/photo/${name}.png`)
}
