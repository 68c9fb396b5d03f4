import { CLASS_HIGHLIGHTS_VIDEO_TYPE, UNAVAILABLE_VIDEO_ID, type ShortVideoItem } from '../../src/apis/records/videos'
import { countFavorites, getFavorites, isFavorite } from '../database/account/favorites'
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
import { addSearchSource } from '../database/catalogue/search'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { defineTable } from '../core/database'
import { getCatalogueLessons, getStudyCount } from '../database/lessons/lessons'
import { getStreamUrl } from '../database/media/streams'
import { createQrCodePng } from '../core/pictures/qrCode'

/** Short videos: the recommended ones, favorites, likes and shares, and the search. */

/** An entry of a list. `undefined` stands for a video that is no longer available. */
type ListedVideo = ShortVideo | undefined

/** The likes and shares of each video, by its id. Favorites are stored with the account instead. */
const getReactions = defineTable(
  () => new Map(shortVideos.map(({ id }) => [id, { likedBy: new Set<number>(), shareCount: 0 }])),
)
addSearchSource('video', () => feedVideos)

export default defineEndpoints({
  getVideoRecommendList: (call) => {
    const { videoId, code: category } = call.fields
    const videos: ListedVideo[] = selectVideos(call)
    // One video in the list is no longer available, so that the app can be tried with such a list.
    const previousIndex = videos.findIndex((video) => video?.id === ID_BEFORE_UNAVAILABLE_VIDEO)
    if (previousIndex >= 0 && !category) videos.splice(previousIndex + 1, 0, undefined)
    if (!videoId) return toPage(call, videos)
    const otherVideos = videos.filter((video) => video?.id !== Number(videoId))
    return toPage(call, [findShortVideo(videoId), ...otherVideos])
  },

  videoCollectionList: (call) => {
    const videos = selectVideos(call)
    // The favorites are in the order in which the user has added them.
    const favoriteVideos = getFavorites(call.db, call.user?.userId)
      .map((favorite) => videos.find((video) => video.id === favorite.id && toFavorite(video).type === favorite.type))
      .filter((video) => video !== undefined)
    return toPage(call, favoriteVideos)
  },

  getCategoryList: () => videoCategories,

  videoPraise: (call) => {
    const { likedBy } = getReactions(call.db).get(getRequestedVideo(call).id)!
    const isLike = call.fields.isPraise === '1'
    // Guests can like the highlights of a class, but their likes aren't stored.
    if (!call.user) return
    if (isLike) likedBy.add(call.user.userId)
    else likedBy.delete(call.user.userId)
  },
  videoShare: (call) => {
    getReactions(call.db).get(getRequestedVideo(call).id)!.shareCount++
  },

  getVideoSearchList: ({ fields: { searchKey } }) => {
    const videos = searchKey ? feedVideos.filter(({ title }) => title.includes(searchKey)) : []
    return { videoSearchInfoPojoList: videos.map(({ id, title }) => ({ id, videoName: title })), total: videos.length }
  },
  getPopularVideos: ({ db }) =>
    getCatalogueLessons('video')
      .sort((a, b) => getStudyCount(db, b) - getStudyCount(db, a))
      .map(({ id, title }) => ({ id, videoName: title })),

  // A QR code to try the scanner with. It contains the server's address, which is only known while the server runs.
  '/codes/video.png': {
    raw: (_, { origin }) => {
      const link = `${origin}/pages/home/swiperVideoList/SwiperVideoList?vId=7003&promoteId=1002`
      return new Response(new Uint8Array(createQrCodePng(link)), { headers: { 'content-type': 'image/png' } })
    },
  },
})

const getRequestedVideo = ({ fields }: Call) => findShortVideo(fields.videoId) ?? rejectRequest('视频不存在')

/** Returns the highlights of a class or all other videos, as the filters of the request say. */
function selectVideos({ fields }: Call): ShortVideo[] {
  const { videoType, code, activityId } = fields
  const videos = Number(videoType) === CLASS_HIGHLIGHTS_VIDEO_TYPE ? highlights : feedVideos
  return videos.filter((video) => {
    const hasCategory = !code || video.category === Number(code)
    const belongsToClass = !activityId || video.activityId === Number(activityId)
    return hasCategory && belongsToClass
  })
}

function toPage(call: Call, videos: ListedVideo[]) {
  const { currentPage, pageSize } = call.fields
  return {
    videoRecommendPojoList: paginate(videos, currentPage, pageSize).map((video) =>
      video ? toRow(call, video) : createUnavailableRow(call),
    ),
    videoCount: videos.length,
    auth: call.user !== undefined, // The user is logged in.
  }
}

/** The row of an unavailable video still has all other fields. The app must not show them. */
const createUnavailableRow = (call: Call) => ({
  ...toRow(call, findShortVideo(ID_BEFORE_UNAVAILABLE_VIDEO)!),
  id: UNAVAILABLE_VIDEO_ID,
})

function toRow(call: Call, video: ShortVideo): Complete<ShortVideoItem> {
  const { db, user, origin } = call
  const { id, title, cover, filePath, initialPlayCount, link } = video
  const { likedBy, shareCount } = getReactions(db).get(id)!
  return {
    resourceType: link?.resourceType,
    resourceId: link?.resourceId,
    resourceName: link?.resourceName,
    resourceImg: link?.resourceImg,
    teacId: link?.teacId,
    resourceLink: link?.resourceLink && origin + link.resourceLink,
    id,
    videoName: title,
    videoImg: cover,
    m3u8Url: getStreamUrl(filePath, origin),
    origUrl: origin + filePath,
    playCounts: countPlays(db, video),
    whetherPraise: user !== undefined && likedBy.has(user.userId),
    // The initial numbers are derived from the number of plays.
    praiseCounts: Math.floor(initialPlayCount / 8) + likedBy.size,
    whetherCollection: isFavorite(db, user?.userId, toFavorite(video)),
    collectionCount: Math.floor(initialPlayCount / 40) + countFavorites(db, toFavorite(video)),
    shareCount: Math.floor(initialPlayCount / 150) + shareCount,
    commentCount: getVideoComments(db, id).length,
    shareTitle: title,
    shareContent: '十几秒的小视频，看完今天就能在家里用起来。',
    shareLogo: cover,
  }
}
