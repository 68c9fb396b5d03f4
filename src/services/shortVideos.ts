/** Opens the video tab, or another page of short videos, with a certain video. */

import { openPath, relaunch, type Route } from '@/navigation'
import { defineStoredRecord } from '@/platform/storedValue'

export const VIDEO_TAB = 'pages/home/swiperVideoList/SwiperVideoList'

/** The video with which a page of short videos starts. */
interface InitialVideo {
  videoId: number
  /** Opens the comments at this comment, or at this reply to it. */
  commentId?: number
  replyId?: number
  /** The user found the video through the video search. */
  isSearch?: boolean
}

/** `isSearch` contains the id of the video instead of `true`, as in earlier versions of the app. */
const initialVideo = defineStoredRecord<Record<keyof InitialVideo, number>>({
  videoId: 'skip_videoList_videoId',
  commentId: 'skip_videoList_commentId',
  replyId: 'skip_videoList_replyId',
  isSearch: 'skip_videoList_isSearch',
})

/**
 * Stores the video for the next page that calls `takeInitialVideo`. Replaces all fields of an earlier video. The id 0
 * counts as none.
 */
export function storeInitialVideo({ videoId, commentId, replyId, isSearch }: InitialVideo) {
  initialVideo.update({
    videoId: videoId || undefined,
    commentId: commentId || undefined,
    replyId: replyId || undefined,
    isSearch: isSearch && videoId ? videoId : undefined,
  })
}

/** Returns the stored video and removes it. */
export function takeInitialVideo(): Partial<InitialVideo> {
  const { videoId, commentId, replyId, isSearch } = initialVideo.get()
  const isFromSearch = Boolean(isSearch)
  initialVideo.remove('isSearch')
  // Without a video, the other fields mean nothing, and the next call of `storeInitialVideo` replaces them.
  if (!videoId) return { isSearch: isFromSearch }
  initialVideo.remove('videoId', 'commentId', 'replyId')
  return { isSearch: isFromSearch, videoId: toId(videoId), commentId: toId(commentId), replyId: toId(replyId) }
}

/** Older versions of the app stored other values for "none". */
const toId = (value: unknown) => (Number(value) > 0 ? Number(value) : undefined)

/**
 * Opens the video tab with this video. The tab reads its first video only when it loads. So this closes all pages, and
 * the tab loads again.
 */
export async function openShortVideo(video: InitialVideo): Promise<void> {
  storeInitialVideo(video)
  await relaunch(VIDEO_TAB)
}

/**
 * Opens a link to a page of the app. Shared links to a short video contain its id as `vId`. The video tab reads it only
 * when it loads, so such a link closes all pages, as `openShortVideo` does.
 */
export function openLinkedPage({ path, query }: Route) {
  const isShortVideo = path === VIDEO_TAB && Number(query.vId) > 0
  return isShortVideo ? relaunch(path, query) : openPath(path, query)
}
