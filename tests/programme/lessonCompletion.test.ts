/** When students have completed an audio or a video lesson, and how they can retry after an error. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { recordZarvicMediaProgress, saveFullStudy } from '@/apis/programme'
import { useLessonCompletion } from '@/pages/zarvic/course/useLessonCompletion'
import { feedback } from '@/platform/feedback'
import { waitForPromises } from '../support/clock'
import { createDeferred } from '../support/deferred'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/programme', () => ({
  recordZarvicMediaProgress: vi.fn(),
  saveFullStudy: vi.fn(),
}))
const reportProgress = vi.mocked(recordZarvicMediaProgress)
const saveLesson = vi.mocked(saveFullStudy)

const RECORDING_SECONDS = 12
const createConnectionError = () => new RequestError('网络异常，请稍后再试!')

/** Opens a lesson that, according to the server, the student hasn't completed yet. */
function openLesson(resourceType: 'AUDIO' | 'VIDEO') {
  const scope = { activityId: 7, studentId: 9, contentId: 11, resourceId: 21, scheduleId: 0, resourceType }
  const kind = resourceType === 'VIDEO' ? 'video' : 'listening'
  const wasCompleted = false
  return runInPage(() => useLessonCompletion(scope, () => kind, wasCompleted))
}

beforeEach(() => {
  vi.resetAllMocks()
  localStorage.clear()
  feedback.toast = undefined
})

describe('audio lessons', () => {
  /** Creates the server's response to a report. It says whether the student has listened long enough. */
  const createProgress = (completed: boolean) => ({
    completed,
    requiredSeconds: RECORDING_SECONDS,
    listenedSeconds: completed ? RECORDING_SECONDS : 1,
  })
  const getReportedStates = () => reportProgress.mock.calls.map(([, fields]) => fields?.playbackState)

  beforeEach(() => {
    reportProgress.mockResolvedValue(createProgress(false))
  })

  /** Plays the whole recording. The player tells the lesson its position four times a second. */
  function playToEnd(lesson: Awaited<ReturnType<typeof openLesson>>) {
    const startedAt = 10_000
    const dateNow = vi.spyOn(Date, 'now').mockReturnValue(startedAt)
    lesson.reportPlayback('START', 0)
    for (let position = 0.25; position <= RECORDING_SECONDS; position += 0.25) {
      dateNow.mockReturnValue(startedAt + position * 1000)
      lesson.reportPlayback('PLAYING', position)
    }
    lesson.reportPlayback('ENDED', RECORDING_SECONDS)
    // Audio players also report a pause at the end. The lesson must not send that to the server.
    lesson.reportPlayback('PAUSED', RECORDING_SECONDS)
    dateNow.mockRestore()
  }

  test('an audio lesson sends a report every five seconds, one after the other, and none after the end', async () => {
    const firstResponse = createDeferred<ReturnType<typeof createProgress>>()
    reportProgress.mockReturnValueOnce(firstResponse.promise)
    const lesson = await openLesson('AUDIO')
    playToEnd(lesson)
    await waitForPromises()
    expect(getReportedStates()).toEqual(['START'])

    firstResponse.resolve(createProgress(false))
    await waitForPromises()
    expect(getReportedStates()).toEqual(['START', 'PLAYING', 'PLAYING', 'ENDED'])
  })

  test('an audio lesson is not completed if the server says that the student has to listen to more of it', async () => {
    const lesson = await openLesson('AUDIO')
    playToEnd(lesson)
    await waitForPromises()
    await lesson.complete()
    // The button sends the last report again, in case the server hasn't received it.
    expect(getReportedStates()).toEqual(['START', 'PLAYING', 'PLAYING', 'ENDED', 'ENDED'])
    expect(feedback.toast?.text).toBe('请完成本节课程学习后再提交')
    expect(saveLesson).not.toHaveBeenCalled()
  })

  test('an audio lesson is not called unfinished if the connection is lost after its end', async () => {
    const lesson = await openLesson('AUDIO')
    reportProgress.mockRejectedValue(createConnectionError())
    lesson.reportPlayback('ENDED', RECORDING_SECONDS)
    await lesson.complete()
    expect(feedback.toast?.text).toBe('收听进度暂未同步，请检查网络后重试')
  })

  test('an audio lesson can be completed with the button after the last report and the first attempt have failed', async () => {
    const lesson = await openLesson('AUDIO')
    reportProgress.mockRejectedValueOnce(createConnectionError()).mockResolvedValue(createProgress(true))
    lesson.reportPlayback('ENDED', RECORDING_SECONDS)
    await waitForPromises()
    expect(lesson.texts.value.hint).toBe('收听进度暂未同步，请检查网络后重试')

    saveLesson.mockRejectedValueOnce(createConnectionError())
    await lesson.complete()
    expect(lesson.texts.value.button).toBe('重试同步学习进度')
    expect(lesson.isCompleted.value).toBe(false)

    await lesson.complete()
    expect(lesson.texts.value.button).toBe('本节已完成')
    expect(saveLesson).toHaveBeenCalledTimes(2)
  })
})

describe('video lessons', () => {
  test('a video lesson can be completed without watching the video again if there was no connection at its end', async () => {
    const lesson = await openLesson('VIDEO')
    lesson.videoReports.onEnded()
    const sendReportAgain = async () => {} // The page would call this after a tap on the button.
    lesson.videoReports.onReportFailed(sendReportAgain)
    expect(lesson.canComplete.value).toBe(true)
    expect(lesson.texts.value.button).toBe('重试同步学习进度')

    // The phone remembers the watched video until the lesson is saved. The page then reports it again.
    const reopenedLesson = await openLesson('VIDEO')
    expect(reopenedLesson.videoReports.mustReportOnLoad).toBe(true)
    reopenedLesson.videoReports.onReported()
    await waitForPromises()
    expect(reopenedLesson.isCompleted.value).toBe(true)

    const completedLesson = await openLesson('VIDEO')
    expect(completedLesson.videoReports.mustReportOnLoad).toBe(false)
  })

  test('a video lesson can be completed with the button if saving it fails at first', async () => {
    const lesson = await openLesson('VIDEO')
    lesson.videoReports.onEnded()
    saveLesson.mockRejectedValueOnce(createConnectionError())
    lesson.videoReports.onReported()
    await waitForPromises()
    expect(lesson.isCompleted.value).toBe(false)
    expect(lesson.canComplete.value).toBe(true)

    await lesson.complete()
    expect(lesson.isCompleted.value).toBe(true)
  })
})
