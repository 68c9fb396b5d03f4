/*
 * Checks which next steps the result of an exam offers, depending on its mode, on whether the user
 * has passed and on whether there are wrong answers.
 */
import { describe, expect, test } from 'vitest'
import { EXAM_MODE } from '@/apis/records/exams'
import { getResultActions } from '@/features/exams/result'

const { FORMAL, MOCK } = EXAM_MODE

describe('what the user can do', () => {
  // The first case has a wrong answer too, but after a passed formal exam the user can only claim
  // the certificate.
  test.each([
    { when: 'after passing the formal exam', mode: FORMAL, hasPassed: true, wrongCount: 1, actions: ['claim'] },
    {
      when: 'after failing the formal exam',
      mode: FORMAL,
      hasPassed: false,
      wrongCount: 1,
      actions: ['review', 'retake'],
    },
    { when: 'after a mock exam without mistakes', mode: MOCK, hasPassed: true, wrongCount: 0, actions: ['retake'] },
    {
      when: 'after a mock exam with mistakes',
      mode: MOCK,
      hasPassed: true,
      wrongCount: 1,
      actions: ['review', 'retake'],
    },
  ])('$when, the user can choose between $actions', ({ mode, hasPassed, wrongCount, actions }) => {
    // A count of 0 gives an empty list, which leaves nothing to review.
    const wrongAnswers = Array.from({ length: wrongCount }, (_, index) => ({ id: index, type: 1 }))
    expect(getResultActions(mode, { status: hasPassed, userExamQuestionList: wrongAnswers })).toEqual(actions)
  })
})
