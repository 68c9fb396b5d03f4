import { describe, expect, test } from 'vitest'
import { LINKED_CONTENT_TYPE, type InteractUnlockState, type LinkedContent } from '@/apis/records/chatLessons'
import {
  getStartText,
  respondToAnswer,
  respondToStatement,
  type ChatLine,
  type LessonResponse,
} from '@/pages/home/mutualDetail/chatLines'

const { AUDIO, SELF_CHECK, DIET, GOALS } = LINKED_CONTENT_TYPE

interface ResponseCase {
  title: string
  resources: LinkedContent
  /** What the lesson says along with the resources. */
  text?: string
  expectedLines: Array<ChatLine['kind']>
  waitsForTap: boolean
}

function expectResponse(response: LessonResponse, { expectedLines, waitsForTap }: ResponseCase) {
  expect(response.lines.map(({ kind }) => kind)).toEqual(expectedLines)
  expect(response.waitsForTap).toBe(waitsForTap)
}

const relevanceList = [{ resourceId: 1 }]

describe('the response to a statement', () => {
  test.each<ResponseCase>([
    { title: 'is empty without resources', resources: {}, expectedLines: [], waitsForTap: false },
    {
      title: 'leaves out an empty list of lessons',
      resources: { relevanceType: AUDIO },
      expectedLines: [],
      waitsForTap: false,
    },
    {
      title: 'shows a list of lessons after its text, and then waits',
      resources: { relevanceType: AUDIO, relevanceList },
      text: '听',
      expectedLines: ['text', 'resources'],
      waitsForTap: true,
    },
    {
      title: 'shows a self-check without entries, and then waits',
      resources: { relevanceType: SELF_CHECK },
      expectedLines: ['resources'],
      waitsForTap: true,
    },
    {
      title: 'shows small targets, and continues at once',
      resources: { relevanceType: GOALS },
      expectedLines: ['resources'],
      waitsForTap: false,
    },
  ])('$title', (testCase) => {
    expectResponse(respondToStatement({ ...testCase.resources, relevanceContent: testCase.text }), testCase)
  })
})

describe('the response to an answer', () => {
  test.each<ResponseCase>([
    {
      title: 'shows the diet card, and then waits',
      resources: { relevanceType: DIET },
      expectedLines: ['resources'],
      waitsForTap: true,
    },
    {
      title: 'leaves out small targets without entries',
      resources: { relevanceType: GOALS },
      text: '好',
      expectedLines: ['text'],
      waitsForTap: false,
    },
    {
      title: 'shows small targets with entries, and then waits',
      resources: { relevanceType: GOALS, relevanceList },
      expectedLines: ['resources'],
      waitsForTap: true,
    },
  ])('$title', (testCase) => {
    expectResponse(respondToAnswer({ ...testCase.resources, choiceContent: testCase.text }), testCase)
  })
})

/**
 * `unlockNum` friends have to open the lesson before it is unlocked. `needToShareNum` of them are still missing.
 * `lockState` is 1 if the user has unlocked the lesson.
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
  const NEEDS_FRIENDS = { unlockState: 1 }
  expect(getStartText({ ...NEEDS_FRIENDS, ...lock })).toBe(expectedText)
})
