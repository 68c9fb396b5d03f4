import { shallowRef, watch } from 'vue'
import { messageValid as checkCommentExists } from '@/apis/videos'
import { requireLoginAndPhone } from '@/store/gate'
import type { HighlightedComment } from '../comments/useHighlightedComment'
import type { Video } from '../video'

/** The comment to which a notification leads, or a reply to it. */
export interface InitialComment extends HighlightedComment {
  videoId: number
}

/**
 * Opens and closes the comments on a video. With `initialComment`, they open by themselves once the pager has loaded
 * its first video, if that comment still exists.
 */
export function useCommentSheet(getCurrentVideo: () => Video | undefined, initialComment?: InitialComment) {
  /** The video whose comments are open. */
  const commentedVideo = shallowRef<Video>()
  /** The comment that is highlighted when the comments open. */
  const initialHighlight = shallowRef<HighlightedComment>()

  function openComments(video: Video, highlight?: HighlightedComment) {
    if (!requireLoginAndPhone()) return
    commentedVideo.value = video
    initialHighlight.value = highlight
  }
  function closeComments() {
    commentedVideo.value = undefined
    initialHighlight.value = undefined
  }

  async function openInitialComment({ videoId, commentId, replyId }: InitialComment) {
    if (getCurrentVideo()?.id !== videoId) return
    // Here the server calls the comment "homework".
    const validity = await checkCommentExists({ homeworkId: commentId, replyId }).catch(() => null)
    if (!validity?.homeworkValid) return
    // The user may have swiped on during the request.
    const video = getCurrentVideo()
    if (video?.id !== videoId) return
    openComments(video, { commentId, replyId: validity.replyValid ? replyId : undefined })
  }
  // The pager opens with an empty list, so the first change is the arrival of the first video.
  if (initialComment) watch(getCurrentVideo, () => openInitialComment(initialComment), { once: true })

  return { commentedVideo, initialHighlight, openComments, closeComments }
}
