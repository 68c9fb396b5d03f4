import type { CirclePost, CirclePostPage } from '@/apis/records/circle'
import type { Flag } from '@/apis/records/common'

export const CIRCLE_PAGE = 'pages/circle/Circle'
export const POST_PAGE = 'pages/cycle/trendDetail/TrendDetail'
export const REPLIES_PAGE = 'pages/cycle/commentDetail/CommentDetail'
export const USER_PAGE = 'pages/cycle/personalInfo/PersonalInfo'

/** Forums whose posts look or behave differently. */
export const FORUM = { HOMEWORK: 8, DIET: 12, SELF_CHECK: 13, SMALL_TARGET: 14 } as const

export const POST_STATUS = { HIDDEN: 0, NORMAL: 1, PINNED_IN_FORUM: 2, PINNED_IN_CIRCLE: 4 } as const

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

/** The number of likes after the user's like or unlike. Doesn't change if a reload has already brought the new state. */
export const countAfterLike = (count: number | undefined, wasLiked: Flag, isLiked: boolean) =>
  Math.max(0, (Number(count) || 0) + Number(isLiked) - Number(Boolean(wasLiked)))

/** The posts of a response, each with its missing counts, the user's rights, and the picture for sharing it. */
export function postsFromResponse(
  { circlePostVoList, circleUserInfoVo: viewer, circleForumInfoVo: forum }: CirclePostPage,
  isUnderLesson = false,
): CirclePost[] {
  return (circlePostVoList ?? []).map((post) => {
    const usesLessonPicture = isUnderLesson || post.forumId === FORUM.HOMEWORK
    const lessonPicture = usesLessonPicture ? post.postResourceVo?.resourceShareImg : undefined
    const defaultPicture = isUnderLesson ? undefined : viewer?.defaultHeadImage
    return {
      ...post,
      postUserName: post.postUserName ?? '',
      praiseCount: post.praiseCount ?? 0,
      replyCount: post.replyCount ?? 0,
      shareCount: post.shareCount ?? 0,
      ...(forum && { forHelp: forum.forHelp }),
      adminIdentity: viewer?.adminIdentity,
      shareMainImgUrl: post.postImageList?.[0] ?? lessonPicture ?? defaultPicture,
    }
  })
}
