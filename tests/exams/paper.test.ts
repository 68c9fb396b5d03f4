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

/** Right after the question or the button has changed, the page ignores taps. This waits until they count. */
const waitUntilTapsCount = () => advanceTime(JUST_CHANGED_MS)

/** Opens the page of an exam, and waits until it accepts taps. */
async function openPaper(query: Params) {
  const paper = await runInPage(usePaper, { query })
  await finishRequests()
  await waitUntilTapsCount()
  return paper
}

describe('a paper whose last question allows multiple answers', () => {
  /** The first question has the single answer B, and the second one the answers A, B and D. */
  function openShortPaper(query: Params = {}) {
    const bank = getQuestionBank(server.db)
    bank.questions = bank.questions.slice(0, 2)
    return openPaper({ type: EXAM_MODE.MOCK, ...query })
  }
  /** Answers the first question wrongly. */
  async function openLastQuestion(query?: Params) {
    const paper = await openShortPaper(query)
    paper.choose('A')
    await advanceTime(CHOICE_DELAY_MS)
    await waitUntilTapsCount()
    return paper
  }

  test('repeated taps on an option do not answer the next question', async () => {
    const { position, question, choose } = await openShortPaper()
    choose('A')
    await advanceTime(CHOICE_DELAY_MS - 100)
    choose('A') // The next question opens after another `CHOICE_DELAY_MS`.
    await advanceTime(CHOICE_DELAY_MS + 200)
    choose('A') // The next question has been on screen for 200 ms.
    await waitUntilTapsCount()
    expect(position.value).toBe(2)
    expect(question.value?.chosenLetters).toEqual([])
  })

  test('a double tap on "确定" does not submit the paper', async () => {
    const { button, choose, pressButton } = await openLastQuestion()
    choose('B')
    pressButton()
    pressButton()
    await waitUntilTapsCount()
    expect(getSentFields('practiceCertSubmitExamPaper')).toEqual([])
    expect(button.value?.text).toBe('提交')
  })

  test('the last answer cannot be changed after "确定", even if the submission fails', async () => {
    const { question, button, choose, pressButton } = await openLastQuestion()
    choose('B')
    pressButton()
    await waitUntilTapsCount()
    choose('C')
    expect(question.value?.chosenLetters).toEqual(['B'])

    failRequests('practiceCertSubmitExamPaper')
    pressButton()
    await waitUntilTapsCount()
    choose('C')
    expect(question.value?.chosenLetters).toEqual(['B'])
    expect(button.value?.text).toBe('确定')
  })

  test('a double tap on "提交" submits the answers once', async () => {
    const { choose, pressButton } = await openLastQuestion()
    choose('B')
    pressButton()
    await waitUntilTapsCount()
    failRequests('practiceCertSubmitExamPaper') // The page stays open, so it could submit the answers again.
    pressButton()
    pressButton()
    await waitUntilTapsCount()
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
    const { choose, pressButton } = await openLastQuestion({ reStartExam: 1 })
    const [firstQuestion, lastQuestion] = getQuestionBank(server.db).questions
    const earlierAnswers = [
      { questionTitleId: firstQuestion.id, userAnswers: [firstQuestion.options[0]] }, // The same mistake as now.
      { questionTitleId: lastQuestion.id, userAnswers: lastQuestion.rightOptions },
    ]
    await callServer('practiceCertSubmitExamPaper', {
      type: EXAM_MODE.MOCK,
      userSubmitExamList: JSON.stringify(earlierAnswers),
    })
    loseRequests('practiceCertSubmitExamPaper')
    choose('C') // Another mistake.
    pressButton()
    await waitUntilTapsCount()
    pressButton()
    await waitUntilTapsCount()
    expect(getSentFields('practiceCertSubmitExamPaper')).toHaveLength(1)
    expect(getCurrentPath()).not.toBe(RESULT_PAGE)
  })
})

test('the result of a passed formal exam opens although the response to the submission was lost', async () => {
  loseResponses('practiceCertSubmitExamPaper')
  // After a retake, the app has to tell the new result from an earlier one.
  const { question, position, choose, pressButton } = await openPaper({ type: EXAM_MODE.FORMAL, reStartExam: 1 })
  for (let expectedPosition = 1; expectedPosition <= QUESTIONS_PER_PAPER; expectedPosition++) {
    expect(position.value).toBe(expectedPosition)
    const { rightLetters } = question.value!
    rightLetters.forEach(choose)
    const allowsMultipleAnswers = rightLetters.length > 1
    if (allowsMultipleAnswers) pressButton()
    await advanceTime(CHOICE_DELAY_MS + JUST_CHANGED_MS)
  }
  pressButton() // "提交"
  await advanceTime(100)
  expect(getCurrentPath()).toBe(RESULT_PAGE)
  expect(feedback.dialogs).toEqual([])
})
