/*
 * Opens the pages of several kinds of lessons through `useDetail`, with a stubbed loader, and
 * checks where the user ends up and what was loaded. The kinds supply the rules under test, such
 * as messages, delays and the parameters of the next lesson, while `load` supplies the record or
 * the error. Navigation is the real module, so the tests read the result from `topPage`. The last
 * test runs `useVideoReports` instead and looks at the reports it sends. All tests share `load`
 * and a fake clock, which are set up again before each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { addPlayCounts, completeLesson, studyDuration } from '@/apis/listening'
import { articleKind, excellentArticleKind } from '@/features/lessons/kinds/articles'
import { campLessonKind } from '@/features/lessons/kinds/campLesson'
import { familyClassKind } from '@/features/lessons/kinds/giftCourses'
import type { LessonKind, LessonRecord } from '@/features/lessons/kinds/lessonKind'
import { audioKind, lectureKind, specialAudioKind, videoKind } from '@/features/lessons/kinds/media'
import { useDetail } from '@/features/lessons/useDetail'
import { back, push, topPage, type Params } from '@/navigation'
import { useVideoReports } from '@/pages/home/videodDetail/useVideoReports'
import { feedback } from '@/platform/feedback'
import { phonePrompt } from '@/store/gate'
import { setBindTel } from '@/store/session'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/growth', () => ({ getShareSetting: async () => ({}) }))
vi.mock('@/apis/member', () => ({ writeHomeworkBlacklistCheck: async () => false }))
// Keeps the other functions of the module and replaces just this one. The mocks without `original`
// replace their module entirely, so a further import from them would have to be added here.
vi.mock('@/apis/study', async (original) => ({ ...(await original<object>()), addFavorites: async () => true }))
vi.mock('@/apis/circle', () => ({ getHomeworkPostList: async () => ({}) }))
vi.mock('@/apis/listening', () => ({
  addPlayCounts: vi.fn(async () => null),
  completeLesson: vi.fn(async () => null),
  studyDuration: vi.fn(async () => null),
}))

type Kind = LessonKind<LessonRecord>
const HOME = 'pages/index/Index'
const load = vi.fn<Kind['load']>()
/**
 * Puts the shared `load` in place of the kind's own loader and sets the first id parameter to 5,
 * unless `query` overrides it. Advancing the clock by 0 ms lets the answer of the loader arrive
 * before the test goes on.
 */
async function open(kind: Kind, query: Params = {}) {
  const detail = await runInPage(() => useDetail({ ...kind, load }), {
    path: kind.path,
    query: { [kind.idParams[0]]: 5, ...query },
  })
  await vi.advanceTimersByTimeAsync(0)
  return detail
}

beforeEach(() => {
  vi.clearAllMocks()
  // The fake clock also moves along with real time, so the tests leave a margin or check a lower
  // bound instead of an exact moment.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  // Clearing the mocks removes their recorded calls, but may keep a rejection set by an earlier
  // test. This line puts the default answer back.
  load.mockResolvedValue({ shelves: true })
})
afterEach(() => {
  vi.useRealTimers()
})

test.each<[string, Kind, string, number]>([
  ['article', articleKind, '该课程已下架', 500],
  ['video', videoKind, '该视频还没有上架', 500],
  ['camp lesson', campLessonKind, '该课程已下架', 1500],
])('a withdrawn %s says so and leads home', async (_, kind, words, ms) => {
  load.mockResolvedValue({ shelves: false })
  await open(kind)
  // The message has to appear while the page is still open. An article, for example, leaves within
  // 500 ms, and the check after 600 ms finds the home page.
  expect([feedback.toast?.text, topPage.value?.path]).toEqual([words, kind.path])
  await vi.advanceTimersByTimeAsync(ms + 100)
  expect(topPage.value?.path).toBe(HOME)
})

