/*
 * Checks small functions of the circle that turn records into what pages show or allow: required
 * parts of a post, reply previews, post content, formatted numbers and lines for messages. Each is
 * called directly with plain values, so no page or mock is needed and the tests share no changing
 * state.
 */
import { expect, test } from 'vitest'
import type { CirclePostDetail } from '@/apis/records/circle'
import { addReplyPreview } from '@/features/circle/comments/replyPreviews'
import { formatTipAmount } from '@/features/circle/tips/formatTipAmount'
import { getMissingText } from '@/pages/cycle/issueTrends/getMissingText'
import { getLevelProgress } from '@/features/circle/honors/medals'
import { describeResource } from '@/pages/cycle/messageCenter/messages'
import { formatPercentage } from '@/pages/cycle/personalInfo/profile'
import { getPostContent } from '@/pages/cycle/trendDetail/postContent'

// Forum 13 asks for pictures and forums 12 and 14 for a text, while forum 1 accepts either.
// Without a forum, neither is enough.
test.each([
  [undefined, false, false],
  [1, true, true],
  [12, false, true],
  [13, true, false],
  [14, false, true],
])(
  'forum %s accepts a text without pictures: %s, pictures without a text: %s, and never an empty post',
  (forumId, text, pictures) => {
    // The negation turns "nothing is missing" into `true`. The third call has neither text nor
    // pictures, and must fail for every forum.
    expect([
      !getMissingText(forumId, { hasText: true, hasPictures: false }),
      !getMissingText(forumId, { hasText: false, hasPictures: true }),
      !getMissingText(forumId, { hasText: false, hasPictures: false }),
    ]).toEqual([text, pictures, false])
  },
)

// Each letter is one preview, and `N` is the new reply. In the third case, `c` drops out because
// at most three previews remain.
test.each([
  ['', 'N'],
  ['a', 'aN'],
  ['abc', 'aNb'],
  ['Ma', 'NMa'],
])('a reply that was just sent turns the previews "%s" into "%s"', (before, after) => {
  // `M` gets the type 0 and every other letter 1. That is what lets `N` go before `M` but after
  // `a`.
  const previews = [...before].map((comment) => ({ replyId: comment, comment, replyType: Number(comment !== 'M') }))
  expect(addReplyPreview(previews, '我', 'N').map(({ comment }) => comment)).toEqual([...after])
})

/**
 * The ids all differ, so the expected links show which one was used: type 1 links with
 * `resourceId` 7, type 8 with the `id` 9 and the `trainingId` 3.
 */
const lesson = { resourceId: 7, resourceType: 1, resourcePojo: { id: 9, trainingId: 3, curriculumName: '课' } }
test.each<[string, Partial<CirclePostDetail>, unknown]>([
  ['a plain post', {}, { isFeatured: true, pictures: ['a'] }],
  ['a check-in', { goalId: 2, forumId: 14 }, { isFeatured: false, pictures: ['a'], hasSmallTargetTag: true }],
  ['homework', lesson, { pictures: [], card: { link: { query: { courseId: 7, order: 'desc' } } } }],
  ['a camp’s homework', { ...lesson, resourceType: 8 }, { card: { link: { query: { id: 9, trainingId: 3 } } } }],
  ['an unknown kind', { ...lesson, resourceType: 6 }, { card: { name: '课', link: undefined } }],
  ['an unnamed lesson', { ...lesson, resourcePojo: { subtypeOfResource: 10 } }, { card: undefined }],
  ['a target outside its forum', { goalId: 2 }, undefined],
])('the content of %s', (_, more, body) => {
  const post = { forumId: 1, postUserId: 1, picked: 1, postStatus: 1, imageList: ['a'], ...more }
  // Both sides are wrapped in an array because the content can be `undefined`, which
  // `toMatchObject` does not accept directly. Fields that a case does not list are not checked.
  expect([getPostContent(post)]).toMatchObject([body])
})

test('percentages, amounts and progress are formatted', () => {
  expect([0.07, 0.1234, '0.333', undefined, 'many'].map(formatPercentage)).toEqual([
    '7%',
    '12.34%',
    '33.3%',
    '0%',
    '0%',
  ])
  // Whole amounts have no decimals, others get two, so 6.5 becomes `¥6.50`. With `true`, the unit
  // follows the number and the `¥` is gone.
  expect([formatTipAmount(6, false), formatTipAmount(6.5, false), formatTipAmount('6.05', true)]).toEqual([
    '¥6',
    '¥6.50',
    '6.05Lumiq币',
  ])
  // With 3 reached, a level at 4 gives 3 / 4 = 0.75. A level that is already reached has no
  // progress to show, and neither has one at 0, which would otherwise mean a division by zero.
  expect([4, 3, 0].map((medalNorm) => getLevelProgress({ medalPlan: 3, medalNorm }))).toEqual([
    0.75,
    undefined,
    undefined,
  ])
})

// The word before the colon depends on both numbers: type 0 speaks of a post or a comment
// according to the resource type, while type 2 gives an empty line.
test.each([
  [0, 1, '帖子：字'],
  [0, 2, '评论：字'],
  [1, 1, '评论：字'],
  [2, 1, ''],
])('a message of type %s about the resource type %s is described as "%s"', (type, resourceType, line) => {
  expect(describeResource({ type, resourceType, contentType: 1, resourceContent: '字' })).toBe(line)
})
