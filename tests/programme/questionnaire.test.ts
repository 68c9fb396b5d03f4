/** The answers to a questionnaire, which the server stores as one list. */

import { describe, expect, test } from 'vitest'
import type { QuestionnaireQuestion } from '@/apis/records/practice'
import { findMissingRequiredQuestion, restoreQuestionnaireAnswers } from '@/pages/zarvic/questionnaire/answers'

const options = ['a', 'b', 'c']
const questions: QuestionnaireQuestion[] = [
  { type: 'checkbox', value: options },
  { type: 'radio', value: options },
  { type: 'score' },
  { required: '1' }, // a text
]

describe('saved answers', () => {
  test('lose repeated options, unknown options and answers without a question', () => {
    // Options are stored as their positions, so there is no option 9.
    const savedAnswers = '[[2,2,9],0,"7","好","more"]'
    expect(restoreQuestionnaireAnswers(questions, savedAnswers)).toEqual([['2'], '0', 7, '好'])
  })
  test('become empty if they do not fit their question', () => {
    const TOO_HIGH_SCORE = 11
    const savedAnswers = JSON.stringify(['1', '', TOO_HIGH_SCORE])
    expect(restoreQuestionnaireAnswers(questions, savedAnswers)).toEqual([[], '', '', ''])
  })
  test.each(['{', '{}'])('cause an error if they are %s instead of a list', (savedAnswers) => {
    const error = { message: 'INVALID_QUESTIONNAIRE_ANSWERS', userMessage: '暂时无法完成，请重试' }
    expect(() => restoreQuestionnaireAnswers(questions, savedAnswers)).toThrow(expect.objectContaining(error))
  })
})

describe('the required question', () => {
  const REQUIRED_INDEX = 3
  const findMissingQuestion = (requiredAnswer: string) =>
    findMissingRequiredQuestion(questions, [[], '', '', requiredAnswer])

  test('is missing if the answer consists of whitespace', () => {
    expect(findMissingQuestion(' \n')).toBe(REQUIRED_INDEX)
  })
  test('is answered by "0"', () => {
    expect(findMissingQuestion('0')).toBe(-1)
  })
})
