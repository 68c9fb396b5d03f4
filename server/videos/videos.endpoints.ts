import { HIGHLIGHTS, type ShortVideoItem } from '../../src/apis/records/videos'
import { favourites } from '../world/account/favourites'
import { commentsUnder } from '../world/videos/comments'
import {
  feedVideos,
  highlights,
  keptAs,
  LOST_AFTER,
  shortVideoOf,
  shortVideos,
  videoCategories,
  type ShortVideo,
} from '../world/videos/shortVideos'
import { playsOf } from '../world/videos/plays'
import { findable } from '../world/catalogue/search'
import { family, pageOf, refuse, type Call, type Said } from '../core/family'
import { slice } from '../core/world'
import { offered, readsOf } from '../world/lessons/content'
import { streamOf } from '../world/media/streams'
import { qrPng } from '../core/pictures/qrCode'

/** The feeds of short videos, what members do with them, and their search. */

const reactions = slice(() => new Map(shortVideos.map(({ id }) => [id, { likedBy: new Set<number>(), shares: 0 }])))
findable('video', () => feedVideos)

const askedVideo = ({ fields }: Call) => shortVideoOf(fields.videoId) ?? refuse(1, '视频不存在')
const keptBy = ({ world, member }: Call) => favourites(world).get(member?.userId ?? 0) ?? []

function itemOf(call: Call, video: ShortVideo): Said<ShortVideoItem> {
  const { world, member, origin } = call
  const { id, title, cover, film, plays, link } = video
  const { likedBy, shares } = reactions(world).get(id)!
  const keepers = [...favourites(world).values()].filter((kept) => kept.includes(keptAs(video)))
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
    playCounts: playsOf(world, video),
    whetherPraise: likedBy.has(member?.userId ?? 0),
    praiseCounts: Math.floor(plays / 8) + likedBy.size,
    whetherCollection: keptBy(call).includes(keptAs(video)),
    collectionCount: Math.floor(plays / 40) + keepers.length,
    shareCount: Math.floor(plays / 150) + shares,
    commentCount: commentsUnder(world, id).length,
    shareTitle: title,
    shareContent: '十几秒的小视频，看完今天就能在家里用起来。',
    shareLogo: cover,
  }
}

/** The videos of a class run or of the app's own feed, in the category that is asked for. */
function selected({ fields }: Call): ShortVideo[] {
  const all = Number(fields.videoType) === HIGHLIGHTS ? highlights : feedVideos
  return all.filter(
    ({ category, runId }) =>
      (!fields.code || category === Number(fields.code)) && (!fields.activityId || runId === Number(fields.activityId)),
  )
}

/** `undefined` stands for a lost video, whose row has kept all but its id. */
function pageOfVideos(call: Call, videos: Array<ShortVideo | undefined>) {
  const { currentPage, pageSize } = call.fields
  const lost = () => ({ ...itemOf(call, shortVideoOf(LOST_AFTER)!), id: 0 })
  return {
    videoRecommendPojoList: pageOf(videos, currentPage, pageSize).map((one) => (one ? itemOf(call, one) : lost())),
    videoCount: videos.length,
    auth: call.member !== undefined,
  }
}

export default family({
  getVideoRecommendList: (call) => {
    const { videoId, code } = call.fields
    const others = selected(call)
      .flatMap((one) => (one.id === LOST_AFTER && !code ? [one, undefined] : [one]))
      .filter((one) => one?.id !== Number(videoId))
    return pageOfVideos(call, videoId ? [shortVideoOf(videoId), ...others] : others)
  },
  videoCollectionList: (call) => {
    const fitting = selected(call)
    const kept = keptBy(call).flatMap((name) => fitting.find((one) => keptAs(one) === name) ?? [])
    return pageOfVideos(call, kept)
  },
  getCategoryList: () => videoCategories,

  // Guests may like a class run's highlights; there is nobody to remember it for.
  videoPraise: (call) => {
    const { likedBy } = reactions(call.world).get(askedVideo(call).id)!
    if (call.member) likedBy[call.fields.isPraise === '1' ? 'add' : 'delete'](call.member.userId)
  },
  videoShare: (call) => {
    reactions(call.world).get(askedVideo(call).id)!.shares++
  },

  getVideoSearchList: ({ fields: { searchKey } }) => {
    const found = searchKey ? feedVideos.filter(({ title }) => title.includes(searchKey)) : []
    return { videoSearchInfoPojoList: found.map(({ id, title }) => ({ id, videoName: title })), total: found.length }
  },
  getPopularVideos: ({ world }) =>
    offered('video')
      .sort((a, b) => readsOf(world, b) - readsOf(world, a))
      .map(({ id, title }) => ({ id, videoName: title })),

  // What a friend would show to be scanned. Only the running server knows the address that has to stand in it.
  '/codes/video.png': {
    raw: (_, { origin }) => {
      const link = `${origin}/pages/home/swiperVideoList/SwiperVideoList?vId=7003&promoteId=1002`
      return new Response(new Uint8Array(qrPng(link)), { headers: { 'content-type': 'image/png' } })
    },
  },
})
