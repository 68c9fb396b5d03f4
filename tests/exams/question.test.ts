/** Tests how the app reads a question of an exam, marks its options and changes the answer. */

import { describe, expect, test } from 'vitest'
import { EXAM_QUESTION_TYPE } from '@/apis/records/exams'
import { getChoiceAfterTap, getChosenOptions, getMark, parseQuestion } from '@/features/exams/questions/question'
import type { CodeOf } from '@/utils/codes'

const { SINGLE, MULTIPLE, TRUE_FALSE } = EXAM_QUESTION_TYPE

/** Returns options as the server sends them. For `AC`, these are the options "A" and "C" with the ids 65 and 67. */
const serializeOptions = (letters: string) =>
  JSON.stringify([...letters].map((letter) => ({ id: letter.charCodeAt(0), label: letter })))

interface QuestionSetup {
  /**
   * The union of the codes in `EXAM_QUESTION_TYPE`, so a case with an unknown type doesn't
   * compile.
   */
  type: CodeOf<typeof EXAM_QUESTION_TYPE>
  /**
   * The cases about taps leave this out, so option A is the right one there.
   */
  rightLetters?: string
  chosenLetters: string
}
/**
 * Goes through `parseQuestion` instead of building the parsed question by hand, so the cases also
 * depend on how the lists from the server are matched by id. The options are A to D, with the ids
 * 65 to 68.
 */
const createQuestion = ({ type, rightLetters = 'A', chosenLetters }: QuestionSetup) =>
  parseQuestion({
    id: 1,
    type,
    options: serializeOptions('ABCD'),
    answers: serializeOptions(rightLetters),
    userAnswers: serializeOptions(chosenLetters),
  })

describe('the marks of the options A to D', () => {
  test.each([
    {
      title: 'show which options of a multiple-answer question the user has missed',
      setup: { type: MULTIPLE, rightLetters: 'AB', chosenLetters: 'AC' },
      marks: ['right', 'missed', 'wrong', 'plain'],
    },
    {
      title: 'show the right option of a single-answer question after a wrong answer',
      setup: { type: SINGLE, rightLetters: 'B', chosenLetters: 'A' },
      marks: ['wrong', 'right', 'plain', 'plain'],
    },
    {
      title: 'do not show the right option of an unanswered question',
      setup: { type: SINGLE, rightLetters: 'B', chosenLetters: '' },
      marks: ['plain', 'plain', 'plain', 'plain'],
    },
  ])('the marks $title', ({ setup, marks }) => {
    const question = createQuestion(setup)
    // The marks follow the order of the letters. With A and B right and A and C chosen, A is in
    // both lists, B is only right, C is only chosen and D is in neither, which gives right,
    // missed, wrong and plain.
    expect([...'ABCD'].map((letter) => getMark(question, letter))).toEqual(marks)
  })
})

describe('a tap on an option', () => {
  test.each([
    {
      title: 'replaces the answer to a single-answer question',
      type: SINGLE,
      chosenLetters: 'A',
      tap: 'C',
      result: ['C'],
    },
    {
      title: 'does not remove the answer to a true-or-false question',
      type: TRUE_FALSE,
      chosenLetters: 'A',
      tap: 'A',
      result: ['A'],
    },
    {
      title: 'adds an answer to a multiple-answer question',
      type: MULTIPLE,
      chosenLetters: 'C',
      tap: 'A',
      result: ['A', 'C'],
    },
    {
      title: 'removes an answer from a multiple-answer question',
      type: MULTIPLE,
      chosenLetters: 'AC',
      tap: 'C',
      result: ['A'],
    },
  ])('a tap on an option $title', ({ tap, result, ...setup }) => {
    // The order counts here: a tap on A while C is chosen has to give A before C. `setup` still
    // contains the title, which `createQuestion` ignores.
    expect(getChoiceAfterTap(createQuestion(setup), tap)).toEqual(result)
  })
})

test('parseQuestion finds the right options although the server sends their ids as strings', () => {
  const idOfC = String('C'.charCodeAt(0))
  // The options contain the number 67 for C, but this answer contains the string "67" and no
  // label. The letter can therefore only come from the option with the equal id.
  const answers = JSON.stringify([{ id: idOfC }])
  const { rightLetters } = parseQuestion({ type: SINGLE, options: serializeOptions('ABC'), answers })
  expect(rightLetters).toEqual(['C'])
})

test('getChosenOptions returns the options in alphabetical order', () => {
  const question = createQuestion({ type: MULTIPLE, chosenLetters: 'CA' })
  // Comparing the JSON text also covers the names and the order of the fields, so the answer has
  // the same form as the options from the server.
  expect(JSON.stringify(getChosenOptions(question))).toBe(serializeOptions('AC'))
})

// These are broken JSON, JSON that is not a list, a list with an entry that is not an option, and
// a missing value.
test.each(['[{', '{}', '[null]', undefined])('parseQuestion throws an error if the options are %s', (options) => {
  expect(() => parseQuestion({ type: SINGLE, options })).toThrow('题目内容有误')
})
