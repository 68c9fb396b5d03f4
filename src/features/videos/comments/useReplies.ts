import { deleteCircleReply } from '@/apis/circle'
import type { ShortVideoReply } from '@/apis/records/videos'
import { newShortVideoReplyList } from '@/apis/videos'
import { useAction, useSubmission, type PagedListState } from '@/composables'
import type { Comment } from './useComments'

/** The number of replies that are shown under a comment until the user expands them. */
export const COLLAPSED_REPLY_COUNT = 2

/** The server's codes for why a reply is removed. */
const REPLY_REMOVAL = { DELETE_OWN: 0, SHIELD: 1 }

/** The replies to the comments on a short video. They are stored in the rows of the comments' list. */
export function useReplies(list: PagedListState<Comment>) {
  /** Loads the replies to a comment. `change` can expand or collapse them at the same time. */
  async function loadReplies(commentId: number, change: Pick<Comment, 'showAll'> = {}) {
    const replies = (await newShortVideoReplyList({ commentId })) ?? []
    list.updateRow(commentId, (comment) => {
      const showAll = change.showAll ?? comment.showAll ?? false
      const shownReplies = showAll ? replies : replies.slice(0, COLLAPSED_REPLY_COUNT)
      return { showAll, replyTotal: replies.length, shortVideoReplyList: shownReplies }
    })
  }

  /** If this fails, the replies on screen stay. */
  const refresh = ({ commentId }: Pick<Comment, 'commentId'>) => loadReplies(commentId).catch(() => undefined)

  /** Expands or collapses the replies to a comment. */
  const toggle = useAction(
    async ({ commentId, showAll, shortVideoReplyList }: Comment) => {
      if (showAll) {
        const shownReplies = shortVideoReplyList?.slice(0, COLLAPSED_REPLY_COUNT)
        list.updateRow(commentId, { showAll: false, shortVideoReplyList: shownReplies })
      } else {
        await loadReplies(commentId, { showAll: true })
      }
    },
    { getLockKey: ({ commentId }: Comment) => commentId },
  )

  /** Deletes the user's own reply. For moderators, it shields the replies of others. */
  const remove = useSubmission({
    getLockKey: ({ replyId }: ShortVideoReply) => replyId,
    verb: '删除',
    isIdempotent: true,
    send({ replyId, selfIdentity: isOwnReply }: ShortVideoReply, signal) {
      const type = isOwnReply ? REPLY_REMOVAL.DELETE_OWN : REPLY_REMOVAL.SHIELD
      return deleteCircleReply({ commentId: replyId, type }, { signal })
    },
    lostResponseCheck: {
      async wasReceived({ replyId, commentId }) {
        const remainingReplies = await newShortVideoReplyList({ commentId })
        if (!remainingReplies) return 'unknown'
        return !remainingReplies.some((reply) => String(reply.replyId) === String(replyId))
      },
    },
    onSuccess({ commentId, replyId }) {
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
