import { deleteComment } from '@/apis/circle'
import type { ShortVideoReply } from '@/apis/records/videos'
import { getCommentReplies } from '@/apis/videos'
import { useAction, useSubmission, type PagedListState } from '@/composables'
import { toList } from '@/utils/lists'
import type { VideoComment } from './useComments'

/** The number of replies that are shown under a comment until the user expands them. */
export const COLLAPSED_REPLY_COUNT = 2

/** The server's codes for removing a reply: users delete their own ones, and moderators hide those of others. */
const REPLY_REMOVAL_TYPE = { DELETE: 0, HIDE: 1 }

const getFirstReplies = (replies: ShortVideoReply[]) => replies.slice(0, COLLAPSED_REPLY_COUNT)

/** The replies to the comments on a short video. They are stored in the rows of the comments' list. */
export function useReplies(list: PagedListState<VideoComment>) {
  /** Loads the replies to a comment. With `expand`, collapsed replies expand. */
  async function loadReplies(commentId: number, { expand = false } = {}) {
    const replies = toList(await getCommentReplies({ commentId }))
    list.updateRow(commentId, (comment) => {
      const isExpanded = expand || Boolean(comment.showAll)
      const shownReplies = isExpanded ? replies : getFirstReplies(replies)
      return { showAll: isExpanded, replyTotal: replies.length, shortVideoReplyList: shownReplies }
    })
  }

  /** Loads the replies again after one was written or removed. If that fails, the replies on screen stay. */
  const refresh = ({ commentId }: Pick<VideoComment, 'commentId'>) => loadReplies(commentId).catch(() => undefined)

  /** Expands or collapses the replies to a comment. */
  const toggle = useAction(
    async ({ commentId, showAll: isExpanded, shortVideoReplyList: replies = [] }: VideoComment) => {
      if (isExpanded) {
        list.updateRow(commentId, { showAll: false, shortVideoReplyList: getFirstReplies(replies) })
      } else {
        await loadReplies(commentId, { expand: true })
      }
    },
    { getLockKey: ({ commentId }: VideoComment) => commentId },
  )

  /** Deletes the user's own reply, or hides that of another user, which only moderators may do. */
  const remove = useSubmission({
    getLockKey: ({ replyId }: ShortVideoReply) => replyId,
    verb: '删除',
    isSafeToResend: true, // It does no harm to remove a reply twice, so the app can send this again without a question.
    send({ replyId, selfIdentity: isOwnReply }: ShortVideoReply, signal) {
      const type = isOwnReply ? REPLY_REMOVAL_TYPE.DELETE : REPLY_REMOVAL_TYPE.HIDE
      // This endpoint calls the id of the reply `commentId`.
      return deleteComment({ commentId: replyId, type }, { signal })
    },
    // If the response is lost, the list of replies shows whether the reply was removed.
    lostResponseCheck: {
      async wasReceived({ replyId, commentId }) {
        const remainingReplies = await getCommentReplies({ commentId })
        if (!remainingReplies) return 'unknown'
        return !remainingReplies.some((reply) => String(reply.replyId) === String(replyId))
      },
    },
    onSuccess({ commentId, replyId }) {
      // The reply disappears immediately. If the comment is collapsed, `refresh` then shows the next reply in its
      // place.
      list.updateRow(commentId, ({ replyTotal = 0, shortVideoReplyList }) => ({
        replyTotal: Math.max(0, replyTotal - 1),
        shortVideoReplyList: shortVideoReplyList?.filter((reply) => reply.replyId !== replyId),
      }))
      return refresh({ commentId })
    },
  })

  return { refresh, toggle, remove }
}
export type Replies = ReturnType<typeof useReplies>
