/*
 * Checks how the selected options, stored by question id, become the list of answers that is
 * submitted, with an empty list for a question that has no selection.
 */
import { expect, test } from 'vitest'
import { createExamAnswers } from '@/features/programme/exam'

test('a submitted exam contains all questions that the app can show, even those without an answer', () => {
  const questions = [
    { id: 1, type: 'select' },
    { id: 2, type: 'essay' }, // The app can't show questions of this type.
    { id: 3, type: 'judgment' },
  ]
  const selectedOptions = { 1: ['b'] }
  expect(createExamAnswers(questions, selectedOptions)).toEqual([
    { id: 1, userAnswers: [{ id: 'b' }] },
    { id: 3, userAnswers: [] },
  ])
})
