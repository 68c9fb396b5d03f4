import type { CirclePost, CirclePostPage } from '@/apis/records/circle'
import type { Flag } from '@/apis/records/common'

export const CIRCLE_PAGE = 'pages/circle/Circle'
export const POST_PAGE = 'pages/cycle/trendDetail/TrendDetail'
export const REPLIES_PAGE = 'pages/cycle/commentDetail/CommentDetail'
export const MEMBER_PAGE = 'pages/cycle/personalInfo/PersonalInfo'

/** Forums whose posts look and behave in their own way. */
export const FORUM = { HOMEWORK: 8, DIET: 12, SELF_CHECK: 13, SMALL_TARGET: 14 } as const

export const POST_STATUS = { HIDDEN: 0, NORMAL: 1, STUCK_IN_FORUM: 2, STUCK_IN_CIRCLE: 4 } as const

/** Why the circle refuses something. */
export const CIRCLE_CODE = {
  GONE_FOR_GOOD: 30002,
  POST_GONE: 30003,
  COMMENT_GONE: 30004,
  REPLY_GONE: 30005,
  ALREADY_LIKED: 30006,
  NOT_LIKED: 30007,
  /** A forum's feed fails, and the forum is still there. */
  FEED_FAILED: 200003,
} as const

/** A reload may have brought the like along before its own answer came. */
export const countAfterLike = (count: number | undefined, was: Flag, now: boolean) =>
  Math.max(0, (Number(count) || 0) + Number(now) - Number(Boolean(was)))

/** The rows of an answer, each with what the viewer may do and the picture it is shared with. Under a lesson only the lesson's own picture stands in. */
export function postsOf(
  { circlePostVoList, circleUserInfoVo: viewer, circleForumInfoVo: forum }: CirclePostPage,
  underLesson = false,
): CirclePost[] {
  return (circlePostVoList ?? []).map((post) => ({
    ...post,
    postUserName: post.postUserName ?? '',
    praiseCount: post.praiseCount ?? 0,
    replyCount: post.replyCount ?? 0,
    shareCount: post.shareCount ?? 0,
    ...(forum && { forHelp: forum.forHelp }),
    adminIdentity: viewer?.adminIdentity,
    shareMainImgUrl:
      post.postImageList?.[0] ??
      (underLesson || post.forumId === FORUM.HOMEWORK ? post.postResourceVo?.resourceShareImg : undefined) ??
      (underLesson ? undefined : viewer?.defaultHeadImage),
  }))
}
