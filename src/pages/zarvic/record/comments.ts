/** Converts the server's comments and replies, whose fields have different names, to rows of the same kind. */

import type { CircleComment, CircleCommentDetail, CircleReply, ReplyPreview } from '@/apis/records/circleComments'
import { toList } from '@/utils/lists'

interface LikeState {
  /** Whether the current user likes it. */
  liked: boolean
  /** The number of likes. */
  likes: number
}

export interface HomeworkCommentRow extends LikeState {
  /** A comment on the homework, the comment at the top of its own page (`root`), or a reply on that page. */
  kind: 'comment' | 'root' | 'reply'
  id: number
  userId: number
  name?: string
  avatar?: string
  time?: string
  text: string
  /** Only for a reply to another reply: the name of that reply's author. */
  toName?: string
  /** Whether the current user has written it. */
  own: boolean
  /** The first replies to a comment, which are shown below it. Empty for `root` and `reply`. */
  replies: ReplyPreview[]
}

export const toggleLikeState = ({ liked, likes }: LikeState): LikeState => ({
  liked: !liked,
  likes: Math.max(0, likes + (liked ? -1 : 1)),
})

/** The server sends flags in several forms. */
const TRUE_VALUES: unknown[] = [true, 1, '1', 'true']
export const isFlagSet = (flag: unknown) => TRUE_VALUES.includes(flag)

/** Reads a count that may be missing or a string. */
export function toCount(value: unknown): number {
  const count = Number(value)
  return Number.isFinite(count) ? Math.max(0, count) : 0
}

/** Values of the server's field `replyType`: whether a reply belongs to the comment itself or to another reply. */
export const REPLY_TO = { COMMENT: 1, REPLY: 2 } as const

export const toCommentRow = (comment: CircleComment): HomeworkCommentRow => ({
  kind: 'comment',
  id: comment.commentId,
  userId: comment.commentUserId,
  name: comment.userName,
  avatar: comment.userHead,
  time: comment.postTime,
  text: comment.comment ?? '',
  liked: isFlagSet(comment.isLike),
  likes: toCount(comment.likeNum),
  own: isFlagSet(comment.isMyself),
  replies: toList(comment.circleSecondCommentList),
})

/** The response doesn't contain the id of the comment, so the caller passes it. */
export const toRootRow = (id: number, comment: CircleCommentDetail): HomeworkCommentRow => ({
  kind: 'root',
  id,
  userId: comment.userId,
  name: comment.nickname,
  avatar: comment.headImgUrl,
  time: comment.commentFromNow,
  text: comment.commentContent ?? '',
  liked: isFlagSet(comment.isPraise),
  likes: toCount(comment.commentPraisedCount),
  own: isFlagSet(comment.isMyself),
  replies: [],
})

export const toReplyRow = (reply: CircleReply): HomeworkCommentRow => ({
  kind: 'reply',
  id: reply.replyId,
  userId: reply.fromUserId,
  name: reply.fromNickname,
  avatar: reply.replyHeadImgUrl,
  time: reply.replyFromNow,
  text: reply.replyContent ?? '',
  toName: reply.replyType === REPLY_TO.REPLY ? reply.toNickname : undefined,
  liked: isFlagSet(reply.isPraise),
  likes: toCount(reply.replyPraisedCount),
  own: isFlagSet(reply.isMyself),
  replies: [],
})
