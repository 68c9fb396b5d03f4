import type { Flag } from './common'

/**
 * The learning circle is the app's forum: users publish posts there, and comment on them. Field names are the server's.
 */

/** Ids of the forums whose posts look or behave differently. */
export const FORUM = { HOMEWORK: 8, DIET: 12, SELF_CHECK: 13, SMALL_TARGET: 14 } as const

/** The values of `postStatus`. Hidden posts were shielded by a moderator, or deleted. */
export const POST_STATUS = { HIDDEN: 0, NORMAL: 1, PINNED_IN_FORUM: 2, PINNED_IN_CIRCLE: 4 } as const

/** The kinds of lessons in the `resourceType` of a post. */
export const POST_LESSON_TYPE = {
  COURSE: 1,
  ARTICLE: 2,
  AUDIO: 3,
  VIDEO: 4,
  LECTURE: 5,
  CAMP_LESSON: 8,
  TEAM_COURSE: 16,
  TEAM_VIDEO: 17,
} as const

/** The codes with which the learning circle rejects requests. */
export const CIRCLE_ERROR = {
  GONE_FOR_GOOD: 30002,
  POST_GONE: 30003,
  COMMENT_GONE: 30004,
  REPLY_GONE: 30005,
  ALREADY_LIKED: 30006,
  NOT_LIKED: 30007,
  /** The posts of a forum can't be loaded, although the forum exists. */
  FEED_FAILED: 200003,
} as const

/** What a post is about: a lesson, a self-check or a small target. */
export interface PostResource {
  /** One of `POST_LESSON_TYPE`, if the post is about a lesson. */
  resourceType: number
  resourceId: number
  trainingId?: number
  resourceName: string
  resourceImg?: string
  resourceShareImg?: string
  resourceNum?: number
  subtypeOfResource?: number
}

export interface CirclePost {
  postId: number
  userId: number
  postUserName: string
  postHeadUrl: string
  publishDate: string
  postContent?: string
  postImageList?: string[] | null
  forumId: number
  forumName?: string
  /** Red, green and blue, such as `16,157,201`. */
  backgroundColor?: string
  picked: Flag
  postStatus: number
  isPraise: Flag
  praiseCount: number
  replyCount: number
  shareCount: number
  commentCount: number
  forHelp?: Flag
  selfCheckInfoId?: number
  postResourceVo?: PostResource | null
  circlePostHomeCommentListVo?: { commentId: number; userName: string; comment: string }[] | null
  shareTitle?: string
  shareContent?: string
  /** The current user is a moderator. The app adds this field, the server doesn't send it. */
  adminIdentity?: Flag
  /** The picture for sharing the post. The app adds this field too. */
  shareMainImgUrl?: string
}

/** The current user, as the circle knows them. */
export interface CircleViewer {
  userId?: number
  userHeadUrl?: string
  adminIdentity?: Flag
  isSilence?: Flag
  defaultHeadImage?: string
}

export interface CirclePostPage {
  circlePostVoList: CirclePost[]
  circleUserInfoVo?: CircleViewer
  /** Only for the posts of a forum. */
  circleForumInfoVo?: ForumHeader
}

export interface ForumHeader {
  forumName?: string
  forumContent?: string
  masterImage?: string
  backgroundColor?: string
  isAttention?: Flag
  forHelp?: Flag
}

export interface CircleForum {
  /** In the list of forums for a new post, this is the id of the forum. Elsewhere it is `forumId`. */
  id: number
  forumId?: number
  forumName?: string
  masterImage?: string
  forumImage?: string
}

/** Somebody who has tipped. */
export interface Tipper {
  userId: number
  userImg?: string
}

/** One of the first replies to a comment. */
export interface ReplyPreview {
  replyId: number | string
  userName?: string
  /** 1: replies to the comment, 2: to another reply. */
  replyType?: number
  replyName?: string
  comment?: string
}

export interface CircleComment {
  commentId: number
  commentUserId: number
  userName?: string
  userHead?: string
  postTime?: string
  comment?: string
  isLike?: Flag
  likeNum?: number
  /** The current user has written it. */
  isMyself?: Flag
  /** The current user has tipped for it. */
  alreadyGratitude?: Flag
  gratitudeVOList?: Tipper[] | null
  circleSecondCommentList?: ReplyPreview[] | null
}

/** A post with one page of its comments. */
export interface CirclePostDetail {
  theForum?: string
  /** The colour of the forum, as in `CirclePost`. */
  backgroundColor?: string
  forumId: number
  title?: string
  describe?: string
  postImage?: string
  postUserId: number
  authorName?: string
  authorHead?: string
  postTime?: string
  postContent?: string
  imageList?: string[] | null
  /** 0: the current user is the author, 1: follows the author, 2: doesn't. */
  attentionType?: number
  /** The current user is a moderator. */
  isCaretaker?: Flag
  /** The current user is muted. */
  isKeepSilence?: Flag
  isLike?: Flag
  praiseCount?: number
  replyCount?: number
  picked: Flag
  postStatus: number
  goalId?: number
  learningPlanCateVO?: { name?: string; lightImg?: string } | null
  resourceId?: number
  resourceType?: number
  resourcePojo?: {
    id?: number
    trainingId?: number
    curriculumName?: string
    columnName?: string
    columnShareImg?: string
    /** How many users have studied it. */
    resourceNum?: number
    subtypeOfResource?: number
  } | null
  /** The post asks for help. */
  forHelp?: Flag | string
  /** 1: users can tip for the post and its comments. */
  gratitudeStatus?: Flag | string
  gratitudeVOList?: Tipper[] | null
  alreadyGratitude?: Flag
  /** The user who receives tips for the post. */
  attentionUseId?: number
  circleCommentList?: CircleComment[] | null
}

