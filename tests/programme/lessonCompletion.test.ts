import { beforeEach, describe, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { recordZarvicMediaProgress, saveFullStudy } from '@/apis/programme'
import { useLessonCompletion } from '@/pages/zarvic/course/useLessonCompletion'
import { feedback } from '@/platform/feedback'
import { waitForPromises } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/programme', () => ({
  recordZarvicMediaProgress: vi.fn(),
  saveFullStudy: vi.fn(),
}))

const createConnectionError = () => new RequestError('网络异常，请稍后再试!')
const createScope = (resourceType: 'AUDIO' | 'VIDEO') => ({
  activityId: 7,
  studentId: 9,
  contentId: 11,
  resourceId: 21,
  scheduleId: 0,
  resourceType,
})

beforeEach(() => {
  vi.resetAllMocks()
  localStorage.clear()
})

describe('an audio lesson', () => {
  const reportProgress = vi.mocked(recordZarvicMediaProgress)
  const createProgress = (completed: boolean) => ({ completed, requiredSeconds: 30, listenedSeconds: 1 })
  const getReportedStates = () => reportProgress.mock.calls.map(([, fields]) => fields?.playbackState)

  /** Opens a lesson that the student hasn't listened to yet. */
  function openLesson() {
    reportProgress.mockResolvedValue(createProgress(false))
    return runInPage(() => useLessonCompletion(createScope('AUDIO'), () => 'listening', false))
  }

  /** Plays the recording for 12 seconds. The player reports its position four times a second. */
  function playToEnd(lesson: Awaited<ReturnType<typeof openLesson>>) {
    const startedAt = 10_000
    const dateNow = vi.spyOn(Date, 'now').mockReturnValue(startedAt)
    lesson.reportPlayback('START', 0)
    for (let elapsedMs = 250; elapsedMs <= 12_000; elapsedMs += 250) {
      dateNow.mockReturnValue(startedAt + elapsedMs)
      lesson.reportPlayback('PLAYING', elapsedMs / 1000)
    }
    lesson.reportPlayback('ENDED', 12)
    lesson.reportPlayback('PAUSED', 12)
    dateNow.mockRestore()
  }

  test('sends a report every five seconds, one after the other, and none after the end', async () => {
    const lesson = await openLesson()
    playToEnd(lesson)
    await Promise.resolve()
    expect(getReportedStates()).toEqual(['START'])
    await waitForPromises()
    expect(getReportedStates()).toEqual(['START', 'PLAYING', 'PLAYING', 'ENDED'])
  })

  test('is not completed if the server says that the student has to listen to more of it', async () => {
    const lesson = await openLesson()
    playToEnd(lesson)
    await waitForPromises()
    await lesson.complete()
    // The button repeats the last report, in case the server hasn't received that.
    expect(getReportedStates()).toEqual(['START', 'PLAYING', 'PLAYING', 'ENDED', 'ENDED'])
    expect(feedback.toast?.text).toBe('请完成本节课程学习后再提交')
    expect(saveFullStudy).not.toHaveBeenCalled()
  })

  test('can be completed with the button after the last report and the first attempt have failed', async () => {
    const lesson = await openLesson()
    reportProgress.mockRejectedValueOnce(createConnectionError()).mockResolvedValue(createProgress(true))
    lesson.reportPlayback('ENDED', 40)
    await waitForPromises()
    expect(lesson.texts.value.hint).toBe('收听进度暂未同步，请检查网络后重试')

    vi.mocked(saveFullStudy).mockRejectedValueOnce(createConnectionError())
    await lesson.complete()
    expect(lesson.texts.value.button).toBe('重试同步学习进度')
    expect(lesson.isCompleted.value).toBe(false)

    await lesson.complete()
    expect(lesson.texts.value.button).toBe('本节已完成')
    expect(saveFullStudy).toHaveBeenCalledTimes(2)
  })
})

test('a video that was watched without a connection can be completed when the lesson is opened again', async () => {
  const openLesson = () => runInPage(() => useLessonCompletion(createScope('VIDEO'), () => 'video', false))
  const lesson = await openLesson()
  lesson.video.onEnded()
  lesson.video.onReportFailed(async () => {})
  expect(lesson.canComplete.value).toBe(true)
  expect(lesson.texts.value.button).toBe('重试同步学习进度')

  const reopenedLesson = await openLesson()
  expect(reopenedLesson.video.wasWatched).toBe(true)
  vi.mocked(saveFullStudy).mockRejectedValueOnce(createConnectionError())
  reopenedLesson.video.onReported()
  await waitForPromises()
  expect(reopenedLesson.isCompleted.value).toBe(false)
  expect(reopenedLesson.canComplete.value).toBe(true)

  await reopenedLesson.complete()
  expect(reopenedLesson.isCompleted.value).toBe(true)
  const completedLesson = await openLesson()
  expect(completedLesson.video.wasWatched).toBe(false)
})
