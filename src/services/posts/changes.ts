/**
 * The same post may appear in several lists, also on pages that are still open behind the current one. All these lists
 * listen for changes, so that none shows an old state.
 */

import { onScopeDispose } from 'vue'
import type { CirclePost } from '@/apis/records/circle'
import { toList } from '@/utils/lists'
import { countAfterLike } from './post'

/** What has changed about a post. Missing fields haven't changed. */
export interface PostChange {
  /** Set if the post was deleted, or hidden by a moderator. Lists then remove it. */
  isRemoved?: true
  /** Whether the user likes the post now. */
  isLiked?: boolean
  /** How many comments and replies were added. Negative if some were deleted. */
  commentDelta?: number
  /** The comment that was deleted. Lists show some comments below their post. The count needs `commentDelta`, too. */
  removedCommentId?: number
  /** What a moderator has changed. */
  status?: Partial<Pick<CirclePost, 'postStatus' | 'picked'>>
}

type Listener = (postId: number, change: PostChange) => void
const listeners = new Set<Listener>()

export function notifyPostChange(postId: number, change: PostChange) {
  for (const listener of listeners) listener(postId, change)
}

/** Calls the listener for each change of any post, until the component is unmounted. */
export function onPostChange(listener: Listener) {
  listeners.add(listener)
  onScopeDispose(() => listeners.delete(listener))
}

/**
 * Returns the fields of the post that a change affects, with their new values. For a removed post there are none:
 * callers check `isRemoved` first.
 */
export function getChangedPostFields(change: PostChange, post: CirclePost): Partial<CirclePost> {
  const { isLiked, commentDelta, removedCommentId, status } = change
  const fields: Partial<CirclePost> = { ...status }
  if (isLiked !== undefined) {
    fields.isPraise = isLiked
    fields.praiseCount = countAfterLike(post.praiseCount, post.isPraise, isLiked)
  }
  if (commentDelta) fields.replyCount = Math.max(0, post.replyCount + commentDelta)
  if (removedCommentId) {
    fields.circlePostHomeCommentListVo = toList(post.circlePostHomeCommentListVo).filter(
      ({ commentId }) => commentId !== removedCommentId,
    )
  }
  return fields
}
