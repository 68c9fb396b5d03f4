/** Tests what the detail pages of all kinds of lessons have in common, and where the kinds differ. */

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { h, nextTick } from 'vue'
import { RequestError } from '@/apis/http'
import { LECTURE_GONE_ERROR } from '@/apis/records/lessons'
import { articleKind, classReviewArticleKind } from '@/features/lessons/kinds/articles'
import { campLessonKind } from '@/features/lessons/kinds/campLesson'
import { familyClassKind } from '@/features/lessons/kinds/giftCourses'
import type { LessonKind, LessonRecord } from '@/features/lessons/kinds/lessonKind'
import { audioKind, lectureKind, learningZoneAudioKind, videoKind } from '@/features/lessons/kinds/media'
import LessonDetailPage from '@/features/lessons/LessonDetailPage.vue'
import { useLessonDetail } from '@/features/lessons/useLessonDetail'
import { back, topPage, type Params } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { phonePrompt } from '@/store/gate'
import { setHasPhone } from '@/store/session'
import { advanceTime } from '../support/clock'
import { createDeferred } from '../support/deferred'
import { renderOnPage } from '../support/renderOnPage'
import { runInPage } from '../support/runInPage'

// The requests that the detail page sends besides the one for the lesson.
vi.mock('@/apis/share', () => ({ getShareSetting: async () => ({}) }))
// Both answers are the same for each kind of lesson, so differences between the cases can't come
// from the homework below a lesson.
vi.mock('@/apis/circle', () => ({
  writeHomeworkBlacklistCheck: async () => false,
  getHomeworkPostList: async () => ({}),
}))
// The real module is spread first and `addFavorites` comes after it, so this one request is
// replaced while the other exports stay real. In the reverse order, the real function would win.
vi.mock('@/apis/lessons', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  addFavorites: async () => true,
}))
vi.mock('@/apis/reports', () => ({ completeLesson: async () => null, addToTotalStudyTime: async () => null }))

/**
 * The tables below mix kinds whose records have different fields. This common type lets one table
 * and one helper take them all.
 */
type AnyLessonKind = LessonKind<LessonRecord>

const HOME_TAB = 'pages/index/Index'
const LESSON_ID = 5
const NEXT_LESSON_ID = 6

/** After this time, an error that opens the home tab has done so. */
const LEAVE_TIME_MS = 2000

/** A code to which the app doesn't react in any special way. */
const ORDINARY_CODE = 1
/**
 * The code decides how the page reacts, so each test passes the code that it needs. The network
 * error below has no code, because no answer of the server has arrived.
 */
const createRejection = (code: number) => new RequestError('没有', 'rejected', { code })
const networkError = new RequestError('没有', 'responseLost')

/**
 * Opening the page already sends the first request, so a test has to set another response before
 * it calls `openLesson`.
 */
const loadLesson = vi.fn<AnyLessonKind['load']>()

/** Opens the detail page. `loadLesson` responds to the request for the lesson, in place of the kind's own `load`. */
async function openLesson(kind: AnyLessonKind, query: Params = {}) {
  // The kind is copied with another `load`, so its other rules stay in force. The id goes under
  // the first name in `idParams`, which lets one helper open kinds that name their id differently.
  // `query` is spread last, so a test could even replace the id.
  const detail = await runInPage(() => useLessonDetail({ ...kind, load: loadLesson }), {
    path: kind.path,
    query: { [kind.idParams[0]]: LESSON_ID, ...query },
  })
  // Tests read the toast or use the actions directly after this function, so the response must
  // have been handled before it returns.
  await advanceTime()
  return detail
}

beforeEach(() => {
  // This forgets the recorded calls, on which the test that counts the loads depends. It doesn't
  // remove the responses, so the default is set again below.
  vi.clearAllMocks()
  vi.useFakeTimers({ shouldAdvanceTime: true }) // The time also advances by itself, because navigation takes time.
  // By default, the lesson is available. With `shelves: false`, the page would show a message and
  // leave.
  loadLesson.mockResolvedValue({ shelves: true })
})
afterEach(() => {
  vi.useRealTimers()
})

