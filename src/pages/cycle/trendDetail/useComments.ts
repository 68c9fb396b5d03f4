import { commentLike, deleteCircleReply } from '@/apis/circle'
import type { CircleComment } from '@/apis/records/circle'
import { reloadAndFindNewRow } from '@/features/circle/comments/reloadAndFindNewRow'
import { confirmRemoval, REMOVAL_TYPE, type Removal } from '@/features/circle/comments/removal'
import { addReplyPreview, REPLY_TYPE } from '@/features/circle/comments/replies'
import { useCommentSheet } from '@/features/circle/comments/useCommentSheet'
import { useAction } from '@/composables'
import { push } from '@/navigation'
import { notifyPostChange } from '@/services/posts/changes'
import { countAfterLike, REPLIES_PAGE } from '@/services/posts/post'
import { loadAllComments } from '@/services/posts/writtenTexts'
import { requireLoginAndPhone } from '@/store/gate'
import { currentUserName } from '@/store/session'
import { DELETE_QUESTION, type OpenPost } from './usePost'

const PLACEHOLDER = '说点什么吧...'

/** What the user can do with the comments of the open post. `showRow` scrolls to a comment that was just written. */
export function useComments(
  { postId, post, comments, contentErrors }: OpenPost,
  showRow: (commentId: number) => unknown,
) {
  const { withRowErrors, reloadOnError } = contentErrors
  const commentSheet = useCommentSheet(contentErrors, () => post.value?.isKeepSilence)
  const getPostIds = () => ({ postId, forumId: post.value!.forumId })

  const writeComment = () =>
    commentSheet.openSheet({
      ...getPostIds(),
      placeholder: PLACEHOLDER,
      isSeek: Boolean(Number(post.value?.forHelp)),
      async onSent() {
        notifyPostChange(postId, { commentDelta: 1 })
        const newComment = await reloadAndFindNewRow(comments, () => loadAllComments(postId))
        if (newComment) await showRow(newComment.commentId)
      },
    })

  const reply = ({ commentId, commentUserId }: CircleComment) =>
    commentSheet.openSheet({
      ...getPostIds(),
      placeholder: PLACEHOLDER,
      reply: { type: REPLY_TYPE.TO_COMMENT, commentId, replyId: commentId, toUserId: commentUserId },
      onSent(text) {
        comments.updateRow(commentId, (comment) => ({
          circleSecondCommentList: addReplyPreview(comment.circleSecondCommentList ?? [], currentUserName(), text),
        }))
        notifyPostChange(postId, { commentDelta: 1 })
      },
    })

  const toggleLike = useAction(
    async ({ commentId, commentUserId, isLike: wasLiked }: CircleComment) => {
      if (!requireLoginAndPhone()) return
      const isLike = !wasLiked
      const isDone = await withRowErrors(
        commentLike({ ...getPostIds(), state: isLike, commentId, byPraiseId: commentUserId }),
      )
      if (!isDone) return
      comments.updateRow(commentId, (comment) => ({
        isLike,
        likeNum: countAfterLike(comment.likeNum, comment.isLike, isLike),
      }))
    },
    { lockKey: getCommentId },
  )

  const remove = useAction(
    async ({ commentId, circleSecondCommentList }: CircleComment, removal: Removal) => {
      if (!requireLoginAndPhone() || !(await confirmRemoval(removal, DELETE_QUESTION))) return
      await reloadOnError(deleteCircleReply({ commentId, type: REMOVAL_TYPE[removal] }))
      const replyCount = circleSecondCommentList?.length ?? 0
      notifyPostChange(postId, { commentDelta: -1 - replyCount, removedCommentId: commentId })
      await comments.reload()
    },
    { lockKey: getCommentId },
  )

  function openReplies({ commentId }: CircleComment) {
    if (requireLoginAndPhone()) void push(REPLIES_PAGE, { commentId, forumId: post.value!.forumId, postId })
  }

  return { commentSheet, writeComment, reply, toggleLike, remove, openReplies }
}

const getCommentId = ({ commentId }: CircleComment) => commentId
