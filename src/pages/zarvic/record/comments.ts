import type { CircleComment, CircleCommentDetail, CircleReply, ReplyPreview } from '@/apis/records/circle'
import { listOf } from '@/utils/lists'
import { escapeRegExp } from '@/utils/sensitive'

export const isSet = (flag: unknown) => [true, 1, '1', 'true'].some((one) => one === flag)
export const countOf = (value: unknown) => (Number.isFinite(Number(value)) ? Math.max(0, Number(value)) : 0)

interface Liked {
  liked: boolean
  likes: number
}
export const flipped = ({ liked, likes }: Liked): Liked => ({
  liked: !liked,
  likes: Math.max(0, likes + (liked ? -1 : 1)),
})

export interface HomeworkCommentRow extends Liked {
  /** A comment under the homework, the one that heads its thread, or a reply in that thread. */
  kind: 'comment' | 'root' | 'reply'
  id: number
  userId: number
  name?: string
  avatar?: string
  time?: string
  text: string
  toName?: string
  own: boolean
  replies: ReplyPreview[]
}

export const REPLY_TO = { COMMENT: 1, REPLY: 2 } as const

export const commentRow = (one: CircleComment): HomeworkCommentRow => ({
  kind: 'comment',
  id: one.commentId,
  userId: one.commentUserId,
  name: one.userName,
  avatar: one.userHead,
  time: one.postTime,
  text: one.comment ?? '',
  liked: isSet(one.isLike),
  likes: countOf(one.likeNum),
  own: isSet(one.isMyself),
  replies: listOf(one.circleSecondCommentList),
})

export const rootRow = (id: number, one: CircleCommentDetail): HomeworkCommentRow => ({
  kind: 'root',
  id,
  userId: one.userId,
  name: one.nickname,
  avatar: one.headImgUrl,
  time: one.commentFromNow,
  text: one.commentContent ?? '',
  liked: isSet(one.isPraise),
  likes: countOf(one.commentPraisedCount),
  own: isSet(one.isMyself),
  replies: [],
})

export const replyRow = (one: CircleReply): HomeworkCommentRow => ({
  kind: 'reply',
  id: one.replyId,
  userId: one.fromUserId,
  name: one.fromNickname,
  avatar: one.replyHeadImgUrl,
  time: one.replyFromNow,
  text: one.replyContent ?? '',
  toName: one.replyType === REPLY_TO.REPLY ? one.toNickname : undefined,
  liked: isSet(one.isPraise),
  likes: countOf(one.replyPraisedCount),
  own: isSet(one.isMyself),
  replies: [],
})

/** The text in stretches, with the refused words marked; nothing where none of them is in it. */
export function markWords(text: string, words: unknown[]) {
  const sought = words
    .filter((word) => typeof word === 'string')
    .filter(Boolean)
    .sort((a, b) => b.length - a.length)
  const parts = sought.length ? text.split(new RegExp(`(${sought.map(escapeRegExp).join('|')})`, 'i')) : []
  return parts.length > 1
    ? parts.map((part, i) => ({ text: part, marked: i % 2 === 1 })).filter((part) => part.text)
    : []
}
