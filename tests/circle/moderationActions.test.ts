/** What moderators can do with a post in a list. */

import { expect, test } from 'vitest'
import { FORUM_ID, POST_STATUS, type CirclePost } from '@/apis/records/circle'
import { getListModerationActions, type ModerationAction } from '@/services/posts/moderation'
import { createPost } from './createPost'

interface ModerationCase {
  /**
   * Completes the test name, since `$title` in the name given to `test.each` is replaced by this
   * text.
   */
  title: string
  post: Partial<CirclePost>
  /** Whether posts can be pinned in the list. */
  canPin: boolean
  /**
   * The actions in the order of the menu: `toEqual` compares arrays item by item, so swapping two
   * of them fails the test.
   */
  expected: ModerationAction[]
}
const UNKNOWN_STATUS = 3
// `canPin: false` only takes away `pin`. A post that is already pinned still gets `unpin`, because
// otherwise nobody could take it down from such a list. The check-in for a goal is pinned and
// `canPin` is true, yet only `shield` is left, so its forum outweighs both.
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
    title: 'a check-in for a goal, which can be neither pinned nor featured,',
    post: { postStatus: POST_STATUS.PINNED_IN_FORUM, forumId: FORUM_ID.GOAL },
    canPin: true,
    expected: ['shield'],
  },
  { title: 'a post with an unknown status', post: { postStatus: UNKNOWN_STATUS }, canPin: true, expected: [] },
])('the menu for $title offers $expected', ({ post, canPin, expected }) => {
  expect(getListModerationActions(createPost(1, post), { canPin })).toEqual(expected)
})
