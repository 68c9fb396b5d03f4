/*
 * Tests how programme pages load and lose their content, and how lessons report progress and get
 * completed. The API functions are mocked, so each test decides whether a request succeeds, is
 * refused or gets no answer. Each group has its own `open`, which runs the composable inside a
 * page. Requests are answered asynchronously, so the tests wait for pending promises before they
 * look at the result, or look earlier on purpose to see the state in between.
 */
import { describe, expect, test, vi } from 'vitest'
import { createRejection, RequestError } from '@/apis/http'
import { recordZarvicMediaProgress, saveFullStudy } from '@/apis/practice'
import { useProgrammePage, type ProgrammePageOptions } from '@/features/programme/useProgrammePage'
import { back, push } from '@/navigation'
import { useLessonCompletion } from '@/pages/zarvic/course/useLessonCompletion'
import { feedback } from '@/platform/feedback'
import { endSession, startSession } from '@/store/session'
import { waitForPromises } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/practice', () => ({
  recordZarvicMediaProgress: vi.fn(),
  saveFullStudy: vi.fn(),
}))

/**
 * A request that got no answer, unlike `refusal`, which stands for an answer of the server. Pages
 * keep their content after the first and drop it after the second.
 */
const offline = () => new RequestError('网络异常，请稍后再试!')
const refusal = (msg: string) => createRejection({ code: 1, msg })

describe('a programme page', () => {
  // Opens a page whose first load has already finished. `more` is spread last, so a test can
  // replace any default, such as the scope.
  async function open(more: Partial<ProgrammePageOptions<number, string>> = {}) {
    const load = vi.fn(async () => 'first')
    const page = await runInPage(() =>
      useProgrammePage({ scope: 7, load, invalidEntry: { title: '入口无效' }, leavePage: () => {}, ...more }),
    )
    await waitForPromises()
    return { ...page, load }
  }

  test('with a bad entry asks nothing, and offers the way back', async () => {
    const leavePage = vi.fn()
    const { pageState, load, runStateAction } = await open({ scope: null, leavePage })
    expect(pageState.value).toEqual({ state: 'error', title: '入口无效', actionLabel: '返回' })
    runStateAction()
    expect([load.mock.calls.length, leavePage.mock.calls.length]).toEqual([0, 1])
  })

  test('keeps its content without a network, and loses it to a refusal', async () => {
    const { pageState, data, load, reload, getFreshData } = await open()
    load.mockRejectedValueOnce(offline())
    // The caller gets the error, but the page itself stays as it was.
    await expect(getFreshData()).rejects.toThrow('网络异常')
    expect([pageState.value, data.value]).toEqual([undefined, 'first'])
    load.mockRejectedValueOnce(refusal('ZV_PERIOD_ACCESS_DENIED'))
    await reload()
    expect([pageState.value?.state, data.value]).toEqual(['forbidden', undefined])
    for (const words of ['ZV_AUTH_REQUIRED', '无token信息']) {
      // This load succeeds and brings the page back to normal, so that the refusal after it hits a
      // working page for both messages.
      await reload()
      load.mockRejectedValueOnce(refusal(words))
      await reload()
      expect(pageState.value).toMatchObject({ state: 'unauthenticated', actionLabel: '登录' })
    }
  })

  test('shows nothing of a login that has ended, and fills itself for the next', async () => {
    const { pageState, data, load } = await open({ loggedOut: { title: '请先登录' } })
    endSession('expired')
    await waitForPromises()
    // The count is still 1: the page asks for nothing while nobody is logged in.
    expect([pageState.value?.title, data.value, load.mock.calls.length]).toEqual(['请先登录', undefined, 1])
    load.mockResolvedValue('second')
    // The new login alone makes the page load; the test doesn't call `reload`.
    startSession({ token: 'u', userinfo: { userId: 2 } })
    await waitForPromises()
    expect([pageState.value, data.value]).toEqual([undefined, 'second'])
  })

  test('that refreshes keeps its content while it is covered, and until the new one is there', async () => {
    const { pageState, data, load, getFreshData } = await open({ reloadOnReturn: true })
    await push('pages/zarvic/class/Index')
    // While another page covers this one, asking for fresh data yields undefined and leaves the
    // content alone.
    expect([await getFreshData(), pageState.value, data.value]).toEqual([undefined, undefined, 'first'])
    load.mockResolvedValue('second')
    await back()
    // The new answer is still on its way here, and the old content stays visible without a loading
    // state.
    expect([pageState.value, data.value]).toEqual([undefined, 'first'])
    await waitForPromises()
    expect(data.value).toBe('second')
  })
})

