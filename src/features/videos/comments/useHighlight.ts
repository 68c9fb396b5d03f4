import { onScopeDispose, ref, watch } from 'vue'
import type { PagedListState } from '@/composables'
import type { Comment } from './useComments'
import type { Replies } from './useReplies'

/** The comment to which a notification has led the user, or one of the replies to it. */
export interface Highlight {
  commentId: number
  /** Missing if the comment itself is highlighted. */
  replyId?: number
}

const HIGHLIGHT_MS = 2200

/**
 * Marks a comment or a reply for a moment, once the comments are loaded. The comment must be the first in the list. Returns
 * what is marked now.
 */
export function useHighlight(highlight: Highlight | undefined, list: PagedListState<Comment>, replies: Replies) {
  const activeHighlight = ref(highlight)
  let timer: ReturnType<typeof setTimeout> | undefined

  async function showHighlight([highlightedComment]: Comment[]) {
    if (highlightedComment) await replies.toggle(highlightedComment)
    // The time only starts now. On a slow connection, it could otherwise be over before the comments appear.
    timer = setTimeout(() => {
      activeHighlight.value = undefined
    }, HIGHLIGHT_MS)
  }
  if (highlight) watch(list.rows, showHighlight, { once: true })
  onScopeDispose(() => clearTimeout(timer))

  return activeHighlight
}
