/** Tests practicing with the question bank, where the server grades each answer. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { JUST_CHANGED_MS } from '@/composables'
import { CHOICE_DELAY_MS } from '@/features/exams/questions/question'
import { usePractice } from '@/features/exams/questions/usePractice'
import { isAnswered } from '@/features/exams/questions/useQuestionBank'
import { replaceQuestions } from '../../server/database/exams/questionBank'
import { INITIAL_QUESTIONS } from '../../server/database/exams/questionSeeds'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import {
  callServer,
  failRequests,
  finishRequests,
  getSentFields,
  holdRequests,
  resetServer,
  server,
} from './examServer'

// The app's requests go to the mock server.
vi.mock('@/apis/certificate', async (importOriginal) => {
  const { connectEndpoints } = await import('./examServer')
  return connectEndpoints(await importOriginal<object>())
})

const FIRST_QUESTION = INITIAL_QUESTIONS[0]

/** The only right answer to the first question. */
const RIGHT = 'B'
const WRONG = 'A'

/** The right answers to this question are A, B and D. */
const MULTIPLE_ANSWER_POSITION = 2
const LAST_QUESTION = INITIAL_QUESTIONS.at(-1)!
const LAST_POSITION = INITIAL_QUESTIONS.length

beforeEach(() => {
  resetServer()
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

/** Right after the question or the button has changed, the page ignores taps. */
const waitUntilTapsAreAccepted = () => advanceTime(JUST_CHANGED_MS)

/** Opens the page, and waits until it accepts taps. */
async function openPractice() {
  const practice = await runInPage(usePractice)
  await finishRequests()
  await waitUntilTapsAreAccepted()
  return {
    ...practice, // For example `choose`, which taps an option without waiting.
    /** Chooses an option, and waits until the server has graded the answer. */
    async answer(letter: string) {
      practice.choose(letter)
      await advanceTime(CHOICE_DELAY_MS)
    },
    /** Opens a question, and waits until it has loaded. */
    async openQuestion(position: number) {
      practice.openQuestion(position)
      await finishRequests()
    },
  }
}

test('only the last of two quick choices is sent', async () => {
  const { choose } = await openPractice()
  choose('A')
  await advanceTime(CHOICE_DELAY_MS - 100) // The first choice is sent 100 ms later.
  choose('B')
  await advanceTime(CHOICE_DELAY_MS)
  const optionB = FIRST_QUESTION.options[1]
  expect(getSentFields('practiceCertUserAnswer')).toEqual([
    { questionId: FIRST_QUESTION.id, userAnswer: JSON.stringify([optionB]) },
  ])
})

test('other choices are ignored while the server grades an answer', async () => {
  const { answer, isLocked } = await openPractice()
  holdRequests('practiceCertUserAnswer')
  await answer(RIGHT)
  expect(isLocked.value).toBe(true)
  await answer('C')
  expect(getSentFields('practiceCertUserAnswer')).toHaveLength(1)
})

test('a late verdict appears at its own question, although the user has opened another one', async () => {
  const { request, bank, answer, openQuestion } = await openPractice()
  const releaseAnswer = holdRequests('practiceCertUserAnswer')
  await answer(RIGHT)
  await openQuestion(3)
  releaseAnswer()
  await finishRequests()
  expect(request.data.value).toMatchObject({ position: 3, verdict: undefined })
  expect(bank).toMatchObject({ rightCount: 1, wrongCount: 0 })

  await openQuestion(1)
  expect(request.data.value).toMatchObject({ verdict: 'right', question: { chosenLetters: [RIGHT] } })
})

test('a wrong answer no longer counts once the user answers again', async () => {
  const { bank, answer, choose, clearWrongAnswer } = await openPractice()
  await answer(WRONG)
  expect(bank.wrongCount).toBe(1)
  clearWrongAnswer()
  expect(bank.wrongCount).toBe(0)
  expect(isAnswered(bank.entries[0])).toBe(false)

  // An accidental double tap on "重新选择" may hit an option, which has to be ignored.
  choose(WRONG)
  await waitUntilTapsAreAccepted()
  await answer(RIGHT)
  expect(bank).toMatchObject({ rightCount: 1, wrongCount: 0 })
})

test('the user can go on immediately after the verdict if the question has a single answer', async () => {
  const { request, answer, pressMainButton } = await openPractice()
  await answer(RIGHT)
  pressMainButton()
  await finishRequests()
  expect(request.data.value?.position).toBe(2)
})

test('a double tap on "确定" does not skip the verdict on multiple answers', async () => {
  const { request, button, openQuestion, choose, pressMainButton } = await openPractice()
  await openQuestion(MULTIPLE_ANSWER_POSITION)
  await waitUntilTapsAreAccepted()
  choose('A')
  pressMainButton()
  await advanceTime(JUST_CHANGED_MS - 100) // The verdict has arrived, and the button has read "下一题" for 500 ms.
  pressMainButton()
  await finishRequests()
  expect(request.data.value).toMatchObject({ position: MULTIPLE_ANSWER_POSITION, verdict: 'wrong' })

  await waitUntilTapsAreAccepted()
  expect(button.value?.text).toBe('下一题')
  pressMainButton()
  await finishRequests()
  expect(request.data.value?.position).toBe(MULTIPLE_ANSWER_POSITION + 1)
})

test('an answer is sent again when the user taps it after a failed request', async () => {
  const { request, answer } = await openPractice()
  const endFailure = failRequests('practiceCertUserAnswer')
  await answer(RIGHT)
  endFailure()
  await answer(RIGHT)
  expect(request.data.value).toMatchObject({ verdict: 'right', question: { chosenLetters: [RIGHT] } })
})

test('the current question stays if the next one cannot be loaded', async () => {
  const { request, openQuestion } = await openPractice()
  failRequests('practiceCertQuestionDetail')
  await openQuestion(2)
  expect(request.data.value).toMatchObject({ position: 1, question: { id: FIRST_QUESTION.id } })
})

test('the practice starts again, with a notice, when the server has replaced the questions', async () => {
  const { request, bank, isBankChangeNoticeOpen, answer, openQuestion } = await openPractice()
  await answer(RIGHT)
  replaceQuestions(server.db) // They are now in reverse order.
  await openQuestion(2)
  expect(isBankChangeNoticeOpen.value).toBe(true)
  expect(request.data.value).toMatchObject({ position: 1, question: { id: LAST_QUESTION.id }, verdict: undefined })
  expect(bank).toMatchObject({ id: 2, rightCount: 0 })
})

test('the new bank opens even if two questions were requested when it was replaced', async () => {
  const { request, openQuestion } = await openPractice()
  replaceQuestions(server.db)
  // Both requests still refer to the old bank.
  const firstOpening = openQuestion(2)
  const releaseSecondRequest = holdRequests('practiceCertQuestionDetail')
  const secondOpening = openQuestion(3)
  // The first response makes the app load the new bank. Only then does the second request get its response.
  await Promise.all([firstOpening, secondOpening])
  releaseSecondRequest()
  await finishRequests()
  expect(request.error.value).toBeUndefined()
  expect(request.data.value).toMatchObject({ position: 1, question: { id: LAST_QUESTION.id } })
})

test('the practice starts at the first question if the user has answered the last one', async () => {
  const userAnswer = JSON.stringify(LAST_QUESTION.rightOptions)
  await callServer('practiceCertUserAnswer', { questionId: LAST_QUESTION.id, userAnswer })
  const { request } = await openPractice()
  // The server returns the position after the last question, where there is none.
  expect(getSentFields('practiceCertQuestionDetail')).toMatchObject([{ index: LAST_POSITION + 1 }, { index: 1 }])
  expect(request.data.value?.position).toBe(1)
})
