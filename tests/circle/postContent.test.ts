/** What the page of a post shows, depending on what the post is about. */

import { expect, test } from 'vitest'
import { FORUM_ID, POST_LESSON_TYPE, POST_STATUS, type CirclePostDetail } from '@/apis/records/circle'
import { getPostContent } from '@/pages/cycle/trendDetail/postContent'

/** A featured post that is about nothing in particular. */
const POST: CirclePostDetail = {
  forumId: 1,
  postUserId: 1,
  picked: 1,
  postStatus: POST_STATUS.NORMAL,
  imageList: ['a'],
}
const LESSON_ID = 7
/**
 * Inherits the picture `a` and `picked: 1` from `POST`. Only because there is a picture to leave
 * out does an expected `pictures: []` prove that homework hides it.
 */
const HOMEWORK: CirclePostDetail = {
  ...POST,
  forumId: FORUM_ID.HOMEWORK,
  resourceId: LESSON_ID,
  resourceType: POST_LESSON_TYPE.COURSE,
  resourcePojo: { curriculumName: '课' },
}
const UNKNOWN_LESSON_TYPE = 99

/** The app shows no card for lessons with this subtype. */
const SUBTYPE_WITHOUT_CARD = 10

interface ContentCase {
  title: string
  post: CirclePostDetail
  /**
   * Only the fields that matter for the case, since `toMatchObject` ignores further fields of
   * objects. Arrays still have to match in length, so `[]` really means no pictures.
   */
  expected: object
}

// Each case overrides as little as possible, and the inherited values matter. The check-in for a
// goal keeps `picked: 1` and still expects `isFeatured: false`. The homework of a camp keeps
// `resourceId` 7, so a link with the id 9 shows which of the two was used.
test.each<ContentCase>([
  {
    title: 'an ordinary post shows its pictures, and whether it is featured',
    post: POST,
    expected: { isFeatured: true, pictures: ['a'] },
  },
  {
    title: 'a check-in for a goal has a tag that leads to all goals, and is never marked as featured',
    post: { ...POST, goalId: 2, forumId: FORUM_ID.GOAL },
    expected: { isFeatured: false, pictures: ['a'], hasSmallTargetTag: true },
  },
  {
    title: 'homework shows a card for its lesson in place of pictures',
    post: HOMEWORK,
    expected: { pictures: [], card: { link: { query: { courseId: LESSON_ID, order: 'desc' } } } },
  },
  {
    title: 'homework of a camp links to the lesson in its camp',
    post: {
      ...HOMEWORK,
      resourceType: POST_LESSON_TYPE.CAMP_LESSON,
      // For camps, this id counts instead of `resourceId`.
      resourcePojo: { id: 9, trainingId: 3 },
    },
    expected: { card: { link: { query: { id: 9, trainingId: 3 } } } },
  },
  {
    title: 'the card of an unknown kind of lesson has no link',
    post: { ...HOMEWORK, resourceType: UNKNOWN_LESSON_TYPE },
    expected: { card: { name: '课', link: undefined } },
  },
  {
    title: 'some lessons have no card',
    post: { ...HOMEWORK, resourcePojo: { subtypeOfResource: SUBTYPE_WITHOUT_CARD } },
    expected: { card: undefined },
  },
])('$title', ({ post, expected }) => {
  expect(getPostContent(post)).toMatchObject(expected)
})

// The forum makes the difference: the same `goalId` 2 gives content in `FORUM_ID.GOAL`, but
// `undefined` in forum 1. Callers have to be ready for a post without content.
test('a check-in outside the forum for goals has no content, so the page only shows its author and comments', () => {
  expect(getPostContent({ ...POST, goalId: 2 })).toBeUndefined()
})
