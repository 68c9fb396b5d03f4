/** Tests the quiz that unlocks a lesson of a training camp. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { unlockQuestion, zarvicSubmitAnswer } from '@/apis/camps'
import { RequestError } from '@/apis/http'
import { CAMP_ERROR } from '@/apis/records/camps'
import { topPage } from '@/navigation'
import { useQuiz } from '@/pages/home/zarvicTrainingAnswer/useQuiz'
import { storage } from '@/platform/storage'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/camps', () => ({
  // If the response to the submitted result is lost, the app finds out here whether the lesson is unlocked.
  getZarvicCourseList: vi.fn(),
  unlockQuestion: vi.fn(), // Despite its name, this request loads the quiz.
  zarvicSubmitAnswer: vi.fn(),
}))

const QUIZ_PAGE = 'pages/home/zarvicTrainingAnswer/ZarvicTrainingAnswer'
// Indices of the questions
const FIRST_QUESTION = 0
const SECOND_QUESTION = 1
// Indices of the answers to a question
const ANSWER_A = 0
const ANSWER_B = 1
const ANSWER_C = 2

/** If the page closes by itself, it does so within this time. */
const LEAVE_TIME_MS = 2000

/** Opens a quiz with two questions, whose right answers are A and C. */
async function openQuiz() {
  const problemList = [
    { problemId: 1, rightAnswers: 'a' }, // The server sends the letters in upper or lower case.
    { problemId: 2, rightAnswers: 'C' },
  ]
  vi.mocked(unlockQuestion).mockResolvedValue({ problemList })
  const quiz = await runInPage(useQuiz, { path: QUIZ_PAGE, query: { id: 7, trainingId: 1 } })
  await vi.waitFor(() => expect(quiz.questions.value).toHaveLength(2))
  return quiz
}
function answerCorrectly({ chooseAnswer }: Awaited<ReturnType<typeof openQuiz>>) {
  chooseAnswer(FIRST_QUESTION, ANSWER_A)
  chooseAnswer(SECOND_QUESTION, ANSWER_C)
}

beforeEach(() => {
  vi.resetAllMocks()
  storage.clear()
  vi.useFakeTimers({ shouldAdvanceTime: true }) // The time also advances by itself, because navigation takes time.
})
afterEach(() => {
  vi.useRealTimers()
})

test('the answers are only graded once the user has answered all questions', async () => {
  const { chooseAnswer, submit, result, answers } = await openQuiz()
  chooseAnswer(SECOND_QUESTION, ANSWER_B)
  await submit()
  expect(result.value).toBeUndefined()
  expect(answers.value[SECOND_QUESTION].grade).toBeUndefined()
})

test('the other answers keep their grades when the user changes one', async () => {
  const { chooseAnswer, submit, confirmResult, result, answers } = await openQuiz()
  chooseAnswer(FIRST_QUESTION, ANSWER_A)
  chooseAnswer(SECOND_QUESTION, ANSWER_B)
  await submit()
  expect(result.value).toBe('failed')
  expect(zarvicSubmitAnswer).not.toHaveBeenCalled()

  await confirmResult() // The user closes the dialog with the result.
  chooseAnswer(SECOND_QUESTION, ANSWER_C)
  expect(answers.value[FIRST_QUESTION].grade).toBe('right')
  expect(answers.value[SECOND_QUESTION].grade).toBeUndefined()
})

test('the user has only passed after the server has accepted the result', async () => {
  const quiz = await openQuiz()
  const { submit, result } = quiz
  answerCorrectly(quiz)
  vi.mocked(zarvicSubmitAnswer).mockRejectedValueOnce(new RequestError('网络异常'))
  await submit()
  await advanceTime(LEAVE_TIME_MS)
  expect(result.value).toBeUndefined()
  expect(topPage.value?.path).toBe(QUIZ_PAGE)

  await submit()
  expect(result.value).toBe('passed')
})

test('the home tab opens if the training camp has been closed', async () => {
  const quiz = await openQuiz()
  answerCorrectly(quiz)
  const rejection = new RequestError('训练营未开启', 'rejected', { code: CAMP_ERROR.CLOSED })
  vi.mocked(zarvicSubmitAnswer).mockRejectedValueOnce(rejection)
  await quiz.submit()
  await advanceTime(LEAVE_TIME_MS)
  expect(topPage.value?.path).toBe('pages/index/Index')
})
