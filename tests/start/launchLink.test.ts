/** The launch arguments with which another app opens this one: a link to a page, or the result of a payment. */

import { expect, test } from 'vitest'
import { CIRCLE, COURSE, createLink, HOME, LOGIN } from './pagePaths'
import { startPackagedApp } from './startPackagedApp'

/** The launch arguments if the user returns from a successful payment in WeChat. */
const PAYMENT_RESULT = 'success'

test('the page of a link opens on top of the home tab', async () => {
  const app = await startPackagedApp({ launchArguments: createLink(`${COURSE}?courseId=7&from=https://a.cn/b`) })
  await app.waitUntilStarted()
  expect(app.getPages()).toEqual([HOME, COURSE])
  expect(app.navigation.topPage.value?.query).toEqual({ courseId: '7', from: 'https://a.cn/b' })
})

test('a link opens only once', async () => {
  const app = await startPackagedApp({ launchArguments: createLink(COURSE) })
  await app.waitUntilStarted()
  app.leaveAndReturn()
  await app.advanceTime(1000)
  expect(app.getPages()).toEqual([HOME, COURSE])
})

test('a link to a tab switches to this tab', async () => {
  const app = await startPackagedApp({ launchArguments: createLink(CIRCLE) })
  await app.waitUntilStarted()
  expect(app.getPages()).toEqual([CIRCLE])
})

test('a link that a guest has tapped opens after the login', async () => {
  const app = await startPackagedApp({ isLoggedIn: false, launchArguments: createLink(COURSE) })
  await app.waitUntilStarted()
  expect(app.getPages()).toEqual([LOGIN])
  expectLaunchArgumentsToBeKept(app)

  await logIn()
  await app.advanceTime(1000)
  expect(app.getPages()).toEqual([HOME, COURSE])
})

test('the result of a payment is left to the page that waits for it', async () => {
  const app = await startPackagedApp({ launchArguments: PAYMENT_RESULT })
  await app.waitUntilStarted()
  expect(app.getPages()).toEqual([HOME])
  expectLaunchArgumentsToBeKept(app)
})

test('if the login expires just before a link opens, the link opens after the next login', async () => {
  /** The home tab opens 1500 ms after the start, and the link 100 ms later. */
  const BETWEEN_HOME_TAB_AND_LINK_MS = 1550
  /** The simulated server reads this for each response, so the test can change it later. */
  const responseCodes: Record<string, number> = {}
  const app = await startPackagedApp({ launchArguments: createLink(COURSE), responseCodes })
  await app.advanceTimeTo(BETWEEN_HOME_TAB_AND_LINK_MS)
  expect(app.getPages()).toEqual([HOME])

  // The code 403 ends the login, whichever request gets it.
  responseCodes.userFiring = 403
  const { userFiring } = await import('@/apis/start')
  await expect(userFiring()).rejects.toThrow()
  await app.advanceTime(1000)
  expect(app.getPages()).toEqual([HOME, LOGIN])

  await logIn()
  await app.advanceTime(1000)
  expect(app.getPages()).toEqual([HOME, COURSE])
})

/** Expects that the app hasn't cleared the launch arguments. The phone keeps them until then. */
function expectLaunchArgumentsToBeKept({ native }: Awaited<ReturnType<typeof startPackagedApp>>) {
  expect(native.getArguments('clearLaunchArguments')).toHaveLength(0)
}

async function logIn() {
  // Imported here, because `startPackagedApp` loads all modules again.
  const { completeLogin, leaveLoginPages } = await import('@/services/login')
  completeLogin({ token: 'B', userinfo: { userId: 1 } })
  // Not awaited, because it waits for a timer, which only runs when the test advances the time.
  void leaveLoginPages()
}
