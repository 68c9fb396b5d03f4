import { computed } from 'vue'
import { commentLike, postLike } from '@/apis/circle'
import { CIRCLE_ERROR } from '@/apis/records/circle'
import { useAction } from '@/composables'
import { ZarvicError } from '@/features/programme/errors'
import { isFlagSet, toCount, toggleLikeState, type HomeworkCommentRow } from './comments'
import { getServerCode } from './removedContent'
import type { Thread } from './useThread'
import type { ThreadActions } from './useThreadActions'

/** The server's numbers. */
const LIKE_ACTION = { LIKE: 1, UNLIKE: 2 }
/** `runChecked` shows the errors. */
const SILENT = { ignoreToast: true }

/** Likes homework, comments and replies. `commentId` is set on the page of a single comment. */
export function useLikes({ postId, post, root, list }: Thread, { runChecked }: ThreadActions, commentId?: number) {
  /** The likes of the homework itself. */
  const homeworkLikes = computed(() => ({
    liked: isFlagSet(post.value?.isLike),
    likes: toCount(post.value?.praiseCount),
  }))

  /** Likes a comment or a reply, or takes the like back. Without a row, does the same with the homework. */
  async function changeLike(row?: HomeworkCommentRow) {
    const newState = toggleLikeState(row ?? homeworkLikes.value)
    const response = await sendLike(newState.liked, row).catch((error: unknown) => {
      // With this code, the server already has the new state: an earlier request has arrived, although its response was
      // lost.
      const expectedCode = newState.liked ? CIRCLE_ERROR.ALREADY_LIKED : CIRCLE_ERROR.NOT_LIKED
      if (getServerCode(error) !== expectedCode) throw error
    })
    if (response === false) throw new ZarvicError('点赞状态未能更新，请刷新后重试')

    if (row && row.kind !== 'root') {
      list.updateRow(row.id, newState)
      return
    }
    if (row) root.value = { ...row, ...newState }
    else post.value = { ...post.value!, isLike: newState.liked, praiseCount: newState.likes }
    // The response to a running request may contain the likes from before this change.
    if (list.isFetching.value) void list.reload()
  }

  function sendLike(isLiked: boolean, row?: HomeworkCommentRow) {
    const { forumId, postUserId } = post.value!
    if (!row) {
      const isPraise = isLiked ? LIKE_ACTION.LIKE : LIKE_ACTION.UNLIKE
      return postLike({ postId, isPraise, byPraiseId: postUserId, forumId }, SILENT)
    }
    const replyId = row.kind === 'reply' ? row.id : undefined
    return commentLike(
      { state: isLiked, commentId: commentId ?? row.id, replyId, byPraiseId: row.userId, forumId, postId },
      SILENT,
    )
  }

  // The user can like several comments quickly one after the other, so each has a lock of its own.
  const runLike = useAction((row?: HomeworkCommentRow) => runChecked(() => changeLike(row)), {
    getLockKey: (row) => row && `${row.kind}${row.id}`,
  })
  function toggleLike(row?: HomeworkCommentRow) {
    if (post.value) void runLike(row)
  }
  return { homeworkLikes, toggleLike }
}
