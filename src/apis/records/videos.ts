import type { Flag } from './common'

export interface ShortVideoItem {
  /** 0 or missing where the video is lost. */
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
  /** One of `LINKED`, where the video has a card. */
  resourceType?: number
  resourceId?: number
  resourceName?: string
  resourceImg?: string
  resourceLink?: string
  /** Whose column the card leads to. */
  teacId?: number
}

/** What a video's card leads to. */
export const LINKED = {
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

/** The `videoType` of a class run's highlights. */
export const HIGHLIGHTS = 3

export interface ShortVideoPage {
  videoRecommendPojoList?: ShortVideoItem[]
  videoCount?: number
  /** The viewer may open the first self-check form. */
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
  /** 1 answers the comment, 2 another reply. */
  replyType?: number
  fromNickname?: string
  toNickname?: string
  replyContent?: string
  selfIdentity?: Flag
}

export interface ShortVideoComment {
  /** The id of the circle's post that holds it. */
  commentId: number
  userId?: number
  headImgUrl?: string
  nickname?: string
  createTime?: string
  content?: string
  /** Selected by a moderator. */
  specialIdentity?: Flag
  praiseIdentity?: Flag
  praiseTotal?: number
  replyTotal?: number
  /** The first few. */
  shortVideoReplyList?: ShortVideoReply[]
}

export interface ShortVideoCommentPage {
  /** The viewer may not write. */
  banned?: Flag
  commentTotal?: number
  adminIdentity?: Flag
  shortVideoCommentList?: ShortVideoComment[]
}

/** Whether the comment and the reply that a message speaks of are still there. */
export interface MessageValidity {
  homeworkValid?: Flag
  replyValid?: Flag
}

/** A class run in retrospect. */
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
