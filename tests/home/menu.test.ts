/*
 * Taps menu links by calling `openMenuLink`, then compares the page on top of the navigation stack
 * with the expected path and query. The session, the phone prompt, the toast and the stack are
 * module state that the cases share, so a hook resets them before each case. A case then starts a
 * session or stays a guest before it opens its link.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { MenuLink } from '@/apis/records/home'
import { openMenuLink } from '@/features/home/menuLinks'
import { relaunch, topPage } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { phonePrompt } from '@/store/gate'
import { endSession, startSession } from '@/store/session'

const HOME = 'pages/agreement/agreement'
const LOGIN = 'pages/appLogin/AppLogin'
const where = () => [topPage.value!.path, topPage.value!.query]
const link = (id: number, url: string, more: Partial<MenuLink> = {}): MenuLink => ({
  id,
  url,
  name: '',
  icon: '',
  ...more,
})
/**
 * With status 1, the count decides: 0 gives a toast, 1 opens camp 9 directly, and 2 opens the page
 * of all camps.
 */
const camps = (trainingStatus: number, zarvicTrainingCount: number) => ({
  zarvicTrainingInfo: { trainingStatus, zarvicTrainingCount, trainingId: 9 },
})

beforeEach(async () => {
  endSession('deleted')
  phonePrompt.isShown = false
  feedback.toast = undefined
  await relaunch(HOME)
})

test.each([
  [
    'the main column, whatever the address has already',
    link(1, '/pages/home/curriculum/Curriculum?from=menu'),
    { mainColumnId: 5 },
    'pages/home/curriculum/Curriculum',
    { from: 'menu', columnId: '5' },
  ],
  [
    'the only camp',
    link(7, '/pages/home/zarvicTraining/ZarvicTraining'),
    camps(1, 1),
    'pages/home/zarvicTrainingList/ZarvicTrainingList',
    { id: '9' },
  ],
  [
    'all camps',
    link(7, '/pages/home/zarvicTraining/ZarvicTraining'),
    camps(1, 2),
    'pages/home/zarvicTraining/ZarvicTraining',
    {},
  ],
  [
    'a training page, which learns where its visitor came from',
    link(30, '/pages/profile/aiShortVideo/Detail?id=3'),
    {},
    'pages/profile/aiShortVideo/Detail',
    { id: '3', entryScene: 'quick_link' },
  ],
])('a member opens %s', async (_, entry, menu, path, query) => {
  startSession({ token: 't', userinfo: { userId: 1 } })
  await openMenuLink(entry, menu)
  expect(where()).toEqual([path, query])
})

test('closed camps and a missing phone number keep the member here', async () => {
  startSession({ token: 't', userinfo: { userId: 1 } })
  await openMenuLink(link(7, '/pages/home/zarvicTraining/ZarvicTraining'), camps(1, 0))
  expect(feedback.toast?.text).toBe('训练营未开启')
  await openMenuLink(link(10, '/pages/grow/checkList/CheckList'), {})
  // The path is still HOME after both links, so neither the closed camps nor the prompt has opened
  // a page.
  expect([phonePrompt.isShown, topPage.value!.path]).toEqual([true, HOME])
})

// The four addresses name the same course page. Only the id 10, the web address or type 3 can
// therefore turn a guest away to the login.
test.each([
  [link(20, '/pages/home/courseDetail/CourseDetail?courseId=1'), 'pages/home/courseDetail/CourseDetail'],
  [link(10, '/pages/home/courseDetail/CourseDetail'), LOGIN],
  [link(20, 'https://velmora.example/pages/home/courseDetail/CourseDetail'), LOGIN],
  [link(20, '/pages/home/courseDetail/CourseDetail', { type: 3 }), LOGIN],
])('an iOS guest who taps %o comes to %s', async (entry, path) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 (iPhone)')
  // The clock must be fake before the link is opened. Otherwise a timer started by the login would
  // run in real time, and advancing by 500 ms would not reach it.
  vi.useFakeTimers()
  dispatchEvent(new Event('pointerdown'))
  await openMenuLink(entry, {})
  await vi.advanceTimersByTimeAsync(500) // the login opens once in that time
  vi.useRealTimers()
  expect(topPage.value!.path).toBe(path)
})
