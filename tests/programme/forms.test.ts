/*
 * Tests the functions behind the forms without a browser: they restore saved answers, find missing
 * ones, join a scene's thoughts, and check and convert the profile. Most cases pass in damaged or
 * unusual input and compare the exact result.
 */
import { describe, expect, test, vi } from 'vitest'
import type { QuestionnaireTopic } from '@/apis/records/practice'
import { pickCompletionEncouragement } from '@/features/programme/encouragement'
import { profileRequestValues, profileValidationErrors, profileValues } from '@/features/programme/profile/form'
import { findMissingRequiredQuestion, restoreQuestionnaireAnswers } from '@/pages/zarvic/questionnaire/answers'
import { getFirstReaction, parseAnswers } from '@/pages/zarvic/training/scene'

describe('a questionnaire', () => {
  const value = ['a', 'b', 'c']
  const topics: QuestionnaireTopic[] = [
    { type: 'checkbox', value },
    { type: 'radio', value },
    { type: 'score' },
    { required: '1' },
  ]
  test('keeps of saved answers what fits their topics', () => {
    // The checkbox topic has three options, so of [2,2,9] the repeated 2 and the 9 are dropped,
    // and the rest becomes text. The score "7" becomes a number, and the fifth answer has no
    // topic.
    expect(restoreQuestionnaireAnswers(topics, '[[2,2,9],0,"7","好","more"]')).toEqual([['2'], '0', 7, '好'])
    // Each answer that doesn't fit becomes the empty value of its topic: a text is no checkbox
    // list, and 11 is no valid score. The missing fourth answer becomes an empty text.
    expect(restoreQuestionnaireAnswers(topics, '["1","",11]')).toEqual([[], '', '', ''])
    for (const text of ['{', '{}'])
      expect(() => restoreQuestionnaireAnswers(topics, text)).toThrow(
        expect.objectContaining({ message: 'INVALID_QUESTIONNAIRE_ANSWERS', userMessage: '暂时无法完成，请重试' }),
      )
  })
  test('takes blanks for no answer', () => {
    // The result is the index of the topic, or -1 if nothing is missing. Only topic 3 is required,
    // and "0" counts as an answer.
    expect([' \n', '0'].map((text) => findMissingRequiredQuestion(topics, [[], '', '', text]))).toEqual([3, -1])
  })
})

test.each([
  [['真烦'], '真烦。'],
  [['为什么？'], '为什么？'],
  [['又来了！', null, ' 真烦 '], '又来了，真烦。'],
  [[' '], ''],
])('a scene’s thoughts %j', (firstReactions, text) => {
  expect(getFirstReaction({ contentId: 1, firstReactionText: ' ', firstReactions })).toBe(text)
})

test.each([undefined, '', '{"newExpr', 'null', '{"newExpression":null}'])(
  'stored answers %j count as none',
  (answersJson) => {
    expect(parseAnswers({ answersJson })).toEqual({ otherPossibilities: '', newExpression: '' })
  },
)

describe('the profile', () => {
  test.each([
    ['age', '0', '请输入 1–120 的整数'],
    ['age', '３５', '请输入 1–120 的整数'],
    ['age', ' 35 ', undefined],
    ['repeatCount', '1次', '请输入 0–100 的整数'],
    ['childAge', '', undefined],
    ['name', ' ', '请填写姓名'],
    ['name', '长'.repeat(101), '最多填写 100 个字'],
  ] as const)('checks %s "%s"', (key, text, fault) => {
    expect(profileValidationErrors(profileValues({ [key]: text }))[key]).toBe(fault)
  })
  test('sends numbers as numbers, and an empty one not at all', () => {
    const sent = profileRequestValues(profileValues({ name: ' 李 ', repeatCount: '0' }))
    expect(sent).toMatchObject({ name: '李', repeatCount: 0, childName: '' })
    expect(sent).not.toHaveProperty('childAge')
  })
})

test('an encouragement never comes twice in a row', () => {
  const random = vi.spyOn(Math, 'random').mockReturnValue(0.999)
  const texts = [pickCompletionEncouragement('homework'), pickCompletionEncouragement('course')]
  // Restored before the check, so that a failure can't leave the mocked random number behind.
  random.mockRestore()
  expect(texts).toEqual(['🕯️用心学习，慢慢发光', '✨又进一步，越来越好'])
})
