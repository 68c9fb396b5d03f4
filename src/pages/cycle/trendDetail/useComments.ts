import { commentLike, deleteCircleReply } from '@/apis/circle'
import type { CircleComment } from '@/apis/records/circle'
import { justWritten } from '@/features/circle/comments/justWritten'
import { confirmRemoval, REMOVAL, REPLY_TO, withReply, type Removal } from '@/features/circle/comments/rules'
import { useCommenting } from '@/features/circle/comments/useCommenting'
import { useAction } from '@/habits'
import { push } from '@/navigation'
import { tellOfPost } from '@/services/posts/news'
import { countAfterLike, REPLIES_PAGE } from '@/services/posts/post'
import { commentsOn } from '@/services/posts/written'
import { passGate } from '@/store/gate'
import { ownName } from '@/store/session'
import { NO_WAY_BACK, type OpenPost } from './usePost'

const placeholder = '说点什么吧...'

/** Writing, liking and removing the comments of the open post. `bringUp` shows the one that was just written. */
export function useComments({ postId, post, comments, refusals }: OpenPost, bringUp: (commentId: number) => unknown) {
  const commenting = useCommenting(refusals, () => post.value?.isKeepSilence)
  const ofPost = () => ({ postId, forumId: post.value!.forumId })

  const comment = () =>
    commenting.open({
      ...ofPost(),
      placeholder,
      isSeek: Boolean(Number(post.value?.forHelp)),
      async sent() {
        tellOfPost(postId, { comments: 1 })
        const own = await justWritten(comments, () => commentsOn(postId))
        if (own) await bringUp(own.commentId)
      },
    })

  const reply = ({ commentId, commentUserId }: CircleComment) =>
    commenting.open({
      ...ofPost(),
      placeholder,
      reply: { type: REPLY_TO.COMMENT, commentId, replyId: commentId, toUserId: commentUserId },
      sent(text) {
        comments.update(commentId, (row) => ({
          circleSecondCommentList: withReply(row.circleSecondCommentList ?? [], ownName(), text),
        }))
        tellOfPost(postId, { comments: 1 })
      },
    })

  const row = ({ commentId }: CircleComment) => commentId
  const like = useAction(
    async ({ commentId, commentUserId, isLike }: CircleComment) => {
      if (!passGate()) return
      const state = !isLike
      if (await refusals.ofRow(commentLike({ ...ofPost(), state, commentId, byPraiseId: commentUserId })))
        comments.update(commentId, (now) => ({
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
      tellOfPost(postId, { comments: -1 - (circleSecondCommentList?.length ?? 0), without: commentId })
      await comments.reload()
    },
    { row },
  )

  const openReplies = ({ commentId }: CircleComment) =>
    passGate() && push(REPLIES_PAGE, { commentId, forumId: ofPost().forumId, postId })

  return { commenting, comment, reply, like, remove, openReplies }
}
