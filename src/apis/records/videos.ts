/** Short videos and the comments on them. Field names are the server's. */

import type { CodeOf } from '@/utils/codes'
import type { REPLY_TYPE } from './circleComments'
import type { Flag } from './common'

/** The `id` of a video that is no longer available. Its row stays in the server's lists, sometimes without the `id`. */
export const UNAVAILABLE_VIDEO_ID = 0

/** The kinds of content to which a video's card can lead. */
export const VIDEO_CARD_TYPE = {
  COLUMN: 1,
  COURSE: 2,
  AUDIO: 3,
  /** A practical class. */
  CLASS: 4,
  SELF_CHECK: 5,
  CHAT_LESSON: 6,
  LINK: 7,
  GOODS: 8,
  /** The food diary. */
  DIET: 9,
  /** The user's goals (小目标). */
  GOALS: 10,
} as const

/** The card below a video, which leads to other content. Without `resourceType`, the video has no card. */
interface VideoCardFields {
  resourceType?: CodeOf<typeof VIDEO_CARD_TYPE>
  resourceId?: number
  resourceName?: string
  resourceImg?: string
  resourceLink?: string
  /** Only for a column: the id of its teacher. */
  teacId?: number
}

export interface ShortVideoItem extends VideoCardFields {
  /** `UNAVAILABLE_VIDEO_ID` or missing if the video is no longer available. `toVideos` fills in a missing id. */
  id?: number
  videoName?: string
  videoImg?: string
  /** The URL of the stream (HLS), which the app tries first. */
  m3u8Url?: string
  /** The URL of the video file, for when the stream can't be played. */
  origUrl?: string
  /** Whether the user has liked the video. */
  whetherPraise?: Flag
  praiseCounts?: number
  commentCount?: number
  /** Whether the video is one of the user's favorites. */
  whetherCollection?: Flag
  collectionCount?: number
  shareCount?: number
  playCounts?: number
  shareTitle?: string
  shareContent?: string
  shareLogo?: string
}

/** The `videoType` in a request for the highlights of a past class: videos in which its students appear. */
export const CLASS_HIGHLIGHTS_VIDEO_TYPE = 3

export interface ShortVideoPage {
  videoRecommendPojoList?: ShortVideoItem[]
  videoCount?: number
  /** Whether the user may open the main self-check form (id 1), to which some videos link. */
  auth?: Flag
}

export interface VideoCategory {
  code: number
  /** The name of the category. */
  value: string
}

export interface VideoSearchHit {
  id: number
  videoName?: string
}
export interface VideoSearchResult {
  videoSearchInfoPojoList?: VideoSearchHit[]
  total?: number
}

/** The `sortType` of a request for comments. */
export const COMMENT_SORT = { MOST_LIKES: 1, OLDEST_FIRST: 2, NEWEST_FIRST: 3 } as const

export interface ShortVideoReply {
  replyId: number
  commentId: number
  replyType?: CodeOf<typeof REPLY_TYPE>
  fromNickname?: string
  toNickname?: string
  replyContent?: string
  /** Whether the current user has written the reply. */
  selfIdentity?: Flag
}

export interface ShortVideoComment {
  /** The server stores each comment as a post in the learning circle. This is the post's id. */
  commentId: number
  userId?: number
  headImgUrl?: string
  nickname?: string
  /** Such as `3分钟前`. */
  createTime?: string
  content?: string
  /** Whether a moderator has featured the comment. */
  specialIdentity?: Flag
  /** Whether the current user has liked the comment. */
  praiseIdentity?: Flag
  praiseTotal?: number
  replyTotal?: number
  /** The first few replies. */
  shortVideoReplyList?: ShortVideoReply[]
}

export interface ShortVideoCommentPage {
  /** Whether the current user is blacklisted, and so can't comment. */
  banned?: Flag
  commentTotal?: number
  /** Whether the current user is a moderator. */
  adminIdentity?: Flag
  shortVideoCommentList?: ShortVideoComment[]
}

/** Whether the comment or reply to which a notification leads still exists. */
export interface NotificationTarget {
  /** Whether the comment still exists. */
  homeworkValid?: Flag
  /** Whether the reply still exists. */
  replyValid?: Flag
}
