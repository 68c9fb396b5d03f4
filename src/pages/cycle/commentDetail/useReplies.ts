import { shallowRef } from 'vue'
import { commentDetail, commentLike, deleteCircleReply, deleteSecondComment } from '@/apis/circle'
import { required } from '@/apis/http'
import type { CircleCommentDetail, CircleReply } from '@/apis/records/circle'
import { justWritten } from '@/features/circle/comments/justWritten'
import { useRefusals } from '@/features/circle/comments/refusals'
import { confirmRemoval, REMOVAL, REPLY_TO, type Removal } from '@/features/circle/comments/rules'
import { useCommenting } from '@/features/circle/comments/useCommenting'
import { useAction, useLater, usePaged } from '@/habits'
import { usePage } from '@/navigation'
import { tellOfPost } from '@/services/posts/news'
import { countAfterLike } from '@/services/posts/post'
import { repliesTo } from '@/services/posts/written'
import { goOn } from '@/services/wayOut'
import { passGate } from '@/store/gate'

const mayRemove = async (how: Removal) => passGate() && (await confirmRemoval(how, '评论删除后将无法恢复'))

/** One comment with all its replies, and what can be done to either. `bringUp` shows the reply that was just written. */
export function useReplies(bringUp: (replyId: number) => unknown) {
  const { query } = usePage()
  const later = useLater()
  const [commentId, forumId, postId] = [query.commentId, query.forumId, query.postId].map((id) => Number(id) || 0)
  const ids = { commentId, forumId, postId }

  const comment = shallowRef<CircleCommentDetail>()
  const replies = usePaged<CircleReply>({
    size: 20,
    key: ({ replyId }) => replyId,
    async load({ page, size, isLatest }) {
      const found = required(await commentDetail({ ...ids, currentPage: page, pageSize: size }))
      if (isLatest()) comment.value = found
      return { rows: found.list }
    },
  })
  const refusals = useRefusals('replies', replies)
  const commenting = useCommenting(refusals, () => comment.value?.isMute)

  const answer = (type: number, replyId: number, toUserId: number, name = '') =>
    commenting.open({
      postId,
      forumId,
      placeholder: `回复@${name}`,
      reply: { type, commentId, replyId, toUserId },
      sent,
    })

  async function sent() {
    tellOfPost(postId, { comments: 1 })
    const own = await justWritten(replies, () => repliesTo(ids))
    if (own) await bringUp(own.replyId)
  }

  const ofComment = {
    answer: ({ userId, nickname }: CircleCommentDetail) => answer(REPLY_TO.COMMENT, commentId, userId, nickname),
    like: useAction(async ({ userId, isPraise }: CircleCommentDetail) => {
      const state = !isPraise
      if (!passGate() || !(await refusals.ofPage(commentLike({ ...ids, state, byPraiseId: userId })))) return
      const now = comment.value!
      const commentPraisedCount = countAfterLike(now.commentPraisedCount, now.isPraise, state)
      comment.value = { ...now, isPraise: state, commentPraisedCount }
      if (replies.busy.value) void replies.reload() // what is on its way was asked for earlier
    }),
    remove: useAction(async (how: Removal) => {
      if (!(await mayRemove(how))) return
      await refusals.orReload(deleteCircleReply({ commentId, type: REMOVAL[how] }))
      tellOfPost(postId, { comments: -1 - replies.rows.value.length, without: commentId })
      later(0, goOn)
    }),
  }

  const row = ({ replyId }: CircleReply) => replyId
  const ofReply = {
    answer: ({ replyId, fromUserId, fromNickname }: CircleReply) =>
      answer(REPLY_TO.REPLY, replyId, fromUserId, fromNickname),
    like: useAction(
      async ({ replyId, fromUserId, isPraise }: CircleReply) => {
        const state = !isPraise
        if (!passGate() || !(await refusals.ofRow(commentLike({ ...ids, state, byPraiseId: fromUserId, replyId }))))
          return
        replies.update(replyId, (now) => ({
          isPraise: state,
          replyPraisedCount: countAfterLike(now.replyPraisedCount, now.isPraise, state),
        }))
      },
      { row },
    ),
    remove: useAction(
      async ({ replyId }: CircleReply, how: Removal) => {
        if (!(await mayRemove(how))) return
        await refusals.orReload(deleteSecondComment({ replyId, postId, type: REMOVAL[how] }))
        replies.remove(replyId)
        tellOfPost(postId, { comments: -1 })
        await replies.reload()
      },
      { row },
    ),
  }

  return { comment, replies, commenting, ofComment, ofReply }
}
