import { beforeEach, expect, test } from 'vitest'
import { createApp, defineComponent, h, nextTick } from 'vue'
import {
  back,
  onBackPress,
  onHide,
  onLoad,
  onReady,
  onShow,
  onUnload,
  openPath,
  getOpenPages,
  parseRoute,
  pressBack,
  push,
  relaunch,
  replace,
  formatRoute,
  switchTab,
  usePage,
} from '@/navigation'
import { withAppInBackground } from '@/platform/appState'
import { setPageLoader } from '@/navigation/pageCode'
import App from '@/app/App.vue'

const HOME = 'pages/index/Index'
const MINE = 'pages/mine/mine'
const A = 'pages/home/courseDetail/CourseDetail'
const B = 'pages/grow/webView/WebView'
const heard: string[] = []
let held = false

const Spy = defineComponent({
  setup() {
    const page = usePage()
    const name = { [HOME]: 'home', [MINE]: 'mine', [A]: 'a', [B]: 'b' }[page.path] + (page.query.id ?? '')
    const say = (what: string) => () => {
      heard.push(`${name} ${what}`)
    }
    onLoad(say('load'))
    onShow(say('show'))
    onReady(say('ready'))
    onHide(say('hide'))
    onUnload(say('unload'))
    onBackPress(() => held)
    return () => h('p', name)
  },
})
const story = async (run: () => unknown) => {
  heard.length = 0
  await run()
  await nextTick()
  await nextTick()
  return heard.join(', ')
}

setPageLoader(async () => ({ default: Spy }))
const box = document.body.appendChild(document.createElement('div'))
createApp(App).mount(box)

beforeEach(async () => {
  held = false
  await relaunch(HOME)
})

test('a page that leaves for good is unloaded and never hidden first', async () => {
  expect(await story(() => push(A, { id: 1 }))).toBe('home hide, a1 load, a1 show, a1 ready')
  expect(await story(() => replace(B))).toBe('a1 unload, b load, b show, b ready')
  expect(await story(() => back())).toBe('b unload, home show')
  expect(await story(() => relaunch(A))).toBe('home unload, a load, a show, a ready')
})

test('tab pages live on; a tab switch closes what lies above', async () => {
  expect(await story(() => switchTab(MINE))).toBe('home hide, mine load, mine show, mine ready')
  await push(A)
  expect(await story(() => openPath(`/${HOME}`))).toBe('a unload, home show')
  await relaunch(MINE)
  expect(await story(() => switchTab(HOME))).toContain('home load')
})

test('the same route stands twice in the stack, each with its own query', async () => {
  await push(A, { id: 1 })
  await push(A, { id: 2 })
  expect(getOpenPages().map((page) => page.query.id)).toEqual([undefined, '1', '2'])
  expect(await story(() => back(9))).toBe('a1 unload, a2 unload, home show')
})

test('another app in front hides the page and shows it again', async () => {
  expect(await story(() => withAppInBackground(async () => 1))).toBe('home hide, home show')
})

test('says why a way is closed', async () => {
  expect(await push(MINE)).toMatchObject({ ok: false })
  expect(await push('pages/no/Where' as string)).toMatchObject({ ok: false })
  expect(await switchTab(A)).toMatchObject({ ok: false })
  expect(await back()).toMatchObject({ ok: false })
  expect(getOpenPages()).toHaveLength(1)
})

test('a page holds the back key, and never its own way back', async () => {
  await push(A)
  held = true
  expect(pressBack()).toBe(true)
  expect(getOpenPages()).toHaveLength(2)
  expect((await back()).ok).toBe(true)
})

test('query values arrive as they were written', () => {
  const query = { a: '100% & #1 = 好', list: [1, { b: '?' }], empty: '', gone: undefined, n: 5 }
  const route = parseRoute(A, query)
  expect(route.query).toEqual({ a: '100% & #1 = 好', list: '[1,{"b":"?"}]', empty: '', n: '5' })
  expect(parseRoute(formatRoute(route))).toEqual(route)
  expect(parseRoute('/pages/x/X?bad=%zz&flag').query).toEqual({ bad: '%zz', flag: '' })
})
