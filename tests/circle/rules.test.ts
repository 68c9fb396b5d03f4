import { expect, test } from 'vitest'
import type { CirclePostDetail } from '@/apis/records/circle'
import { withReply } from '@/features/circle/comments/rules'
import { tipText } from '@/features/circle/tips/amounts'
import { lackOf } from '@/pages/cycle/issueTrends/rules'
import { progressOf } from '@/features/circle/honours/medals'
import { targetOf } from '@/pages/cycle/messageCenter/messages'
import { percentOf } from '@/pages/cycle/personalInfo/profile'
import { bodyOf } from '@/pages/cycle/trendDetail/body'

test.each([
  [undefined, false, false],
  [1, true, true],
  [12, false, true],
  [13, true, false],
  [14, false, true],
])('forum %s takes a text alone: %s, pictures alone: %s, and never nothing', (forumId, text, pictures) => {
  expect([
    !lackOf(forumId, { text: true, pictures: false }),
    !lackOf(forumId, { text: false, pictures: true }),
    !lackOf(forumId, { text: false, pictures: false }),
  ]).toEqual([text, pictures, false])
})

test.each([
  ['', 'N'],
  ['a', 'aN'],
  ['abc', 'aNb'],
  ['Ma', 'NMa'],
])('a reply that was just sent joins the previews "%s" as "%s"', (before, after) => {
  const previews = [...before].map((comment) => ({ replyId: comment, comment, replyType: Number(comment !== 'M') }))
  expect(withReply(previews, '我', 'N').map(({ comment }) => comment)).toEqual([...after])
})

const lesson = { resourceId: 7, resourceType: 1, resourcePojo: { id: 9, trainingId: 3, curriculumName: '课' } }
test.each<[string, Partial<CirclePostDetail>, unknown]>([
  ['a plain post', {}, { picked: true, pictures: ['a'] }],
  ['a check-in', { goalId: 2, forumId: 14 }, { picked: false, pictures: ['a'], tagged: true }],
  ['homework', lesson, { pictures: [], card: { link: { query: { courseId: 7, order: 'desc' } } } }],
  ['a camp’s homework', { ...lesson, resourceType: 8 }, { card: { link: { query: { id: 9, trainingId: 3 } } } }],
  ['an unknown kind', { ...lesson, resourceType: 6 }, { card: { name: '课', link: undefined } }],
  ['an unnamed lesson', { ...lesson, resourcePojo: { subtypeOfResource: 10 } }, { card: undefined }],
  ['a target outside its forum', { goalId: 2 }, undefined],
])('the body of %s', (_, more, body) => {
  const post = { forumId: 1, postUserId: 1, picked: 1, postStatus: 1, imageList: ['a'], ...more }
  expect([bodyOf(post)]).toMatchObject([body])
})

test('figures read as people write them', () => {
  expect([0.07, 0.1234, '0.333', undefined, 'many'].map(percentOf)).toEqual(['7%', '12.34%', '33.3%', '0%', '0%'])
  expect([tipText(6, false), tipText(6.5, false), tipText('6.05', true)]).toEqual(['¥6', '¥6.50', '6.05Lumiq币'])
  expect([4, 3, 0].map((medalNorm) => progressOf({ medalPlan: 3, medalNorm }))).toEqual([0.75, undefined, undefined])
})

test.each([
  [0, 1, '帖子：字'],
  [0, 2, '评论：字'],
  [1, 1, '评论：字'],
  [2, 1, ''],
])('a message of type %s about kind %s names its target as "%s"', (type, resourceType, line) => {
  expect(targetOf({ type, resourceType, contentType: 1, resourceContent: '字' })).toBe(line)
})
