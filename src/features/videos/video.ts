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

/** Converts a page of the server's list. The page number makes the keys of unavailable videos unique. */
export function toVideos(response: ShortVideoPage, pageNumber: number): Video[] {
  const items = response.videoRecommendPojoList ?? []
  return items.map((item, index) => {
    // `UNAVAILABLE_VIDEO_ID` is 0, so this is true for a missing id, too.
    if (!item?.id) return { id: UNAVAILABLE_VIDEO_ID, key: `${pageNumber}-${index}` }
    return { ...item, id: item.id, key: item.id }
  })
}

export const isAvailable = (video: Video | undefined): video is Video =>
  video !== undefined && video.id !== UNAVAILABLE_VIDEO_ID

/** What the endpoints for favorites and comments call a video. Highlights of a class are "excellent" videos. */
export type VideoContentType = 'video' | 'excellentVideo'

export const getContentType = (videoType?: number): VideoContentType =>
  videoType === CLASS_HIGHLIGHTS_VIDEO_TYPE ? 'excellentVideo' : 'video'
