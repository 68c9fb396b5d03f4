// The server calls a comment a "reply" in the name of this endpoint.
import { commentLike, deleteComment } from '@/apis/circle'
import { REPLY_TYPE, type CircleComment } from '@/apis/records/circleComments'
import { useAction } from '@/composables'
import { reloadAndFindNewRow } from '@/features/circle/comments/reloadAndFindNewRow'
import { confirmRemoval, DELETE_WARNING, REMOVAL_TYPE, type Removal } from '@/features/circle/comments/removal'
import { addReplyPreview } from '@/features/circle/comments/replyPreviews'
import { useCommentSheet } from '@/features/circle/comments/useCommentSheet'
import { push } from '@/navigation'
import { notifyPostChange } from '@/services/posts/changes'
import { countAfterLike, REPLIES_PAGE } from '@/services/posts/post'
import { loadAllComments } from '@/services/posts/publishedTexts'
import { requireLoginAndPhoneNumber } from '@/store/gate'
import { getUserName } from '@/store/session'
import type { PostState } from './usePost'

const COMMENT_PLACEHOLDER = '说点什么吧...'

/** Each comment has its own lock, so that the user can like one while the request for another is running. */
const getCommentId = ({ commentId }: CircleComment) => commentId

/**
 * What the user can do with the comments of the open post. `scrollToComment` runs after the user has written a comment.
 */
export function useCommentActions(
  { postId, post, asksForHelp, comments, contentErrors }: PostState,
  scrollToComment: (commentId: number) => unknown,
) {
  const commentSheet = useCommentSheet({
    isMuted: () => post.value?.isKeepSilence,
    onRejected: contentErrors.handleError,
  })
  // The buttons for these actions only appear once the post has loaded.
  const getPostIds = () => ({ postId, forumId: post.value!.forumId })

  const writeComment = () =>
    commentSheet.openSheet({
      ...getPostIds(),
      placeholder: COMMENT_PLACEHOLDER,
      offersHelp: asksForHelp.value,
      async onSent() {
        notifyPostChange(postId, { commentDelta: 1 })
        // The new comment may be on a page that isn't loaded yet. It is then looked up among all comments.
        const newComment = await reloadAndFindNewRow(comments, () => loadAllComments(postId))
        if (newComment) await scrollToComment(newComment.commentId)
      },
    })

  const replyToComment = ({ commentId, commentUserId }: CircleComment) =>
    commentSheet.openSheet({
      ...getPostIds(),
      placeholder: COMMENT_PLACEHOLDER,
      // `replyId` is the id of what the user replies to. Here, that is the comment itself.
      reply: { type: REPLY_TYPE.TO_COMMENT, commentId, replyId: commentId, toUserId: commentUserId },
      onSent(text) {
        comments.updateRow(commentId, ({ circleSecondCommentList: previews }) => ({
          circleSecondCommentList: addReplyPreview(previews ?? [], getUserName(), text),
        }))
        notifyPostChange(postId, { commentDelta: 1 })
      },
    })

  const toggleCommentLike = useAction(
    async ({ commentId, commentUserId, isLike }: CircleComment) => {
      if (!requireLoginAndPhoneNumber()) return
      const shouldLike = !isLike
      const request = commentLike({ ...getPostIds(), state: shouldLike, commentId, byPraiseId: commentUserId })
      const isChanged = await contentErrors.leaveOrReloadIfGone(request)
      if (!isChanged) return
      comments.updateRow(commentId, (current) => ({
        isLike: shouldLike,
        likeNum: countAfterLike(current.likeNum, current.isLike, shouldLike),
      }))
    },
    { getLockKey: getCommentId },
  )

  const removeComment = useAction(
    async ({ commentId, circleSecondCommentList: replyPreviews }: CircleComment, removal: Removal) => {
      if (!requireLoginAndPhoneNumber()) return
      const isConfirmed = await confirmRemoval(removal, DELETE_WARNING.postPage)
      if (!isConfirmed) return
      await contentErrors.reloadIfFailed(deleteComment({ commentId, type: REMOVAL_TYPE[removal] }))
      // The comment's replies have disappeared with it. Of these, the app only knows the previews.
      const replyCount = replyPreviews?.length ?? 0
      // `usePost` then removes the comment from the list.
      notifyPostChange(postId, { commentDelta: -1 - replyCount, removedCommentId: commentId })
      await comments.reload()
    },
    { getLockKey: getCommentId },
  )

  function openReplies({ commentId }: CircleComment) {
    if (requireLoginAndPhoneNumber()) void push(REPLIES_PAGE, { ...getPostIds(), commentId })
  }

  return { commentSheet, writeComment, replyToComment, toggleCommentLike, removeComment, openReplies }
}
