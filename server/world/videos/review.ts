/*
 * Answers what can be looked back on from a class run: its articles, videos and photos. Each
 * answer first resolves the run through `askedRun`, so an unknown id is refused before anything is
 * gathered. Articles and photos come from `ALBUMS`, videos from the highlights that carry the
 * run's id.
 */
import type { ArticleListPage, VideoListPage } from '@/apis/records/catalogue'
import { playsOf } from './plays'
import { highlights } from './shortVideos'
import { refuse, type Call, type Said } from '../../core/family'
import { pieceOf, readsOf } from '../lessons/content'
import { runOf } from '../practice/runs'

/** What the staff put together of a run that is over, by its id. The others have only their figures. */
const ALBUMS: Partial<Record<number, { articles: number[]; photos: string }>> = {
  403: { articles: [4007, 4010, 4004], photos: 'family-1 food-2 nature-3 reading-4 sport-5 talk-6' },
}

export const askedRun = ({ world, fields }: Call) => runOf(world, fields.activityId) ?? refuse(1, '活动不存在')

export function articlesOfRun(call: Call): Said<ArticleListPage> {
  // A run without an album gives an empty list and a total of 0. Ids in an album must exist as
  // articles, because the `!` skips the check and the mapping below reads their fields.
  const articles = (ALBUMS[askedRun(call).id]?.articles ?? []).map((id) => pieceOf('article', id)!)
  return {
    cateName: '精彩分享',
    categoryPojoList: undefined,
    total: articles.length,
    articleList: articles.map((one) => ({
      articleId: one.id,
      articleTitle: one.title,
      articleLogo: one.cover,
      articleCreateTime: one.created,
      articleReadCounts: readsOf(call.world, one),
    })),
  }
}

export function videosOfRun(call: Call): Said<VideoListPage> {
  const { id } = askedRun(call)
  const videos = highlights.filter(({ runId }) => runId === id)
  return {
    cateName: '精彩视频',
    categoryPojoList: undefined,
    total: videos.length,
    videoList: videos.map((one) => ({
      videoId: one.id,
      videoTitle: one.title,
      videoLogo: undefined,
      videoThumbnail: one.cover,
      videoDuration: undefined,
      videoCreateTime: undefined,
      videoReadCounts: playsOf(call.world, one),
      userReadStatus: undefined,
    })),
  }
}

/**
 * Names in an album are parted by single spaces. Run 403 gives six paths, a run without an album
 * an empty list.
 */
export const photosOfRun = (call: Call) =>
  ALBUMS[askedRun(call).id]?.photos.split(' ').map((name) => `/static/photo/${name}.png`) ?? []
