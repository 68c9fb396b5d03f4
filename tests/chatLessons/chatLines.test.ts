/** Tests what a chat lesson shows after one of its statements, and after the user's answer to a question. */

import { describe, expect, test } from 'vitest'
import { LINKED_CONTENT_TYPE, type LinkedContent } from '@/apis/records/chatLessons'
import {
  respondToAnswer,
  respondToStatement,
  type ChatLine,
  type LinesAfterTap,
} from '@/pages/home/mutualDetail/chatLines'

/**
 * The cases name their linked content by these four constants, so they hold no raw type values.
 */
const { AUDIO, SELF_CHECK, DIET, GOALS } = LINKED_CONTENT_TYPE

/**
 * One row of a table. Vitest puts `title` into the test's name through `$title`, and the other
 * fields are the input and the two results to compare.
 */
interface ResponseCase {
  title: string
  content: LinkedContent
  /** What the lesson says along with the linked content. */
  text?: string
  /**
   * In display order. An empty array means that the response shows nothing at all.
   */
  expectedLines: Array<ChatLine['kind']>
  waitsForTap: boolean
}

/**
 * Compares the kinds alone, so the wording inside a line is not covered. `toEqual` checks order
 * and length as well: `['linkedContent', 'text']` would fail where the text has to come first.
 */
function expectResponse(response: LinesAfterTap, { expectedLines, waitsForTap }: ResponseCase) {
  expect(response.lines.map(({ kind }) => kind)).toEqual(expectedLines)
  expect(response.waitsForTap).toBe(waitsForTap)
}

/**
 * A single entry is enough to tell a list with items from a missing one.
 */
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
      title: 'shows the card of the goals even without items, and continues immediately',
      content: { relevanceType: GOALS },
      expectedLines: ['linkedContent'],
      waitsForTap: false,
    },
  ])('the response to a statement $title', (testCase) => {
    // A statement brings its text in `relevanceContent`, next to the linked content. Rows without
    // `text` pass `undefined` here and expect no line of the kind `text`.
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
    {
      title: 'leaves out the card of the goals without items, unlike the response to a statement',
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
  ])('the response to an answer $title', (testCase) => {
    // An answer brings its text in `choiceContent` instead. The goals without items give
    // `['text']` here, while a statement with the same linked content gives `['linkedContent']`.
    expectResponse(respondToAnswer({ ...testCase.content, choiceContent: testCase.text }), testCase)
  })
})
