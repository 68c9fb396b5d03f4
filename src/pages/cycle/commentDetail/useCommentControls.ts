import { commentLike, deleteCircleReply, deleteSecondComment } from '@/apis/circle'
import { REPLY_TYPE, type CircleCommentDetail, type CircleReply } from '@/apis/records/circle'
import { useAction, usePageTimeout } from '@/composables'
import { reloadAndFindNewRow } from '@/features/circle/comments/reloadAndFindNewRow'
import { confirmRemoval, REMOVAL_TYPE, type Removal } from '@/features/circle/comments/removal'
import { useCommentSheet } from '@/features/circle/comments/useCommentSheet'
import { goBackOrHome } from '@/services/leavePage'
import { notifyPostChange } from '@/services/posts/changes'
import { countAfterLike } from '@/services/posts/post'
import { loadAllReplies } from '@/services/posts/submittedTexts'
import { requireLoginAndPhone } from '@/store/gate'
import type { CommentState } from './useComment'

/**
 * What the user can do with the open comment and its replies. `scrollToReply` runs after the user has written a reply.
 */
export function useCommentControls(
  { ids, comment, replies, contentErrors, updateComment }: CommentState,
  scrollToReply: (replyId: number) => unknown,
) {
  const { commentId, postId, forumId } = ids
  const runLater = usePageTimeout()
  const commentSheet = useCommentSheet(contentErrors, () => comment.value?.isMute)

  // Replying

  const openReplySheet = (reply: { type: number; replyId: number; toUserId: number }, userName = '') =>
    commentSheet.openSheet({
      postId,
      forumId,
      placeholder: `回复@${userName}`,
      reply: { ...reply, commentId },
      async onSent() {
        notifyPostChange(postId, { commentDelta: 1 })
        const newReply = await reloadAndFindNewRow(replies, () => loadAllReplies(ids))
        if (newReply) await scrollToReply(newReply.replyId)
      },
    })
  const replyToComment = ({ userId, nickname }: CircleCommentDetail) =>
    openReplySheet({ type: REPLY_TYPE.TO_COMMENT, replyId: commentId, toUserId: userId }, nickname)
  const replyToReply = ({ replyId, fromUserId, fromNickname }: CircleReply) =>
    openReplySheet({ type: REPLY_TYPE.TO_REPLY, replyId, toUserId: fromUserId }, fromNickname)

  // Liking

  const likeComment = useAction(async ({ userId, isPraise }: CircleCommentDetail) => {
    if (!requireLoginAndPhone()) return
    const isLiked = !isPraise
    const request = commentLike({ ...ids, state: isLiked, byPraiseId: userId })
    const isAccepted = await contentErrors.withPageErrors(request)
    if (!isAccepted) return
    const { commentPraisedCount, isPraise: wasLiked } = comment.value!
    updateComment({ isPraise: isLiked, commentPraisedCount: countAfterLike(commentPraisedCount, wasLiked, isLiked) })
  })

  const likeReply = useAction(
    async ({ replyId, fromUserId, isPraise }: CircleReply) => {
      if (!requireLoginAndPhone()) return
      const isLiked = !isPraise
      const request = commentLike({ ...ids, state: isLiked, byPraiseId: fromUserId, replyId })
      const isAccepted = await contentErrors.withRowErrors(request)
      if (!isAccepted) return
      replies.updateRow(replyId, (reply) => ({
        isPraise: isLiked,
        replyPraisedCount: countAfterLike(reply.replyPraisedCount, reply.isPraise, isLiked),
      }))
    },
    { getLockKey: ({ replyId }) => replyId },
  )

  // Removing

  /** Asks the user to log in, if necessary, and to confirm the removal. Resolves with false if the user doesn't. */
  const requireConfirmedRemoval = async (removal: Removal) =>
    requireLoginAndPhone() && (await confirmRemoval(removal, '评论删除后将无法恢复'))

  const removeComment = useAction(async (removal: Removal) => {
    if (!(await requireConfirmedRemoval(removal))) return
    await contentErrors.withReloadOnError(deleteCircleReply({ commentId, type: REMOVAL_TYPE[removal] }))
    // The comment's replies have disappeared with it.
    notifyPostChange(postId, { commentDelta: -1 - replies.rows.value.length, removedCommentId: commentId })
    runLater(0, goBackOrHome) // Unlike a direct call, this waits while another page covers this one.
  })

  const removeReply = useAction(
    async ({ replyId }: CircleReply, removal: Removal) => {
      if (!(await requireConfirmedRemoval(removal))) return
      await contentErrors.withReloadOnError(deleteSecondComment({ replyId, postId, type: REMOVAL_TYPE[removal] }))
      replies.removeRow(replyId)
      notifyPostChange(postId, { commentDelta: -1 })
      await replies.reload()
    },
    { getLockKey: ({ replyId }) => replyId },
  )

  return { commentSheet, replyToComment, replyToReply, likeComment, likeReply, removeComment, removeReply }
}
