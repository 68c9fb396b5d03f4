/** Tests the page on which a user answers the questions of a mock exam or of the formal exam. */

import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { EXAM_MODE } from '@/apis/records/exams'
import { JUST_CHANGED_MS } from '@/composables'
import { CHOICE_DELAY_MS } from '@/features/exams/questions/question'
import { usePaper } from '@/features/exams/questions/usePaper'
import { getCurrentPath, type Params } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { getQuestionBank, QUESTIONS_PER_PAPER } from '../../server/database/exams/questionBank'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import {
  callServer,
  failRequests,
  finishRequests,
  getSentFields,
  loseRequests,
  loseResponses,
  resetServer,
  server,
} from './examServer'

// The app's requests go to the mock server.
vi.mock('@/apis/certificate', async (importOriginal) => {
  const { connectEndpoints } = await import('./examServer')
  return connectEndpoints(await importOriginal<object>())
})

beforeEach(() => {
  resetServer()
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

const RESULT_PAGE = 'pages/profile/exam/result'

/** Right after the question or the button has changed, the page ignores taps. */
const waitUntilTapsAreAccepted = () => advanceTime(JUST_CHANGED_MS)

/** Opens the page of an exam, and waits until it accepts taps. */
async function openPaper(query: Params) {
  const paper = await runInPage(usePaper, { query })
  await finishRequests()
  await waitUntilTapsAreAccepted()
  return paper
}

/**
 * Opens a paper of two questions. The first one has the single answer B, and the second one the answers A, B and D.
 */
function openShortPaper(query: Params = {}) {
  const bank = getQuestionBank(server.db)
  bank.questions = bank.questions.slice(0, 2)
  return openPaper({ type: EXAM_MODE.MOCK, ...query })
}

test('repeated taps on an option do not answer the next question', async () => {
  const { position, question, choose } = await openShortPaper()
  choose('A')
  await advanceTime(CHOICE_DELAY_MS - 100)
  choose('A') // This restarts the delay, after which the next question opens.
  await advanceTime(CHOICE_DELAY_MS + 200)
  choose('A') // The next question has been on screen for 200 ms, so this tap is ignored.
  await waitUntilTapsAreAccepted()
  expect(position.value).toBe(2)
  expect(question.value?.chosenLetters).toEqual([])
})

describe('the last question of a paper, which allows multiple answers', () => {
  /** Opens the second question, by answering the first one wrongly. */
  async function openLastQuestion(query?: Params) {
    const paper = await openShortPaper(query)
    paper.choose('A')
    await advanceTime(CHOICE_DELAY_MS)
    await waitUntilTapsAreAccepted()
    return {
      ...paper,
      async confirmAnswer() {
        expect(paper.button.value?.text).toBe('确定')
        paper.pressMainButton()
        await waitUntilTapsAreAccepted()
      },
      async submitPaper() {
        expect(paper.button.value?.text).toBe('提交')
        paper.pressMainButton()
        await waitUntilTapsAreAccepted()
      },
    }
  }

  test('a double tap on "确定" does not submit the paper', async () => {
    const { button, choose, pressMainButton } = await openLastQuestion()
    choose('B')
    pressMainButton()
    pressMainButton()
    await waitUntilTapsAreAccepted()
    expect(getSentFields('practiceCertSubmitExamPaper')).toEqual([])
    expect(button.value?.text).toBe('提交')
  })

  test('the last answer cannot be changed after "确定", even if the submission fails', async () => {
    const { question, button, choose, confirmAnswer, submitPaper } = await openLastQuestion()
    choose('B')
    await confirmAnswer()
    choose('C')
    expect(question.value?.chosenLetters).toEqual(['B'])

    failRequests('practiceCertSubmitExamPaper')
    await submitPaper()
    choose('C')
    expect(question.value?.chosenLetters).toEqual(['B'])
    expect(button.value?.text).toBe('确定')
  })

  test('a double tap on "提交" submits the answers once', async () => {
    const { choose, confirmAnswer, pressMainButton } = await openLastQuestion()
    choose('B')
    await confirmAnswer()
    failRequests('practiceCertSubmitExamPaper') // The page stays open, so it could submit the answers again.
    pressMainButton()
    pressMainButton()
    await waitUntilTapsAreAccepted()
    const [firstQuestion, lastQuestion] = getQuestionBank(server.db).questions
    const answers = [
      { questionTitleId: firstQuestion.id, userAnswers: [firstQuestion.options[0]] },
      { questionTitleId: lastQuestion.id, userAnswers: [lastQuestion.options[1]] },
    ]
    expect(getSentFields('practiceCertSubmitExamPaper')).toEqual([
      { type: EXAM_MODE.MOCK, userSubmitExamList: JSON.stringify(answers) },
    ])
  })

  test('the result of an earlier paper does not count as the result of a lost submission', async () => {
    const { choose, confirmAnswer, submitPaper } = await openLastQuestion({ reStartExam: 1 })
    const [firstQuestion, lastQuestion] = getQuestionBank(server.db).questions
    // The earlier paper had a mistake in the first question only.
    const earlierAnswers = [
      { questionTitleId: firstQuestion.id, userAnswers: [firstQuestion.options[0]] },
      { questionTitleId: lastQuestion.id, userAnswers: lastQuestion.rightOptions },
    ]
    await callServer('practiceCertSubmitExamPaper', {
      type: EXAM_MODE.MOCK,
      userSubmitExamList: JSON.stringify(earlierAnswers),
    })

    // This paper has mistakes in both questions, and never reaches the server.
    loseRequests('practiceCertSubmitExamPaper')
    choose('C')
    await confirmAnswer()
    await submitPaper()
    expect(getSentFields('practiceCertSubmitExamPaper')).toHaveLength(1)
    expect(getCurrentPath(), 'the page stays open').not.toBe(RESULT_PAGE)
  })
})

test('the result of a passed formal exam opens although the response to the submission was lost', async () => {
  loseResponses('practiceCertSubmitExamPaper')
  // After a retake, the app has to tell the new result from an earlier one.
  const { question, position, choose, pressMainButton } = await openPaper({ type: EXAM_MODE.FORMAL, reStartExam: 1 })
  for (let expectedPosition = 1; expectedPosition <= QUESTIONS_PER_PAPER; expectedPosition++) {
    expect(position.value).toBe(expectedPosition)
    const { rightLetters } = question.value!
    rightLetters.forEach(choose)
    const allowsMultipleAnswers = rightLetters.length > 1
    if (allowsMultipleAnswers) pressMainButton()
    await advanceTime(CHOICE_DELAY_MS + JUST_CHANGED_MS)
  }
  pressMainButton() // "提交"
  await advanceTime(100) // The result opens after a short delay.
  expect(getCurrentPath()).toBe(RESULT_PAGE)
  expect(feedback.dialogs).toEqual([])
})
