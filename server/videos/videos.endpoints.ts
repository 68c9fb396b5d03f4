import { HIGHLIGHTS_TYPE, type ShortVideoItem } from '../../src/apis/records/videos'
import { favourites } from '../database/account/favourites'
import { commentsUnder } from '../database/videos/comments'
import {
  feedVideos,
  highlights,
  keptAs,
  LOST_AFTER,
  shortVideoOf,
  shortVideos,
  videoCategories,
  type ShortVideo,
} from '../database/videos/shortVideos'
import { playsOf } from '../database/videos/plays'
import { findable } from '../database/catalogue/search'
import { defineEndpoints, throwError, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { defineTable } from '../core/database'
import { offered, readsOf } from '../database/lessons/content'
import { streamOf } from '../database/media/streams'
import { createQrCodePng } from '../core/pictures/qrCode'

/** Short videos: the recommended ones, favourites, likes and shares, and the search. */

/** By video id. Favourites are stored with the account instead. */
const reactions = defineTable(
  () => new Map(shortVideos.map(({ id }) => [id, { likedBy: new Set<number>(), shares: 0 }])),
)
findable('video', () => feedVideos)

export default defineEndpoints({
  getVideoRecommendList: (call) => {
    const { videoId, code: category } = call.fields
    const videos: Array<ShortVideo | undefined> = selectVideos(call)
    // One video in the list is no longer available, so that the app can be tried with it.
    const lastBeforeGap = videos.findIndex((video) => video?.id === LOST_AFTER)
    if (lastBeforeGap >= 0 && !category) videos.splice(lastBeforeGap + 1, 0, undefined)
    if (!videoId) return toPage(call, videos)
    const otherVideos = videos.filter((video) => video?.id !== Number(videoId))
    return toPage(call, [shortVideoOf(videoId), ...otherVideos])
  },
  videoCollectionList: (call) => {
    const videos = selectVideos(call)
    // In the order in which the user has added them.
    const favouriteVideos = getFavourites(call).flatMap((name) => videos.find((video) => keptAs(video) === name) ?? [])
    return toPage(call, favouriteVideos)
  },
  getCategoryList: () => videoCategories,

  // Guests can like the highlights of a class, but their likes aren't stored.
  videoPraise: (call) => {
    const { likedBy } = reactions(call.db).get(getRequestedVideo(call).id)!
    const isLike = call.fields.isPraise === '1'
    if (!call.user) return
    if (isLike) likedBy.add(call.user.userId)
    else likedBy.delete(call.user.userId)
  },
  videoShare: (call) => {
    reactions(call.db).get(getRequestedVideo(call).id)!.shares++
  },

  getVideoSearchList: ({ fields: { searchKey } }) => {
    const videos = searchKey ? feedVideos.filter(({ title }) => title.includes(searchKey)) : []
    return { videoSearchInfoPojoList: videos.map(({ id, title }) => ({ id, videoName: title })), total: videos.length }
  },
  getPopularVideos: ({ db }) =>
    offered('video')
      .sort((a, b) => readsOf(db, b) - readsOf(db, a))
      .map(({ id, title }) => ({ id, videoName: title })),

  // A QR code to try the scanner with. It contains the server's address, which is only known while the server runs.
  '/codes/video.png': {
    raw: (_, { origin }) => {
      const link = `${origin}/pages/home/swiperVideoList/SwiperVideoList?vId=7003&promoteId=1002`
      return new Response(new Uint8Array(createQrCodePng(link)), { headers: { 'content-type': 'image/png' } })
    },
  },
})

const getRequestedVideo = ({ fields }: Call) => shortVideoOf(fields.videoId) ?? throwError(1, '视频不存在')

/** Names in the form of `keptAs`. */
const getFavourites = ({ db, user }: Call) => favourites(db).get(user?.userId ?? 0) ?? []

/** Returns the videos that fit the filters of the request: the highlights of a class or all others, and their category. */
function selectVideos({ fields }: Call): ShortVideo[] {
  const { videoType, code, activityId } = fields
  const videos = Number(videoType) === HIGHLIGHTS_TYPE ? highlights : feedVideos
  return videos.filter(({ category, runId }) => {
    const hasCategory = !code || category === Number(code)
    const belongsToClass = !activityId || runId === Number(activityId)
    return hasCategory && belongsToClass
  })
}

/** `undefined` stands for a video that is no longer available. Its row still has all fields, except for the id. */
function toPage(call: Call, videos: Array<ShortVideo | undefined>) {
  const { currentPage, pageSize } = call.fields
  const createUnavailableRow = () => ({ ...toRow(call, shortVideoOf(LOST_AFTER)!), id: 0 })
  return {
    videoRecommendPojoList: paginate(videos, currentPage, pageSize).map((video) =>
      video ? toRow(call, video) : createUnavailableRow(),
    ),
    videoCount: videos.length,
    auth: call.user !== undefined,
  }
}

function toRow(call: Call, video: ShortVideo): Complete<ShortVideoItem> {
  const { db, user, origin } = call
  const { id, title, cover, film, plays, link } = video
  const { likedBy, shares } = reactions(db).get(id)!
  const favouriteLists = [...favourites(db).values()]
  const favouriteCount = favouriteLists.filter((names) => names.includes(keptAs(video))).length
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
    m3u8Url: streamOf(film, origin),
    origUrl: origin + film,
    playCounts: playsOf(db, video),
    whetherPraise: likedBy.has(user?.userId ?? 0),
    // The initial numbers are derived from the number of plays.
    praiseCounts: Math.floor(plays / 8) + likedBy.size,
    whetherCollection: getFavourites(call).includes(keptAs(video)),
    collectionCount: Math.floor(plays / 40) + favouriteCount,
    shareCount: Math.floor(plays / 150) + shares,
    commentCount: commentsUnder(db, id).length,
    shareTitle: title,
    shareContent: '十几秒的小视频，看完今天就能在家里用起来。',
    shareLogo: cover,
  }
}
