import {
  CLASS_HIGHLIGHTS_VIDEO_TYPE,
  UNAVAILABLE_VIDEO_ID,
  type ShortVideoItem,
  type ShortVideoPage,
} from '@/apis/records/videos'
import type { PagedListState } from '@/composables'

/** A short video in a list. */
export interface Video extends ShortVideoItem {
  /** `UNAVAILABLE_VIDEO_ID` if the video is no longer available. */
  id: number
  /** Identifies the video in its list. All unavailable videos have the same `id`, but not the same key. */
  key: number | string
}

export interface VideoList extends PagedListState<Video> {
  /** Whether the user may open the first self-check form, according to the latest response. */
  canOpenSelfCheck(): boolean
  /** Loads new URLs for a video, because the server's signed URLs expire. */
  refreshUrls(video: Video): Promise<void>
}

/** Converts a page of the server's list. `page` is its number, which becomes part of the keys of unavailable videos. */
export const toVideos = ({ videoRecommendPojoList: items = [] }: ShortVideoPage, page: number): Video[] =>
  items.map((item, index) => {
    if (!item?.id) return { id: UNAVAILABLE_VIDEO_ID, key: `${page}-${index}` }
    return { ...item, id: item.id, key: item.id }
  })

export const isAvailable = (video: Video | undefined): video is Video =>
  video !== undefined && video.id !== UNAVAILABLE_VIDEO_ID

/** What the endpoints for favorites and comments call a video. */
export type VideoContentType = 'video' | 'excellentVideo'

export const getContentType = (videoType?: number): VideoContentType =>
  videoType === CLASS_HIGHLIGHTS_VIDEO_TYPE ? 'excellentVideo' : 'video'

/** How the video pager differs from page to page. */
export interface PagerFeatures {
  /** Videos have a card that opens the linked content, such as a course. */
  showsResourceCards: boolean
  /** Likes and shares require a login and a phone number. Favorites and comments always do. */
  restrictsLikesAndShares: boolean
  /**
   * A swipe removes the stored content source. It says how the user has found the video, such as by a search. That isn't true
   * for the next video.
   */
  clearsContentSource: boolean
  /** The list consists of the user's favorites. If the user removes a favorite, the video leaves the server's list. */
  listsFavorites?: true
  /**
   * Where the app learns whether the user is blacklisted and can't comment: by a request of its own, or from the response with
   * the comments.
   */
  blacklistSource: 'request' | 'commentList'
}

export const pagerVariants = {
  videoTab: {
    showsResourceCards: true,
    restrictsLikesAndShares: true,
    clearsContentSource: true,
    blacklistSource: 'request',
  },
  highlights: {
    showsResourceCards: false,
    restrictsLikesAndShares: false,
    clearsContentSource: true,
    blacklistSource: 'commentList',
  },
  favorites: {
    showsResourceCards: true,
    restrictsLikesAndShares: false,
    clearsContentSource: false,
    listsFavorites: true,
    blacklistSource: 'request',
  },
} satisfies Record<string, PagerFeatures>
