/** Endpoints for short videos. The names are the platform's: see `endpoint.ts`. */

import { endpoint } from './endpoint'
import type { SharerInvitation } from './records/mineTab'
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
/** Whether a comment and a reply still exist, after the user has opened a notification about them. */
export const messageValid = endpoint<NotificationTarget | null>('/vlmr/web/study/messageValid')

// The right to share the platform's videos in WeChat

/** Applies for the right. Returns a QR code with the invitation. */
export const getVideoMarkQRCode = endpoint<SharerInvitation>('/vlmr/web/activity/4.0.900/getVideoMarkQRCode')
/** Whether the user has accepted the invitation. */
export const getVideoMarkTwiceAffirm = endpoint<boolean>('/vlmr/web/activity/4.0.900/getVideoMarkTwiceAffirm')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  messageValid as findNotifiedComment,
  newShortVideoReplyList as getCommentReplies,
  videoPraise as toggleVideoLike,
  videoShare as reportShare,
}
