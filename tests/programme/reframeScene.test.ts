import { expect, test } from 'vitest'
import { getFirstReaction, parseAnswers } from '@/pages/zarvic/training/scene'

test.each([
  { thoughts: ['真烦'], text: '真烦。' },
  { thoughts: ['为什么？'], text: '为什么？' },
  { thoughts: ['又来了！', null, ' 真烦 '], text: '又来了，真烦。' },
  { thoughts: [' '], text: '' },
])('the thoughts $thoughts of a parent become the sentence "$text"', ({ thoughts, text }) => {
  expect(getFirstReaction({ contentId: 1, firstReactionText: ' ', firstReactions: thoughts })).toBe(text)
})

test.each([undefined, '', '{"newExpr', 'null', '{"newExpression":null}'])(
  'the saved answers %j are read as empty answers',
  (answersJson) => {
    expect(parseAnswers({ answersJson })).toEqual({ otherPossibilities: '', newExpression: '' })
  },
)
