/**
 * Comments on posts of the learning circle, and the replies to them. Field names are the server's, and often differ for
 * the same thing between a post's page and a comment's page.
 */

import type { CodeOf } from '@/utils/codes'
import type { Flag } from './common'

/** A user who has tipped for a post or comment. */
export interface Tipper {
  userId: number
  userImg?: string
}

/** The values of `replyType`: what a reply answers. */
export const REPLY_TYPE = { TO_COMMENT: 1, TO_REPLY: 2 } as const

/** One of the first replies to a comment, as shown below the comment. */
export interface ReplyPreview {
  replyId: number | string
  userName?: string
  replyType?: CodeOf<typeof REPLY_TYPE>
  /** For `TO_REPLY`: the author of the reply that this one answers. */
  replyName?: string
  comment?: string
}

/** A comment on the page of a post. */
export interface CircleComment {
  commentId: number
  commentUserId: number
  userName?: string
  userHead?: string
  /** Such as `3分钟前`. */
  postTime?: string
  comment?: string
  /** Whether the current user likes the comment. */
  isLike?: Flag
  likeNum?: number
  /** Whether the current user has written the comment. */
  isMyself?: Flag
  /** Whether the current user has tipped for the comment. */
  alreadyGratitude?: Flag
  gratitudeVOList?: Tipper[] | null
  circleSecondCommentList?: ReplyPreview[] | null
}

/** A reply on the page of a comment. */
export interface CircleReply {
  replyId: number
  fromUserId: number
  fromNickname?: string
  replyHeadImgUrl?: string
  /** For `TO_REPLY`: the author of the reply that this one answers. */
  toNickname?: string
  replyType?: CodeOf<typeof REPLY_TYPE>
  replyContent?: string
  replyFromNow?: string
  /** Whether the current user likes the reply. */
  isPraise?: Flag
  replyPraisedCount?: number
  /** Whether the current user has written the reply. */
  isMyself?: Flag
}

/** A comment with one page of its replies. */
export interface CircleCommentDetail {
  userId: number
  nickname?: string
  headImgUrl?: string
  commentContent?: string
  commentFromNow?: string
  /** Whether the current user likes the comment. */
  isPraise?: Flag
  commentPraisedCount?: number
  /** Whether the current user has written the comment. */
  isMyself?: Flag
  /** Whether the current user is a moderator. */
  isAdmin?: Flag
  /** Whether a moderator has muted the current user. */
  isMute?: Flag
  list?: CircleReply[] | null
}
