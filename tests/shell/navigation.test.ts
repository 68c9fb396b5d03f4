import { beforeEach, expect, test } from 'vitest'
import { createApp, defineComponent, h, nextTick } from 'vue'
import App from '@/app/App.vue'
import {
  back,
  formatRoute,
  getOpenPages,
  onBackPress,
  onHide,
  onLoad,
  onReady,
  onShow,
  onUnload,
  openPath,
  parseRoute,
  pressBack,
  push,
  relaunch,
  replace,
  switchTab,
  usePage,
} from '@/navigation'
import { setPageLoader } from '@/navigation/pageCode'
import { withAppInBackground } from '@/platform/appState'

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
let staysOnBackPress = false

/** All pages of this test: reports its lifecycle events. */
const ReportingPage = defineComponent(() => {
  const { path, query } = usePage()
  const name = [PAGE_NAMES[path], query.id].filter(Boolean).join(' ')
  const report = (event: string) => () => {
    events.push(`${name}: ${event}`)
  }
  onLoad(report('load'))
  onShow(report('show'))
  onReady(report('ready'))
  onHide(report('hide'))
  onUnload(report('unload'))
  onBackPress(() => staysOnBackPress)
  return () => h('p', name)
})

/** Runs an action, and returns the events that it has caused. */
async function getEventsOf(action: () => unknown): Promise<string[]> {
  events = []
  await action()
  await nextTick()
  await nextTick()
  return events
}

setPageLoader(async () => ({ default: ReportingPage }))
const appElement = document.body.appendChild(document.createElement('div'))
createApp(App).mount(appElement)

beforeEach(async () => {
  staysOnBackPress = false
  await relaunch(HOME_TAB)
})

test('hides a page that gets covered, and unloads a page that closes without hiding it first', async () => {
  expect(await getEventsOf(() => push(COURSE, { id: 1 }))).toEqual([
    'home: hide',
    'course 1: load',
    'course 1: show',
    'course 1: ready',
  ])
  expect(await getEventsOf(() => replace(WEB_VIEW))).toEqual([
    'course 1: unload',
    'web view: load',
    'web view: show',
    'web view: ready',
  ])
  expect(await getEventsOf(() => back())).toEqual(['web view: unload', 'home: show'])
  expect(await getEventsOf(() => relaunch(COURSE))).toEqual([
    'home: unload',
    'course: load',
    'course: show',
    'course: ready',
  ])
})

test('keeps a tab page alive while another tab is shown, and closes the pages above the tab', async () => {
  expect(await getEventsOf(() => switchTab(MINE_TAB))).toEqual([
    'home: hide',
    'mine: load',
    'mine: show',
    'mine: ready',
  ])
  await push(COURSE)
  expect(await getEventsOf(() => openPath(`/${HOME_TAB}`))).toEqual(['course: unload', 'home: show'])
})

test('loads a tab page again after a relaunch', async () => {
  await relaunch(MINE_TAB)
  expect(await getEventsOf(() => switchTab(HOME_TAB))).toContain('home: load')
})

test('opens the same page twice with different queries', async () => {
  await push(COURSE, { id: 1 })
  await push(COURSE, { id: 2 })
  expect(getOpenPages().map((page) => page.query.id)).toEqual([undefined, '1', '2'])
})

test('goes back to the first page if the number of pages is too large', async () => {
  await push(COURSE, { id: 1 })
  await push(COURSE, { id: 2 })
  expect(await getEventsOf(() => back(9))).toEqual(['course 1: unload', 'course 2: unload', 'home: show'])
})

test('hides the page while another app is open', async () => {
  expect(await getEventsOf(() => withAppInBackground(async () => {}))).toEqual(['home: hide', 'home: show'])
})

test.each([
  { case: 'a tab page can’t be pushed', navigate: () => push(MINE_TAB) },
  { case: 'the page doesn’t exist', navigate: () => push('pages/no/Where' as string) },
  { case: 'the page is no tab page', navigate: () => switchTab(COURSE) },
  { case: 'only the first page is open', navigate: () => back() },
])('stays on the page if $case', async ({ navigate }) => {
  expect(await navigate()).toMatchObject({ ok: false })
  expect(getOpenPages()).toHaveLength(1)
})

test('lets a page intercept the back key, but not the app’s own way back', async () => {
  await push(COURSE)
  staysOnBackPress = true
  expect(pressBack()).toBe(true)
  expect(getOpenPages()).toHaveLength(2)
  expect(await back()).toMatchObject({ ok: true })
})

test('passes query values on exactly as they were given', () => {
  const query = { text: '100% & #1 = 好', list: [1, { b: '?' }], empty: '', missing: undefined, number: 5 }
  const route = parseRoute(COURSE, query)
  expect(route.query).toEqual({ text: '100% & #1 = 好', list: '[1,{"b":"?"}]', empty: '', number: '5' })
  expect(parseRoute(formatRoute(route))).toEqual(route)
})

test('accepts links with an invalid query', () => {
  expect(parseRoute('/pages/x/X?bad=%zz&flag').query).toEqual({ bad: '%zz', flag: '' })
})
