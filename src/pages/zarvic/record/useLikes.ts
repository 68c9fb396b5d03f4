import { computed } from 'vue'
import { commentLike, postLike } from '@/apis/circle'
import { CIRCLE_ERROR, OPERATION } from '@/apis/records/circle'
import { useAction } from '@/composables'
import { ZarvicError } from '@/features/programme/errors'
import { notifyPostChange } from '@/services/posts/changes'
import { countAfterLike } from '@/services/posts/post'
import type { HomeworkCommentRow, LikeState } from './comments'
import { getServerCode } from './removedContent'
import { isFlagSet, toCount } from './serverValues'
import type { Thread } from './useThread'
import type { ThreadActions } from './useThreadActions'

/** `runIfAllowed` shows the errors. */
const NO_TOAST = { ignoreToast: true }

/**
 * Lets the user like homework, comments and replies, and take the likes back. `rootCommentId` is set on the page of a
 * single comment. All functions here are about the homework itself if they are called without a row.
 */
export function useLikes(
  { postId, post, updatePost, rootComment, updateRootComment, list }: Thread,
  { runIfAllowed }: ThreadActions,
  rootCommentId?: number,
) {
  const homeworkLikes = computed(() => ({
    liked: isFlagSet(post.value?.isLike),
    likes: toCount(post.value?.praiseCount),
  }))

  function toggleLike(row?: HomeworkCommentRow) {
    const isLoaded = post.value !== undefined
    if (isLoaded) void runToggle(row)
  }
  // The user can like several comments quickly one after the other, so each has a lock of its own.
  const runToggle = useAction((row?: HomeworkCommentRow) => runIfAllowed(() => sendAndShowLike(row)), {
    getLockKey: (row) => (row ? `${row.kind}${row.id}` : 'homework'),
  })

  async function sendAndShowLike(row?: HomeworkCommentRow) {
    const { liked: wasLiked } = row ?? homeworkLikes.value
    const isLiked = !wasLiked
    await sendLike(isLiked, row)

    const getNewState = ({ liked, likes }: LikeState): LikeState => ({
      liked: isLiked,
      likes: countAfterLike(likes, liked, isLiked),
    })
    if (!row) {
      updatePost({ isLike: isLiked, praiseCount: getNewState(homeworkLikes.value).likes })
      notifyPostChange(postId!, { isLiked }) // The learning circle lists the homework, too.
    } else if (row.kind === 'root') {
      updateRootComment(getNewState(rootComment.value!))
    } else {
      list.updateRow(row.id, getNewState)
    }
  }

  async function sendLike(isLiked: boolean, row?: HomeworkCommentRow) {
    let response: unknown
    try {
      response = await (row ? requestCommentLike(isLiked, row) : requestHomeworkLike(isLiked))
    } catch (error) {
      // An earlier request may have arrived although its response was lost. Then the server already has this state.
      const sameStateCode = isLiked ? CIRCLE_ERROR.ALREADY_LIKED : CIRCLE_ERROR.NOT_LIKED
      if (getServerCode(error) === sameStateCode) return
      throw error
    }
    if (response === false) throw new ZarvicError('点赞状态未能更新，请刷新后重试')
  }

  // In both requests, `byPraiseId` is the author of what the user likes.

  function requestHomeworkLike(isLiked: boolean): Promise<unknown> {
    const { forumId, postUserId } = post.value!
    // Despite its name, `isPraise` is a code.
    const isPraise = isLiked ? OPERATION.DO : OPERATION.UNDO
    return postLike({ postId, isPraise, byPraiseId: postUserId, forumId }, NO_TOAST)
  }

  function requestCommentLike(isLiked: boolean, { kind, id, userId }: HomeworkCommentRow): Promise<unknown> {
    const { forumId } = post.value!
    // On the page of a single comment, each row is this comment or a reply to it.
    const commentId = rootCommentId ?? id
    const replyId = kind === 'reply' ? id : undefined
    return commentLike({ state: isLiked, commentId, replyId, byPraiseId: userId, forumId, postId }, NO_TOAST)
  }

  return { homeworkLikes, toggleLike }
}
