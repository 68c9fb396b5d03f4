import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { CHOICE_DELAY_MS } from '@/features/exams/questions/question'
import { usePractice } from '@/features/exams/questions/usePractice'
import { JUST_CHANGED_MS } from '@/composables'
import { replaceQuestions } from '../../server/database/exams/questionBank'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { callServer, failRequests, getRequests, holdRequests, resetServer, server } from './examServer'

vi.mock('@/apis/certificate', async (importOriginal) => {
  const { connectEndpoints } = await import('./examServer')
  return connectEndpoints(await importOriginal<object>())
})

/**
 * Practice with the question bank. The first question is a single choice with the right answer B, and the second one a
 * multiple choice with several right answers.
 */

const FIRST_QUESTION_ID = 501
const LAST_QUESTION_ID = 530
const LAST_POSITION = 30

beforeEach(() => {
  resetServer()
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

/** Opens the page, and waits until it accepts taps. */
async function openPractice() {
  const practice = await runInPage(usePractice)
  await advanceTime()
  await advanceTime(JUST_CHANGED_MS)
  return {
    ...practice,
    /** Chooses an option, and waits until the server has judged the answer. */
    async answer(letter: string) {
      practice.choose(letter)
      await advanceTime(CHOICE_DELAY_MS)
    },
    async openQuestion(position: number) {
      practice.openQuestion(position)
      await advanceTime()
    },
  }
}

test('sends only the last of two quick choices', async () => {
  const { choose } = await openPractice()
  choose('A')
  await advanceTime(CHOICE_DELAY_MS - 100)
  choose('B')
  await advanceTime(CHOICE_DELAY_MS)
  expect(getRequests('practiceCertUserAnswer')).toEqual([
    { questionId: FIRST_QUESTION_ID, userAnswer: '[{"id":5011,"label":"10至13小时"}]' },
  ])
})

test('ignores other choices while the server judges an answer', async () => {
  const { answer, isLocked } = await openPractice()
  holdRequests('practiceCertUserAnswer')
  await answer('B')
  expect(isLocked.value).toBe(true)
  await answer('C')
  expect(getRequests('practiceCertUserAnswer')).toHaveLength(1)
})

test('shows a late verdict at its own question, although the user has opened another one', async () => {
  const { request, bank, answer, openQuestion } = await openPractice()
  const judgeAnswer = holdRequests('practiceCertUserAnswer')
  await answer('B')
  await openQuestion(3)
  judgeAnswer()
  await advanceTime()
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
  expect(bank).toMatchObject({ wrongCount: 0, entries: { 0: { status: 0 } } })

  // An accidental double tap on "重新选择" may hit an option, which has to be ignored.
  choose('A')
  await advanceTime(JUST_CHANGED_MS)
  await answer('B')
  expect(bank).toMatchObject({ rightCount: 1, wrongCount: 0 })
})

test('opens the next question immediately after the verdict on a single choice', async () => {
  const { request, answer, pressButton } = await openPractice()
  await answer('B')
  pressButton()
  await advanceTime()
  expect(request.data.value?.position).toBe(2)
})

test('a double tap on "确定" does not skip the verdict on a multiple choice', async () => {
  const { request, button, openQuestion, choose, pressButton } = await openPractice()
  await openQuestion(2)
  await advanceTime(JUST_CHANGED_MS)
  choose('A')
  pressButton()
  await advanceTime(200)
  pressButton()
  await advanceTime()
  expect(request.data.value).toMatchObject({ position: 2, verdict: 'wrong' })

  await advanceTime(JUST_CHANGED_MS)
  expect(button.value?.text).toBe('下一题')
  pressButton()
  await advanceTime()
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
  expect(request.data.value).toMatchObject({ position: 1, question: { id: FIRST_QUESTION_ID } })
})

test('starts again and says so when the server has replaced the questions', async () => {
  const { request, bank, hasBankChanged, answer, openQuestion } = await openPractice()
  await answer('B')
  replaceQuestions(server.db) // They are now in reverse order.
  await openQuestion(2)
  expect(hasBankChanged.value).toBe(true)
  expect(request.data.value).toMatchObject({ position: 1, question: { id: LAST_QUESTION_ID }, verdict: undefined })
  expect(bank).toMatchObject({ id: 2, rightCount: 0 })
})

test('starts at the first question if the user has answered the last one', async () => {
  await callServer('practiceCertUserAnswer', { questionId: LAST_QUESTION_ID, userAnswer: '[]' })
  const { request } = await openPractice()
  expect(getRequests('practiceCertQuestionDetail')).toMatchObject([{ index: LAST_POSITION + 1 }, { index: 1 }])
  expect(request.data.value?.position).toBe(1)
})
