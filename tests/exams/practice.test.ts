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

/** The first question has the single answer B, and the second one the answers A, B and D. */
const FIRST_QUESTION = INITIAL_QUESTIONS[0]
const LAST_QUESTION = INITIAL_QUESTIONS.at(-1)!
const LAST_POSITION = INITIAL_QUESTIONS.length

beforeEach(() => {
  resetServer()
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

/** Right after the question or the button has changed, the page ignores taps. This waits until they count. */
const waitUntilTapsCount = () => advanceTime(JUST_CHANGED_MS)

/** Opens the page, and waits until it accepts taps. */
async function openPractice() {
  const practice = await runInPage(usePractice)
  await finishRequests()
  await waitUntilTapsCount()
  return {
    ...practice,
    /** Chooses an option, and waits until the server has graded the answer. */
    async answer(letter: string) {
      practice.choose(letter)
      await advanceTime(CHOICE_DELAY_MS)
    },
    async openQuestion(position: number) {
      practice.openQuestion(position)
      await finishRequests()
    },
  }
}

test('sends only the last of two quick choices', async () => {
  const { choose } = await openPractice()
  choose('A')
  await advanceTime(CHOICE_DELAY_MS - 100)
  choose('B')
  await advanceTime(CHOICE_DELAY_MS)
  const optionB = FIRST_QUESTION.options[1]
  expect(getSentFields('practiceCertUserAnswer')).toEqual([
    { questionId: FIRST_QUESTION.id, userAnswer: JSON.stringify([optionB]) },
  ])
})

test('ignores other choices while the server grades an answer', async () => {
  const { answer, isLocked } = await openPractice()
  holdRequests('practiceCertUserAnswer')
  await answer('B')
  expect(isLocked.value).toBe(true)
  await answer('C')
  expect(getSentFields('practiceCertUserAnswer')).toHaveLength(1)
})

test('shows a late verdict at its own question, although the user has opened another one', async () => {
  const { request, bank, answer, openQuestion } = await openPractice()
  const releaseAnswer = holdRequests('practiceCertUserAnswer')
  await answer('B')
  await openQuestion(3)
  releaseAnswer()
  await finishRequests()
  expect(request.data.value).toMatchObject({ position: 3, verdict: undefined })
  expect(bank).toMatchObject({ rightCount: 1, wrongCount: 0 })

  await openQuestion(1)
  expect(request.data.value).toMatchObject({ verdict: 'right', question: { chosenLetters: ['B'] } })
})

test('no longer counts a wrong answer once the user answers again', async () => {
  const { bank, answer, choose, reselect } = await openPractice()
  await answer('A')
  expect(bank.wrongCount).toBe(1)
  reselect()
  expect(bank.wrongCount).toBe(0)
  expect(isAnswered(bank.entries[0])).toBe(false)

  // An accidental double tap on "重新选择" may hit an option, which has to be ignored.
  choose('A')
  await waitUntilTapsCount()
  await answer('B')
  expect(bank).toMatchObject({ rightCount: 1, wrongCount: 0 })
})

test('opens the next question immediately after the verdict, if the question has a single answer', async () => {
  const { request, answer, pressButton } = await openPractice()
  await answer('B')
  pressButton()
  await finishRequests()
  expect(request.data.value?.position).toBe(2)
})

test('a double tap on "确定" does not skip the verdict on multiple answers', async () => {
  const { request, button, openQuestion, choose, pressButton } = await openPractice()
  await openQuestion(2)
  await waitUntilTapsCount()
  choose('A')
  pressButton()
  await advanceTime(JUST_CHANGED_MS - 100) // The verdict has arrived, and the button reads "下一题".
  pressButton()
  await finishRequests()
  expect(request.data.value).toMatchObject({ position: 2, verdict: 'wrong' })

  await waitUntilTapsCount()
  expect(button.value?.text).toBe('下一题')
  pressButton()
  await finishRequests()
  expect(request.data.value?.position).toBe(3)
})

test('sends an answer again when the user taps it after a failed request', async () => {
  const { request, answer } = await openPractice()
  const endFailure = failRequests('practiceCertUserAnswer')
  await answer('B')
  endFailure()
  await answer('B')
  expect(request.data.value).toMatchObject({ verdict: 'right', question: { chosenLetters: ['B'] } })
})

test('keeps the current question if the next one cannot be loaded', async () => {
  const { request, openQuestion } = await openPractice()
  failRequests('practiceCertQuestionDetail')
  await openQuestion(2)
  expect(request.data.value).toMatchObject({ position: 1, question: { id: FIRST_QUESTION.id } })
})

test('starts again and says so when the server has replaced the questions', async () => {
  const { request, bank, isBankChangeNoticeOpen, answer, openQuestion } = await openPractice()
  await answer('B')
  replaceQuestions(server.db) // They are now in reverse order.
  await openQuestion(2)
  expect(isBankChangeNoticeOpen.value).toBe(true)
  expect(request.data.value).toMatchObject({ position: 1, question: { id: LAST_QUESTION.id }, verdict: undefined })
  expect(bank).toMatchObject({ id: 2, rightCount: 0 })
})

test('opens the new bank even if two questions were requested when it was replaced', async () => {
  const { request, openQuestion } = await openPractice()
  replaceQuestions(server.db)
  const firstOpening = openQuestion(2)
  const releaseSecondRequest = holdRequests('practiceCertQuestionDetail')
  await Promise.all([firstOpening, openQuestion(3)])
  // The first response has made the app load the new bank. The second request still refers to the old one.
  releaseSecondRequest()
  await finishRequests()
  expect(request.error.value).toBeUndefined()
  expect(request.data.value).toMatchObject({ position: 1, question: { id: LAST_QUESTION.id } })
})

test('starts at the first question if the user has answered the last one', async () => {
  const userAnswer = JSON.stringify(LAST_QUESTION.rightOptions)
  await callServer('practiceCertUserAnswer', { questionId: LAST_QUESTION.id, userAnswer })
  const { request } = await openPractice()
  // The server returns the position after the last question, where there is none.
  expect(getSentFields('practiceCertQuestionDetail')).toMatchObject([{ index: LAST_POSITION + 1 }, { index: 1 }])
  expect(request.data.value?.position).toBe(1)
})