test.each<[string, Kind, number | undefined, boolean]>([
  ['a camp lesson that is refused', campLessonKind, 1, true],
  ['a camp lesson without a network', campLessonKind, undefined, false],
  ['a lecture that is no more', lectureKind, 310044, true],
  ['a lecture with another refusal', lectureKind, 1, false],
])('%s', async (_, kind, code, leaves) => {
  // A code stands for a refusal by the server; without one, the response was lost. A camp lesson
  // leaves after the refusal but stays after the loss, and of the two lecture codes just 310044
  // leads home.
  load.mockRejectedValue(new RequestError('没有', code ? 'rejected' : 'responseLost', { code }))
  await open(kind)
  // Longer than the 1500 ms that a withdrawn camp lesson takes to leave, so a page that is still
  // open has really stayed.
  await vi.advanceTimersByTimeAsync(2000)
  expect(topPage.value?.path).toBe(leaves ? HOME : kind.path)
})

test.each<[string, Kind, Params]>([
  ['excellent article', excellentArticleKind, { articleId: '6' }],
  ['audio', audioKind, { audioId: '6', order: 'asc' }],
  ['special audio', specialAudioKind, { audioId: '6', order: 'asc', pageType: 'learningZone' }],
  ['lecture', lectureKind, { publicLectureId: '6', order: 'asc' }],
])('the next %s keeps only what belongs to its list', async (_, kind, query) => {
  // Opens each kind with more parameters than it may pass on. For audio, `order` survives while
  // `typeId` and `title` are dropped; an excellent article drops `order` as well.
  const detail = await open(kind, { order: 'asc', typeId: 7, title: '故事' })
  detail.openNeighbour(6)
  await vi.waitFor(() => expect(topPage.value?.query).toEqual(query))
})

test.each<[string, Kind, Params, number]>([
  ['an article', articleKind, { id: '5', type: 'article' }, 2],
  ['an audio lesson', audioKind, { id: '5', type: 'audio' }, 1],
  ['a camp lesson', campLessonKind, { id: '5', type: 'course', types: 'zarvic' }, 2],
])('writing under %s, and what is loaded after it', async (_, kind, query, loads) => {
  // The first load happens on opening. Coming back from the form loads an article or a camp lesson
  // a second time, but not an audio lesson.
  await (await open(kind)).write()
  expect(topPage.value?.query).toEqual(query)
  await back()
  await vi.advanceTimersByTimeAsync(500)
  expect(load).toHaveBeenCalledTimes(loads)
})

test('what the page had asked for before a tap on “收藏”, and hears after it, takes nothing back', async () => {
  const { request, favourite } = await open(articleKind)
  let answer = (_: LessonRecord) => {}
  // Holds back the answer to the reload. The promise runs its callback at once, so `answer` can
  // already resolve it when it is called below.
  load.mockReturnValueOnce(new Promise((done) => (answer = done)))
  void request.reload()
  load.mockResolvedValue({ shelves: true, favorites: 1 } as LessonRecord)
  await favourite.toggle()
  // The older answer arrives last and has no `favorites`. If it were applied, it would undo the
  // favorite that was just set.
  answer({ shelves: true })
  await vi.advanceTimersByTimeAsync(0)
  expect(favourite.isFavourite.value).toBe(true)
})

test('homework on a gift course asks for no phone', async () => {
  const detail = await open(familyClassKind)
  setBindTel(false)
  await detail.write()
  expect([phonePrompt.isShown, topPage.value?.query]).toEqual([false, { id: '5', type: 'course' }])
})

test('a video counts each viewing and each end, and its time runs on under other pages', async () => {
  const { position, onStart, onEnded } = await runInPage(() => useVideoReports('5'))
  onStart()
  // A start at 8 seconds continues the same viewing, so it isn't counted again. After `onEnded`,
  // the next start counts as a new viewing even though the position is still 8.
  position.value = 8
  onStart()
  expect(addPlayCounts).toHaveBeenCalledOnce()
  onEnded()
  onStart()
  expect(addPlayCounts).toHaveBeenCalledTimes(2)
  expect(vi.mocked(completeLesson).mock.calls).toEqual([[{ pkId: '5', type: 'video' }]])

  await vi.advanceTimersByTimeAsync(50_000)
  // The video page is now covered by another one. Its 50 seconds and the 30 under the other page
  // have to add up to at least 80 in the report.
  await push('pages/cycle/trendDetail/TrendDetail')
  await vi.advanceTimersByTimeAsync(30_000)
  await open(articleKind)
  expect(vi.mocked(studyDuration).mock.calls[0][0]?.duration).toBeGreaterThanOrEqual(80)
})
