/**
 * Posts of the learning circle and the comments on them. The circle is the app's community: it consists of forums, in
 * which users publish posts.
 *
 * Field names are the server's. Many of them differ for the same thing from one endpoint to the next.
 */

import type { CodeOf } from '@/utils/codes'
import type { CircleComment, Tipper } from './circleComments'
import type { Flag } from './common'

/** How many pictures a post, a check-in to a plan, a work in the diet diary or a record of a consultee can have. */
export const MAX_PICTURES = 9

// Codes

/** Ids of the forums whose posts look or behave differently. */
export const FORUM_ID = { HOMEWORK: 8, DIET: 12, SELF_CHECK: 13, GOAL: 14 } as const

/** The values of `postStatus`. `HIDDEN`: a moderator has hidden the post, or somebody has deleted it. */
export const POST_STATUS = { HIDDEN: 0, NORMAL: 1, PINNED_IN_FORUM: 2, PINNED_IN_CIRCLE: 4 } as const

/** The server's codes for liking, pinning or featuring a post, or following a user or forum, and for undoing that. */
export const OPERATION = { DO: 1, UNDO: 2 } as const

/** The values of `resourceType` for posts about a lesson. */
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

/** The `type` in a request of `getHomeworkPostList`: which posts the server returns. */
export const POST_LIST_TYPE = {
  /** The homework of all users. */
  HOMEWORK: 1,
  /** The current user's homework, including hidden posts. */
  OWN_HOMEWORK: 2,
  /** The posts about one lesson. */
  ABOUT_LESSON: 3,
  /** The posts of all users that aren't homework. */
  POSTS: 4,
  /** The posts about one lesson on the review page of a past practical class. */
  ABOUT_CLASS_REVIEW: 6,
} as const
export type PostListType = (typeof POST_LIST_TYPE)[keyof typeof POST_LIST_TYPE]

/** The codes with which the learning circle rejects requests. */
export const CIRCLE_ERROR = {
  /** The post or the forum doesn't exist. */
  NOT_FOUND: 30002,
  /** The post was deleted, or a moderator has hidden it. */
  POST_GONE: 30003,
  COMMENT_GONE: 30004,
  REPLY_GONE: 30005,
  ALREADY_LIKED: 30006,
  NOT_LIKED: 30007,
  /** The posts of a forum can't be loaded, although the forum exists. */
  FEED_FAILED: 200003,
} as const

// Posts

/** What a post is about: a lesson, a self-check or a goal (小目标). */
export interface PostResource {
  /** Only means something if the post is about a lesson. */
  resourceType: CodeOf<typeof POST_LESSON_TYPE>
  resourceId: number
  /** The camp, for a camp lesson. */
  trainingId?: number
  resourceName: string
  resourceImg?: string
  /** The picture for sharing a post about a lesson. */
  resourceShareImg?: string
  /** How many users have studied the lesson. */
  resourceNum?: number
  /** The kind of the lesson. `isLessonCardHidden` tells for which kinds posts show no card. */
  subtypeOfResource?: number
}

/**
 * A post in a list. Its own page gets a `CirclePostDetail`, in which many fields have other names: `isPraise` is
 * `isLike`, and `publishDate` is `postTime`.
 */
export interface CirclePost {
  postId: number
  userId: number
  postUserName: string
  postHeadUrl: string
  /** Such as `3分钟前`. */
  publishDate: string
  postContent?: string
  postImageList?: string[] | null
  forumId: number
  forumName?: string
  /** Red, green and blue, such as `16,157,201`. */
  backgroundColor?: string
  /** Whether a moderator has featured the post. */
  picked: Flag
  postStatus: CodeOf<typeof POST_STATUS>
  /** Whether the current user likes the post. */
  isPraise: Flag
  praiseCount: number
  /** The number of comments and replies. */
  replyCount: number
  shareCount: number
  /** The number of comments, without the replies. */
  commentCount: number
  /** Whether the author asks other users for help. If so, comments are labeled as help. */
  forHelp?: Flag
  /** Only in the forum for self-checks: the id of the form that the author has used. */
  selfCheckInfoId?: number
  postResourceVo?: PostResource | null
  /** The latest comments. */
  circlePostHomeCommentListVo?: { commentId: number; userName: string; comment: string }[] | null
  shareTitle?: string
  shareContent?: string