describe('a lesson to listen to', () => {
  const scope = {
    activityId: 7,
    studentId: 9,
    contentId: 11,
    resourceId: 21,
    scheduleId: 0,
    resourceType: 'AUDIO' as const,
  }
  const report = vi.mocked(recordZarvicMediaProgress)
  const heard = (completed: boolean) => ({ completed, requiredSeconds: 30, listenedSeconds: 1 })
  const states = () => report.mock.calls.map(([, fields]) => fields?.playbackState)
  function open() {
    // The reset also removes the results set by earlier tests, so the default answer has to be set
    // after it.
    vi.resetAllMocks()
    report.mockResolvedValue(heard(false))
    return runInPage(() => useLessonCompletion(scope, () => 'listening', false))
  }

  test('reports at most every five seconds, one after the other, and no pause after the end', async () => {
    const lesson = await open()
    const clock = vi.spyOn(Date, 'now').mockReturnValue(10_000)
    lesson.reportPlayback('START', 0)
    // Each step is a quarter of a second. Of these 48 calls only two are sent, those at 5 and 10
    // seconds. The loop never yields, so no answer can arrive in between.
    for (let ms = 250; ms <= 12_000; ms += 250) {
      clock.mockReturnValue(10_000 + ms)
      lesson.reportPlayback('PLAYING', ms / 1000)
    }
    lesson.reportPlayback('ENDED', 12)
    lesson.reportPlayback('PAUSED', 12)
    clock.mockRestore()
    // Lets a single microtask pass, which is too short for the answer to the first report. The
    // others must still be waiting in line.
    await Promise.resolve()
    expect(states()).toEqual(['START'])
    await waitForPromises()
    expect(states()).toEqual(['START', 'PLAYING', 'PLAYING', 'ENDED'])

    await lesson.complete()
    // The button sent a fifth report. Its answer still says that the lesson is not completed, so
    // nothing is saved.
    expect([states().length, feedback.toast?.text]).toEqual([5, '请完成本节课程学习后再提交'])
    expect(saveFullStudy).not.toHaveBeenCalled()
  })

  test('a lost last report and a lost save are both made up for by the button', async () => {
    const lesson = await open()
    // Only the first report is lost. Later ones are answered with a completed lesson.
    report.mockRejectedValueOnce(offline()).mockResolvedValue(heard(true))
    lesson.reportPlayback('ENDED', 40)
    await waitForPromises()
    expect(lesson.texts.value.hint).toBe('收听进度暂未同步，请检查网络后重试')
    vi.mocked(saveFullStudy).mockRejectedValueOnce(offline())
    // The first tap repeats the lost report, but then the save fails. The second tap saves again,
    // which makes two calls in total.
    await lesson.complete()
    expect([lesson.texts.value.button, lesson.isCompleted.value]).toEqual(['重试同步学习进度', false])
    await lesson.complete()
    expect([lesson.texts.value.button, vi.mocked(saveFullStudy).mock.calls.length]).toEqual(['本节已完成', 2])
  })
})

test('a film that was watched counts in the end, also after its page was left', async () => {
  vi.resetAllMocks()
  // Traces of a watched film can outlast a page, so the test starts with empty storage.
  localStorage.clear()
  const scope = {
    activityId: 7,
    studentId: 9,
    contentId: 12,
    resourceId: 22,
    scheduleId: 0,
    resourceType: 'VIDEO' as const,
  }
  const open = () => runInPage(() => useLessonCompletion(scope, () => 'video', false))
  const lesson = await open()
  lesson.onVideoEnded()
  // The argument is the function that sends the report again. Here it succeeds and does nothing.
  lesson.onVideoReportFailed(async () => {})
  expect([lesson.canComplete.value, lesson.texts.value.button]).toEqual([true, '重试同步学习进度'])

  // The first page never saved anything, yet the new one knows that the film was watched.
  const again = await open()
  expect(again.wasVideoWatched).toBe(true)
  vi.mocked(saveFullStudy).mockRejectedValueOnce(offline())
  // A successful report starts the save by itself. As that save fails, the button has to stay
  // usable.
  again.onVideoReported()
  await waitForPromises()
  expect([again.isCompleted.value, again.canComplete.value]).toEqual([false, true])
  await again.complete()
  // Once the save has succeeded, the note about the watched film is gone, as a third page shows.
  expect([again.isCompleted.value, (await open()).wasVideoWatched]).toEqual([true, false])
})
