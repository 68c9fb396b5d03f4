/** Endpoints for short videos, and for the page that looks back on a class. `endpoint.ts` explains the names. */

import { endpoint } from './endpoint'
import type { ClassPhotos, ClassReview } from './records/classReview'
import type {
  NotificationTarget,
  VideoSearchHit,
  ShortVideoCommentPage,
  ShortVideoPage,
  ShortVideoReply,
  VideoCategory,
  VideoSearchResult,
} from './records/videos'

// Videos

export const getVideoRecommendList = endpoint<ShortVideoPage | null>('/vlmr/web/study/3.9.100/getVideoRecommendList')
/** The user's favorites. */
export const videoCollectionList = endpoint<ShortVideoPage | null>('/vlmr/web/study/3.9.100/videoCollectionList')
export const getCategoryList = endpoint<VideoCategory[] | null>('/vlmr/web/study/4.0.300/getCategoryList')
export const getVideoSearchList = endpoint<VideoSearchResult | null>('/vlmr/web/study/4.0.300/getVideoSearchList')
export const getPopularVideos = endpoint<VideoSearchHit[] | null>('/vlmr/web/study/4.1.500/getPopularVideos')
/** Likes a video, or takes the like back. */
export const videoPraise = endpoint('/vlmr/web/study/3.9.100/videoPraise')
/** Counts that a video was shared. */
export const videoShare = endpoint('/vlmr/web/study/3.9.100/videoShare')

// Comments

export const shortVideoCommentList = endpoint<ShortVideoCommentPage | null>(
  '/vlmr/learning/circle/4.1.200/shortVideoCommentList',
)
/** The replies to a comment. */
export const newShortVideoReplyList = endpoint<ShortVideoReply[] | null>(
  '/vlmr/learning/circle/4.1.200/shortVideoReplyList',
)
/** Whether a comment and a reply still exist. The user has opened a message about them. */
export const messageValid = endpoint<NotificationTarget | null>('/vlmr/web/study/messageValid')

// Looking back on a class

/** The figures and texts about the class. */
export const getTrainDetail = endpoint<ClassReview | null>(
  '/vlmr/study/practice/3.8.400/onlinePractice/memoryLiveDataDetail',
)
/** The photos, in spite of the name. */
export const examRegistrationReview = endpoint<ClassPhotos | null>('/vlmr/web/study/v4.3.700/getWonderfulList')
