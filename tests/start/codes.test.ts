/*
 * Launches the app with chosen response codes and answers for each request path, then checks where
 * the user ends up: the open pages, the toast, and what localStorage keeps of the login. Many
 * checks read the page stack that `app.after` returns once the given number of milliseconds has
 * passed. The tests import the app's modules after the launch, since a static import would load
 * them before `launchApp` runs.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { launchApp, type Launch } from './launchApp'

const LOGIN = 'pages/appLogin/AppLogin'
const HOME = 'pages/index/Index'
const COURSE = 'pages/home/courseDetail/CourseDetail'
const COOLING_OFF = 'pages/profile/logoutCalmTime/LogoutCalmTime'
const BINDING = 'pages/profile/login/Login'

afterEach(() => vi.useRealTimers())

/** A member without a known phone, on a course page above the home tab. */
async function onCourse(launch: Launch) {
  // `launch` is spread last, so a test that passes its own `answers` replaces this default
  // entirely, and has to open the learning circle itself.
  const app = await launchApp({ answers: { getNavigationBar: { learningCircle: true } }, ...launch })
  await app.after(3000)
  await app.navigation.push(COURSE)
  return app
}

/**
 * Each entry holds the path whose response code the test sets, and a function that sends that
 * request. The second one swallows the rejection, which would otherwise fail the test before it
 * looks at the pages.
 */
const callers = {
  'the binding of a phone': ['/settings', async () => (await import('@/services/bindPhone')).goBindPhone()],
  'the request for an SMS code': [
    'loginSendVerifyCode',
    async () => (await import('@/apis/login')).sendCodeH5App({ telephone: '1' }).catch(() => undefined),
  ],
} as const

/**
 * `words` is the text of the toast, and undefined if none may appear. `token` is compared with the
 * raw stored string, so a kept login is `"A"` including the JSON quotes, and an ended one is null.
 */
const outcomes = [
  { code: 202, words: '拒绝 202', stack: [HOME, COURSE, LOGIN], token: null, circle: true },
  { code: 203, words: undefined, stack: [COOLING_OFF], token: '"A"', circle: true },
  { code: 204, words: '学习圈已关闭', stack: [HOME], token: '"A"', circle: false },
  { code: 205, words: '你已绑定手机号，请返回查看', stack: [HOME, COURSE, LOGIN], token: null, circle: true },
  { code: 403, words: undefined, stack: [HOME, COURSE, LOGIN], token: null, circle: true },
  { code: 380012, words: '拒绝 380012', stack: [HOME], token: '"A"', circle: true },
]

for (const [name, [path, call]] of Object.entries(callers))
  test.each(outcomes)(`code $code on ${name} leads to $stack`, async ({ code, words, stack, token, circle }) => {
    const app = await onCourse({ codes: { [path]: code } })
    const { feedback } = await import('@/platform/feedback')
    await call()
    expect(feedback.toast?.text).toBe(words)
    // An ordinary refusal, such as code 1 in a later test, does lead from `goBindPhone` to this
    // page and stores `isBindTel`. The codes in the table must do neither.
    expect(app.navigation.getCurrentRoute()).not.toBe(BINDING)
    // Words get their time to be read.
    expect(await app.after(1400)).toEqual(words ? [HOME, COURSE] : stack)
    // Now 1600 ms have passed since the request. With a toast, the pages therefore have to change
    // between 1400 and 1600 ms; without one, they had already changed at the check before.
    expect(await app.after(200)).toEqual(stack)
    expect(localStorage.getItem('token')).toBe(token)
    expect(localStorage.getItem('isBindTel')).toBeNull()
    expect(!app.navigation.tabBar.items[2].hidden).toBe(circle)
  })

