import { expect, test } from 'vitest'
import { submissionAnswers } from '@/features/programme/exam'

test('the submitted exam has an entry for each question that the app can show, even without an answer', () => {
  const questions = [
    { id: 1, type: 'select' },
    { id: 2, type: 'essay' },
    { id: 3, type: 'judgment' },
  ]
  expect(submissionAnswers(questions, { 1: ['b'] })).toEqual([
    { id: 1, userAnswers: [{ id: 'b' }] },
    { id: 3, userAnswers: [] },
  ])
})
