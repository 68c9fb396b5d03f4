import type { Flag } from './common'

/** What stands behind a post: a lesson, a self-check or a small target. */
export interface PostResource {
  /** 1 course, 2 article, 3 audio lesson, 4 video, 5 public lecture, 8 camp course. */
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
  /** Red, green and blue as decimal numbers with commas between them. */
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
  /** The viewer looks after the circle. The app adds it, and the picture that the post is shared with. */
  adminIdentity?: Flag
  shareMainImgUrl?: string
}

/** The viewer, as the circle knows them. */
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
  /** Only in a forum's feed. */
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
  /** In the list of forums to post in, this is the forum's id. */
  id: number
  forumId?: number
  forumName?: string
  masterImage?: string
  forumImage?: string
}

export interface Tipper {
  userId: number
  userImg?: string
}

export interface ReplyPreview {
  replyId: number | string
  userName?: string
  /** 1 answers the comment, 2 another reply. */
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
  isMyself?: Flag
  alreadyGratitude?: Flag
  gratitudeVOList?: Tipper[] | null
  circleSecondCommentList?: ReplyPreview[] | null
}

/** A post with one page of its comments. */
export interface CirclePostDetail {
  theForum?: string
  /** The forum's colour, as in a post's row. */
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
  /** 0 the viewer is the author, 1 follows them, 2 doesn't. */
  attentionType?: number
  isCaretaker?: Flag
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
    /** Its learners. */
    resourceNum?: number
    subtypeOfResource?: number
  } | null
  forHelp?: Flag | string
  gratitudeStatus?: Flag | string
  gratitudeVOList?: Tipper[] | null
  alreadyGratitude?: Flag
  /** Who is thanked by a tip for the post. */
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
  isAdmin?: Flag
  isMute?: Flag
  list?: CircleReply[] | null
}

/** A text that the server kept, with the words it refused in it. */
export interface CircleDraft {
  content?: string
  /** Only of a comment on a post: it goes back with the comment. */
  commentId?: number
  sensitiveWord?: string[] | null
}

export interface CircleMessage {
  /** 0 from the circle, 1 from the short videos. */
  type: number
  contentType: number
  sourceUserHeadImg?: string
  sourceUserName?: string
  content?: string
  commentContent?: string
  /** 1 it concerns a post, else a comment. */
  resourceType?: number
  resourceContent?: string
  createTime?: string
  postId?: number
  commentId?: number
  replyId?: number
  /** The post's forum, or the video. */
  fromId?: number
}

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
  /** 1 the viewer follows this member, -1 is this member. */
  submit?: number
  isAdmin?: Flag
  isMute?: Flag
  registerCount?: number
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

/** A hit of the search for members, which writes the name in either way. */
export interface FoundMember extends CircleUser {
  nickName?: string
}

/** The three numbers say the same, each in its answer: 0 strangers, 1 followed, 2 each other, 3 follows the viewer. */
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
  /** How far the member is, of `medalNorm` for the next level. */
  medalPlan?: number
  medalNorm?: number
  medalReceive?: Flag
  /** The progress that each of its levels asks for, from the first. */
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

export interface GratitudeRewardView {
  gratitudeAmount?: (number | string)[] | null
  /** The viewer's coins. */
  remainingSum?: number | string
  gratitudeNum?: number
  gratitudeImage?: string[] | null
  /** HTML. */
  gratitudeAgreement?: string
}

export interface GratitudeRecord {
  postId: number
  content?: string
  forumName?: string
  /** 1 a post, 2 a comment, 3 a help. */
  resourceType?: number
  gratitudeNum?: number
}
