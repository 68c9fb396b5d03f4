import { commentLike, deleteCircleReply } from '@/apis/circle'
import type { CircleComment } from '@/apis/records/circle'
import {
  confirmRemoval,
  countAfterLike,
  REMOVAL,
  REPLY_TO,
  withReply,
  type Removal,
} from '@/features/circle/comments/rules'
import { useCommenting } from '@/features/circle/comments/useCommenting'
import { useAction } from '@/habits'
import { pageBelow, push, usePage } from '@/navigation'
import { REPLIES_PAGE } from '@/services/posts/post'
import { passGate } from '@/store/gate'
import { ownName } from '@/store/session'
import { NO_WAY_BACK, type OpenPost } from './usePost'

const placeholder = '说点什么吧...'

/** Writing, liking and removing the comments of the open post. */
export function useComments({ postId, post, comments, refusals }: OpenPost) {
  // Found now: the member may have gone back before a slow answer comes.
  const below = pageBelow(usePage())
  const commenting = useCommenting(refusals, () => post.value?.isKeepSilence)
  const ofPost = () => ({ postId, forumId: post.value!.forumId })

  /** The list that led here counts along: one more, or so many less. */
  function tellBelow(removed = 0) {
    const updateComments = below?.offers?.updateComments
    if (typeof updateComments === 'function') updateComments(postId, removed)
  }

  const comment = () =>
    commenting.open({
      ...ofPost(),
      placeholder,
      isSeek: Boolean(Number(post.value?.forHelp)),
      sent() {
        void comments.reload()
        tellBelow()
      },
    })

  const reply = ({ commentId, commentUserId }: CircleComment) =>
    commenting.open({
      ...ofPost(),
      placeholder,
      reply: { type: REPLY_TO.COMMENT, commentId, replyId: commentId, toUserId: commentUserId },
      sent(text) {
        comments.update(commentId, (row) => ({
          ...row,
          circleSecondCommentList: withReply(row.circleSecondCommentList ?? [], ownName(), text),
        }))
        tellBelow()
      },
    })

  const row = ({ commentId }: CircleComment) => commentId
  const like = useAction(
    async ({ commentId, commentUserId, isLike }: CircleComment) => {
      if (!passGate()) return
      const state = !isLike
      if (await refusals.ofRow(commentLike({ ...ofPost(), state, commentId, byPraiseId: commentUserId })))
        comments.update(commentId, (now) => ({
          ...now,
          isLike: state,
          likeNum: countAfterLike(now.likeNum, now.isLike, state),
        }))
    },
    { row },
  )

  const remove = useAction(
    async ({ commentId, circleSecondCommentList }: CircleComment, how: Removal) => {
      if (!passGate() || !(await confirmRemoval(how, NO_WAY_BACK))) return
      await refusals.orReload(deleteCircleReply({ commentId, type: REMOVAL[how] }))
      comments.remove(commentId)
      tellBelow(1 + (circleSecondCommentList?.length ?? 0))
      await comments.reload()
    },
    { row },
  )

  const openReplies = ({ commentId }: CircleComment) =>
    passGate() && push(REPLIES_PAGE, { commentId, forumId: ofPost().forumId, postId })

  return { commenting, comment, reply, like, remove, openReplies }
}
