import { onScopeDispose, ref, watch } from 'vue'
import type { PagedListState } from '@/composables'
import type { VideoComment } from './useComments'
import type { Replies } from './useReplies'

/** The comment to which a notification has led the user, or one of the replies to it. */
export interface HighlightedComment {
  commentId: number
  /** Missing if the comment itself is highlighted. */
  replyId?: number
}

const HIGHLIGHT_MS = 2200

/**
 * Once the comments are loaded, highlights one of them or a reply to it for a moment. `initialValue` says which. That
 * comment must be the first in the list. Returns what is highlighted now.
 */
export function useHighlightedComment(
  initialValue: HighlightedComment | undefined,
  list: PagedListState<VideoComment>,
  replies: Replies,
) {
  const highlightedComment = ref(initialValue)
  let timer: ReturnType<typeof setTimeout> | undefined

  async function startHighlight([firstComment]: VideoComment[]) {
    // The replies are still collapsed, so this expands them.
    if (firstComment) await replies.toggle(firstComment)
    // The time only starts now. On a slow connection, it could otherwise be over before the comments appear.
    timer = setTimeout(() => {
      highlightedComment.value = undefined
    }, HIGHLIGHT_MS)
  }
  if (initialValue) watch(list.rows, startHighlight, { once: true })
  onScopeDispose(() => clearTimeout(timer))

  return highlightedComment
}
