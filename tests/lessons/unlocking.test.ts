/*
 * Tests the way to an unlocked camp lesson: the end of a film is reported, the list of lessons is
 * loaded, and a quiz is passed. The API modules are mocked, so each test decides how the server
 * answers. `useCamp` is tested with outdated lists and with a report whose response was lost,
 * `useQuiz` with grading and with the submission of a pass. Fake timers let the tests skip the
 * waiting times.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { completeCampLesson } from '@/apis/listening'
import { getZarvicCourseList, unlockQuestion, zarvicSubmitAnswer } from '@/apis/study'
import { topPage } from '@/navigation'
import { useQuiz } from '@/pages/home/zarvicTrainingAnswer/useQuiz'
import { useCamp } from '@/pages/home/zarvicTrainingList/useCamp'
import { reportFinishedCampLesson } from '@/services/campLessons'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/listening', () => ({ completeCampLesson: vi.fn() }))
vi.mock('@/apis/study', () => ({ getZarvicCourseList: vi.fn(), unlockQuestion: vi.fn(), zarvicSubmitAnswer: vi.fn() }))
beforeEach(() => {
  vi.resetAllMocks()
  // The clock also moves by itself, so that code which waits for a timer doesn't hang while a test
  // awaits it.
  vi.useFakeTimers({ shouldAdvanceTime: true })
})
afterEach(() => {
  vi.useRealTimers()
})

test('a list that the server keeps calling out of date is asked for three times more, then the member decides', async () => {
  // Each call creates a new rejected promise, so every repetition fails in the same way.
  vi.mocked(getZarvicCourseList).mockImplementation(() =>
    Promise.reject(new RequestError('有调整', 'rejected', { code: 10002 })),
  )
  const { request, isOutdated } = await runInPage(useCamp, { query: { id: 1 } })
  await vi.advanceTimersByTimeAsync(20_000)
  // The first request and three repetitions make four calls. The 20 seconds leave room for a
  // fifth, which would fail the test.
  expect([vi.mocked(getZarvicCourseList).mock.calls.length, isOutdated.value]).toEqual([4, true])
  vi.mocked(getZarvicCourseList).mockResolvedValue({})
  await request.reload()
  await vi.waitFor(() => expect(isOutdated.value).toBe(false))
})

test('a film whose end the server didn’t hear of counts before the lessons are listed', async () => {
  // Only the first report fails. Later calls return `undefined`, which counts as success.
  vi.mocked(completeCampLesson).mockRejectedValueOnce(new RequestError('网络异常', 'responseLost'))
  await expect(reportFinishedCampLesson(7)).rejects.toThrow()
  vi.mocked(getZarvicCourseList).mockResolvedValue({})
  const { request } = await runInPage(useCamp, { query: { id: 1 } })
  await vi.waitFor(() => expect(request.data.value).toEqual({}))
  await request.reload()
  // The second call repeats the lost report with the same id. Although the list is loaded twice,
  // there is no third call, so a report that got through isn't sent again.
  expect(vi.mocked(completeCampLesson).mock.calls).toEqual([[{ courseId: 7 }], [{ courseId: 7 }]])
})

async function openQuiz() {
  // The index serves as the id, which gives the problems 0 and 1. The right answers are at index 0
  // (`a`) and index 2 (`C`), so upper and lower case are both covered.
  const problemList = ['a', 'C'].map((rightAnswers, problemId) => ({ problemId, rightAnswers }))
  vi.mocked(unlockQuestion).mockResolvedValue({ problemList })
  const quiz = await runInPage(useQuiz, { query: { id: 7, trainingId: 1 } })
  await vi.waitFor(() => expect(quiz.questions.value).toHaveLength(2))
  return quiz
}

test('only a whole quiz is graded, and a changed answer loses only its own grade', async () => {
  const { chooseAnswer, submit, confirmResult, result, answers } = await openQuiz()
  // This answers only the second question, and wrongly: index 1 is B, but C is right.
  chooseAnswer(1, 1)
  await submit()
  expect(result.value).toBeUndefined()
  chooseAnswer(0, 0)
  await submit()
  expect(result.value).toBe('failed')
  await confirmResult()
  chooseAnswer(1, 2)
  // Question 0 keeps its grade. Question 1 has a new answer that hasn't been submitted, so it has
  // no grade yet.
  expect([answers.value[0].grade, answers.value[1].grade]).toEqual(['right', undefined])
  expect(zarvicSubmitAnswer).not.toHaveBeenCalled()
})

test('a pass is told only once the server has agreed; a closed camp leads home', async () => {
  const { chooseAnswer, submit, result } = await openQuiz()
  chooseAnswer(0, 0)
  chooseAnswer(1, 2)
  vi.mocked(zarvicSubmitAnswer).mockRejectedValueOnce(new RequestError('网络异常'))
  await submit()
  await vi.advanceTimersByTimeAsync(2000)
  // After two seconds the quiz is still the top page. The id is text here, although it was opened
  // with the number 7.
  expect([result.value, topPage.value?.query.id]).toEqual([undefined, '7'])
  await submit()
  expect(result.value).toBe('passed')

  // The pass is cleared, so the next submission starts without a result. Both right answers are
  // still chosen.
  result.value = undefined
  vi.mocked(zarvicSubmitAnswer).mockRejectedValueOnce(new RequestError('训练营未开启', 'rejected', { code: 10001 }))
  await submit()
  await vi.advanceTimersByTimeAsync(2000)
  expect(topPage.value?.path).toBe('pages/index/Index')
})
