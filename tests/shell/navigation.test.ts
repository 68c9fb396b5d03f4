/** How pages open and close, and which lifecycle events they get. */

import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { createApp, defineComponent, h, nextTick, ref } from 'vue'
import App from '@/app/App.vue'
import {
  back,
  getOpenPages,
  onBackPress,
  onHide,
  onLoad,
  onReady,
  onReturn,
  onShow,
  onUnload,
  openPath,
  pressBack,
  push,
  relaunch,
  replace,
  switchTab,
  topPage,
  usePage,
} from '@/navigation'
import { setPageLoader } from '@/navigation/pageCode'
import { leaveAppAndReturn } from '../support/clock'

const HOME_TAB = 'pages/index/Index'
const MINE_TAB = 'pages/mine/mine'
const COURSE = 'pages/home/courseDetail/CourseDetail'
const WEB_VIEW = 'pages/grow/webView/WebView'

const PAGE_NAMES: Record<string, string> = {
  [HOME_TAB]: 'home',
  [MINE_TAB]: 'mine',
  [COURSE]: 'course',
  [WEB_VIEW]: 'web view',
}

/** What the pages have reported, such as "course 1: show". */
let events: string[] = []

/** Whether all pages intercept the back key. */
let interceptsBack = false

const hasLateComponent = ref(false)

/** A component that appears in pages that are already open, while `hasLateComponent` is true. */
const LateComponent = defineComponent(() => {
  onReturn(() => events.push('late component: return'))
  return () => h('p')
})

/** Stands in for every page of the app, and adds its lifecycle events to `events`. */
const ReportingPage = defineComponent(() => {
  const { path, query } = usePage()
  const name = [PAGE_NAMES[path], query.id].filter(Boolean).join(' ')
  const report = (event: string) => events.push(`${name}: ${event}`)
  onLoad(() => report('load'))
  onShow(() => report('show'))
  onReady(() => report('ready'))
  onHide(() => report('hide'))
  onUnload(() => report('unload'))
  onBackPress(() => interceptsBack)
  return () => (hasLateComponent.value ? h(LateComponent) : h('p', name))
})

/** Runs an action, and returns the events that it has caused. */
async function recordEvents(action: () => unknown): Promise<string[]> {
  events = []
  await action()
  return events
}

const loadReportingPage = async () => ({ default: ReportingPage })
setPageLoader(loadReportingPage)
const appElement = document.body.appendChild(document.createElement('div'))
createApp(App).mount(appElement)

beforeEach(async () => {
  interceptsBack = false
  hasLateComponent.value = false
  await relaunch(HOME_TAB)
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('a page is hidden while another page covers it', async () => {
  expect(await recordEvents(() => push(COURSE, { id: 1 }))).toEqual([
    'home: hide',
    'course 1: load',
    'course 1: show',
    'course 1: ready',
  ])
  expect(await recordEvents(() => back())).toEqual(['course 1: unload', 'home: show'])
})

test('a page that closes is unloaded without a hide event', async () => {
  await push(COURSE, { id: 1 })
  expect(await recordEvents(() => replace(WEB_VIEW))).toEqual([
    'course 1: unload',
    'web view: load',
    'web view: show',
    'web view: ready',
  ])
})

test('a relaunch unloads all pages without hide events', async () => {
  await push(WEB_VIEW)
  expect(await recordEvents(() => relaunch(COURSE))).toEqual([
    'home: unload',
    'web view: unload',
    'course: load',
    'course: show',
    'course: ready',
  ])
})

test('a tab page stays loaded while another tab is shown, but the pages above it are closed', async () => {
  expect(await recordEvents(() => switchTab(MINE_TAB))).toEqual([
    'home: hide',
    'mine: load',
    'mine: show',
    'mine: ready',
  ])
  await push(COURSE)
  expect(await recordEvents(() => openPath(`/${HOME_TAB}`))).toEqual(['course: unload', 'home: show'])
})

test('a tab page is loaded again after a relaunch', async () => {
  await relaunch(MINE_TAB)
  expect(await recordEvents(() => switchTab(HOME_TAB))).toContain('home: load')
})

test('the same page can be open twice with different queries', async () => {
  await push(COURSE, { id: 1 })
  await push(COURSE, { id: 2 })
  expect(getOpenPages().map((page) => page.query.id)).toEqual([undefined, '1', '2'])
})

test('`back` goes to the first page if it is called with too many pages', async () => {
  await push(COURSE, { id: 1 })
  await push(COURSE, { id: 2 })
  expect(await recordEvents(() => back(9))).toEqual(['course 1: unload', 'course 2: unload', 'home: show'])
})

test('the page is hidden while another app is open', async () => {
  expect(await recordEvents(leaveAppAndReturn)).toEqual(['home: hide', 'home: show'])
})

test.each([
  { case: '`push` gets a tab page', navigate: () => push(MINE_TAB) },
  // The cast prevents the type error for an unknown path.
  { case: '`push` gets an unknown path', navigate: () => push('pages/no/Where' as string) },
  { case: '`switchTab` gets a page that isn’t a tab page', navigate: () => switchTab(COURSE) },
  { case: '`back` is called on the first page', navigate: () => back() },
])('the page stays open if $case', async ({ navigate }) => {
  expect(await navigate()).toMatchObject({ ok: false })
  expect(getOpenPages()).toHaveLength(1)
})

test('a page can intercept the back key, but not a call of `back`', async () => {
  await push(COURSE)
  interceptsBack = true
  expect(pressBack()).toBe(true)
  expect(getOpenPages()).toHaveLength(2)
  expect(await back()).toMatchObject({ ok: true })
})

test('a component learns that the user has returned, even if it was created while its page was covered', async () => {
  await push(COURSE)
  hasLateComponent.value = true
  await nextTick()
  expect(await recordEvents(() => back())).toContain('late component: return')
})

test('a page that is closed while it slides in still slides out completely', async () => {
  vi.useFakeTimers()
  vi.stubGlobal('matchMedia', () => ({ matches: false })) // The user hasn't turned off animations.
  void push(COURSE) // The page slides in within 280 ms.
  await vi.advanceTimersByTimeAsync(200)
  const course = topPage.value!
  void back()
  await vi.advanceTimersByTimeAsync(200) // By now, the slide-in would have ended. That must not stop the slide-out.
  expect(course.view.motion).toBe('out')
})

test('a button that waits for a page works again when the user goes back, even if the code of the page never arrives', async () => {
  setPageLoader(() => new Promise(() => {}))
  onTestFinished(() => setPageLoader(loadReportingPage))
  const pageOpened = push(WEB_VIEW)
  await back()
  expect(await pageOpened).toMatchObject({ ok: true })
})
