import { shallowReactive, watch } from 'vue'
import { messageValid } from '@/apis/videos'
import { requireLoginAndPhone } from '@/store/gate'
import type { Highlight } from '../comments/useHighlight'
import type { Video } from '../video'

/** The comment to which a notification leads, or a reply to it. */
export interface InitialComment extends Highlight {
  videoId: number
}

/**
 * Opens and closes the comments of a video. With `initialComment`, they open by themselves once the pager has loaded its
 * first video, if that comment still exists.
 */
export function useCommentSheet(getCurrentVideo: () => Video | undefined, initialComment?: InitialComment) {
  const sheet = shallowReactive({
    /** The video whose comments are open. */
    video: undefined as Video | undefined,
    highlight: undefined as Highlight | undefined,
    open(video: Video, highlight?: Highlight) {
      if (!requireLoginAndPhone()) return
      sheet.video = video
      sheet.highlight = highlight
    },
    close() {
      sheet.video = undefined
      sheet.highlight = undefined
    },
  })

  async function openInitialComment({ videoId, commentId, replyId }: InitialComment) {
    if (getCurrentVideo()?.id !== videoId) return
    const validity = await messageValid({ homeworkId: commentId, replyId }).catch(() => null)
    const video = getCurrentVideo()
    const hasSwipedOn = video?.id !== videoId
    if (!validity?.homeworkValid || hasSwipedOn) return
    sheet.open(video, { commentId, replyId: validity.replyValid ? replyId : undefined })
  }
  if (initialComment) watch(getCurrentVideo, () => openInitialComment(initialComment), { once: true })

  return sheet
}
