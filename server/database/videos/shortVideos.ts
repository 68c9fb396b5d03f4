/**
 * The mock server's short videos: those of the video tab, and the highlights of past classes. Their ids differ from
 * those of long videos, because users store both as favorites of the type `video`.
 */

import { POST_LESSON_TYPE } from '../../../src/apis/records/circle'
import type { FavoriteItem } from '../account/favorites'
import type { PostTopic } from '../circle/post'
import {
  CATEGORY,
  feedVideoSeeds,
  highlightSeeds,
  VIDEO_FILES,
  type SeedVideo,
  type VideoCard,
} from './shortVideoSeeds'

export interface ShortVideo {
  id: number
  title: string
  /** The code of one of the `videoCategories`. */
  category: number
  cover: string
  /** The path of the video file on this server. */
  filePath: string
  /**
   * The number of plays when the mock server starts. The initial numbers of likes, favorites and shares are derived
   * from it.
   */
  initialPlayCount: number
  card?: VideoCard
  /** Only for highlights: the id of their class, which is called an "activity" in the API. */
  activityId?: number
}

export const videoCategories = [
  { code: CATEGORY.SLEEP, value: '睡眠作息' },
  { code: CATEGORY.FOOD, value: '饮食营养' },
  { code: CATEGORY.EMOTIONS, value: '情绪与相处' },
  { code: CATEGORY.EXERCISE, value: '运动与户外' },
]

function createVideo({ fileName, ...video }: SeedVideo): ShortVideo {
  const { category, topic } = VIDEO_FILES[fileName]
  return {
    ...video,
    category,
    filePath: `/media/${fileName}.webm`,
    cover: `/static/cover/${topic}-${video.id}.png`, // The number selects a variant of the drawing.
  }
}

/** The only class with highlights. */
const HIGHLIGHTS_CLASS_ID = 403

/** The videos of the video tab. */
export const feedVideos = feedVideoSeeds.map(createVideo)
export const highlights = highlightSeeds.map((seed) => ({ ...createVideo(seed), activityId: HIGHLIGHTS_CLASS_ID }))
export const shortVideos: ShortVideo[] = [...feedVideos, ...highlights]

export const findShortVideo = (id: number | string | undefined) => shortVideos.find((video) => video.id === Number(id))

/** After this video, the recommended videos contain one that is no longer available. */
export const ID_BEFORE_UNAVAILABLE_VIDEO = 7012

/**
 * Returns the form in which a video is stored in the favorites of a user. Highlights are called "excellent" videos
 * there.
 */
export const toFavorite = ({ id, activityId }: ShortVideo): FavoriteItem => ({
  type: activityId ? 'excellentVideo' : 'video',
  id,
})

/** The user `main` has these favorites from the start. */
export const INITIAL_FAVORITE_VIDEOS = [7002, 7005, 7006, 7011, 7014, 7502].map((id) => toFavorite(findShortVideo(id)!))

/**
 * Returns the `topic` of the comments on a video, which are stored as posts. The circle shows no card for the video,
 * because the card would lead to the page of a long video, which short ones don't have.
 */
export const toPostTopic = ({ id, title, cover, initialPlayCount }: ShortVideo): PostTopic => ({
  lessonType: POST_LESSON_TYPE.VIDEO,
  id,
  name: title,
  picture: cover,
  learnerCount: initialPlayCount,
  hidesCard: true,
})
