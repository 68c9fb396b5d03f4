import { shallowRef } from 'vue'
import { commentDetail, commentLike, deleteCircleReply, deleteSecondComment } from '@/apis/circle'
import { requireData } from '@/apis/http'
import type { CircleCommentDetail, CircleReply } from '@/apis/records/circle'
import { reloadAndFindNewRow } from '@/features/circle/comments/reloadAndFindNewRow'
import { confirmRemoval, REMOVAL_TYPE, type Removal } from '@/features/circle/comments/removal'
import { REPLY_TYPE } from '@/features/circle/comments/replies'
import { useCommentSheet } from '@/features/circle/comments/useCommentSheet'
import { useContentErrors } from '@/features/circle/comments/useContentErrors'
import { useAction, usePageTimeout, usePagedList } from '@/composables'
import { usePage } from '@/navigation'
import { notifyPostChange } from '@/services/posts/changes'
import { countAfterLike } from '@/services/posts/post'
import { loadAllReplies } from '@/services/posts/writtenTexts'
import { goBackOrHome } from '@/services/leavePage'
import { requireLoginAndPhone } from '@/store/gate'

/**
 * One comment with all its replies, and what the user can do with them. `showRow` scrolls to a reply that was just written.
 */
export function useReplies(showRow: (replyId: number) => unknown) {
  const { query } = usePage()
  const runLater = usePageTimeout()
  const commentId = Number(query.commentId) || 0
  const forumId = Number(query.forumId) || 0
  const postId = Number(query.postId) || 0
  const ids = { commentId, forumId, postId }

  const comment = shallowRef<CircleCommentDetail>()
  const replies = usePagedList<CircleReply>({
    size: 20,
    key: getReplyId,
    async load({ page, size, isLatest }) {
      const response = requireData(await commentDetail({ ...ids, currentPage: page, pageSize: size }))
      if (isLatest()) comment.value = response
      return { rows: response.list }
    },
  })
  const contentErrors = useContentErrors('replies', replies)
  const { withPageErrors, withRowErrors, reloadOnError } = contentErrors
  const commentSheet = useCommentSheet(contentErrors, () => comment.value?.isMute)

  // Replying

  const replyToComment = ({ userId, nickname }: CircleCommentDetail) =>
    openReplySheet({ type: REPLY_TYPE.TO_COMMENT, replyId: commentId, toUserId: userId }, nickname)
  const replyToReply = ({ replyId, fromUserId, fromNickname }: CircleReply) =>
    openReplySheet({ type: REPLY_TYPE.TO_REPLY, replyId, toUserId: fromUserId }, fromNickname)

  const openReplySheet = (reply: { type: number; replyId: number; toUserId: number }, userName = '') =>
    commentSheet.openSheet({
      postId,
      forumId,
      placeholder: `回复@${userName}`,
      reply: { ...reply, commentId },
      async onSent() {
        notifyPostChange(postId, { commentDelta: 1 })
        const newReply = await reloadAndFindNewRow(replies, () => loadAllReplies(ids))
        if (newReply) await showRow(newReply.replyId)
      },
    })

  // Liking

  const likeComment = useAction(async ({ userId, isPraise }: CircleCommentDetail) => {
    if (!requireLoginAndPhone()) return
    const isLiked = !isPraise
    const isDone = await withPageErrors(commentLike({ ...ids, state: isLiked, byPraiseId: userId }))
    if (!isDone) return
    const latestComment = comment.value!
    comment.value = {
      ...latestComment,
      isPraise: isLiked,
      commentPraisedCount: countAfterLike(latestComment.commentPraisedCount, latestComment.isPraise, isLiked),
    }
    // The response to a request from before the like would undo the change.
    if (replies.isFetching.value) void replies.reload()
  })

  const likeReply = useAction(
    async ({ replyId, fromUserId, isPraise }: CircleReply) => {
      if (!requireLoginAndPhone()) return
      const isLiked = !isPraise
      const isDone = await withRowErrors(commentLike({ ...ids, state: isLiked, byPraiseId: fromUserId, replyId }))
      if (!isDone) return
      replies.updateRow(replyId, (reply) => ({
        isPraise: isLiked,
        replyPraisedCount: countAfterLike(reply.replyPraisedCount, reply.isPraise, isLiked),
      }))
    },
    { lockKey: getReplyId },
  )

  // Removing

  const mayRemove = async (removal: Removal) =>
    requireLoginAndPhone() && (await confirmRemoval(removal, '评论删除后将无法恢复'))

  const removeComment = useAction(async (removal: Removal) => {
    if (!(await mayRemove(removal))) return
    await reloadOnError(deleteCircleReply({ commentId, type: REMOVAL_TYPE[removal] }))
    notifyPostChange(postId, { commentDelta: -1 - replies.rows.value.length, removedCommentId: commentId })
    runLater(0, goBackOrHome)
  })

  const removeReply = useAction(
    async ({ replyId }: CircleReply, removal: Removal) => {
      if (!(await mayRemove(removal))) return
      await reloadOnError(deleteSecondComment({ replyId, postId, type: REMOVAL_TYPE[removal] }))
      replies.removeRow(replyId)
      notifyPostChange(postId, { commentDelta: -1 })
      await replies.reload()
    },
    { lockKey: getReplyId },
  )

  return {
    comment,
    replies,
    commentSheet,
    replyToComment,
    replyToReply,
    likeComment,
    likeReply,
    removeComment,
    removeReply,
  }
}

const getReplyId = ({ replyId }: CircleReply) => replyId
