/** Endpoints for the learning circle, where users write posts and comments. */

import { endpoint } from './endpoint'
import type {
  Certificate,
  CircleCommentDetail,
  CircleDraft,
  CircleFollowUser,
  CircleForum,
  CircleMedalBoard,
  CircleMessage,
  CirclePostDetail,
  CirclePostPage,
  CircleRankList,
  CircleUserProfile,
  FoundMember,
  GratitudeRecord,
  GratitudeRewardView,
  RankRow,
} from './records/circle'
import type { Flag } from './records/common'

/** Whether a moderator has banned the user from writing posts and comments. */
export const writeHomeworkBlacklistCheck = endpoint('/vlmr/web/member/v4.4.100/checkHomework', { ignoreToast: true })
export const addHomeworkBlacklist = endpoint('/vlmr/web/study/addHomeworkBlacklist')

export const postComment = endpoint('/vlmr/learning/circle/postComment')
export const deleteCircleReply = endpoint('/vlmr/learning/circle/deleteCircleReply')
export const commentLike = endpoint<Flag>('/vlmr/learning/circle/commentLike')
export const replyComment = endpoint('/vlmr/learning/circle/replyComment')
export const getPostCommentDraft = endpoint<CircleDraft | null>('/vlmr/learning/circle/getPostCommentDraft')
export const getReplyCommentDraft = endpoint<CircleDraft | null>('/vlmr/learning/circle/getReplyCommentDraft')
export const deleteSecondComment = endpoint('/vlmr/learning/circle/v1.0/deleteSecondComment')
export const commentDetail = endpoint<CircleCommentDetail>('/vlmr/learning/circle/v1.0/commentDetail')

export const getLearningCircleForumList = endpoint<CircleForum[] | null>(
  '/vlmr/learning/circle/getLearningCircleForumList',
)
export const getAttentionMainPageForum = endpoint<{ forumList?: CircleForum[] | null } | null>(
  '/vlmr/learning/circle/getAttentionMainPageForum',
)
export const attentionForum = endpoint('/vlmr/learning/circle/attentionForum')
export const getLearningCircleForum = endpoint<CircleForum[] | null>('/vlmr/learning/circle/getLearningCircleForum')
export const getHomeworkPostList = endpoint<CirclePostPage>('/vlmr/learning/circle/4.1.200/getHomeworkPostList')
export const getNewestPostsList = endpoint<CirclePostPage>('/vlmr/learning/circle/4.1.200/getNewestPostsList')
export const getAttentionPostsList = endpoint<CirclePostPage>('/vlmr/learning/circle/4.1.200/getAttentionPostsList')
export const getHotPostsList = endpoint<CirclePostPage>('/vlmr/learning/circle/4.1.200/getHotPostsList')
export const getForumPostsList = endpoint<CirclePostPage>('/vlmr/learning/circle/4.1.200/getForumPostsList')

export const getHonorList = endpoint<{ honorList?: Certificate[] | null } | null>('/vlmr/study/practice/getHonorList')
export const getMedalList = endpoint<CircleMedalBoard | null>('/vlmr/study/practice/getMedalList')

export const messageList = endpoint<CircleMessage[] | null>('/vlmr/learning/circle/messageList')

export const postDetails = endpoint<CirclePostDetail>('/vlmr/learning/circle/postDetails')

export const postLike = endpoint('/vlmr/learning/circle/postLike')
export const deleteCirclePost = endpoint<{ permission?: Flag } | null>('/vlmr/learning/circle/deleteCirclePost')
export const saveLearningCircle = endpoint('/vlmr/learning/circle/saveLearningCircle')
export const getLearningCircleDraft = endpoint<CircleDraft | null>('/vlmr/learning/circle/getLearningCircleDraft')
/** Features a post, or undoes that. */
export const postChoicenessOperate = endpoint('/vlmr/learning/circle/postChoicenessOperate')
/** Whether another post is pinned to the top already. */
export const whetherExistTop = endpoint<Flag>('/vlmr/learning/circle/whetherExistTop')
/** Pins a post to the top, or undoes that. */
export const operationTop = endpoint('/vlmr/learning/circle/operationTop')
/** Hides a post from everybody. */
export const operationPost = endpoint('/vlmr/learning/circle/operationPost')

export const learningCircleUserInfo = endpoint<CircleUserProfile>('/vlmr/learning/circle/v1.0/learningCircleUserInfo')

export const rankList = endpoint<{ rankList?: RankRow[] | null; rankRule?: string } | null>(
  '/vlmr/learning/circle/rankList',
)
export const newLearningCircleRankList = endpoint<CircleRankList | null>(
  '/vlmr/learning/circle/4.1.500/newLearningCircleRankList',
)

export const getCountGratitude = endpoint<GratitudeRecord[] | null>('/vlmr/learning/circle/4.1.200/getCountGratitude')
export const interactRewardView = endpoint<GratitudeRewardView>(
  '/vlmr/study/interactLearning/3.8.900/interactRewardView',
)
export const createGratitudeOrder = endpoint<{ orderId?: number; orderCode?: string } | null>(
  '/vlmr/study/interactLearning/3.8.900/createGratitudeOrder',
)

export const focusAndCancelUser = endpoint<CircleFollowUser | null>('/vlmr/learning/circle/focusAndCancelUser')
/** Mutes a user in the circle. `addHomeworkBlacklist` bans users from writing anywhere. */
export const saveBlacklist = endpoint('/vlmr/learning/circle/saveBlacklist')
export const followList = endpoint<{ followList?: CircleFollowUser[] | null } | null>(
  '/vlmr/learning/circle/followList',
)
export const focusList = endpoint<{ focusList?: CircleFollowUser[] | null } | null>('/vlmr/learning/circle/focusList')
/** Searches users by their nickname, in spite of the name. */
export const getTelephoneMember = endpoint<FoundMember[] | null>('/vlmr/member/4.1.300/getEsNameMember')