export interface CircleReply {
  replyId: number
  fromUserId: number
  fromNickname?: string
  replyHeadImgUrl?: string
  toNickname?: string
  replyType?: number
  replyContent?: string
  replyFromNow?: string
  isPraise?: Flag
  replyPraisedCount?: number
  isMyself?: Flag
}

/** A comment with one page of its replies. */
export interface CircleCommentDetail {
  userId: number
  nickname?: string
  headImgUrl?: string
  commentContent?: string
  commentFromNow?: string
  isPraise?: Flag
  commentPraisedCount?: number
  isMyself?: Flag
  /** The current user is a moderator. */
  isAdmin?: Flag
  /** The current user is muted. */
  isMute?: Flag
  list?: CircleReply[] | null
}

/** A text that the server has saved, with the words for which it has rejected the text. */
export interface CircleDraft {
  content?: string
  /** Only for comments on a post. It is sent again when the comment is submitted. */
  commentId?: number
  sensitiveWord?: string[] | null
}

export interface CircleMessage {
  /** 0: the message is about the circle, 1: about a short video. */
  type: number
  /** What has happened, see `MESSAGE_KINDS`. */
  contentType: number
  sourceUserHeadImg?: string
  sourceUserName?: string
  content?: string
  commentContent?: string
  /** 1: it is about a post. Any other number: about a comment. */
  resourceType?: number
  resourceContent?: string
  createTime?: string
  postId?: number
  commentId?: number
  replyId?: number
  /** Id of the post's forum, or of the video. */
  fromId?: number
}

/** A lesson that the user has shared often. */
export interface SharedContent {
  resourceId: number
  resourceType: number
  resourceImg?: string
  resourceName?: string
  shareNum?: number
}

export interface CircleUserProfile {
  headImgUrl?: string
  nickname?: string
  userNo?: string
  postPraiseNum?: number
  homeworkPraiseNum?: number
  /** 1: the current user follows this one, -1: is this one. */
  submit?: number
  /** The current user is a moderator. */
  isAdmin?: Flag
  /** This user is muted. */
  isMute?: Flag
  /** Days since this user has registered. */
  registerCount?: number
  /** The share of users who have learned less, from 0 to 1. */
  exceedingUserProportion?: number | string
  numberOfHelpers?: number
  credit?: number
  homeworkNum?: number
  postNum?: number
  myAttentionNum?: number
  attentionMyNum?: number
  rewardMyNum?: number
  myRewardNum?: number
  allTime?: string
  lessCount?: number
  contuinDays?: number
  honorNum?: number
  honorList?: string[] | null
  medalImgNum?: number
  medalImgList?: string[] | null
  learningMemberShareVoList?: SharedContent[] | null
}

export interface CircleUser {
  userId: number
  nickname?: string
  headImgUrl?: string
}

/** A result of the search for users. The server sends the name in one of the two fields. */
export interface FoundMember extends CircleUser {
  nickName?: string
}

/**
 * All three fields say how the current user is related to this one, but each endpoint has its own. 0: neither follows the
 * other, 1: the current user follows, 2: they follow each other, 3: this user follows.
 */
export interface CircleFollowUser extends CircleUser {
  id: number
  focusState?: number
  followState?: number
  type?: number
}

export interface RankRow extends CircleUser {
  quantity?: number | string
}
export type RankName = 'likeList' | 'postList' | 'homeworkList' | 'commentList' | 'shareList'
export type CircleRankList = { [N in RankName]?: RankRow[] | null } & { rankRule?: string }

interface SouvenirMedal {
  title?: string
  medalImg?: string
}
export interface StudyMedal extends SouvenirMedal {
  medalLevel?: number
  /** The progress to the next level, which the user reaches with `medalNorm`. */
  medalPlan?: number
  medalNorm?: number
  medalReceive?: Flag
  /** The `medalNorm` of each level, from the first. */
  medalNormList?: number[]
}
export interface CircleMedalBoard {
  medalList?: StudyMedal[] | null
  medalSouvenirList?: SouvenirMedal[] | null
  medalYearList?: (number | string)[] | null
}

export interface Certificate {
  id: number
  title?: string
  activiteName?: string
  diplomaImage?: string
  receiveStatus?: Flag
  receiveTime?: number | string
  activityId?: number
  strategyId?: number
  deliveryMode?: number | string
}

/** What the user sees before tipping. */
export interface GratitudeRewardView {
  /** The amounts to choose from. */
  gratitudeAmount?: (number | string)[] | null
  /** The user's coin balance. */
  remainingSum?: number | string
  gratitudeNum?: number
  gratitudeImage?: string[] | null
  /** The terms, as HTML. */
  gratitudeAgreement?: string
}

/** A tip that the user has given or received. */
export interface GratitudeRecord {
  postId: number
  content?: string
  forumName?: string
  /** What the tip was for. 1: a post, 2: a comment, 3: help. */
  resourceType?: number
  gratitudeNum?: number
}
