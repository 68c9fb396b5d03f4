/** What moderators can do with a post in a list, and with which picture a post is shared. */

import { describe, expect, test } from 'vitest'
import { FORUM_ID, POST_STATUS, type CirclePost } from '@/apis/records/circle'
import { getRowModerationActions, type ModerationAction } from '@/services/posts/moderation'
import { parsePosts } from '@/services/posts/post'
import { createPost } from './createPost'

interface ModerationCase {
  title: string
  /**
   * Fields that a case leaves out, such as `picked` in the check-in case, keep the values that
   * `createPost` gives them.
   */
  post: Partial<CirclePost>
  /** Whether posts can be pinned in the list. */
  canPin: boolean
  /**
   * The order counts too, because `toEqual` compares the lists entry by entry: pinning comes
   * first, then featuring, then shielding.
   */
  expected: ModerationAction[]
}
/**
 * A status outside the known ones leaves the menu empty. Even `shield`, which every other case
 * offers, is missing then.
 */
const UNKNOWN_STATUS = 3
test.each<ModerationCase>([
  {
    title: 'an ordinary post',
    post: { postStatus: POST_STATUS.NORMAL, picked: 0 },
    canPin: true,
    expected: ['pin', 'feature', 'shield'],
  },
  {
    title: 'a pinned and featured post',
    post: { postStatus: POST_STATUS.PINNED_IN_CIRCLE, picked: 1 },
    canPin: true,
    expected: ['unpin', 'unfeature', 'shield'],
  },
  {
    title: 'a pinned post in a list where posts cannot be pinned',
    post: { postStatus: POST_STATUS.PINNED_IN_FORUM, picked: 0 },
    canPin: false,
    expected: ['unpin', 'feature', 'shield'],
  },
  {
    title: 'a featured post in a list where posts cannot be pinned',
    post: { postStatus: POST_STATUS.NORMAL, picked: 1 },
    canPin: false,
    expected: ['unfeature', 'shield'],
  },
  {
    title: 'a check-in for a goal',
    post: { postStatus: POST_STATUS.PINNED_IN_FORUM, forumId: FORUM_ID.GOAL },
    canPin: true,
    expected: ['shield'],
  },
  { title: 'a post with an unknown status', post: { postStatus: UNKNOWN_STATUS }, canPin: true, expected: [] },
])('the menu for $title offers $expected', ({ post, canPin, expected }) => {
  // `canPin` only holds back `pin`. A post that is already pinned still gets `unpin` when `canPin`
  // is false, so that a moderator can undo it there.
  expect(getRowModerationActions(createPost(1, post), canPin)).toEqual(expected)
})

// A post's own picture wins in both places. Without one, homework takes the lesson's picture
// everywhere, while another post takes it only under a lesson and gets the circle's default
// picture elsewhere.
describe('the picture for sharing', () => {
  const lesson = { resourceType: 1, resourceId: 1, resourceName: '', resourceShareImg: 'lesson' }
  test.each([
    {
      title: 'a post with a picture',
      post: createPost(1, { postImageList: ['own'], forumId: FORUM_ID.HOMEWORK, postResourceVo: lesson }),
      inCircle: 'own',
      underLesson: 'own',
    },
    {
      title: 'homework without a picture',
      post: createPost(1, { forumId: FORUM_ID.HOMEWORK, postResourceVo: lesson }),
      inCircle: 'lesson',
      underLesson: 'lesson',
    },
    {
      title: 'another post about a lesson, without a picture',
      post: createPost(1, { postResourceVo: lesson }),
      inCircle: 'default',
      underLesson: 'lesson',
    },
    {
      title: 'a post without a picture or a lesson',
      post: createPost(1),
      inCircle: 'default',
      underLesson: undefined,
    },
  ])('$title: $inCircle in the circle, $underLesson under a lesson', ({ post, inCircle, underLesson }) => {
    // The default picture is part of every response here, so the `undefined` in the last case
    // shows that it is not used under a lesson.
    const response = { circlePostVoList: [post], circleUserInfoVo: { defaultHeadImage: 'default' } }
    // The same response is parsed for both places, so that only the flag can make the difference
    // between the two results.
    const getSharedPicture = (areLessonMessages: boolean) => parsePosts(response, areLessonMessages)[0].shareMainImgUrl
    expect(getSharedPicture(false)).toBe(inCircle)
    expect(getSharedPicture(true)).toBe(underLesson)
  })
})
