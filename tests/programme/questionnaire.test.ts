import { describe, expect, test } from 'vitest'
import type { QuestionnaireQuestion } from '@/apis/records/practice'
import { findMissingRequiredQuestion, restoreQuestionnaireAnswers } from '@/pages/zarvic/questionnaire/answers'

const value = ['a', 'b', 'c']
const topics: QuestionnaireQuestion[] = [
  { type: 'checkbox', value },
  { type: 'radio', value },
  { type: 'score' },
  { required: '1' },
]

describe('saved answers', () => {
  test('lose repeated options, unknown options and answers without a topic', () => {
    expect(restoreQuestionnaireAnswers(topics, '[[2,2,9],0,"7","好","more"]')).toEqual([['2'], '0', 7, '好'])
  })
  test('become empty if they do not fit their topic', () => {
    expect(restoreQuestionnaireAnswers(topics, '["1","",11]')).toEqual([[], '', '', ''])
  })
  test.each(['{', '{}'])('cause an error if they are %s instead of a list', (savedAnswers) => {
    const error = { message: 'INVALID_QUESTIONNAIRE_ANSWERS', userMessage: '暂时无法完成，请重试' }
    expect(() => restoreQuestionnaireAnswers(topics, savedAnswers)).toThrow(expect.objectContaining(error))
  })
})

test.each([
  { answer: ' \n', missingIndex: 3 },
  { answer: '0', missingIndex: -1 },
])(
  'the first missing answer is at index $missingIndex if the required answer is "$answer"',
  ({ answer, missingIndex }) => {
    expect(findMissingRequiredQuestion(topics, [[], '', '', answer])).toBe(missingIndex)
  },
)
