import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { unlockQuestion, zarvicSubmitAnswer } from '@/apis/lessons'
import { CAMP_ERROR } from '@/apis/records/camps'
import { topPage } from '@/navigation'
import { useQuiz } from '@/pages/home/zarvicTrainingAnswer/useQuiz'
import { storage } from '@/platform/storage'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/lessons', () => ({
  getZarvicCourseList: vi.fn(),
  unlockQuestion: vi.fn(),
  zarvicSubmitAnswer: vi.fn(),
}))

const QUIZ_PAGE = 'pages/home/zarvicTrainingAnswer/ZarvicTrainingAnswer'
// The indices of the options, and the questions of the quiz by their index
const A = 0
const B = 1
const C = 2
const FIRST = 0
const SECOND = 1

/** Opens a quiz with two questions, whose right answers are A and C. */
async function openQuiz() {
  const problemList = [
    { problemId: 1, rightAnswers: 'a' },
    { problemId: 2, rightAnswers: 'C' },
  ]
  vi.mocked(unlockQuestion).mockResolvedValue({ problemList })
  const quiz = await runInPage(useQuiz, { path: QUIZ_PAGE, query: { id: 7, trainingId: 1 } })
  await vi.waitFor(() => expect(quiz.questions.value).toHaveLength(2))
  return quiz
}

beforeEach(() => {
  vi.resetAllMocks()
  storage.clear()
  vi.useFakeTimers({ shouldAdvanceTime: true })
})
afterEach(() => {
  vi.useRealTimers()
})

test('grades nothing before all questions are answered', async () => {
  const { chooseAnswer, submit, result } = await openQuiz()
  chooseAnswer(SECOND, B)
  await submit()
  expect(result.value).toBeUndefined()
})

test('keeps the grades of the other answers when the user changes one', async () => {
  const { chooseAnswer, submit, confirmResult, result, answers } = await openQuiz()
  chooseAnswer(FIRST, A)
  chooseAnswer(SECOND, B)
  await submit()
  expect(result.value).toBe('failed')
  expect(zarvicSubmitAnswer).not.toHaveBeenCalled()

  await confirmResult()
  chooseAnswer(SECOND, C)
  expect(answers.value[FIRST].grade).toBe('right')
  expect(answers.value[SECOND].grade).toBeUndefined()
})

test('says that the user has passed only after the server has accepted the result', async () => {
  const { chooseAnswer, submit, result } = await openQuiz()
  chooseAnswer(FIRST, A)
  chooseAnswer(SECOND, C)
  vi.mocked(zarvicSubmitAnswer).mockRejectedValueOnce(new RequestError('网络异常'))
  await submit()
  await advanceTime(2000)
  expect(result.value).toBeUndefined()
  expect(topPage.value?.path).toBe(QUIZ_PAGE)

  await submit()
  expect(result.value).toBe('passed')
})

test('opens the home tab if the training camp has been closed', async () => {
  const { chooseAnswer, submit } = await openQuiz()
  chooseAnswer(FIRST, A)
  chooseAnswer(SECOND, C)
  const rejection = new RequestError('训练营未开启', 'rejected', { code: CAMP_ERROR.CLOSED })
  vi.mocked(zarvicSubmitAnswer).mockRejectedValueOnce(rejection)
  await submit()
  await advanceTime(2000)
  expect(topPage.value?.path).toBe('pages/index/Index')
})