// The delay is part of each case: an article and a video leave after 500 ms, a camp lesson only
// after 1500 ms.
test.each<{ name: string; kind: AnyLessonKind; message: string; delayMs: number }>([
  { name: 'article', kind: articleKind, message: '该课程已下架', delayMs: 500 },
  { name: 'video', kind: videoKind, message: '该视频还没有上架', delayMs: 500 },
  { name: 'camp lesson', kind: campLessonKind, message: '该课程已下架', delayMs: 1500 },
])('the home tab opens after the user has read that the $name is withdrawn', async ({ kind, message, delayMs }) => {
  loadLesson.mockResolvedValue({ shelves: false })
  await openLesson(kind)
  expect(feedback.toast?.text).toBe(message)
  // Half of the delay shows that the page doesn't leave too early. For a camp lesson, it is still
  // open after 750 ms, and the home tab is open after another 850 ms, 1600 ms in total. The extra
  // 100 ms leave room for the navigation.
  await advanceTime(delayMs / 2)
  expect(topPage.value?.path).toBe(kind.path)
  await advanceTime(delayMs / 2 + 100)
  expect(topPage.value?.path).toBe(HOME_TAB)
})

// The same failure has different effects: an ordinary rejection is enough to leave a camp lesson,
// but a lecture needs its special code. The next test has the opposite case for both kinds.
test.each<{ situation: string; kind: AnyLessonKind; code: number }>([
  { situation: 'the server rejects a camp lesson', kind: campLessonKind, code: ORDINARY_CODE },
  { situation: 'a lecture was deleted', kind: lectureKind, code: LECTURE_GONE_ERROR },
])('the home tab opens if $situation', async ({ kind, code }) => {
  loadLesson.mockRejectedValue(createRejection(code))
  await openLesson(kind)
  await advanceTime(LEAVE_TIME_MS)
  expect(topPage.value?.path).toBe(HOME_TAB)
})

test.each<{ situation: string; kind: AnyLessonKind; error: RequestError }>([
  { situation: 'a camp lesson cannot be loaded because of a network error', kind: campLessonKind, error: networkError },
  {
    situation: 'the server rejects a lecture for another reason',
    kind: lectureKind,
    error: createRejection(ORDINARY_CODE),
  },
])('the page stays open if $situation', async ({ kind, error }) => {
  loadLesson.mockRejectedValue(error)
  await openLesson(kind)
  // The wait is as long as in the test above. With a shorter one, the page could still be open
  // merely because its time to leave hadn't come.
  await advanceTime(LEAVE_TIME_MS)
  expect(topPage.value?.path).toBe(kind.path)
})

// The ids are strings because they have passed through the address of the page. `order` goes on to
// the next lesson for the audio kinds and the lecture, but not for the article of a class review,
// although the opened link contains it.
test.each<{ name: string; kind: AnyLessonKind; nextQuery: Params }>([
  { name: 'article of a class review', kind: classReviewArticleKind, nextQuery: { articleId: String(NEXT_LESSON_ID) } },
  { name: 'audio lesson', kind: audioKind, nextQuery: { audioId: String(NEXT_LESSON_ID), order: 'asc' } },
  {
    name: 'audio lesson of the learning zone',
    kind: learningZoneAudioKind,
    nextQuery: { audioId: String(NEXT_LESSON_ID), order: 'asc', pageType: 'learningZone' },
  },
  { name: 'lecture', kind: lectureKind, nextQuery: { publicLectureId: String(NEXT_LESSON_ID), order: 'asc' } },
])('a link to the next $name contains only what its page needs', async ({ kind, nextQuery }) => {
  // These values describe the lesson that is open now. They would be wrong for its neighbor, and
  // `toEqual` fails if one of them is carried along.
  const paramsOfThisLesson = { typeId: 7, title: '故事' }
  const { actions } = await openLesson(kind, { order: 'asc', ...paramsOfThisLesson })
  actions.openNeighbor(NEXT_LESSON_ID)
  // Nothing here awaits the navigation itself, so the query is checked repeatedly until the next
  // page is on top.
  await vi.waitFor(() => expect(topPage.value?.query).toEqual(nextQuery))
})

