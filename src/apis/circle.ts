/**
 * Endpoints for the learning circle, where users write posts and comments. The names are the platform's: see
 * `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { Certificate, CircleMedalBoard } from './records/awards'
import type { CircleDraft, CircleForum, CirclePostDetail, CirclePostPage } from './records/circle'
import type { CircleCommentDetail } from './records/circleComments'
import type { InteractionMessage } from './records/circleMessages'
import type {
  CircleFollowUser,
  CircleRankList,
  CircleUserProfile,
  UserSearchResult,
  RankRow,
} from './records/circleUsers'
import type { Flag } from './records/common'
import type { GratitudeRecord, GratitudeRewardView } from './records/tips'

// Forums

/** All forums. */
export const getLearningCircleForumList = endpoint<CircleForum[] | null>(
  '/vlmr/learning/circle/getLearningCircleForumList',
)
/** The forums that the user follows. */
export const getAttentionMainPageForum = endpoint<{ forumList?: CircleForum[] | null } | null>(
  '/vlmr/learning/circle/getAttentionMainPageForum',
)
/** The forums in which the user can write a post. */
export const getLearningCircleForum = endpoint<CircleForum[] | null>('/vlmr/learning/circle/getLearningCircleForum')
/** Follows a forum if `isAttention` is 1, and stops following it if that is 2. */
export const attentionForum = endpoint('/vlmr/learning/circle/attentionForum')

// Posts

export const getNewestPostsList = endpoint<CirclePostPage>('/vlmr/learning/circle/4.1.200/getNewestPostsList')
export const getHotPostsList = endpoint<CirclePostPage>('/vlmr/learning/circle/4.1.200/getHotPostsList')
/** The posts of the users whom the user follows. */
export const getAttentionPostsList = endpoint<CirclePostPage>('/vlmr/learning/circle/4.1.200/getAttentionPostsList')
export const getForumPostsList = endpoint<CirclePostPage>('/vlmr/learning/circle/4.1.200/getForumPostsList')
/** The posts or the homework of one user, or everything that was written about a lesson. */
export const getHomeworkPostList = endpoint<CirclePostPage>('/vlmr/learning/circle/4.1.200/getHomeworkPostList')
export const postDetails = endpoint<CirclePostDetail>('/vlmr/learning/circle/postDetails')
/** The draft of a new post. */
export const getLearningCircleDraft = endpoint<CircleDraft | null>('/vlmr/learning/circle/getLearningCircleDraft')
/** Publishes a post if `state` is true. Otherwise, saves its draft. */
export const saveLearningCircle = endpoint('/vlmr/learning/circle/saveLearningCircle')
/** Deletes a post of the user. For a post of somebody else, `permission` is false and nothing happens. */
export const deleteCirclePost = endpoint<{ permission?: Flag } | null>('/vlmr/learning/circle/deleteCirclePost')
/** Likes a post if `isPraise` is 1, and takes the like back if that is 2. */
export const postLike = endpoint('/vlmr/learning/circle/postLike')

/** Whether a moderator has banned the user from writing posts and comments. */
export const writeHomeworkBlacklistCheck = endpoint<boolean>('/vlmr/web/member/v4.4.100/checkHomework', {
  ignoreToast: true, // The caller decides whether the user sees why the request has failed.
})

// Comments on posts, and replies to comments

/** A comment with its replies. */
export const commentDetail = endpoint<CircleCommentDetail>('/vlmr/learning/circle/v1.0/commentDetail')
export const postComment = endpoint('/vlmr/learning/circle/postComment')
export const replyComment = endpoint('/vlmr/learning/circle/replyComment')
/** The draft of a comment. */
export const getPostCommentDraft = endpoint<CircleDraft | null>('/vlmr/learning/circle/getPostCommentDraft')
/** The draft of a reply. */
export const getReplyCommentDraft = endpoint<CircleDraft | null>('/vlmr/learning/circle/getReplyCommentDraft')
/**
 * Likes a comment or a reply if `state` is true, and otherwise takes the like back. Resolves with false if that has
 * changed nothing.
 */
export const commentLike = endpoint<Flag>('/vlmr/learning/circle/commentLike')
/** Deletes a comment, in spite of the name. */
export const deleteCircleReply = endpoint('/vlmr/learning/circle/deleteCircleReply')
/** Deletes a reply. */
export const deleteSecondComment = endpoint('/vlmr/learning/circle/v1.0/deleteSecondComment')

