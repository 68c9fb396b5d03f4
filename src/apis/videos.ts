/** Endpoints for short videos and their comments. */

import { endpoint } from './endpoint'
import type {
  ClassPhotos,
  ClassReview,
  MessageValidity,
  NamedVideo,
  ShortVideoCommentPage,
  ShortVideoPage,
  ShortVideoReply,
  VideoCategory,
  VideoSearchResult,
} from './records/videos'

export const shortVideoCommentList = endpoint<ShortVideoCommentPage | null>(
  '/vlmr/learning/circle/4.1.200/shortVideoCommentList',
)
export const newShortVideoReplyList = endpoint<ShortVideoReply[] | null>(
  '/vlmr/learning/circle/4.1.200/shortVideoReplyList',
)
export const messageValid = endpoint<MessageValidity | null>('/vlmr/web/study/messageValid')

export const getTrainDetail = endpoint<ClassReview | null>(
  '/vlmr/study/practice/3.8.400/onlinePractice/memoryLiveDataDetail',
)
export const examRegistrationReview = endpoint<ClassPhotos | null>('/vlmr/web/study/v4.3.700/getWonderfulList')

export const getVideoRecommendList = endpoint<ShortVideoPage | null>('/vlmr/web/study/3.9.100/getVideoRecommendList')
export const videoPraise = endpoint('/vlmr/web/study/3.9.100/videoPraise')
export const videoCollectionList = endpoint<ShortVideoPage | null>('/vlmr/web/study/3.9.100/videoCollectionList')
export const videoShare = endpoint('/vlmr/web/study/3.9.100/videoShare')
export const getCategoryList = endpoint<VideoCategory[] | null>('/vlmr/web/study/4.0.300/getCategoryList')
export const getVideoSearchList = endpoint<VideoSearchResult | null>('/vlmr/web/study/4.0.300/getVideoSearchList')
export const getPopularVideos = endpoint<NamedVideo[] | null>('/vlmr/web/study/4.1.500/getPopularVideos')
