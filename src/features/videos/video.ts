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
  /**
   * Whether the user may open the first self-check form, a health questionnaire to which the cards of some videos lead.
   * The latest response of the server decides.
   */
  canOpenSelfCheck(): boolean
  /** Loads new URLs for a video, because the server's signed URLs expire. */
  refreshUrls(video: Video): Promise<void>
}

/** Converts a page of the server's list. */
export function toVideos(response: ShortVideoPage, pageNumber: number): Video[] {
  const { videoRecommendPojoList: items } = response
  if (!Array.isArray(items)) return []
  return items.map((item, index) => {
    // `UNAVAILABLE_VIDEO_ID` is 0, so this is true for a missing id, too.
    // Two pages can have an unavailable video at the same index, so its key also contains the page number.
    if (!item?.id) return { id: UNAVAILABLE_VIDEO_ID, key: `${pageNumber}-${index}` }
    return { ...item, id: item.id, key: item.id }
  })
}

export const isAvailable = (video: Video): boolean => video.id !== UNAVAILABLE_VIDEO_ID

/** The `type` in requests about favorites and comments. Highlights of a class are "excellent" videos. */
export type VideoContentType = 'video' | 'excellentVideo'

export const getContentType = (videoType?: number): VideoContentType =>
  videoType === CLASS_HIGHLIGHTS_VIDEO_TYPE ? 'excellentVideo' : 'video'