// A camp lesson shares `type: 'course'` with ordinary courses, so the additional `types` has to
// tell the write page which of the two it is.
test.each<{ name: string; kind: AnyLessonKind; writeQuery: Params }>([
  { name: 'an article', kind: articleKind, writeQuery: { type: 'article' } },
  { name: 'an audio lesson', kind: audioKind, writeQuery: { type: 'audio' } },
  { name: 'a camp lesson', kind: campLessonKind, writeQuery: { type: 'course', types: 'zarvic' } },
])('the write button opens the page for messages about $name', async ({ kind, writeQuery }) => {
  const { actions } = await openLesson(kind)
  await actions.writeMessage()
  expect(topPage.value?.query).toEqual({ id: String(LESSON_ID), ...writeQuery })
})

// The counts include the request from opening the page. So 2 means one load at the start and one
// after the return, and 1 means that the return has loaded nothing.
test.each<{ behavior: string; kind: AnyLessonKind; loadCount: number }>([
  { behavior: 'an article is loaded again', kind: articleKind, loadCount: 2 },
  { behavior: 'a camp lesson is loaded again', kind: campLessonKind, loadCount: 2 },
  { behavior: 'an audio lesson is not loaded again', kind: audioKind, loadCount: 1 },
])('$behavior when the user returns from another page', async ({ kind, loadCount }) => {
  const { actions } = await openLesson(kind)
  await actions.writeMessage()
  await back()
  // A reload needs time to start. Without this wait, the count of 1 for the audio lesson would
  // prove nothing.
  await advanceTime(500)
  expect(loadLesson).toHaveBeenCalledTimes(loadCount)
})

// The query says camp 0 and the record says camp 3, so the link can contain 3 only if the record
// takes precedence.
test('a shared link contains the camp of the lesson, even if the link that has opened the page does not', () => {
  const campLesson = { shelves: true, trainingId: 3 }
  const context = { id: String(LESSON_ID), query: { trainingId: '0' }, record: campLesson }
  expect(campLessonKind.getShareTarget(context).path).toContain('trainingId=3')
})

test('the page shows the new picture of a lesson after the old one could not be loaded', async () => {
  const oldArticle = { shelves: true, articleLogo: '/old.png' }
  loadLesson.mockResolvedValue(oldArticle)
  const detail = await openLesson(articleKind)
  await renderOnPage(() => h(LessonDetailPage, { detail }))
  const findPicture = () => document.querySelector('img.picture')
  // The event stands in for a failed download, and the page reacts by removing the picture.
  findPicture()!.dispatchEvent(new Event('error'))
  await nextTick()
  expect(findPicture()).toBeNull()

  const newArticle = { shelves: true, articleLogo: '/new.png' }
  loadLesson.mockResolvedValue(newArticle)
  // The reload brings another address for the picture. The failure must count for the old address
  // only, or the new picture would stay hidden.
  await detail.request.reload()
  await nextTick()
  expect(findPicture()).not.toBeNull()
})

test('a new favorite stays marked when an older response for the lesson arrives late', async () => {
  const { request, actions } = await openLesson(articleKind)
  const olderResponse = createDeferred<LessonRecord>()
  // This response is used once, by the reload below. The later load then gets the response that is
  // set after it, so the two requests can finish in reverse order.
  loadLesson.mockReturnValueOnce(olderResponse.promise)
  // The reload can't be awaited here, because its response stays open until the end of the test.
  void request.reload()

  // Meanwhile, the user adds the lesson to the favorites. The page then loads the lesson once more.
  const favoriteArticle = { shelves: true, favorites: 1 }
  loadLesson.mockResolvedValue(favoriteArticle)
  await actions.favorite.toggle()

  // This record has no `favorites`. If the page still accepted it, the mark would disappear again.
  olderResponse.resolve({ shelves: true })
  await advanceTime()
  expect(actions.favorite.isFavorite.value).toBe(true)
})

test('users without a phone number can write homework for a course of a gift package', async () => {
  const { actions } = await openLesson(familyClassKind)
  // The phone number is taken away after the page has opened, so its absence can matter only for
  // the write button.
  setHasPhone(false)
  await actions.writeMessage()
  expect(phonePrompt.isShown).toBe(false)
  expect(topPage.value?.query).toEqual({ id: String(LESSON_ID), type: 'course' })
})
