import { describe, expect, test } from 'vitest'
import { LINKED_CONTENT_TYPE, type InteractUnlockState, type LinkedContent } from '@/apis/records/chatLessons'
import {
  respondToAnswer,
  respondToStatement,
  type ChatLine,
  type LinesAfterTap,
} from '@/pages/home/mutualDetail/chatLines'
import { getStartText } from '@/pages/home/mutualDetail/lessonLock'

const { AUDIO, SELF_CHECK, DIET, GOALS } = LINKED_CONTENT_TYPE

interface ResponseCase {
  title: string
  content: LinkedContent
  /** What the lesson says along with the linked content. */
  text?: string
  expectedLines: Array<ChatLine['kind']>
  waitsForTap: boolean
}

function expectResponse(response: LinesAfterTap, { expectedLines, waitsForTap }: ResponseCase) {
  expect(response.lines.map(({ kind }) => kind)).toEqual(expectedLines)
  expect(response.waitsForTap).toBe(waitsForTap)
}

const relevanceList = [{ resourceId: 1 }]

describe('the response to a statement', () => {
  test.each<ResponseCase>([
    { title: 'is empty without linked content', content: {}, expectedLines: [], waitsForTap: false },
    {
      title: 'leaves out lessons if there is no list of them',
      content: { relevanceType: AUDIO },
      expectedLines: [],
      waitsForTap: false,
    },
    {
      title: 'shows a list of lessons after its text, and then waits',
      content: { relevanceType: AUDIO, relevanceList },
      text: '听',
      expectedLines: ['text', 'linkedContent'],
      waitsForTap: true,
    },
    {
      title: 'shows a self-check without items, and then waits',
      content: { relevanceType: SELF_CHECK },
      expectedLines: ['linkedContent'],
      waitsForTap: true,
    },
    {
      title: 'shows the card of the goals even without items, and continues at once',
      content: { relevanceType: GOALS },
      expectedLines: ['linkedContent'],
      waitsForTap: false,
    },
  ])('$title', (testCase) => {
    expectResponse(respondToStatement({ ...testCase.content, relevanceContent: testCase.text }), testCase)
  })
})

describe('the response to an answer', () => {
  test.each<ResponseCase>([
    {
      title: 'shows the diet card, and then waits',
      content: { relevanceType: DIET },
      expectedLines: ['linkedContent'],
      waitsForTap: true,
    },
    // A statement would show the card.
    {
      title: 'leaves out the card of the goals without items',
      content: { relevanceType: GOALS },
      text: '好',
      expectedLines: ['text'],
      waitsForTap: false,
    },
    {
      title: 'shows the card of the goals with items, and then waits',
      content: { relevanceType: GOALS, relevanceList },
      expectedLines: ['linkedContent'],
      waitsForTap: true,
    },
  ])('$title', (testCase) => {
    expectResponse(respondToAnswer({ ...testCase.content, choiceContent: testCase.text }), testCase)
  })
})

/**
 * Some lessons are locked until enough friends have opened them:
 *
 * - `unlockState` is 1 if the lesson has such a lock.
 * - `lockState` is 1 once the user has unlocked the lesson, in spite of its name.
 * - `unlockNum` friends are needed, and `needToShareNum` of them are still missing.
 * - `alreadyShareInfoList` has an entry for each friend who has opened the lesson.
 */
test.each<{ title: string; lock: InteractUnlockState; expectedText: string }>([
  {
    title: 'how many friends are needed',
    lock: { unlockNum: 8, needToShareNum: 8 },
    expectedText: '帮助8个好友即可解锁',
  },
  {
    title: 'how many friends are still missing',
    lock: { unlockNum: 8, needToShareNum: 6, alreadyShareInfoList: [{}, {}] },
    expectedText: '再帮助6个好友即可解锁',
  },
  {
    title: 'that the lesson can start, if no friend is missing',
    lock: { unlockNum: 2, needToShareNum: 0, alreadyShareInfoList: [{}, {}] },
    expectedText: '开始互动，有惊喜',
  },
  {
    title: 'that the lesson can start, if the user has unlocked it',
    lock: { unlockNum: 8, needToShareNum: 8, lockState: 1 },
    expectedText: '开始互动，有惊喜',
  },
])('the start button says $title', ({ lock, expectedText }) => {
  expect(getStartText({ unlockState: 1, ...lock })).toBe(expectedText)
})
