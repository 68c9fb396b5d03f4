import { afterEach, describe, expect, test, vi } from 'vitest'
import { startPackagedApp, type StartOptions } from './startPackagedApp'

const LOGIN = 'pages/appLogin/AppLogin'
const HOME = 'pages/index/Index'
const COURSE = 'pages/home/courseDetail/CourseDetail'
const COOLING_OFF = 'pages/profile/logoutCalmTime/LogoutCalmTime'
const PHONE_BINDING = 'pages/profile/login/Login'
const CIRCLE_TAB_INDEX = 2

afterEach(() => vi.useRealTimers())

/** Starts the app with a course page above the home tab. The user hasn't bound a phone number. */
async function startOnCoursePage(options: StartOptions = {}) {
  const app = await startPackagedApp({ responseData: { getNavigationBar: { learningCircle: true } }, ...options })
  await app.getPagesAfter(3000)
  await app.navigation.push(COURSE)
  return app
}

/** Two requests that the user causes with a tap. */
const REQUESTS = [
  {
    request: 'binding a phone number',
    path: '/settings',
    send: async () => (await import('@/services/bindPhone')).goBindPhone(),
  },
  {
    request: 'requesting an SMS code',
    path: 'loginSendVerifyCode',
    send: async () => (await import('@/apis/login')).sendCodeH5App({ telephone: '1' }).catch(() => undefined),
  },
]

const REACTIONS = [
  // The server has ended the login.
  { code: 202, message: '拒绝 202', pages: [HOME, COURSE, LOGIN], keepsLogin: false, keepsCircle: true },
  // The user has deleted the account, and can still undo that.
  { code: 203, message: undefined, pages: [COOLING_OFF], keepsLogin: true, keepsCircle: true },
  // The learning circle is closed.
  { code: 204, message: '学习圈已关闭', pages: [HOME], keepsLogin: true, keepsCircle: false },
  // The account has a new phone number, which requires a new login.
  {
    code: 205,
    message: '你已绑定手机号，请返回查看',
    pages: [HOME, COURSE, LOGIN],
    keepsLogin: false,
    keepsCircle: true,
  },
  // The login has expired.
  { code: 403, message: undefined, pages: [HOME, COURSE, LOGIN], keepsLogin: false, keepsCircle: true },
  // The goal that the user wants to open has expired.
  { code: 380012, message: '拒绝 380012', pages: [HOME], keepsLogin: true, keepsCircle: true },
]

describe.each(REQUESTS)('after $request', ({ path, send }) => {
  test.each(REACTIONS)('the code $code opens $pages', async ({ code, message, pages, keepsLogin, keepsCircle }) => {
    const app = await startOnCoursePage({ responseCodes: { [path]: code } })
    const { feedback } = await import('@/platform/feedback')
    await send()
    expect(feedback.toast?.text).toBe(message)
    expect(app.navigation.getCurrentRoute()).not.toBe(PHONE_BINDING)
    const pagesWhileMessageIsRead = message ? [HOME, COURSE] : pages
    expect(await app.getPagesAfter(1400)).toEqual(pagesWhileMessageIsRead)
    expect(await app.getPagesAfter(200)).toEqual(pages)
    expect(localStorage.getItem('token')).toBe(keepsLogin ? '"A"' : null)
    expect(localStorage.getItem('isBindTel')).toBeNull()
    expect(!app.navigation.tabBar.items[CIRCLE_TAB_INDEX].hidden).toBe(keepsCircle)
  })
})

test('explains the end of a login when the user returns to the app', async () => {
  const app = await startOnCoursePage({ responseCodes: { '/settings': 202 } })
  const { feedback } = await import('@/platform/feedback')
  const { withAppInBackground } = await import('@/platform/appState')
  const { goBindPhone } = await import('@/services/bindPhone')
  await withAppInBackground(async () => {
    await goBindPhone()
    await app.getPagesAfter(60_000)
  })
  await app.getPagesAfter(0)
  expect(feedback.toast?.text).toBe('拒绝 202')
  expect(await app.getPagesAfter(1500)).toEqual([HOME, COURSE, LOGIN])
})

test('opens the login page again only after a tap if the user has left it without logging in', async () => {
  const app = await startOnCoursePage()
  const { createRejection } = await import('@/apis/http')
  const { openLoginOnError } = await import('@/store/gate')
  const rejectBecauseOfLogin = () => openLoginOnError(createRejection({ msg: '无token信息', code: 9 }), Date.now())
  rejectBecauseOfLogin()
  expect(await app.getPagesAfter(0)).toEqual([HOME, COURSE, LOGIN])
  await app.navigation.back()
  rejectBecauseOfLogin()
  expect(await app.getPagesAfter(0)).toEqual([HOME, COURSE])
  document.body.click()
  rejectBecauseOfLogin()
  expect(await app.getPagesAfter(0)).toEqual([HOME, COURSE, LOGIN])
})

test.each([
  { code: 403, pages: [LOGIN], newToken: 'B' },
  { code: 203, pages: [COOLING_OFF], newToken: 'A' },
  { code: 0, pages: [HOME], newToken: 'B' },
])('loads the home tab again after a start with the code $code and a new login', async ({ code, pages, newToken }) => {
  const responseCodes = { getStudentMainList: code }
  const responseData = { getStudentMainList: 'old feed' }
  const app = await startPackagedApp({ responseCodes, responseData })
  expect(await app.getPagesAfter(3000)).toEqual(pages)
  responseCodes.getStudentMainList = 0
  responseData.getStudentMainList = 'new feed'
  const { startSession } = await import('@/store/session')
  const { loadHomeTabPart } = await import('@/services/homeFeed')
  startSession({ token: newToken, userinfo: { userId: 1 } })
  expect(await loadHomeTabPart('feed')).toBe('new feed')
})
