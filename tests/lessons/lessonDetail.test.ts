import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { LECTURE_GONE_ERROR } from '@/apis/records/lessons'
import { articleKind, excellentArticleKind } from '@/features/lessons/kinds/articles'
import { campLessonKind } from '@/features/lessons/kinds/campLesson'
import { familyClassKind } from '@/features/lessons/kinds/giftCourses'
import type { LessonKind, LessonRecord } from '@/features/lessons/kinds/lessonKind'
import { audioKind, lectureKind, specialAudioKind, videoKind } from '@/features/lessons/kinds/media'
import { useLessonDetail } from '@/features/lessons/useLessonDetail'
import { back, topPage, type Params } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { phonePrompt } from '@/store/gate'
import { setBindTel } from '@/store/session'
import { advanceTime } from '../support/clock'
import { runInPage } from '../support/runInPage'

vi.mock('@/apis/share', () => ({ getShareSetting: async () => ({}) }))
vi.mock('@/apis/circle', () => ({
  writeHomeworkBlacklistCheck: async () => false,
  getHomeworkPostList: async () => ({}),
}))
vi.mock('@/apis/lessons', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  addFavorites: async () => true,
}))
vi.mock('@/apis/reports', () => ({ completeLesson: async () => null, studyDuration: async () => null }))

type AnyLessonKind = LessonKind<LessonRecord>

const HOME_TAB = 'pages/index/Index'
const LESSON_ID = 5
const NEXT_LESSON_ID = 6

const loadLesson = vi.fn<AnyLessonKind['load']>()
/** Opens the detail page of a lesson, which `loadLesson` returns. */
async function openLesson(kind: AnyLessonKind, query: Params = {}) {
  const detail = await runInPage(() => useLessonDetail({ ...kind, load: loadLesson }), {
    path: kind.path,
    query: { [kind.idParams[0]]: LESSON_ID, ...query },
  })
  await advanceTime()
  return detail
}

beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers({ shouldAdvanceTime: true })
  loadLesson.mockResolvedValue({ shelves: true })
})
afterEach(() => {
  vi.useRealTimers()
})

test.each<{ name: string; kind: AnyLessonKind; message: string; delayMs: number }>([
  { name: 'article', kind: articleKind, message: '该课程已下架', delayMs: 500 },
  { name: 'video', kind: videoKind, message: '该视频还没有上架', delayMs: 500 },
  { name: 'camp lesson', kind: campLessonKind, message: '该课程已下架', delayMs: 1500 },
])('opens the home tab after the user has read that the $name is withdrawn', async ({ kind, message, delayMs }) => {
  loadLesson.mockResolvedValue({ shelves: false })
  await openLesson(kind)
  expect(feedback.toast?.text).toBe(message)
  expect(topPage.value?.path).toBe(kind.path)
  await advanceTime(delayMs + 100)
  expect(topPage.value?.path).toBe(HOME_TAB)
})

/** A code without a special meaning. */
const ORDINARY_CODE = 1
const rejection = (code: number) => new RequestError('没有', 'rejected', { code })
const networkError = new RequestError('没有', 'responseLost')

test.each<{ title: string; kind: AnyLessonKind; error: RequestError; finalPage: string }>([
  {
    title: 'leaves a rejected camp lesson',
    kind: campLessonKind,
    error: rejection(ORDINARY_CODE),
    finalPage: HOME_TAB,
  },
  {
    title: 'stays on a camp lesson after a network error',
    kind: campLessonKind,
    error: networkError,
    finalPage: campLessonKind.path,
  },
  { title: 'leaves a deleted lecture', kind: lectureKind, error: rejection(LECTURE_GONE_ERROR), finalPage: HOME_TAB },
  {
    title: 'stays on a lecture that was rejected for another reason',
    kind: lectureKind,
    error: rejection(ORDINARY_CODE),
    finalPage: lectureKind.path,
  },
])('$title', async ({ kind, error, finalPage }) => {
  loadLesson.mockRejectedValue(error)
  await openLesson(kind)
  await advanceTime(2000)
  expect(topPage.value?.path).toBe(finalPage)
})

test.each<{ name: string; kind: AnyLessonKind; nextQuery: Params }>([
  { name: 'excellent article', kind: excellentArticleKind, nextQuery: { articleId: String(NEXT_LESSON_ID) } },
  { name: 'audio lesson', kind: audioKind, nextQuery: { audioId: String(NEXT_LESSON_ID), order: 'asc' } },
  {
    name: 'audio lesson of the learning zone',
    kind: specialAudioKind,
    nextQuery: { audioId: String(NEXT_LESSON_ID), order: 'asc', pageType: 'learningZone' },
  },
  { name: 'lecture', kind: lectureKind, nextQuery: { publicLectureId: String(NEXT_LESSON_ID), order: 'asc' } },
])('passes only the order and the kind of the list to the next $name', async ({ kind, nextQuery }) => {
  const { actions } = await openLesson(kind, { order: 'asc', typeId: 7, title: '故事' })
  actions.openNeighbor(NEXT_LESSON_ID)
  await vi.waitFor(() => expect(topPage.value?.query).toEqual(nextQuery))
})

// Some kinds of lessons are loaded again when the user returns from the page for writing.
test.each<{ name: string; kind: AnyLessonKind; writeQuery: Params; loadCount: number }>([
  { name: 'an article', kind: articleKind, writeQuery: { id: String(LESSON_ID), type: 'article' }, loadCount: 2 },
  { name: 'an audio lesson', kind: audioKind, writeQuery: { id: String(LESSON_ID), type: 'audio' }, loadCount: 1 },
  {
    name: 'a camp lesson',
    kind: campLessonKind,
    writeQuery: { id: String(LESSON_ID), type: 'course', types: 'zarvic' },
    loadCount: 2,
  },
])('opens the page for writing about $name, and then loads the lesson $loadCount times in total', async (options) => {
  const { kind, writeQuery, loadCount } = options
  const { actions } = await openLesson(kind)
  await actions.write()
  expect(topPage.value?.query).toEqual(writeQuery)
  await back()
  await advanceTime(500)
  expect(loadLesson).toHaveBeenCalledTimes(loadCount)
})

test('keeps a new favorite when an older response for the lesson arrives late', async () => {
  const { request, actions } = await openLesson(articleKind)
  let sendOlderResponse = (_: LessonRecord) => {}
  loadLesson.mockReturnValueOnce(
    new Promise((resolve) => {
      sendOlderResponse = resolve
    }),
  )
  void request.reload()
  const favoriteArticle = { shelves: true, favorites: 1 }
  loadLesson.mockResolvedValue(favoriteArticle)

  await actions.favorite.toggle()
  sendOlderResponse({ shelves: true })
  await advanceTime()
  expect(actions.favorite.isFavorite.value).toBe(true)
})

test('lets users without a phone number write homework for a course of a gift package', async () => {
  const { actions } = await openLesson(familyClassKind)
  setBindTel(false)
  await actions.write()
  expect(phonePrompt.isShown).toBe(false)
  expect(topPage.value?.query).toEqual({ id: String(LESSON_ID), type: 'course' })
})
