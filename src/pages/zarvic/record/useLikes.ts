import { computed } from 'vue'
import { commentLike, postLike } from '@/apis/circle'
import { CIRCLE_ERROR } from '@/apis/records/circle'
import { useAction } from '@/composables'
import { ZarvicError } from '@/features/programme/errors'
import { isFlagSet, toCount, toggleLikeState, type HomeworkCommentRow } from './comments'
import { getServerCode } from './removedContent'
import type { Thread } from './useThread'
import type { ThreadActions } from './useThreadActions'

/** Values of the request field `isPraise`. */
const LIKE_ACTION = { LIKE: 1, UNLIKE: 2 }
/** `runIfAllowed` shows the errors. */
const NO_TOAST = { ignoreToast: true }

/**
 * Lets the user like homework, comments and replies, and take the likes back. `rootCommentId` is set on the page of a
 * single comment.
 */
export function useLikes(
  { postId, post, updatePost, updateRootComment, list }: Thread,
  { runIfAllowed }: ThreadActions,
  rootCommentId?: number,
) {
  /** The likes of the homework itself. */
  const homeworkLikes = computed(() => ({
    liked: isFlagSet(post.value?.isLike),
    likes: toCount(post.value?.praiseCount),
  }))

  /** Without a row, this is about the homework itself. */
  async function changeLike(row?: HomeworkCommentRow) {
    const newState = toggleLikeState(row ?? homeworkLikes.value)
    await sendLike(newState.liked, row)
    if (!row) updatePost({ isLike: newState.liked, praiseCount: newState.likes })
    else if (row.kind === 'root') updateRootComment(newState)
    else list.updateRow(row.id, newState)
  }

  async function sendLike(isLiked: boolean, row?: HomeworkCommentRow) {
    let response: unknown
    try {
      response = await requestLike(isLiked, row)
    } catch (error) {
      // The server already has the new state if an earlier request has arrived although its response was lost.
      const sameStateCode = isLiked ? CIRCLE_ERROR.ALREADY_LIKED : CIRCLE_ERROR.NOT_LIKED
      if (getServerCode(error) === sameStateCode) return
      throw error
    }
    if (response === false) throw new ZarvicError('点赞状态未能更新，请刷新后重试')
  }

  /** The server calls a like `praise`. `byPraiseId` is the author of what the user likes. */
  function requestLike(isLiked: boolean, row?: HomeworkCommentRow): Promise<unknown> {
    const { forumId, postUserId } = post.value!
    if (!row) {
      const isPraise = isLiked ? LIKE_ACTION.LIKE : LIKE_ACTION.UNLIKE
      return postLike({ postId, isPraise, byPraiseId: postUserId, forumId }, NO_TOAST)
    }
    const commentId = rootCommentId ?? row.id
    const replyId = row.kind === 'reply' ? row.id : undefined
    return commentLike({ state: isLiked, commentId, replyId, byPraiseId: row.userId, forumId, postId }, NO_TOAST)
  }

  // The user can like several comments quickly one after the other, so each has a lock of its own.
  const runLike = useAction((row?: HomeworkCommentRow) => runIfAllowed(() => changeLike(row)), {
    getLockKey: (row) => (row ? `${row.kind}${row.id}` : 'homework'),
  })
  function toggleLike(row?: HomeworkCommentRow) {
    const isLoaded = post.value !== undefined
    if (isLoaded) void runLike(row)
  }
  return { homeworkLikes, toggleLike }
}
