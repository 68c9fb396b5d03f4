import { afterEach, expect, test, vi } from 'vitest'
import { startPackagedApp } from './startPackagedApp'

const LOGIN = 'pages/appLogin/AppLogin'
const HOME = 'pages/index/Index'
const CIRCLE = 'pages/circle/Circle'
const COURSE = 'pages/home/courseDetail/CourseDetail'
const LINK = 'korvexvlmr://appParam'

afterEach(() => vi.useRealTimers())

test('opens the page of a link above the home tab, with a web address in its query', async () => {
  const app = await startPackagedApp({ launchArguments: `${LINK}/${COURSE}?courseId=7&from=https://a.cn/b` })
  expect(await app.getPagesAfter(3000)).toEqual([HOME, COURSE])
  expect(app.navigation.topPage.value?.query).toEqual({ courseId: '7', from: 'https://a.cn/b' })
})

test('opens a link only once', async () => {
  const app = await startPackagedApp({ launchArguments: `${LINK}/${COURSE}` })
  await app.getPagesAfter(3000)
  app.leaveAndReturn()
  expect(await app.getPagesAfter(1000)).toEqual([HOME, COURSE])
})

test('switches to the tab that a link names', async () => {
  const app = await startPackagedApp({ launchArguments: `${LINK}/${CIRCLE}` })
  expect(await app.getPagesAfter(3000)).toEqual([CIRCLE])
})

test('keeps the link of a guest until the login', async () => {
  const app = await startPackagedApp({ isLoggedIn: false, launchArguments: `${LINK}/${COURSE}` })
  expect(await app.getPagesAfter(3000)).toEqual([LOGIN])
  expect(app.getPhoneCalls('clearLaunchArguments')).toHaveLength(0)
})

test('leaves the result of a payment to the page that waits for it', async () => {
  const app = await startPackagedApp({ launchArguments: 'success' })
  expect(await app.getPagesAfter(3000)).toEqual([HOME])
  expect(app.getPhoneCalls('clearLaunchArguments')).toHaveLength(0)
})

test('opens a link after the login if the login expires shortly before', async () => {
  const responseCodes: Record<string, number> = {}
  const app = await startPackagedApp({ launchArguments: `${LINK}/${COURSE}`, responseCodes })
  expect(await app.getPagesAfter(1550)).toEqual([HOME])
  responseCodes.userFiring = 403
  const [{ userFiring }, { leaveLoginPages, completeLogin }] = await Promise.all([
    import('@/apis/start'),
    import('@/services/login'),
  ])
  await expect(userFiring()).rejects.toThrow()
  expect(await app.getPagesAfter(1000)).toEqual([HOME, LOGIN])
  completeLogin({ token: 'B', userinfo: { userId: 1 } })
  void leaveLoginPages()
  expect(await app.getPagesAfter(1000)).toEqual([HOME, COURSE])
})