test('whoever is logged out elsewhere with the phone in the pocket reads why when they look again', async () => {
  const app = await onCourse({ codes: { '/settings': 202 } })
  const { feedback } = await import('@/platform/feedback')
  const { withAppInBackground } = await import('@/platform/appState')
  await withAppInBackground(async () => {
    await callers['the binding of a phone'][1]()
    // A minute is far longer than a toast's reading time, so a message shown in the background
    // would be gone by now.
    await app.after(60_000)
  })
  await app.after(0)
  expect(feedback.toast?.text).toBe('拒绝 202')
  // The reading time counts from the return to the app, not from the response.
  expect(await app.after(1500)).toEqual([HOME, COURSE, LOGIN])
})

test('a member who turns down a new login is asked again only by a tap of their own', async () => {
  const app = await onCourse({})
  const { createRejection } = await import('@/apis/http')
  const { openLoginOnError } = await import('@/store/gate')
  const refused = () => openLoginOnError(createRejection({ msg: '无token信息', code: 9 }), Date.now())
  refused()
  expect(await app.after(0)).toEqual([HOME, COURSE, LOGIN])
  await app.navigation.back()
  // The same refusal as before, but it opens nothing, because the user has just gone back from the
  // login page.
  refused()
  expect(await app.after(0)).toEqual([HOME, COURSE])
  document.body.click()
  refused()
  expect(await app.after(0)).toEqual([HOME, COURSE, LOGIN])
})

test('settings that ask for a login say nothing of the phone', async () => {
  await onCourse({ records: { isBindTel: 1 } })
  // Replaced after the launch, so the start still gets its usual answers and just the settings
  // request meets code 9.
  vi.stubGlobal('fetch', async () => Response.json({ code: 9, msg: '无token信息' }))
  const { refreshAndRequirePhone } = await import('@/services/bindPhone')
  await expect(refreshAndRequirePhone()).rejects.toThrow()
  // Still the stored 1: a missing login tells nothing about the phone, unlike the refusal in the
  // next test, which stores 0.
  expect(localStorage.getItem('isBindTel')).toBe('1')
})

test('any other refusal of the settings counts as an account without a phone', async () => {
  const app = await onCourse({ codes: { '/settings': 1 } })
  await (await import('@/services/bindPhone')).goBindPhone()
  expect(await app.after(0)).toEqual([HOME, COURSE, BINDING])
  expect([localStorage.getItem('isBindTel'), localStorage.getItem('isToPhoned')]).toEqual(['0', '1'])
})

test.each([
  { code: 403, stack: [LOGIN], token: 'B' },
  { code: 203, stack: [COOLING_OFF], token: 'A' },
  { code: 0, stack: [HOME], token: 'B' },
])('a start answered with $code ends on $stack, and login $token asks anew', async ({ code, stack, token }) => {
  // The test changes these two objects after the launch, so they have to be the same ones that the
  // app's requests are answered from. Passing copies would keep the old code and feed.
  const codes = { getStudentMainList: code }
  const answers = { getStudentMainList: 'the old feed' }
  const app = await launchApp({ codes, answers })
  expect(await app.after(3000)).toEqual(stack)
  codes.getStudentMainList = 0
  answers.getStudentMainList = 'the new feed'
  const { startSession } = await import('@/store/session')
  const { loadHomeTab } = await import('@/services/homeFeed')
  startSession({ token, userinfo: { userId: 1 } })
  // The old feed would mean that the answer from the start was reused for the new session. With
  // code 203 the token is still `A`, so a changed token can't be what triggers the new request.
  expect(await loadHomeTab('feed')).toBe('the new feed')
})

test.each<[string, Launch, boolean, boolean]>([
  ['an iOS guest goes on', { os: 'ios', member: false }, true, false],
  ['a member without a phone is asked for one', { os: 'ios' }, false, true],
  ['an Android guest is stopped', { member: false }, false, false],
])('where guests may browse, %s', async (_, launch, passes, prompted) => {
  await launchApp(launch)
  const { requireLoginAndPhone, phonePrompt } = await import('@/store/gate')
  // A member without a phone fails the check but sees the prompt, whereas the Android guest fails
  // it without one.
  expect([requireLoginAndPhone({ allowIosGuestBrowse: true }), phonePrompt.isShown]).toEqual([passes, prompted])
})
