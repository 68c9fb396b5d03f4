import { FORUM_ID, type CirclePost, type CirclePostPage } from '@/apis/records/circle'
import type { Flag } from '@/apis/records/common'

export const CIRCLE_PAGE = 'pages/circle/Circle'
export const POST_PAGE = 'pages/cycle/trendDetail/TrendDetail'
export const REPLIES_PAGE = 'pages/cycle/commentDetail/CommentDetail'
export const USER_PAGE = 'pages/cycle/personalInfo/PersonalInfo'

/** How the server numbers an operation that has an opposite: to like, pin or feature a post, or to undo that. */
export const SWITCH = { ON: 1, OFF: 2 } as const

/**
 * Returns the number of likes after the user has liked the post or taken the like back. `wasLiked` is the state that
 * belongs to `count`. If a reload has already brought the new state, the number stays the same.
 */
export const countAfterLike = (count: number | undefined, wasLiked: Flag, isLiked: boolean) =>
  Math.max(0, (Number(count) || 0) + Number(isLiked) - Number(Boolean(wasLiked)))

/**
 * Returns the posts of a response. Each gets the number 0 for missing counts, the rights of the user who sees it, and
 * the picture for sharing it. `areLessonMessages`: the posts are shown below the lesson that they are about.
 */
export function parsePosts(
  { circlePostVoList, circleUserInfoVo: viewer, circleForumInfoVo: forum }: CirclePostPage,
  areLessonMessages = false,
): CirclePost[] {
  // In the list of a single forum, the server sends `forHelp` with the forum instead of with each post.
  const forumFields = forum ? { forHelp: forum.forHelp } : {}
  return (circlePostVoList ?? []).map((post) => {
    const usesLessonPicture = areLessonMessages || post.forumId === FORUM_ID.HOMEWORK
    const lessonPicture = usesLessonPicture ? post.postResourceVo?.resourceShareImg : undefined
    const defaultPicture = areLessonMessages ? undefined : viewer?.defaultHeadImage
    return {
      ...post,
      postUserName: post.postUserName ?? '',
      praiseCount: post.praiseCount ?? 0,
      replyCount: post.replyCount ?? 0,
      shareCount: post.shareCount ?? 0,
      ...forumFields,
      adminIdentity: viewer?.adminIdentity,
      shareMainImgUrl: post.postImageList?.[0] ?? lessonPicture ?? defaultPicture,
    }
  })
}
