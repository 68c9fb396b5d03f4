/** Tests what a new post has to contain before it can be published. */

import { expect, test } from 'vitest'
import { FORUM_ID } from '@/apis/records/circle'
import { getMissingInputMessage } from '@/pages/cycle/issueTrends/getMissingInputMessage'

/**
 * One row of the table: a forum, and the inputs that suffice there on their own.
 */
interface ForumCase {
  forum: string
  /**
   * Left undefined when the user has chosen no forum, in which case no input is enough.
   */
  forumId?: number
  /** Each of these is enough for a post. */
  sufficientInputs: Array<'text' | 'pictures'>
}

test.each<ForumCase>([
  { forum: 'no forum', forumId: undefined, sufficientInputs: [] },
  { forum: 'an ordinary forum', forumId: 1, sufficientInputs: ['text', 'pictures'] },
  { forum: 'the forum for meals', forumId: FORUM_ID.DIET, sufficientInputs: ['pictures'] },
  { forum: 'the forum for self-checks', forumId: FORUM_ID.SELF_CHECK, sufficientInputs: ['text'] },
  { forum: 'the forum for goals', forumId: FORUM_ID.GOAL, sufficientInputs: ['pictures'] },
])('for a post in $forum, one of these inputs is enough: $sufficientInputs', ({ forumId, sufficientInputs }) => {
  // An undefined message means that nothing is missing.
  const isComplete = (hasText: boolean, hasPictures: boolean) =>
    getMissingInputMessage(forumId, { hasText, hasPictures }) === undefined
  // Text alone passes exactly where the row lists it, so the meals forum has to refuse it.
  expect(isComplete(true, false)).toBe(sufficientInputs.includes('text'))
  expect(isComplete(false, true)).toBe(sufficientInputs.includes('pictures'))
  // An empty post is incomplete in every row.
  expect(isComplete(false, false)).toBe(false)
})