  // Fields that the app adds. The server doesn't send them.

  /** Whether the current user is a moderator. */
  adminIdentity?: Flag
  /** The picture for sharing the post. */
  shareMainImgUrl?: string
}

/** The current user, as the circle knows them. */
export interface CircleViewer {
  userId?: number
  userHeadUrl?: string
  /** Whether the current user is a moderator. */
  adminIdentity?: Flag
  /** Whether a moderator has muted the current user. */
  isSilence?: Flag
  /** The picture for sharing posts that have none. */
  defaultHeadImage?: string
}

export interface CirclePostPage {
  circlePostVoList: CirclePost[]
  circleUserInfoVo?: CircleViewer
  /** Only sent with the posts of a forum. */
  circleForumInfoVo?: ForumHeader
}

export interface ForumHeader {
  forumName?: string
  forumContent?: string
  masterImage?: string
  backgroundColor?: string
  /** Whether the current user follows the forum. */
  isAttention?: Flag
  /** Whether users ask for help in this forum. */
  forHelp?: Flag
}

export interface CircleForum {
  /** In the list of forums for a new post, this is the id of the forum. Elsewhere the forum's id is `forumId`. */
  id: number
  forumId?: number
  forumName?: string
  masterImage?: string
  forumImage?: string
}

/**
 * The forum that the user has selected for a new post. The page with the list of forums passes this object to
 * `chooseValue`, a method of the page on which the user writes the post.
 */
export interface SelectedForum {
  forumId: number
  forumName?: string
}

/** A draft that the server keeps. */
export interface CircleDraft {
  content?: string
  /** Only sent for comments on a post. The app sends it back when the user submits the comment. */
  commentId?: number
  /** The forbidden words that the server found in the text. */
  sensitiveWord?: string[] | null
}

// Comments and replies

/** The values of `attentionType` in a post. */
export const AUTHOR_RELATION = { SELF: 0, FOLLOWING: 1, NOT_FOLLOWING: 2 } as const

/** A post with one page of its comments. */
export interface CirclePostDetail {
  /** The name of the forum. */
  theForum?: string
  /** The color of the forum, as in `CirclePost`. */
  backgroundColor?: string
  forumId: number
  /** The title for sharing the post. */
  title?: string
  /** The text for sharing the post. */
  describe?: string
  /** The picture for sharing the post. */
  postImage?: string
  postUserId: number
  authorName?: string
  authorHead?: string
  /** Such as `3分钟前`. */
  postTime?: string
  postContent?: string
  imageList?: string[] | null
  /** How the current user is related to the author. */
  attentionType?: CodeOf<typeof AUTHOR_RELATION>
  /** Whether the current user is a moderator. */
  isCaretaker?: Flag
  /** Whether a moderator has muted the current user. */
  isKeepSilence?: Flag
  /** Whether the current user likes the post. */
  isLike?: Flag
  praiseCount?: number
  /** The number of comments and replies. */
  replyCount?: number
  /** Whether a moderator has featured the post. */
  picked: Flag
  postStatus: CodeOf<typeof POST_STATUS>
  /** The goal that the post is about. */
  goalId?: number
  learningPlanCateVO?: { name?: string; lightImg?: string } | null
  /** The lesson that the post is about. */
  resourceId?: number
  resourceType?: CodeOf<typeof POST_LESSON_TYPE>
  resourcePojo?: {
    id?: number
    trainingId?: number
    curriculumName?: string
    columnName?: string
    columnShareImg?: string
    /** How many users have studied the lesson. */
    resourceNum?: number
    /** See `subtypeOfResource` in `PostResource`. */
    subtypeOfResource?: number
  } | null
  /** 1 if the author asks for help. */
  forHelp?: Flag | string
  /** 1 if users can tip for the post and its comments. */
  gratitudeStatus?: Flag | string
  gratitudeVOList?: Tipper[] | null
  /** Whether the current user has tipped for the post. */
  alreadyGratitude?: Flag
  /** The user who receives tips for the post. */
  attentionUseId?: number
  circleCommentList?: CircleComment[] | null
}
