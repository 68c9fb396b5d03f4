import type { ArticleListPage, VideoListPage } from '@/apis/records/catalogue'
import { countPlays } from './plays'
import { highlights } from './shortVideos'
import { rejectRequest, type Call, type Complete } from '../../core/endpoints'
import { findLesson, getStudyCount } from '../lessons/lessons'
import { findActivity } from '../practice/activities'

/**
 * Articles and photos that look back on a past class, by the id of the activity. Other classes have only statistics.
 */
const ALBUMS: Partial<Record<number, { articleIds: number[]; photoNames: string[] }>> = {
  403: {
    articleIds: [4007, 4010, 4004],
    photoNames: ['family-1', 'food-2', 'nature-3', 'reading-4', 'sport-5', 'talk-6'],
  },
}

export const getRequestedActivity = ({ db, fields }: Call) =>
  findActivity(db, fields.activityId) ?? rejectRequest('活动不存在')

export function getActivityArticles(call: Call): Complete<ArticleListPage> {
  const articleIds = ALBUMS[getRequestedActivity(call).id]?.articleIds ?? []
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
  const { id } = getRequestedActivity(call)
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
  const photoNames = ALBUMS[getRequestedActivity(call).id]?.photoNames ?? []
  return photoNames.map((name) => `/static/photo/${name}.png`)
}
