import type { ShortVideoComment, ShortVideoReply } from '@/apis/records/videos'
import { commentsUnder } from '../world/videos/comments'
import { conduct, isModerator, isMuted } from '../world/circle/conduct'
import { personOf } from '../world/circle/people'
import type { Post } from '../world/circle/post'
import { likesOf, postOf, shownPosts } from '../world/circle/posts'
import { isLiked, since } from '../world/circle/rows'
import { family, lookUp, pageOf, type Call, type Said } from '../core/family'

const FIRST_REPLIES = 2
const ORDERS: Record<string, (a: Post, b: Post) => number> = {
  1: (a, b) => likesOf(b) - likesOf(a) || b.written - a.written,
  2: (a, b) => a.written - b.written,
  3: (a, b) => b.written - a.written,
}

const repliesOf = ({ world, member }: Call, { postId, comments }: Post): Said<ShortVideoReply>[] =>
  comments.map(({ commentId, userId, content }) => ({
    replyId: commentId,
    commentId: postId,
    replyType: 1,
    fromNickname: personOf(world, userId).nickName,
    toNickname: undefined,
    replyContent: content,
    selfIdentity: userId === member?.userId,
  }))

function rowOf(call: Call, post: Post): Said<ShortVideoComment> {
  const { nickName, headImgUrl } = personOf(call.world, post.userId)
  return {
    commentId: post.postId,
    userId: post.userId,
    nickname: nickName,
    headImgUrl,
    createTime: since(call.world, post.written),
    content: post.content,
    specialIdentity: post.picked === 1,
    praiseIdentity: isLiked(call, post),
    praiseTotal: likesOf(post),
    replyTotal: post.comments.length,
    shortVideoReplyList: repliesOf(call, post).slice(0, FIRST_REPLIES),
  }
}

export default family({
  shortVideoCommentList: (call) => {
    const { videoId, sortType, commentId, pageNumber, pageSize } = call.fields
    const isFirst = ({ postId }: Post) => Number(postId === Number(commentId))
    const inOrder = lookUp(ORDERS, sortType) ?? ORDERS[1]
    const all = commentsUnder(call.world, Number(videoId)).sort((a, b) => isFirst(b) - isFirst(a) || inOrder(a, b))
    return {
      banned: isMuted(call) || conduct(call.world).blacklist.has(call.member?.userId ?? 0),
      adminIdentity: isModerator(call),
      commentTotal: all.length,
      shortVideoCommentList: pageOf(all, pageNumber, pageSize).map((post) => rowOf(call, post)),
    }
  },
  newShortVideoReplyList: (call) => repliesOf(call, postOf(call.world, call.fields.commentId)),
  messageValid: ({ world, fields }) => {
    const post = shownPosts(world).find(({ postId }) => postId === Number(fields.homeworkId))
    return {
      homeworkValid: post !== undefined,
      replyValid: post?.comments.some(({ commentId }) => commentId === Number(fields.replyId)) ?? false,
    }
  },
})
