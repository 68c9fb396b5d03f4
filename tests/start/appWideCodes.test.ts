/** Codes to which the app reacts in the same way, whatever the user was doing. */

import { describe, expect, test } from 'vitest'
import { COOLING_OFF, COURSE, HOME, LOGIN, PHONE_BINDING } from './pagePaths'
import { startPackagedApp, type StartOptions } from './startPackagedApp'

/** The user can read a message for this long before the app opens another page. */
const READING_TIME_MS = 1500

/** Starts the app with a course on top of the home tab. */
async function startOnCoursePage(options: StartOptions = {}) {
  const app = await startPackagedApp({ responseData: { getNavigationBar: { learningCircle: true } }, ...options })
  await app.waitUntilStarted()
  await app.navigation.push(COURSE)
  return app
}

/** Two requests that the user causes with a tap. */
const REQUESTS = [
  {
    request: 'a request before the binding of a phone number',
    path: '/settings',
    send: async () => (await import('@/services/bindPhone')).goBindPhone(),
  },
  {
    request: 'a request for an SMS code',
    path: 'loginSendVerifyCode',
    send: async () => (await import('@/apis/login')).sendCodeH5App({ telephone: '1' }).catch(() => undefined),
  },
]

interface Reaction {
  code: number
  reason: string
  message?: string
  pages: string[]
  isLoggedIn: boolean
  isCircleTabVisible: boolean
}
const REACTIONS: Reaction[] = [
  {
    code: 202,
    reason: 'the server has ended the login',
    message: '拒绝 202',
    pages: [HOME, COURSE, LOGIN],
    isLoggedIn: false,
    isCircleTabVisible: true,
  },
  {
    code: 203,
    reason: 'the user has deleted the account, and can still undo that',
    pages: [COOLING_OFF],
    isLoggedIn: true,
    isCircleTabVisible: true,
  },
  {
    code: 204,
    reason: 'the learning circle is closed',
    message: '学习圈已关闭',
    pages: [HOME],
    isLoggedIn: true,
    isCircleTabVisible: false,
  },
  {
    code: 205,
    reason: 'the account has a new phone number, which requires a new login',
    message: '你已绑定手机号，请返回查看',
    pages: [HOME, COURSE, LOGIN],
    isLoggedIn: false,
    isCircleTabVisible: true,
  },
  {
    code: 403,
    reason: 'the login has expired',
    pages: [HOME, COURSE, LOGIN],
    isLoggedIn: false,
    isCircleTabVisible: true,
  },
  {
    code: 380012,
    reason: 'the goal that the user wants to open has expired',
    message: '拒绝 380012',
    pages: [HOME],
    isLoggedIn: true,
    isCircleTabVisible: true,
  },
]

describe.each(REQUESTS)('if the server rejects $request', ({ path, send }) => {
  test.each(REACTIONS)('with code $code ($reason), opens $pages', async (reaction) => {
    const { code, message, pages, isLoggedIn, isCircleTabVisible } = reaction
    const app = await startOnCoursePage({ responseCodes: { [path]: code } })
    const { feedback } = await import('@/platform/feedback')
    await send()
    expect(feedback.toast?.text).toBe(message)
    // Without this reaction, the first request would have opened the binding page.
    expect(app.navigation.getCurrentPath()).not.toBe(PHONE_BINDING)

    await app.advanceTime(READING_TIME_MS - 100)
    expect(app.getPages()).toEqual(message ? [HOME, COURSE] : pages)
    await app.advanceTime(200)
    expect(app.getPages()).toEqual(pages)

    expect(localStorage.getItem('token')).toBe(isLoggedIn ? '"A"' : null)
    // The codes don't say whether a phone number is bound.
    expect(localStorage.getItem('isBindTel')).toBeNull()
    expect(app.isCircleTabVisible()).toBe(isCircleTabVisible)
  })
})

test('explains the end of a login when the user returns to the app', async () => {
  const app = await startOnCoursePage({ responseCodes: { '/settings': 202 } })
  const { feedback } = await import('@/platform/feedback')
  const { goBindPhone } = await import('@/services/bindPhone')
  app.native.sendEvent('appHide')
  await goBindPhone()
  await app.advanceTime(60_000)
  expect(feedback.toast).toBeUndefined()

  app.native.sendEvent('appShow')
  await app.advanceTime(0)
  expect(feedback.toast?.text).toBe('拒绝 202')
  await app.advanceTime(READING_TIME_MS)
  expect(app.getPages()).toEqual([HOME, COURSE, LOGIN])
})

test('opens the login page again only after a tap if the user has left it without logging in', async () => {
  const app = await startOnCoursePage()
  const { createRejection } = await import('@/apis/http')
  const { openLoginOnError } = await import('@/store/loginPage')
  async function requestWithoutLogin() {
    const requestedAt = Date.now()
    openLoginOnError(createRejection({ msg: '无token信息', code: 9 }), requestedAt)
    await app.advanceTime(0)
  }
  await requestWithoutLogin()
  expect(app.getPages()).toEqual([HOME, COURSE, LOGIN])

  await app.navigation.back()
  await requestWithoutLogin()
  expect(app.getPages()).toEqual([HOME, COURSE])

  document.body.click()
  await requestWithoutLogin()
  expect(app.getPages()).toEqual([HOME, COURSE, LOGIN])
})
