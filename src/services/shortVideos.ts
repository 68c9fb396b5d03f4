/**
 * Lets a page of short videos start with a certain video. `openShortVideo` opens the video tab with it. For another
 * page, call `storeInitialVideo` before you open the page.
 */

import { openPath, relaunch, type Route } from '@/navigation'
import { defineStoredRecord } from '@/platform/storedValue'

export const VIDEO_TAB = 'pages/home/swiperVideoList/SwiperVideoList'

/** The video with which a page of short videos starts. */
interface InitialVideo {
  videoId: number
  /** Opens the comments at this comment, or at this reply to it. */
  commentId?: number
  replyId?: number
  /** Whether the user found the video through the video search. */
  isFromSearch?: boolean
}

/** As in earlier versions of the app, `isFromSearch` is stored as the id of the video, and not as `true`. */
const storedVideo = defineStoredRecord<Record<keyof InitialVideo, number>>({
  videoId: 'skip_videoList_videoId',
  commentId: 'skip_videoList_commentId',
  replyId: 'skip_videoList_replyId',
  isFromSearch: 'skip_videoList_isSearch',
})

/**
 * Stores the video for the next page that calls `takeInitialVideo`. Replaces all fields of an earlier video. The id 0
 * counts as none.
 */
export function storeInitialVideo({ videoId, commentId, replyId, isFromSearch }: InitialVideo) {
  storedVideo.update({
    videoId: videoId || undefined,
    commentId: commentId || undefined,
    replyId: replyId || undefined,
    isFromSearch: isFromSearch && videoId ? videoId : undefined,
  })
}

/** Returns the stored video and removes it. */
export function takeInitialVideo(): Partial<InitialVideo> {
  const { videoId, commentId, replyId, isFromSearch } = storedVideo.get()
  // Without a video, the other fields mean nothing. They can stay, because `storeInitialVideo` replaces all fields.
  if (!videoId) return { isFromSearch: false }
  storedVideo.remove('videoId', 'commentId', 'replyId', 'isFromSearch')
  return {
    videoId: toId(videoId),
    commentId: toId(commentId),
    replyId: toId(replyId),
    isFromSearch: Boolean(isFromSearch),
  }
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
 * Opens a link to any page of the app. Shared links to a short video contain its id as `vId`. The video tab reads it
 * only when it loads, so such a link closes all pages, as `openShortVideo` does.
 */
export function openLinkedPage({ path, query }: Route) {
  const isShortVideo = path === VIDEO_TAB && Number(query.vId) > 0
  return isShortVideo ? relaunch(path, query) : openPath(path, query)
}