// Users. To follow is also called "attention" and "focus" on the server.

export const learningCircleUserInfo = endpoint<CircleUserProfile>('/vlmr/learning/circle/v1.0/learningCircleUserInfo')
/** Searches users by their nickname, in spite of the name. */
export const getTelephoneMember = endpoint<UserSearchResult[] | null>('/vlmr/member/4.1.300/getEsNameMember')
/** Follows a user if `type` is 1, and stops following them if that is 2. */
export const focusAndCancelUser = endpoint<CircleFollowUser | null>('/vlmr/learning/circle/focusAndCancelUser')
/** The followers of a user. */
export const followList = endpoint<{ followList?: CircleFollowUser[] | null } | null>(
  '/vlmr/learning/circle/followList',
)
/** The users whom a user follows. */
export const focusList = endpoint<{ focusList?: CircleFollowUser[] | null } | null>('/vlmr/learning/circle/focusList')
/** The notifications about comments, likes and featured posts. */
export const messageList = endpoint<InteractionMessage[] | null>('/vlmr/learning/circle/messageList')

// Rankings and honors

/** The rankings for guests. */
export const rankList = endpoint<{ rankList?: RankRow[] | null; rankRule?: string } | null>(
  '/vlmr/learning/circle/rankList',
)
/** The same rankings for users who are logged in. */
export const newLearningCircleRankList = endpoint<CircleRankList | null>(
  '/vlmr/learning/circle/4.1.500/newLearningCircleRankList',
)
/** The certificates of a user. */
export const getHonorList = endpoint<{ honorList?: Certificate[] | null } | null>('/vlmr/study/practice/getHonorList')
/** The medals of a user. */
export const getMedalList = endpoint<CircleMedalBoard | null>('/vlmr/study/practice/getMedalList')

// Tips, which the server calls "gratitude" and "reward"

/** What the user sees before they tip an author. */
export const interactRewardView = endpoint<GratitudeRewardView>(
  '/vlmr/study/interactLearning/3.8.900/interactRewardView',
)
export const createGratitudeOrder = endpoint<{ orderId?: number; orderCode?: string } | null>(
  '/vlmr/study/interactLearning/3.8.900/createGratitudeOrder',
)
/** The posts and comments for which a user has given or received tips. */
export const getCountGratitude = endpoint<GratitudeRecord[] | null>('/vlmr/learning/circle/4.1.200/getCountGratitude')

// For moderators

/** Features a post if `type` is 1, and undoes that if `type` is 2. */
export const postChoicenessOperate = endpoint('/vlmr/learning/circle/postChoicenessOperate')
/** Whether a post is already pinned in the forum. */
export const whetherExistTop = endpoint<Flag>('/vlmr/learning/circle/whetherExistTop')
/** Pins a post if `type` is 1, and unpins it if that is 2. */
export const operationTop = endpoint('/vlmr/learning/circle/operationTop')
/** Hides a post from everybody. */
export const operationPost = endpoint('/vlmr/learning/circle/operationPost')
/** Mutes a user in the circle. */
export const saveBlacklist = endpoint('/vlmr/learning/circle/saveBlacklist')
/** Bans a user from writing anywhere in the app. */
export const addHomeworkBlacklist = endpoint('/vlmr/web/study/addHomeworkBlacklist')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  attentionForum as sendFollowRequest,
  commentDetail as loadCommentWithReplies,
  deleteCircleReply as deleteComment,
  deleteSecondComment as deleteReply,
  focusAndCancelUser as followUser,
  focusList as getFollowedUsers,
  followList as getFollowers,
  getAttentionMainPageForum as getFollowedForums,
  getAttentionPostsList as getFollowedPosts,
  getCountGratitude as getTipRecords,
  getLearningCircleDraft as getPostDraft,
  getLearningCircleForum as getWritableForums,
  getLearningCircleForumList as getAllForums,
  getTelephoneMember as searchUsers,
  interactRewardView as loadPopupContent,
  learningCircleUserInfo as getCircleProfile,
  newLearningCircleRankList as getRankings,
  operationPost as hidePost,
  operationTop as setPostPinned,
  postChoicenessOperate as setPostFeatured,
  rankList as getRankingForGuests,
  saveBlacklist as requestMute,
  saveLearningCircle as savePost,
  whetherExistTop as hasPinnedPost,
}
