/** The launch arguments with which another app opens this one: a link to a page, or the result of a payment. */

import { expect, test } from 'vitest'
import { CIRCLE, COURSE, HOME, LOGIN } from './pagePaths'
import { startPackagedApp } from './startPackagedApp'

/** Links to a page of the app consist of this and the page's path. */
const LINK_PREFIX = 'korvexvlmr://appParam/'
/** The launch arguments if the user returns from a successful payment in WeChat. */
const PAYMENT_RESULT = 'success'

test('opens the page of a link on top of the home tab', async () => {
  const app = await startPackagedApp({ launchArguments: `${LINK_PREFIX}${COURSE}?courseId=7&from=https://a.cn/b` })
  await app.waitUntilStarted()
  expect(app.getPages()).toEqual([HOME, COURSE])
  expect(app.navigation.topPage.value?.query).toEqual({ courseId: '7', from: 'https://a.cn/b' })
})

test('opens a link only once', async () => {
  const app = await startPackagedApp({ launchArguments: LINK_PREFIX + COURSE })
  await app.waitUntilStarted()
  app.leaveAndReturn()
  await app.advanceTime(1000)
  expect(app.getPages()).toEqual([HOME, COURSE])
})

test('switches to the tab of a link', async () => {
  const app = await startPackagedApp({ launchArguments: LINK_PREFIX + CIRCLE })
  await app.waitUntilStarted()
  expect(app.getPages()).toEqual([CIRCLE])
})

test('opens the link of a guest after the login', async () => {
  const app = await startPackagedApp({ isLoggedIn: false, launchArguments: LINK_PREFIX + COURSE })
  await app.waitUntilStarted()
  expect(app.getPages()).toEqual([LOGIN])
  // The app hasn't called this function, so the link is still there after the login.
  expect(app.native.getArguments('clearLaunchArguments')).toHaveLength(0)

  await logIn()
  await app.advanceTime(1000)
  expect(app.getPages()).toEqual([HOME, COURSE])
})

test('leaves the result of a payment to the page that waits for it', async () => {
  const app = await startPackagedApp({ launchArguments: PAYMENT_RESULT })
  await app.waitUntilStarted()
  expect(app.getPages()).toEqual([HOME])
  // The app hasn't called this function, so the result is still there.
  expect(app.native.getArguments('clearLaunchArguments')).toHaveLength(0)
})

test('opens a link after the next login if the current login expires just before', async () => {
  /** The simulated server reads this for each response, so the test can change it later. */
  const responseCodes: Record<string, number> = {}
  const app = await startPackagedApp({ launchArguments: LINK_PREFIX + COURSE, responseCodes })
  // The home tab opens after 1500 ms, and the link 100 ms later.
  await app.advanceTime(1550)
  expect(app.getPages()).toEqual([HOME])

  // The code 403 ends the login, whichever endpoint responds with it.
  responseCodes.userFiring = 403
  const { userFiring: sendAnyRequest } = await import('@/apis/start')
  await expect(sendAnyRequest()).rejects.toThrow()
  await app.advanceTime(1000)
  expect(app.getPages()).toEqual([HOME, LOGIN])

  await logIn()
  await app.advanceTime(1000)
  expect(app.getPages()).toEqual([HOME, COURSE])
})

async function logIn() {
  // Imported here, because `startPackagedApp` loads all modules again.
  const { completeLogin, leaveLoginPages } = await import('@/services/login')
  completeLogin({ token: 'B', userinfo: { userId: 1 } })
  void leaveLoginPages() // Only ends once the test advances the time.
}
