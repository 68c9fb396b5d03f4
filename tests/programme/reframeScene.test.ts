/** A reframe scene shows what a parent may think at first, and keeps the student's answers. */

import { expect, test } from 'vitest'
import { getFirstReaction, parseAnswers } from '@/pages/zarvic/training/scene'

test.each([
  { thoughts: ['真烦'], text: '真烦。' },
  { thoughts: ['为什么？'], text: '为什么？' },
  { thoughts: ['又来了！', null, ' 真烦 '], text: '又来了，真烦。' },
  { thoughts: [' '], text: '' },
])('the thoughts $thoughts of a parent become the sentence "$text"', ({ thoughts, text }) => {
  // The list is only used if the scene has no text of its own.
  const scene = { contentId: 1, firstReactionText: ' ', firstReactions: thoughts }
  expect(getFirstReaction(scene)).toBe(text)
})

test.each([undefined, '', '{"newExpr', 'null', '{"newExpression":null}'])(
  'the saved answers %j are read as empty answers',
  (answersJson) => {
    expect(parseAnswers(answersJson)).toEqual({ otherPossibilities: '', newExpression: '' })
  },
)
