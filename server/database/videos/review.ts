/**
 * The review of a past class, in which users look back on it: articles, videos and photos. In the API, a class with a
 * start and an end date is called an "activity".
 */

import type { ArticleListPage, VideoListPage } from '@/apis/records/catalogue'
import { countPlays } from './plays'
import { highlights } from './shortVideos'
import type { Call, Complete } from '../../core/endpoints'
import { findLesson, getStudyCount } from '../lessons/lessons'
import { requireActivity } from '../practice/activities'

/** The articles and photos of a review. Its videos are the `highlights` that belong to the activity. */
interface ReviewContent {
  articleIds: number[]
  photoNames: string[]
}

/** The reviews by the id of their activity. */
const REVIEWS: Partial<Record<number, ReviewContent>> = {
  403: {
    articleIds: [4007, 4010, 4004],
    photoNames: ['family-1', 'food-2', 'nature-3', 'reading-4', 'sport-5', 'talk-6'],
  },
}

/** The review of all other activities. */
const EMPTY_REVIEW: ReviewContent = { articleIds: [], photoNames: [] }

const getRequestedReview = ({ db, fields }: Call) => REVIEWS[requireActivity(db, fields.activityId).id] ?? EMPTY_REVIEW

export function getActivityArticles(call: Call): Complete<ArticleListPage> {
  const { articleIds } = getRequestedReview(call)
  const articles = articleIds.map((id) => findLesson('article', id)!)
  return {
    cateName: '精彩分享',
    categoryPojoList: undefined, // Not used by the app.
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

/** Returns the highlights of an activity. The app doesn't use the fields that are `undefined`. */
export function getActivityVideos(call: Call): Complete<VideoListPage> {
  const { id } = requireActivity(call.db, call.fields.activityId)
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
