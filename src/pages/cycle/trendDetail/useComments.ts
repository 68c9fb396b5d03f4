import { commentLike, deleteCircleReply } from '@/apis/circle'
import { REPLY_TYPE, type CircleComment } from '@/apis/records/circle'
import { useAction } from '@/composables'
import { reloadAndFindNewRow } from '@/features/circle/comments/reloadAndFindNewRow'
import { confirmRemoval, REMOVAL_TYPE, type Removal } from '@/features/circle/comments/removal'
import { addReplyPreview } from '@/features/circle/comments/replyPreviews'
import { useCommentSheet } from '@/features/circle/comments/useCommentSheet'
import { push } from '@/navigation'
import { notifyPostChange } from '@/services/posts/changes'
import { countAfterLike, REPLIES_PAGE } from '@/services/posts/post'
import { loadAllComments } from '@/services/posts/submittedTexts'
import { requireLoginAndPhone } from '@/store/gate'
import { getUserName } from '@/store/session'
import type { PostState } from './usePost'
import { DELETE_WARNING } from './usePostControls'

const PLACEHOLDER = '说点什么吧...'

/**
 * What the user can do with the comments of the open post. `scrollToComment` runs after the user has written a comment.
 */
export function useComments(
  { postId, post, comments, contentErrors }: PostState,
  scrollToComment: (commentId: number) => unknown,
) {
  const commentSheet = useCommentSheet(contentErrors, () => post.value?.isKeepSilence)
  const getPostIds = () => ({ postId, forumId: post.value!.forumId })

  const writeComment = () =>
    commentSheet.openSheet({
      ...getPostIds(),
      placeholder: PLACEHOLDER,
      asksForHelp: Number(post.value?.forHelp) === 1,
      async onSent() {
        notifyPostChange(postId, { commentDelta: 1 })
        const newComment = await reloadAndFindNewRow(comments, () => loadAllComments(postId))
        if (newComment) await scrollToComment(newComment.commentId)
      },
    })

  const replyToComment = ({ commentId, commentUserId }: CircleComment) =>
    commentSheet.openSheet({
      ...getPostIds(),
      placeholder: PLACEHOLDER,
      reply: { type: REPLY_TYPE.TO_COMMENT, commentId, replyId: commentId, toUserId: commentUserId },
      onSent(text) {
        comments.updateRow(commentId, (comment) => ({
          circleSecondCommentList: addReplyPreview(comment.circleSecondCommentList ?? [], getUserName(), text),
        }))
        notifyPostChange(postId, { commentDelta: 1 })
      },
    })

  const toggleCommentLike = useAction(
    async ({ commentId, commentUserId, isLike: wasLiked }: CircleComment) => {
      if (!requireLoginAndPhone()) return
      const isLike = !wasLiked
      const request = commentLike({ ...getPostIds(), state: isLike, commentId, byPraiseId: commentUserId })
      const isAccepted = await contentErrors.withRowErrors(request)
      if (!isAccepted) return
      comments.updateRow(commentId, (comment) => ({
        isLike,
        likeNum: countAfterLike(comment.likeNum, comment.isLike, isLike),
      }))
    },
    { getLockKey: getCommentId },
  )

  const removeComment = useAction(
    async ({ commentId, circleSecondCommentList }: CircleComment, removal: Removal) => {
      if (!requireLoginAndPhone() || !(await confirmRemoval(removal, DELETE_WARNING))) return
      await contentErrors.withReloadOnError(deleteCircleReply({ commentId, type: REMOVAL_TYPE[removal] }))
      // The comment's replies have disappeared with it.
      const replyCount = circleSecondCommentList?.length ?? 0
      notifyPostChange(postId, { commentDelta: -1 - replyCount, removedCommentId: commentId })
      await comments.reload()
    },
    { getLockKey: getCommentId },
  )

  function openReplies({ commentId }: CircleComment) {
    if (requireLoginAndPhone()) void push(REPLIES_PAGE, { ...getPostIds(), commentId })
  }

  return { commentSheet, writeComment, replyToComment, toggleCommentLike, removeComment, openReplies }
}

const getCommentId = ({ commentId }: CircleComment) => commentId
