import { expect, test } from 'vitest'
import { CIRCLE, COURSE, HOME, LOGIN } from './pagePaths'
import { startPackagedApp } from './startPackagedApp'

/** Followed by the path of a page. */
const LINK_PREFIX = 'korvexvlmr://appParam/'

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
  expect(app.native.getArguments('clearLaunchArguments')).toHaveLength(0)

  await logIn()
  await app.advanceTime(1000)
  expect(app.getPages()).toEqual([HOME, COURSE])
})

test('leaves the result of a payment to the page that waits for it', async () => {
  const app = await startPackagedApp({ launchArguments: 'success' })
  await app.waitUntilStarted()
  expect(app.getPages()).toEqual([HOME])
  expect(app.native.getArguments('clearLaunchArguments')).toHaveLength(0)
})

test('opens a link after a new login if the old login expires before the link is opened', async () => {
  const responseCodes: Record<string, number> = {}
  const app = await startPackagedApp({ launchArguments: LINK_PREFIX + COURSE, responseCodes })
  // The home tab opens after 1500 ms, and the link 100 ms later.
  await app.advanceTime(1550)
  expect(app.getPages()).toEqual([HOME])

  // The server rejects any request because of the login.
  responseCodes.userFiring = 403
  const { userFiring } = await import('@/apis/start')
  await expect(userFiring()).rejects.toThrow()
  await app.advanceTime(1000)
  expect(app.getPages()).toEqual([HOME, LOGIN])

  await logIn()
  await app.advanceTime(1000)
  expect(app.getPages()).toEqual([HOME, COURSE])
})

async function logIn() {
  const { completeLogin, leaveLoginPages } = await import('@/services/login')
  completeLogin({ token: 'B', userinfo: { userId: 1 } })
  void leaveLoginPages()
}
