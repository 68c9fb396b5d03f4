import { POST, type Fields } from '@/apis/http'

export const getLearningCircleForumList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/getLearningCircleForumList', body)
export const getAttentionMainPageForum = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/getAttentionMainPageForum', body)
export const postLike = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/postLike', body)
export const attentionForum = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/attentionForum', body)
export const postComment = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/postComment', body)
export const deleteCirclePost = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/deleteCirclePost', body)
export const focusAndCancelUser = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/focusAndCancelUser', body)
export const postDetails = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/postDetails', body)
export const saveLearningCircle = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/saveLearningCircle', body)
export const getLearningCircleDraft = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/getLearningCircleDraft', body)
export const deleteCircleReply = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/deleteCircleReply', body)
export const commentLike = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/commentLike', body)
export const replyComment = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/replyComment', body)
export const saveBlacklist = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/saveBlacklist', body)
export const getLearningCircleForum = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/getLearningCircleForum', body)

export const messageList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/messageList', body)
export const messageListCleanup = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/messageListCleanup', body)
export const followList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/followList', body)
export const focusList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/focusList', body)
export const rankList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/rankList', body)
export const postChoicenessOperate = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/postChoicenessOperate', body)
export const whetherExistTop = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/whetherExistTop', body)
export const operationTop = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/operationTop', body)
export const operationPost = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/operationPost', body)

export const postShareCountAdd = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/postShareCountAdd', body, { ignoreToast: true })
export const getPostCommentDraft = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/getPostCommentDraft', body)
export const getReplyCommentDraft = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/getReplyCommentDraft', body)

export const learningCircleUserInfo = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/v1.0/learningCircleUserInfo', body)
export const deleteSecondComment = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/v1.0/deleteSecondComment', body)
export const commentDetail = <T = unknown>(body?: Fields) => POST<T>('/vlmr/learning/circle/v1.0/commentDetail', body)

export const getHomeworkPostList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/4.1.200/getHomeworkPostList', body)
export const getNewestPostsList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/4.1.200/getNewestPostsList', body)
export const getAttentionPostsList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/4.1.200/getAttentionPostsList', body)
export const getHotPostsList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/4.1.200/getHotPostsList', body)
export const getCountGratitude = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/4.1.200/getCountGratitude', body)
export const getForumPostsList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/4.1.200/getForumPostsList', body)
export const shortVideoCommentList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/4.1.200/shortVideoCommentList', body)

export const newLearningCircleRankList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/4.1.500/newLearningCircleRankList', body)
export const newShortVideoReplyList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/learning/circle/4.1.200/shortVideoReplyList', body)
