/** Response codes of the server to which the app as a whole reacts, whichever request they answer. */

import { describe, expect, test } from 'vitest'
import { COOLING_OFF, COURSE, HOME, LOGIN, PHONE_BINDING } from './pagePaths'
import { getRejectionMessage, startPackagedApp, type StartOptions } from './startPackagedApp'

/** The user can read a message for this long before the app opens another page. */
const READING_TIME_MS = 1500

/** Starts the app with a course on top of the home tab. The tab of the learning circle is visible. */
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
    async send() {
      const { startPhoneBinding } = await import('@/services/bindPhone')
      await startPhoneBinding()
    },
  },
  {
    request: 'a request for an SMS code',
    path: 'loginSendVerifyCode',
    async send() {
      const { sendCodeH5App } = await import('@/apis/login')
      await expect(sendCodeH5App({ telephone: '1' })).rejects.toThrow()
    },
  },
]

interface Reaction {
  code: number
  reason: string
  /** The text of the toast, if there is one. */
  message?: string
  /** The pages that are open after the reaction. */
  pages: string[]
  isLoggedIn: boolean
  isCircleTabVisible: boolean
}
const REACTIONS: Reaction[] = [
  {
    code: 202,
    reason: 'the server has ended the login',
    message: getRejectionMessage(202),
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
    message: getRejectionMessage(380012),
    pages: [HOME],
    isLoggedIn: true,
    isCircleTabVisible: true,
  },
]

describe.each(REQUESTS)('if the server rejects $request', ({ path, send }) => {
  test.each(REACTIONS)('with code $code ($reason), the app opens $pages', async (reaction) => {
    const { code, message, pages, isLoggedIn, isCircleTabVisible } = reaction
    const app = await startOnCoursePage({ responseCodes: { [path]: code } })
    const { feedback } = await import('@/platform/feedback')
    await send()
    expect(feedback.toast?.text).toBe(message)
    // `startPhoneBinding` would open this page after an ordinary response.
    expect(app.navigation.getCurrentPath()).not.toBe(PHONE_BINDING)

    // If there is a message, the user can read it before another page opens.
    const pagesWhileReading = message ? [HOME, COURSE] : pages
    await app.advanceTime(READING_TIME_MS - 100)
    expect(app.getPages()).toEqual(pagesWhileReading)
    await app.advanceTime(200)
    expect(app.getPages()).toEqual(pages)

    expect(localStorage.getItem('token')).toBe(isLoggedIn ? '"A"' : null)
    // `startPhoneBinding` only stores whether a phone number is bound after an ordinary response.
    expect(localStorage.getItem('isBindTel')).toBeNull()
    expect(app.isCircleTabVisible()).toBe(isCircleTabVisible)
  })
})

test('the app explains the end of a login when the user returns to the app', async () => {
  const app = await startOnCoursePage({ responseCodes: { '/settings': 202 } })
  const { feedback } = await import('@/platform/feedback')
  const { startPhoneBinding } = await import('@/services/bindPhone')
  app.native.sendEvent('appHide')
  await startPhoneBinding()
  await app.advanceTime(60_000)
  expect(feedback.toast).toBeUndefined()

  app.native.sendEvent('appShow')
  await app.settle()
  expect(feedback.toast?.text).toBe(getRejectionMessage(202))
  await app.advanceTime(READING_TIME_MS)
  expect(app.getPages()).toEqual([HOME, COURSE, LOGIN])
})

test('a user who has left the login page without logging in only sees it again after a tap', async () => {
  const app = await startOnCoursePage()
  const { createRejection } = await import('@/apis/http')
  const { openLoginOnError } = await import('@/store/loginPage')
  const LOGIN_MISSING = createRejection({ msg: '无token信息', code: 9 })
  /** Simulates a request that the server rejects because nobody is logged in. */
  async function requestWithoutLogin() {
    const requestedAt = Date.now()
    openLoginOnError(LOGIN_MISSING, requestedAt)
    await app.settle()
  }
  await requestWithoutLogin()
  expect(app.getPages()).toEqual([HOME, COURSE, LOGIN])

  await app.navigation.back()
  await requestWithoutLogin()
  expect(app.getPages()).toEqual([HOME, COURSE])

  document.body.click() // Any tap allows the app to open the login page again.
  await requestWithoutLogin()
  expect(app.getPages()).toEqual([HOME, COURSE, LOGIN])
})
