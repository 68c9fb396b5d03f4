import type { CircleComment, CircleCommentDetail, CircleReply, ReplyPreview } from '@/apis/records/circle'
import { toList } from '@/utils/lists'
import { escapeRegExp } from '@/utils/sensitive'

/** The server sends flags in several forms. */
export const isFlagSet = (flag: unknown) => [true, 1, '1', 'true'].some((setFlag) => setFlag === flag)

/** A count of the server that may be missing or a text. */
export const toCount = (value: unknown) => (Number.isFinite(Number(value)) ? Math.max(0, Number(value)) : 0)

interface LikeState {
  /** By the current user. */
  liked: boolean
  /** The number of likes. */
  likes: number
}
export const toggleLikeState = ({ liked, likes }: LikeState): LikeState => ({
  liked: !liked,
  likes: Math.max(0, likes + (liked ? -1 : 1)),
})

export interface HomeworkCommentRow extends LikeState {
  /** A comment on the homework, the comment at the top of its own page (`root`), or a reply on that page. */
  kind: 'comment' | 'root' | 'reply'
  id: number
  userId: number
  name?: string
  avatar?: string
  time?: string
  text: string
  /** Whom a reply answers, unless that is the comment itself. */
  toName?: string
  /** Written by the current user. */
  own: boolean
  /** The first replies to a comment. */
  replies: ReplyPreview[]
}

/** The server's numbers for what a reply answers. */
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

/**
 * Splits a text into the rejected words and what is between them. Returns an empty list if it contains none of the
 * words.
 */
export function splitAtRejectedWords(text: string, words: unknown[]): Array<{ text: string; isRejected: boolean }> {
  const searchWords = words.filter((word): word is string => typeof word === 'string' && word !== '')
  if (!searchWords.length) return []
  // With a shorter word first, the expression would never find a longer one that begins with it.
  const longestFirst = [...searchWords].sort((a, b) => b.length - a.length)
  const anyWord = new RegExp(`(${longestFirst.map(escapeRegExp).join('|')})`, 'i')
  const parts = text.split(anyWord)
  if (parts.length === 1) return []
  // Because of the group in the expression, every second part is a word that was found.
  return parts.map((part, i) => ({ text: part, isRejected: i % 2 === 1 })).filter((part) => part.text)
}
