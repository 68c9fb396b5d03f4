/*
 * These tests pin down small rules of the video pages without rendering a page. They cover which
 * route a card opens, how unavailable videos and handed-over records are read, which scanned texts
 * count as links, and how the phone's scanner is stopped. Navigation is only recorded, because
 * `push` is a mock, and `opened` turns its calls back into addresses. Mock calls, stubbed globals
 * and storage are shared, so they are reset before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openResource } from '@/features/videos/cards'
import { toVideos } from '@/features/videos/video'
import { push, formatRoute, toQuery } from '@/navigation'
import { parseScannedLink } from '@/pages/home/scanQRcode/scannedLinks'
import { feedback } from '@/platform/feedback'
import { scanWithCamera } from '@/platform/scanner'
import { storage } from '@/platform/storage'
import { takeInitialVideo } from '@/services/content'

// Only `push` is replaced. `formatRoute` and `toQuery` stay real, because `opened` needs them.
vi.mock('@/navigation', async (real) => ({ ...(await real<object>()), push: vi.fn() }))
beforeEach(() => {
  vi.clearAllMocks()
  vi.unstubAllGlobals()
  storage.clear()
})
const opened = () =>
  vi.mocked(push).mock.calls.map(([path, query = {}]) => formatRoute({ path, query: toQuery(query) }))

// For type 1, `teacId` picks the page: 1 leads to the curriculum, 105 to the list of teachers.
// Type 11 opens nothing, so `opened()` is empty and its first entry is undefined.
test.each([
  [{ resourceType: 1, resourceId: 12, teacId: 1 }, '/pages/home/curriculum/Curriculum?columnId=12'],
  [{ resourceType: 1, resourceId: 22, teacId: 105 }, '/pages/home/teachersList/TeachersList?columnId=22&teacherId=105'],
  [{ resourceType: 3, resourceId: 7 }, '/pages/home/audioDetail/audioDetail?audioId=7'],
  [{ resourceType: 4, resourceId: 7 }, '/pages/practicalUser/activityList/ActivityList?strategyId=7'],
  [{ resourceType: 5, resourceId: 2 }, '/pages/grow/checkIntro/CheckIntro?id=2&from=mutual&source=3'],
  [{ resourceType: 6, resourceId: 7 }, '/pages/home/mutualDetail/MutualDetail?id=7'],
  [{ resourceType: 9 }, '/pages/dietPlan/dietHome/DietHome?source=3'],
  [{ resourceType: 11, resourceId: 7 }, undefined],
])('the card %j opens %s', async (video, route) => {
  await openResource(video, false)
  expect(opened()[0]).toBe(route)
})

test('the first self-check form needs the right to it, also where the card names no form', async () => {
  await openResource({ resourceType: 5 }, false)
  expect([feedback.toast?.text, opened()]).toEqual(['暂无权限', []])
  // The refused call recorded no route, so the first entry after this one belongs to the permitted
  // call. Its missing `resourceId` becomes `id=1`.
  await openResource({ resourceType: 5 }, true)
  expect(opened()[0]).toContain('CheckIntro?id=1')
})

test('lost videos keep a place each, and nothing of what they were', () => {
  // Two pages with two lost videos each must give 4 different keys, although ids and positions
  // repeat between the pages.
  const lost = [1, 2].flatMap((page) => toVideos({ videoRecommendPojoList: [{ id: 0, videoName: '旧' }, {}] }, page))
  expect(new Set(lost.map(({ key }) => key)).size).toBe(4)
  expect(lost.some(({ videoName }) => videoName)).toBe(false)
})

// The third column lists the records still stored after reading. A comment without a video and a
// video id of 0 stay there, while an object as the id is removed but not used.
test.each([
  [{ videoId: '12', commentId: 5, isSearch: 12 }, { videoId: 12, commentId: 5, isSearch: true }, []],
  [{ commentId: 5 }, { isSearch: false }, ['skip_videoList_commentId']],
  [{ videoId: 0 }, { isSearch: false }, ['skip_videoList_videoId']],
  [{ videoId: { a: 1 } }, { isSearch: false }, []],
])('the hand-over %j is read as %j and leaves %j', (records, read, left) => {
  for (const [field, value] of Object.entries(records)) storage.set(`skip_videoList_${field}`, value)
  expect(takeInitialVideo()).toEqual(read)
  expect(storage.keys()).toEqual(left)
})

const SITE = 'https://m.velmora.example'
const FEED = '/pages/home/swiperVideoList/SwiperVideoList'
test.each([
  [`${SITE}${FEED}?promoteId=34&vId=12`, { promoteId: '34', vId: '12' }],
  [`${SITE}/pages/mine/mine`, {}],
  [`${SITE}/pages/nowhere/Nowhere`, undefined],
  [`${SITE}.theirs.example${FEED}`, undefined],
  [`${SITE}@theirs.example${FEED}`, undefined],
  [`https://theirs.example/?to=${SITE}${FEED}`, undefined],
  [`看看 ${SITE}${FEED}`, undefined],
  ['', undefined],
])('the code %s has the query %j', (text, query) => {
  expect(parseScannedLink(text, SITE)?.query).toEqual(query)
})

test("the phone's scanner is heard once, and stopped then", () => {
  const heard: Record<string, (text: string) => void> = {}
  const call = vi.fn(async () => undefined)
  // Unsubscribing does nothing here, so the second code still reaches the handler, and
  // `scanWithCamera` itself has to ignore it.
  const on = (name: string, run: (text: string) => void) => ((heard[name] = run), () => {})
  vi.stubGlobal('velmoraBridge', { call, on })
  const news = { onRead: vi.fn(), onError: vi.fn() }
  const stop = scanWithCamera(document.createElement('video'), news)
  heard.scanned('一')
  heard.scanned('二')
  stop()
  expect(news.onRead.mock.calls).toEqual([['一']])
  // `flat` and `filter` reduce the calls to their names. The late `stop()` must not add a second
  // `stopScanner`.
  expect(call.mock.calls.flat().filter(Boolean)).toEqual(['startScanner', 'stopScanner'])
})
