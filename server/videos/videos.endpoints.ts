/** The endpoints for short videos: the recommended ones, favorites, likes and shares. */

import { CLASS_HIGHLIGHTS_VIDEO_TYPE, UNAVAILABLE_VIDEO_ID, type ShortVideoItem } from '../../src/apis/records/videos'
import { countUsersWithFavorite, getFavorites, isFavorite, type FavoriteItem } from '../database/account/favorites'
import { getVideoComments } from '../database/videos/comments'
import {
  feedVideos,
  findShortVideo,
  highlights,
  ID_BEFORE_UNAVAILABLE_VIDEO,
  shortVideos,
  toFavorite,
  videoCategories,
  type ShortVideo,
} from '../database/videos/shortVideos'
import { countPlays } from '../database/videos/plays'
import { defineEndpoints, throwRejection, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { defineTable } from '../core/database'
import { getStreamUrl } from '../database/media/streams'

/** An entry of a list. `undefined` stands for a video that is no longer available. */
type ListedVideo = ShortVideo | undefined

/** The likes and shares of each video, by its id. Favorites are stored with the account instead. */
const getReactions = defineTable(
  () => new Map(shortVideos.map(({ id }) => [id, { likedBy: new Set<number>(), shareCount: 0 }])),
)

export default defineEndpoints({
  /** The recommended videos. The app can request a video that comes first. */
  getVideoRecommendList: (call) => {
    const { videoId } = call.fields
    const videos = insertUnavailableVideo(selectVideos(call))
    if (!videoId) return toPage(call, videos)
    // The requested video comes first. If it doesn't exist, it is listed as unavailable.
    const otherVideos = videos.filter((video) => video?.id !== Number(videoId))
    return toPage(call, [findShortVideo(videoId), ...otherVideos])
  },

  /** The user's favorites. */
  videoCollectionList: (call) => {
    const videos = selectVideos(call)
    // Favorites of other types, such as articles, may have the same id.
    const findVideo = ({ id, type }: FavoriteItem) =>
      videos.find((video) => video.id === id && toFavorite(video).type === type)
    // The favorites are in the order in which the user has added them.
    const favoriteVideos = getFavorites(call.db, call.user?.userId)
      .map(findVideo)
      .filter((video) => video !== undefined) // Leaves out other types, and videos that don't match the filters.
    return toPage(call, favoriteVideos)
  },

  getCategoryList: () => videoCategories,

  /** Likes a video, or takes the like back. */
  videoPraise: (call) => {
    const video = requireVideo(call)
    // The app lets guests like some of the videos. Their likes aren't stored.
    if (!call.user) return
    const { likedBy } = getReactions(call.db).get(video.id)!
    const isLike = call.fields.isPraise === '1'
    if (isLike) likedBy.add(call.user.userId)
    else likedBy.delete(call.user.userId)
  },
  /** Counts that a video was shared. */
  videoShare: (call) => {
    getReactions(call.db).get(requireVideo(call).id)!.shareCount++
  },
})

/** Returns the video that the app has named. Rejects the request if it doesn't exist. */
const requireVideo = ({ fields }: Call) => findShortVideo(fields.videoId) ?? throwRejection('视频不存在')

/** Returns the videos that match the filters of the request: either highlights of classes, or all other videos. */
function selectVideos({ fields }: Call): ShortVideo[] {
  const { videoType, code, activityId } = fields
  const videos = Number(videoType) === CLASS_HIGHLIGHTS_VIDEO_TYPE ? highlights : feedVideos
  return videos.filter((video) => {
    const matchesCategory = !code || video.category === Number(code)
    const matchesClass = !activityId || video.activityId === Number(activityId)
    return matchesCategory && matchesClass
  })
}

/** Adds a video that is no longer available, so that developers see how the app shows one. */
function insertUnavailableVideo(videos: ShortVideo[]): ListedVideo[] {
  const previousIndex = videos.findIndex(({ id }) => id === ID_BEFORE_UNAVAILABLE_VIDEO)
  if (previousIndex < 0) return videos
  return [...videos.slice(0, previousIndex + 1), undefined, ...videos.slice(previousIndex + 1)]
}

function toPage(call: Call, videos: ListedVideo[]) {
  const { currentPage, pageSize } = call.fields
  return {
    videoRecommendPojoList: paginate(videos, currentPage, pageSize).map((video) =>
      video ? toRow(call, video) : createUnavailableRow(call),
    ),
    videoCount: videos.length,
    auth: call.user !== undefined, // Whether the user may open the first self-check form.
  }
}

/**
 * Creates the row of an unavailable video. It has no valid id, but still a title, a picture and so on, which the app
 * must not show.
 */
const createUnavailableRow = (call: Call) => ({
  ...toRow(call, findShortVideo(ID_BEFORE_UNAVAILABLE_VIDEO)!),
  id: UNAVAILABLE_VIDEO_ID,
})

function toRow(call: Call, video: ShortVideo): Complete<ShortVideoItem> {
  const { db, user, origin } = call
  const { id, title, cover, filePath, initialPlayCount, card } = video
  const { likedBy, shareCount } = getReactions(db).get(id)!
  return {
    resourceType: card?.resourceType,
    resourceId: card?.resourceId,
    resourceName: card?.resourceName,
    resourceImg: card?.resourceImg,
    teacId: card?.teacId,
    resourceLink: card?.resourceLink && origin + card.resourceLink,
    id,
    videoName: title,
    videoImg: cover,
    m3u8Url: getStreamUrl(filePath, origin),
    origUrl: origin + filePath,
    playCounts: countPlays(db, video),
    whetherPraise: user !== undefined && likedBy.has(user.userId),
    // A video starts with one like for every 8 plays, one favorite for every 40, and one share for every 150.
    praiseCounts: Math.floor(initialPlayCount / 8) + likedBy.size,
    whetherCollection: isFavorite(db, user?.userId, toFavorite(video)),
    collectionCount: Math.floor(initialPlayCount / 40) + countUsersWithFavorite(db, toFavorite(video)),
    shareCount: Math.floor(initialPlayCount / 150) + shareCount,
    commentCount: getVideoComments(db, id).length,
    shareTitle: title,
    shareContent: '十几秒的小视频，看完今天就能在家里用起来。',
    shareLogo: cover,
  }
}
