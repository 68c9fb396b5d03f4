import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { EXAM_MODE } from '@/apis/records/exams'
import { JUST_CHANGED_MS } from '@/composables'
import { CHOICE_DELAY_MS } from '@/features/exams/questions/question'
import { usePaper } from '@/features/exams/questions/usePaper'
import { getCurrentRoute, type Params } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { getQuestionBank } from '../../server/database/exams/questionBank'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'
import { failRequests, getRequests, loseResponses, resetServer, server } from './examServer'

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

/** Opens the page of an exam, and waits until it accepts taps. */
async function openPaper(query: Params) {
  const paper = await runInPage(usePaper, { query })
  await advanceTime()
  await advanceTime(JUST_CHANGED_MS)
  return paper
}

describe('a paper with a single choice and a multiple choice', () => {
  function openShortPaper() {
    const bank = getQuestionBank(server.db)
    bank.questions = bank.questions.slice(0, 2)
    return openPaper({ type: EXAM_MODE.MOCK })
  }
  async function openLastQuestion() {
    const paper = await openShortPaper()
    paper.choose('A')
    await advanceTime(CHOICE_DELAY_MS)
    await advanceTime(JUST_CHANGED_MS)
    return paper
  }

  test('repeated taps on an option do not answer the next question', async () => {
    const { position, question, choose } = await openShortPaper()
    choose('A')
    await advanceTime(CHOICE_DELAY_MS - 100)
    choose('A')
    await advanceTime(CHOICE_DELAY_MS + 200)
    choose('A') // The next question has been on screen for 200 ms.
    await advanceTime(JUST_CHANGED_MS)
    expect(position.value).toBe(2)
    expect(question.value?.chosenLetters).toEqual([])
  })

  test('a double tap on "确定" does not submit the paper', async () => {
    const { button, choose, pressButton } = await openLastQuestion()
    choose('B')
    pressButton()
    pressButton()
    await advanceTime(JUST_CHANGED_MS)
    expect(getRequests('practiceCertSubmitExamPaper')).toEqual([])
    expect(button.value?.text).toBe('提交')
  })

  test('the last answer cannot be changed after "确定", even if the submission fails', async () => {
    const { question, button, choose, pressButton } = await openLastQuestion()
    choose('B')
    pressButton()
    await advanceTime(JUST_CHANGED_MS)
    choose('C')
    expect(question.value?.chosenLetters).toEqual(['B'])

    failRequests('practiceCertSubmitExamPaper')
    pressButton()
    await advanceTime(JUST_CHANGED_MS)
    choose('C')
    expect(question.value?.chosenLetters).toEqual(['B'])
    expect(button.value?.text).toBe('确定')
  })

  test('a double tap on "提交" submits the answers once', async () => {
    const { choose, pressButton } = await openLastQuestion()
    choose('B')
    pressButton()
    await advanceTime(JUST_CHANGED_MS)
    failRequests('practiceCertSubmitExamPaper')
    pressButton()
    pressButton()
    await advanceTime(JUST_CHANGED_MS)
    const answers = [
      { questionTitleId: 501, userAnswers: [{ id: 5010, label: '7至8小时' }] },
      { questionTitleId: 502, userAnswers: [{ id: 5021, label: '睡前调暗灯光' }] },
    ]
    expect(getRequests('practiceCertSubmitExamPaper')).toEqual([
      { type: EXAM_MODE.MOCK, userSubmitExamList: JSON.stringify(answers) },
    ])
  })
})

test('the result of a passed formal exam opens although the response to the submission was lost', async () => {
  loseResponses('practiceCertSubmitExamPaper')
  const { question, position, choose, pressButton } = await openPaper({ type: EXAM_MODE.FORMAL, reStartExam: 1 })
  for (let expectedPosition = 1; expectedPosition <= 10; expectedPosition++) {
    expect(position.value).toBe(expectedPosition)
    const { rightLetters } = question.value!
    rightLetters.forEach(choose)
    if (rightLetters.length > 1) pressButton()
    await advanceTime(CHOICE_DELAY_MS + JUST_CHANGED_MS)
  }
  pressButton()
  await advanceTime(100)
  expect(getCurrentRoute()).toBe('pages/profile/exam/result')
  expect(feedback.dialogs).toEqual([])
})
