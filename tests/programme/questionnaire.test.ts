/** The answers to a questionnaire, which the server stores as one list. */

import { describe, expect, test, vi } from 'vitest'
import { nextTick, shallowRef } from 'vue'
import * as programme from '@/apis/programme'
import { createRejection } from '@/apis/http'
import type { QuestionnaireQuestion } from '@/apis/records/practice'
import {
  areAnswersEqual,
  createEmptyAnswers,
  findMissingRequiredQuestion,
  parseStoredAnswers,
} from '@/pages/zarvic/questionnaire/answers'
import { useAnswers } from '@/pages/zarvic/questionnaire/useAnswers'
import type { QuestionnairePage } from '@/pages/zarvic/questionnaire/useQuestionnairePage'
import { useQuestionnaireSubmission } from '@/pages/zarvic/questionnaire/useQuestionnaireSubmission'
import { runInPage } from '../support/runInPage'

const options = ['a', 'b', 'c']
/**
 * Answers have no ids; they belong to the question at the same position. In the lists below,
 * position 0 is the checkbox, 1 the radio, 2 the score and 3 the text.
 */
const questions: QuestionnaireQuestion[] = [
  { type: 'checkbox', value: options },
  { type: 'radio', value: options },
  { type: 'score' },
  { required: '1' }, // a text
]

describe('saved answers', () => {
  test('saved answers lose repeated options, unknown options and answers without a question', () => {
    // Selected options are saved as their positions, from 0 to 2.
    const savedAnswers = JSON.stringify([[2, 2, 9], 0, '7', '好', 'without a question'])
    // In the form, positions are strings, and scores are numbers.
    expect(parseStoredAnswers(questions, savedAnswers)).toEqual([['2'], '0', 7, '好'])
  })
  test('saved answers become empty if they do not fit their question', () => {
    const NO_LIST = '1'
    const UNKNOWN_OPTION = 9
    const TOO_HIGH_SCORE = 11
    const NO_TEXT = 5
    const savedAnswers = JSON.stringify([NO_LIST, UNKNOWN_OPTION, TOO_HIGH_SCORE, NO_TEXT])
    // One unusable answer doesn't affect the others. The empty value depends on the question: a
    // list for the checkbox, and an empty string for the rest.
    expect(parseStoredAnswers(questions, savedAnswers)).toEqual([[], '', '', ''])
  })
  // The first value is no JSON at all, the second is JSON of the wrong kind. Both must lead to the
  // same error, so that callers need to handle only one.
  test.each(['{', '{}'])('saved answers cause an error if they are %s instead of a list', (savedAnswers) => {
    const error = { message: 'INVALID_QUESTIONNAIRE_ANSWERS', userMessage: '暂时无法完成，请重试' }
    expect(() => parseStoredAnswers(questions, savedAnswers)).toThrow(expect.objectContaining(error))
  })
})

describe('required questions', () => {
  const REQUIRED_INDEX = 3 // The text is the only required answer.
  const NONE = -1
  // The other three answers stay empty, so the result depends on the text alone.
  const findUnansweredQuestion = (requiredAnswer: string) =>
    findMissingRequiredQuestion(questions, [[], '', '', requiredAnswer])

  test('a required question is unanswered if the answer consists of whitespace', () => {
    expect(findUnansweredQuestion(' \n')).toBe(REQUIRED_INDEX)
  })
  test('a required question is answered by "0"', () => {
    expect(findUnansweredQuestion('0')).toBe(NONE)
  })
})

test('answers count as the same although the server has removed an emoji', () => {
  // The order of selected options doesn't matter either, as the first answer shows.
  expect(areAnswersEqual([['2', '1'], '学到了😊'], [['1', '2'], '学到了'])).toBe(true)
  // Joined without a separator, both selections would read `112`. Options therefore have to be
  // compared one by one.
  expect(areAnswersEqual([['1', '12']], [['11', '2']])).toBe(false)
})

describe('the draft on this phone', () => {
  const TEXT_QUESTION: QuestionnaireQuestion = {}
  // Creates a new object on each call. A `shallowRef` only reacts when its value is replaced, so
  // assigning a second result simulates loading the questionnaire again.
  const createQuestionnaire = () => ({
    questions: [TEXT_QUESTION],
    initialAnswers: createEmptyAnswers([TEXT_QUESTION]),
  })

  async function openQuestionnaire() {
    const questionnaire = shallowRef<ReturnType<typeof createQuestionnaire>>()
    // The cast hides that this page has only `scope` and `questionnaire`. Code under test that
    // reads another property would get `undefined`.
    const page = { scope: { activityId: 1, zarvicContentId: 2 }, questionnaire } as unknown as QuestionnairePage
    const state = await runInPage(() => {
      const answerState = useAnswers(page)
      return { answerState, ...useQuestionnaireSubmission(page, answerState, () => {}) }
    })
    // Assigned after the composables have been set up, as on a real page, where the questions
    // arrive later.
    questionnaire.value = createQuestionnaire()
    return { questionnaire, ...state }
  }

  test('the draft on this phone stays if the server has other answers that the app cannot read', async () => {
    const ALREADY_ANSWERED_CODE = 350092
    const rejection = createRejection({ code: ALREADY_ANSWERED_CODE, msg: '问卷已提交' })
    // The three mocks follow the submission: saving fails because answers exist, the existing
    // answers are unreadable, and the progress report succeeds.
    vi.spyOn(programme, 'saveQuestionnaireAnswer').mockRejectedValue(rejection)
    vi.spyOn(programme, 'getQuestionnaireAnswer').mockResolvedValue({ content: '{}' })
    vi.spyOn(programme, 'updateZarvicContentProgress').mockResolvedValue({})
    const { answerState, submit } = await openQuestionnaire()
    answerState.setAnswer(0, '我写的')
    await submit()
    // The questionnaire counts as submitted, so it can't be edited any more, but the student's own
    // text must remain available.
    expect(answerState.isReadonly.value).toBe(true)
    expect(answerState.hasUnsentDraft.value).toBe(true)
    // Switches the display from the accepted answers to the draft.
    answerState.isDraftSelected.value = true
    expect(answerState.answers.value).toEqual(['我写的'])
  })

  test('the draft on this phone does not come back if the questionnaire is loaded again after the submission', async () => {
    const { questionnaire, answerState } = await openQuestionnaire()
    answerState.setAnswer(0, '我写的')
    // Marks the answers as accepted by the server, which ends the draft without a request.
    answerState.setAcceptedAnswers(['我写的'])
    questionnaire.value = createQuestionnaire()
    // Lets Vue's watchers react to the new questionnaire first. Without this, the check could pass
    // before a draft had the chance to return.
    await nextTick()
    expect(answerState.hasUnsentDraft.value).toBe(false)
  })
})
