import { computed, shallowRef, watch } from 'vue'
import { findNotifiedComment } from '@/apis/videos'
import { useRunWhenOnTop } from '@/composables'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import type { HighlightedComment } from '../comments/useHighlightedComment'
import type { Video } from '../video'

/** The comment to which a notification leads. With `replyId`, it leads to this reply to the comment. */
export interface InitialComment extends HighlightedComment {
  videoId: number
}

/**
 * Opens and closes the comments on a video. If there is an initial comment, they open by themselves once the pager has
 * loaded its first video, provided that the comment still exists.
 */
export function useCommentSheet(
  getCurrentVideo: () => Video | undefined,
  getInitialComment: () => InitialComment | undefined,
) {
  const runWhenOnTop = useRunWhenOnTop()
  /** The video whose comments are open. */
  const videoWithOpenComments = shallowRef<Video>()
  /** The comment that is highlighted when the comments open. */
  const initialHighlight = shallowRef<HighlightedComment>()
  /** The initial comment is listed first each time the user opens the comments on its video. */
  const firstCommentId = computed(() => {
    const initialComment = getInitialComment()
    const isOnThisVideo = initialComment?.videoId === videoWithOpenComments.value?.id
    return isOnThisVideo ? initialComment?.commentId : undefined
  })

  function openComments(video: Video, highlight?: HighlightedComment) {
    if (!requireLoginAndPhoneNumber()) return
    videoWithOpenComments.value = video
    initialHighlight.value = highlight
  }
  function closeComments() {
    videoWithOpenComments.value = undefined
    initialHighlight.value = undefined
  }

  async function openInitialComment({ videoId, commentId, replyId }: InitialComment) {
    // If the video is no longer available, the server has sent another id in its place.
    if (getCurrentVideo()?.id !== videoId) return
    const response = await findNotifiedComment({ homeworkId: commentId, replyId }).catch(() => null)
    const { homeworkValid: commentExists, replyValid: replyExists } = response ?? {}
    if (!commentExists) return
    // The user may have opened another page during the request. `openComments` may ask for a phone number, and must not
    // do so there.
    runWhenOnTop(() => {
      const video = getCurrentVideo()
      const hasSwipedOn = video?.id !== videoId
      if (!hasSwipedOn) openComments(video, { commentId, replyId: replyExists ? replyId : undefined })
    })
  }
  const initialComment = getInitialComment()
  // The pager opens with an empty list, so the first change is the arrival of the first video.
  if (initialComment) watch(getCurrentVideo, () => openInitialComment(initialComment), { once: true })

  return { videoWithOpenComments, initialHighlight, firstCommentId, openComments, closeComments }
}
