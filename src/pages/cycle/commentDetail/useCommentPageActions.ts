// The names of the endpoints are misleading: `deleteCircleReply` deletes a comment, and `deleteSecondComment` a reply.
import { commentLike, deleteComment, deleteReply } from '@/apis/circle'
import { REPLY_TYPE, type CircleCommentDetail, type CircleReply } from '@/apis/records/circleComments'
import { useAction, useRunWhenOnTop } from '@/composables'
import { reloadAndFindNewRow } from '@/features/circle/comments/reloadAndFindNewRow'
import { confirmRemoval, DELETE_WARNING, REMOVAL_TYPE, type Removal } from '@/features/circle/comments/removal'
import { useCommentSheet, type NewComment } from '@/features/circle/comments/useCommentSheet'
import { goBackOrHome } from '@/services/leavePage'
import { notifyPostChange } from '@/services/posts/changes'
import { countAfterLike } from '@/services/posts/post'
import { loadAllReplies } from '@/services/posts/publishedTexts'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import type { CommentState } from './useComment'

/** Each reply has its own lock, so that the user can like one while the request for another is running. */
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
    onRejected: contentErrors.handleError,
  })

  // Replying

  const openReplySheet = (reply: NewComment['reply'], userName = '') =>
    commentSheet.openSheet({
      postId,
      forumId,
      placeholder: `回复@${userName}`,
      reply,
      async onSent() {
        notifyPostChange(postId, { commentDelta: 1 })
        // The new reply may be on a page that isn't loaded yet. It is then looked up among all replies.
        const newReply = await reloadAndFindNewRow(replies, () => loadAllReplies(commentIds))
        if (newReply) await scrollToReply(newReply.replyId)
      },
    })
  // `replyId` is the id of what the user replies to: the comment itself, or one of its replies.
  const replyToComment = ({ userId, nickname }: CircleCommentDetail) =>
    openReplySheet({ type: REPLY_TYPE.TO_COMMENT, commentId, replyId: commentId, toUserId: userId }, nickname)
  const replyToReply = ({ replyId, fromUserId, fromNickname }: CircleReply) =>
    openReplySheet({ type: REPLY_TYPE.TO_REPLY, commentId, replyId, toUserId: fromUserId }, fromNickname)

  // Liking. The server answers false if it hasn't changed anything.

  const toggleCommentLike = useAction(async () => {
    if (!comment.value || !requireLoginAndPhoneNumber()) return
    const shouldLike = !comment.value.isPraise
    const request = commentLike({ ...commentIds, state: shouldLike, byPraiseId: comment.value.userId })
    const isChanged = await contentErrors.leaveOrReloadIfGone(request)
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
      if (!requireLoginAndPhoneNumber()) return
      const shouldLike = !isPraise
      const request = commentLike({ ...commentIds, state: shouldLike, byPraiseId: fromUserId, replyId })
      const isChanged = await contentErrors.leaveOrReloadIfGone(request)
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
    if (!requireLoginAndPhoneNumber()) return
    const isConfirmed = await confirmRemoval(removal, DELETE_WARNING.commentPage)
    if (!isConfirmed) return
    await contentErrors.reloadIfFailed(deleteComment({ commentId, type: REMOVAL_TYPE[removal] }))
    // The comment's replies have disappeared with it. Of these, the app only knows those that are loaded.
    const replyCount = replies.rows.value.length
    notifyPostChange(postId, { commentDelta: -1 - replyCount, removedCommentId: commentId })
    runWhenOnTop(goBackOrHome) // The user may have opened another page during the request.
  })

  const removeReply = useAction(
    async ({ replyId }: CircleReply, removal: Removal) => {
      if (!requireLoginAndPhoneNumber()) return
      const isConfirmed = await confirmRemoval(removal, DELETE_WARNING.commentPage)
      if (!isConfirmed) return
      await contentErrors.reloadIfFailed(deleteReply({ replyId, postId, type: REMOVAL_TYPE[removal] }))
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
