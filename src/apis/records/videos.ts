import type { Flag } from './common'

export interface ShortVideoItem {
  /** 0 or missing if the video is no longer available. */
  id?: number
  videoName?: string
  videoImg?: string
  m3u8Url?: string
  origUrl?: string
  whetherPraise?: Flag
  praiseCounts?: number
  commentCount?: number
  whetherCollection?: Flag
  collectionCount?: number
  shareCount?: number
  playCounts?: number
  shareTitle?: string
  shareContent?: string
  shareLogo?: string
  /** One of `RESOURCE_TYPE`. The video then has a card that leads to this content. */
  resourceType?: number
  resourceId?: number
  resourceName?: string
  resourceImg?: string
  resourceLink?: string
  /** The teacher to whom the linked column belongs. */
  teacId?: number
}

/** The kinds of content to which a video's card can lead. */
export const RESOURCE_TYPE = {
  COLUMN: 1,
  COURSE: 2,
  AUDIO: 3,
  STRATEGY: 4,
  SELF_CHECK: 5,
  CHAT_LESSON: 6,
  LINK: 7,
  GOODS: 8,
  DIET: 9,
  TARGETS: 10,
} as const

/** The `videoType` of videos about a past class. Its members are shown in them. */
export const HIGHLIGHTS_TYPE = 3

export interface ShortVideoPage {
  videoRecommendPojoList?: ShortVideoItem[]
  videoCount?: number
  /** The user may open the first self-check form. */
  auth?: Flag
}

export interface VideoCategory {
  code: number
  value: string
}

export interface NamedVideo {
  id: number
  videoName?: string
}
export interface VideoSearchResult {
  videoSearchInfoPojoList?: NamedVideo[]
  total?: number
}

export interface ShortVideoReply {
  replyId: number
  commentId: number
  /** 1 for a reply to the comment, 2 for a reply to another reply. */
  replyType?: number
  fromNickname?: string
  toNickname?: string
  replyContent?: string
  selfIdentity?: Flag
}

export interface ShortVideoComment {
  /** The server stores each comment as a post in the circle. This is the post's id. */
  commentId: number
  userId?: number
  headImgUrl?: string
  nickname?: string
  createTime?: string
  content?: string
  /** A moderator has featured the comment. */
  specialIdentity?: Flag
  praiseIdentity?: Flag
  praiseTotal?: number
  replyTotal?: number
  /** The first few replies. */
  shortVideoReplyList?: ShortVideoReply[]
}

export interface ShortVideoCommentPage {
  /** The user is blacklisted and can't comment. */
  banned?: Flag
  commentTotal?: number
  /** The user is a moderator. */
  adminIdentity?: Flag
  shortVideoCommentList?: ShortVideoComment[]
}

/** Whether the comment and the reply to which a notification leads still exist. */
export interface MessageValidity {
  homeworkValid?: Flag
  replyValid?: Flag
}

/** A summary of a past class. */
export interface RunReview {
  title?: string
  studyPeople?: number
  graduatePeople?: number
  homeworkNum?: number
  memoryShareDesc?: string
  memoryShareImg?: string
}
export interface RunPhotos {
  cateName?: string
  imgList?: string[]
}
