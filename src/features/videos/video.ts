import { HIGHLIGHTS_TYPE, type ShortVideoItem, type ShortVideoPage } from '@/apis/records/videos'
import type { PagedListState } from '@/composables'

/** A short video in a list. */
export interface Video extends ShortVideoItem {
  /** 0 if the video is no longer available. */
  id: number
  /** Identifies the video in its list, also if it has no id. */
  key: number | string
}

export interface VideoList extends PagedListState<Video> {
  /** Whether the user may open the first self-check form, according to the latest response. */
  canOpenSelfCheck(): boolean
  /** Loads new URLs for a video, because the server's signed URLs expire. */
  refreshUrls(video: Video): Promise<void>
}

/** An unavailable video gets its position in the list as key, which is why `page` is needed. */
export const toVideos = ({ videoRecommendPojoList: items = [] }: ShortVideoPage, page: number): Video[] =>
  items.map((item, index) => {
    if (!item?.id) return { id: 0, key: `${page}-${index}` }
    return { ...item, id: item.id, key: item.id }
  })

/** What the endpoints for favourites and comments call a video. */
export type VideoContentType = 'video' | 'excellentVideo'

export const getContentType = (videoType?: number): VideoContentType =>
  videoType === HIGHLIGHTS_TYPE ? 'excellentVideo' : 'video'

/** What a video pager shows, and how it behaves. */
export interface PagerFeatures {
  /** Videos have a card that opens the linked content, such as a course. */
  showsResourceCards: boolean
  /** Likes and shares require a login and a phone number. Favourites and comments always do. */
  restrictsLikesAndShares: boolean
  /** After a swipe, the user no longer watches a video that they have searched for, so the stored content source is removed. */
  clearsContentSource: boolean
  /** The list consists of the user's favourites. A video that isn't one any more leaves the server's list. */
  listsFavourites?: true
  /** Where the app learns whether the user is blacklisted and can't comment: by a request, or from the list of comments. */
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
  favourites: {
    showsResourceCards: true,
    restrictsLikesAndShares: false,
    clearsContentSource: false,
    listsFavourites: true,
    blacklistSource: 'request',
  },
} satisfies Record<string, PagerFeatures>
