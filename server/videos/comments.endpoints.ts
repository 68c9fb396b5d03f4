import type { ShortVideoComment, ShortVideoReply } from '@/apis/records/videos'
import { commentsUnder } from '../database/videos/comments'
import { conduct, isModerator, isMuted } from '../database/circle/conduct'
import { getPerson } from '../database/circle/people'
import type { Post } from '../database/circle/post'
import { countLikes, getPost, getVisiblePosts } from '../database/circle/posts'
import { isLikedByViewer, formatTimeAgo } from '../database/circle/rows'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { lookUp, paginate } from '../core/lists'

/** Comments on short videos. Each is stored as a post, and the replies to it as comments on that post. */

/** How many replies the list of comments contains. The others are requested separately. */
const FIRST_REPLY_COUNT = 2

/** By the `sortType` of a request. */
const SORT_ORDERS: Record<string, (a: Post, b: Post) => number> = {
  1: (a, b) => countLikes(b) - countLikes(a) || b.writtenAt - a.writtenAt,
  2: (a, b) => a.writtenAt - b.writtenAt,
  3: (a, b) => b.writtenAt - a.writtenAt,
}

export default defineEndpoints({
  shortVideoCommentList: (call) => {
    const { videoId, sortType, commentId, pageNumber, pageSize } = call.fields
    const compareInOrder = lookUp(SORT_ORDERS, sortType) ?? SORT_ORDERS[1]
    const sortedComments = commentsUnder(call.db, Number(videoId)).sort(compareInOrder)
    // The app may ask for a comment that has to come first.
    const isFirst = ({ postId }: Post) => postId === Number(commentId)
    const comments = [...sortedComments.filter(isFirst), ...sortedComments.filter((comment) => !isFirst(comment))]
    return {
      banned: isMuted(call) || conduct(call.db).blacklist.has(call.user?.userId ?? 0),
      adminIdentity: isModerator(call),
      commentTotal: comments.length,
      shortVideoCommentList: paginate(comments, pageNumber, pageSize).map((comment) => toCommentRow(call, comment)),
    }
  },

  newShortVideoReplyList: (call) => toReplyRows(call, getPost(call.db, call.fields.commentId)),

  messageValid: ({ db, fields }) => {
    const comment = getVisiblePosts(db).find(({ postId }) => postId === Number(fields.homeworkId))
    const replies = comment?.comments ?? []
    return {
      homeworkValid: comment !== undefined,
      replyValid: replies.some(({ commentId }) => commentId === Number(fields.replyId)),
    }
  },
})

function toCommentRow(call: Call, comment: Post): Complete<ShortVideoComment> {
  const { nickName, headImgUrl } = getPerson(call.db, comment.userId)
  return {
    commentId: comment.postId,
    userId: comment.userId,
    nickname: nickName,
    headImgUrl,
    createTime: formatTimeAgo(call.db, comment.writtenAt),
    content: comment.content,
    specialIdentity: comment.isFeatured,
    praiseIdentity: isLikedByViewer(call, comment),
    praiseTotal: countLikes(comment),
    replyTotal: comment.comments.length,
    shortVideoReplyList: toReplyRows(call, comment).slice(0, FIRST_REPLY_COUNT),
  }
}

function toReplyRows({ db, user }: Call, comment: Post): Complete<ShortVideoReply>[] {
  return comment.comments.map((reply) => ({
    replyId: reply.commentId,
    commentId: comment.postId,
    replyType: 1,
    fromNickname: getPerson(db, reply.userId).nickName,
    toNickname: undefined,
    replyContent: reply.content,
    selfIdentity: reply.userId === user?.userId,
  }))
}
