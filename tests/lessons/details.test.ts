import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { addPlayCounts, completeLesson, studyDuration } from '@/apis/listening'
import { article, excellentArticle } from '@/features/lessons/kinds/articles'
import { campLesson } from '@/features/lessons/kinds/campLesson'
import { familyClassCourse } from '@/features/lessons/kinds/giftCourses'
import type { DetailKind, Shelved } from '@/features/lessons/kinds/kind'
import { audio, lecture, specialAudio, video } from '@/features/lessons/kinds/media'
import { useDetail } from '@/features/lessons/useDetail'
import { back, push, topPage, type Params } from '@/navigation'
import { useWatching } from '@/pages/home/videodDetail/useWatching'
import { feedback } from '@/platform/feedback'
import { phonePrompt } from '@/store/gate'
import { setBindTel } from '@/store/session'
import { onPage } from '../support/onPage'

vi.mock('@/apis/growth', () => ({ getShareSetting: async () => ({}) }))
vi.mock('@/apis/member', () => ({ writeHomeworkBlacklistCheck: async () => false }))
vi.mock('@/apis/study', async (original) => ({ ...(await original<object>()), addFavorites: async () => true }))
vi.mock('@/apis/circle', () => ({ getHomeworkPostList: async () => ({}) }))
vi.mock('@/apis/listening', () => ({
  addPlayCounts: vi.fn(async () => null),
  completeLesson: vi.fn(async () => null),
  studyDuration: vi.fn(async () => null),
}))

type Kind = DetailKind<Shelved>
const HOME = 'pages/index/Index'
const load = vi.fn<Kind['load']>()
async function open(kind: Kind, query: Params = {}) {
  const detail = await onPage(() => useDetail({ ...kind, load }), {
    path: kind.path,
    query: { [kind.ids[0]]: 5, ...query },
  })
  await vi.advanceTimersByTimeAsync(0)
  return detail
}

beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers({ shouldAdvanceTime: true })
  load.mockResolvedValue({ shelves: true })
})
afterEach(() => {
  vi.useRealTimers()
})

test.each<[string, Kind, string, number]>([
  ['article', article, '该课程已下架', 500],
  ['video', video, '该视频还没有上架', 500],
  ['camp lesson', campLesson, '该课程已下架', 1500],
])('a withdrawn %s says so and leads home', async (_, kind, words, ms) => {
  load.mockResolvedValue({ shelves: false })
  await open(kind)
  expect([feedback.toast?.text, topPage.value?.path]).toEqual([words, kind.path])
  await vi.advanceTimersByTimeAsync(ms + 100)
  expect(topPage.value?.path).toBe(HOME)
})

test.each<[string, Kind, number | undefined, boolean]>([
  ['a camp lesson that is refused', campLesson, 1, true],
  ['a camp lesson without a network', campLesson, undefined, false],
  ['a lecture that is no more', lecture, 310044, true],
  ['a lecture with another refusal', lecture, 1, false],
])('%s', async (_, kind, code, leaves) => {
  load.mockRejectedValue(new RequestError('没有', { code }))
  await open(kind)
  await vi.advanceTimersByTimeAsync(2000)
  expect(topPage.value?.path).toBe(leaves ? HOME : kind.path)
})

test.each<[string, Kind, Params]>([
  ['excellent article', excellentArticle, { articleId: '6' }],
  ['audio', audio, { audioId: '6', order: 'asc' }],
  ['special audio', specialAudio, { audioId: '6', order: 'asc', pageType: 'learningZone' }],
  ['lecture', lecture, { publicLectureId: '6', order: 'asc' }],
])('the next %s keeps only what belongs to its list', async (_, kind, query) => {
  const detail = await open(kind, { order: 'asc', typeId: 7, title: '故事' })
  detail.goTo(6)
  await vi.waitFor(() => expect(topPage.value?.query).toEqual(query))
})

test.each<[string, Kind, Params, number]>([
  ['an article', article, { id: '5', type: 'article' }, 2],
  ['an audio lesson', audio, { id: '5', type: 'audio' }, 1],
  ['a camp lesson', campLesson, { id: '5', type: 'course', types: 'zarvic' }, 2],
])('writing under %s, and what is loaded after it', async (_, kind, query, loads) => {
  await (await open(kind)).write()
  expect(topPage.value?.query).toEqual(query)
  await back()
  await vi.advanceTimersByTimeAsync(500)
  expect(load).toHaveBeenCalledTimes(loads)
})

test('what the page had asked for before a tap on “收藏”, and hears after it, takes nothing back', async () => {
  const { record, favourite } = await open(article)
  let answer = (_: Shelved) => {}
  load.mockReturnValueOnce(new Promise((done) => (answer = done)))
  void record.reload()
  load.mockResolvedValue({ shelves: true, favorites: 1 } as Shelved)
  await favourite.toggle()
  answer({ shelves: true })
  await vi.advanceTimersByTimeAsync(0)
  expect(favourite.on.value).toBe(true)
})

test('homework on a gift course asks for no phone', async () => {
  const detail = await open(familyClassCourse)
  setBindTel(false)
  await detail.write()
  expect([phonePrompt.shown, topPage.value?.query]).toEqual([false, { id: '5', type: 'course' }])
})

test('a video counts each viewing and each end, and its time runs on under other pages', async () => {
  const { position, started, ended } = await onPage(() => useWatching('5'))
  started()
  position.value = 8
  started()
  expect(addPlayCounts).toHaveBeenCalledOnce()
  ended()
  started()
  expect(addPlayCounts).toHaveBeenCalledTimes(2)
  expect(vi.mocked(completeLesson).mock.calls).toEqual([[{ pkId: '5', type: 'video' }]])

  await vi.advanceTimersByTimeAsync(50_000)
  await push('pages/cycle/trendDetail/TrendDetail')
  await vi.advanceTimersByTimeAsync(30_000)
  await open(article)
  expect(vi.mocked(studyDuration).mock.calls[0][0]?.duration).toBeGreaterThanOrEqual(80)
})
