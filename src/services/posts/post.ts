/** Shared by all features that show posts of the learning circle: the paths of its pages, and the posts' fields. */

import { FORUM_ID, type CirclePost, type CirclePostPage } from '@/apis/records/circle'
import type { Flag } from '@/apis/records/common'
import { toList } from '@/utils/lists'

export const CIRCLE_PAGE = 'pages/circle/Circle'
export const POST_PAGE = 'pages/cycle/trendDetail/TrendDetail'
export const REPLIES_PAGE = 'pages/cycle/commentDetail/CommentDetail'
export const USER_PAGE = 'pages/cycle/personalInfo/PersonalInfo'

/**
 * Returns the number of likes after the user has liked the post or taken the like back. `count` and `wasLiked` are what
 * the app shows at the moment. A reload may have brought the new state already. Then the number stays the same.
 */
export function countAfterLike(count: number | undefined, wasLiked: Flag, isLiked: boolean): number {
  const oldCount = Number(count) || 0
  if (Boolean(wasLiked) === isLiked) return oldCount
  return isLiked ? oldCount + 1 : Math.max(0, oldCount - 1)
}

/**
 * Returns the posts of a response, ready to be shown: missing counts are 0, and each post has the viewer's rights and
 * the picture with which it is shared. `areLessonMessages`: the posts are shown below the lesson that they are about.
 */
export function parsePosts(response: CirclePostPage, areLessonMessages = false): CirclePost[] {
  const { circlePostVoList, circleUserInfoVo: viewer, circleForumInfoVo: forum } = response
  // Whether the posts ask for help (`forHelp`) is usually a field of each post. In the list of a single forum, the
  // server sends it only once, with the forum.
  const forumFields = forum ? { forHelp: forum.forHelp } : {}
  return toList(circlePostVoList).map((post) => ({
    ...post,
    postUserName: post.postUserName ?? '',
    praiseCount: post.praiseCount ?? 0,
    replyCount: post.replyCount ?? 0,
    shareCount: post.shareCount ?? 0,
    ...forumFields,
    adminIdentity: viewer?.adminIdentity,
    shareMainImgUrl: getSharePicture(post, viewer, areLessonMessages),
  }))
}

/** Returns the post's first picture or, if it has none, that of its lesson or the viewer's default. */
function getSharePicture(
  { postImageList, postResourceVo, forumId }: CirclePost,
  viewer: CirclePostPage['circleUserInfoVo'],
  areLessonMessages: boolean,
): string | undefined {
  const ownPicture = postImageList?.[0]
  if (ownPicture) return ownPicture
  const lessonPicture = postResourceVo?.resourceShareImg
  const isAboutLesson = areLessonMessages || forumId === FORUM_ID.HOMEWORK
  if (isAboutLesson && lessonPicture) return lessonPicture
  return areLessonMessages ? undefined : viewer?.defaultHeadImage
}
