import { afterEach, expect, test, vi } from 'vitest'
import { startPackagedApp, type StartOptions } from './startPackagedApp'

const LOGIN = 'pages/appLogin/AppLogin'
const HOME = 'pages/index/Index'
const MESSAGES = 'pages/cycle/messageCenter/MessageCenter'
const COURSE = 'pages/home/courseDetail/CourseDetail'
const COURSE_LINK = `korvexvlmr://appParam/${COURSE}`

/** The payload of a tapped push message says whether the app was closed or open when the message arrived. */
const TAP_ON_MESSAGE_FOR_CLOSED_APP = { name: 'pushClick', detail: 'offline' }
const TAP_ON_MESSAGE_FOR_OPEN_APP = { name: 'pushClick', detail: 'online' }
const TAP_ON_OTHER_MESSAGE = { name: 'pushClick', detail: 'news' }
const ARRIVING_MESSAGE = { name: 'pushReceive', detail: undefined }

interface Start {
  case: string
  options: StartOptions
  events?: Array<{ name: string; detail?: string }>
  pages: string[]
}

afterEach(() => vi.useRealTimers())

test.each<Start>([
  { case: 'Android, a guest', options: { isLoggedIn: false }, pages: [LOGIN] },
  { case: 'Android, a user', options: {}, pages: [HOME] },
  {
    case: 'Android, two push messages arrive',
    options: {},
    events: [ARRIVING_MESSAGE, ARRIVING_MESSAGE],
    pages: [HOME],
  },
  {
    case: 'Android, started by a push message for the closed app',
    options: {},
    events: [TAP_ON_MESSAGE_FOR_CLOSED_APP],
    pages: [HOME, MESSAGES],
  },
  {
    case: 'Android, started by a push message for the open app',
    options: {},
    events: [TAP_ON_MESSAGE_FOR_OPEN_APP],
    pages: [HOME, MESSAGES],
  },
  {
    case: 'Android, started by a push message that opens nothing',
    options: {},
    events: [TAP_ON_OTHER_MESSAGE],
    pages: [HOME],
  },
  {
    case: 'Android, a guest taps a push message',
    options: { isLoggedIn: false },
    events: [TAP_ON_MESSAGE_FOR_CLOSED_APP],
    pages: [LOGIN],
  },
  {
    case: 'Android, the user has withdrawn the consent',
    options: { localStorage: { agreePrivacy: 0 } },
    pages: [LOGIN],
  },
  {
    case: 'Android, the user has withdrawn the consent, and taps a link and a push message',
    options: { localStorage: { agreePrivacy: 0 }, launchArguments: COURSE_LINK },
    events: [TAP_ON_MESSAGE_FOR_CLOSED_APP],
    pages: [LOGIN],
  },
  { case: 'iOS, a guest', options: { os: 'ios', isLoggedIn: false }, pages: [HOME] },
  {
    case: 'iOS, started by a push message',
    options: { os: 'ios' },
    events: [TAP_ON_MESSAGE_FOR_CLOSED_APP],
    pages: [HOME, MESSAGES],
  },
  {
    case: 'iOS, only the backup of the login is left',
    options: { os: 'ios', isLoggedIn: false, sessionBackup: 'A', launchArguments: COURSE_LINK },
    pages: [HOME, COURSE],
  },
])('opens $pages below the splash screen: $case', async ({ options, events = [], pages }) => {
  const messageCountOfPreviousStart = { pushTips: 0 }
  const app = await startPackagedApp({
    ...options,
    localStorage: { ...messageCountOfPreviousStart, ...options.localStorage },
  })
  events.forEach(({ name, detail }) => app.sendPhoneEvent(name, detail))
  // The first page opens after 1.5 seconds. The splash screen covers the app for another second.
  expect(await app.getPagesAfter(1490)).toEqual([LOGIN])
  await app.getPagesAfter(1000)
  expect(app.splashScreen.isShown).toBe(true)
  await app.getPagesAfter(20)
  expect(app.splashScreen.isShown).toBe(false)
  expect(await app.getPagesAfter(5000)).toEqual(pages)
})

test('opens the home tab only once if a push message has started the app on Android', async () => {
  const app = await startPackagedApp()
  await app.getPagesAfter(200)
  app.sendPhoneEvent('pushClick', 'offline')
  expect(await app.getPagesAfter(1400)).toEqual([LOGIN])
  expect(await app.getPagesAfter(200)).toEqual([HOME])
  expect(await app.getPagesAfter(1000)).toEqual([HOME, MESSAGES])
})
