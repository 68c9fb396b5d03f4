import { commentLike, deleteCircleReply as deleteComment, deleteSecondComment as deleteReply } from '@/apis/circle'
import { REPLY_TYPE, type CircleCommentDetail, type CircleReply } from '@/apis/records/circleComments'
import { useAction, useRunWhenOnTop } from '@/composables'
import { reloadAndFindNewRow } from '@/features/circle/comments/reloadAndFindNewRow'
import { confirmRemoval, DELETE_WARNING, REMOVAL_TYPE, type Removal } from '@/features/circle/comments/removal'
import { useCommentSheet } from '@/features/circle/comments/useCommentSheet'
import { goBackOrHome } from '@/services/leavePage'
import { notifyPostChange } from '@/services/posts/changes'
import { countAfterLike } from '@/services/posts/post'
import { loadAllReplies } from '@/services/posts/publishedTexts'
import { requireLoginAndPhone } from '@/store/gate'
import type { CommentState } from './useComment'

/** What the user replies to: the comment, or one of its replies. */
interface ReplyTarget {
  /** One of `REPLY_TYPE`. */
  type: number
  /** The id of the comment or reply. */
  replyId: number
  toUserId: number
}

const getReplyId = ({ replyId }: CircleReply) => replyId

/**
 * What the user can do with the open comment and its replies. `scrollToReply` runs after the user has written a reply.
 */
export function useCommentPageActions(
  { commentIds, comment, replies, contentErrors, updateComment }: CommentState,
  scrollToReply: (replyId: number) => unknown,
) {
  const { commentId, postId, forumId } = commentIds
  const runWhenOnTop = useRunWhenOnTop()
  const commentSheet = useCommentSheet({
    isMuted: () => comment.value?.isMute,
    onRejected: contentErrors.handleRowError,
  })

  // Replying

  const openReplySheet = (target: ReplyTarget, userName = '') =>
    commentSheet.openSheet({
      postId,
      forumId,
      placeholder: `回复@${userName}`,
      reply: { ...target, commentId },
      async onSent() {
        notifyPostChange(postId, { commentDelta: 1 })
        const newReply = await reloadAndFindNewRow(replies, () => loadAllReplies(commentIds))
        if (newReply) await scrollToReply(newReply.replyId)
      },
    })
  const replyToComment = ({ userId, nickname }: CircleCommentDetail) =>
    openReplySheet({ type: REPLY_TYPE.TO_COMMENT, replyId: commentId, toUserId: userId }, nickname)
  const replyToReply = ({ replyId, fromUserId, fromNickname }: CircleReply) =>
    openReplySheet({ type: REPLY_TYPE.TO_REPLY, replyId, toUserId: fromUserId }, fromNickname)

  // Liking. The server answers false if it hasn't changed anything.

  const toggleCommentLike = useAction(async () => {
    if (!comment.value || !requireLoginAndPhone()) return
    const shouldLike = !comment.value.isPraise
    const request = commentLike({ ...commentIds, state: shouldLike, byPraiseId: comment.value.userId })
    const isChanged = await contentErrors.withPageErrorHandling(request)
    if (!isChanged) return
    // The comment may have been reloaded during the request, so its number of likes is read only now.
    const { commentPraisedCount, isPraise } = comment.value
    updateComment({
      isPraise: shouldLike,
      commentPraisedCount: countAfterLike(commentPraisedCount, isPraise, shouldLike),
    })
  })

  const toggleReplyLike = useAction(
    async ({ replyId, fromUserId, isPraise }: CircleReply) => {
      if (!requireLoginAndPhone()) return
      const shouldLike = !isPraise
      const request = commentLike({ ...commentIds, state: shouldLike, byPraiseId: fromUserId, replyId })
      const isChanged = await contentErrors.withRowErrorHandling(request)
      if (!isChanged) return
      replies.updateRow(replyId, (current) => ({
        isPraise: shouldLike,
        replyPraisedCount: countAfterLike(current.replyPraisedCount, current.isPraise, shouldLike),
      }))
    },
    { getLockKey: getReplyId },
  )

  // Removing

  const removeComment = useAction(async (removal: Removal) => {
    if (!requireLoginAndPhone()) return
    const isConfirmed = await confirmRemoval(removal, DELETE_WARNING.commentPage)
    if (!isConfirmed) return
    await contentErrors.withReloadOnError(deleteComment({ commentId, type: REMOVAL_TYPE[removal] }))
    // The comment's replies have disappeared with it. Of these, the app only knows those that are loaded.
    const replyCount = replies.rows.value.length
    notifyPostChange(postId, { commentDelta: -1 - replyCount, removedCommentId: commentId })
    runWhenOnTop(goBackOrHome) // Unlike a direct call, this waits while another page covers this one.
  })

  const removeReply = useAction(
    async ({ replyId }: CircleReply, removal: Removal) => {
      if (!requireLoginAndPhone()) return
      const isConfirmed = await confirmRemoval(removal, DELETE_WARNING.commentPage)
      if (!isConfirmed) return
      await contentErrors.withReloadOnError(deleteReply({ replyId, postId, type: REMOVAL_TYPE[removal] }))
      replies.removeRow(replyId) // The reply has to disappear even if the list can't be reloaded.
      notifyPostChange(postId, { commentDelta: -1 })
      await replies.reload()
    },
    { getLockKey: getReplyId },
  )

  return {
    commentSheet,
    replyToComment,
    replyToReply,
    toggleCommentLike,
    toggleReplyLike,
    removeComment,
    removeReply,
  }
}
