import { expect, test } from 'vitest'
import { COURSE, HOME, LOGIN, MESSAGES } from './pagePaths'
import { startPackagedApp, type StartOptions } from './startPackagedApp'

const COURSE_LINK = `korvexvlmr://appParam/${COURSE}`

/** The payload of a tapped push message says whether the app was closed or open when the message arrived. */
const TAP_ON_MESSAGE_FOR_CLOSED_APP = { name: 'pushClick', detail: 'offline' }
const TAP_ON_MESSAGE_FOR_OPEN_APP = { name: 'pushClick', detail: 'online' }
const TAP_ON_OTHER_MESSAGE = { name: 'pushClick', detail: 'news' }
const ARRIVING_MESSAGE = { name: 'pushReceive' }

interface StartCase {
  case: string
  options: StartOptions
  /** What the phone reports right after the start. */
  events?: Array<{ name: string; detail?: string }>
  pages: string[]
}

// On iOS, guests may use the app without logging in. On Android, the user has to give consent and log in first.
test.each<StartCase>([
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
    options: { storedValues: { agreePrivacy: 0 } },
    pages: [LOGIN],
  },
  {
    case: 'Android, the user has withdrawn the consent, and taps a link and a push message',
    options: { storedValues: { agreePrivacy: 0 }, launchArguments: COURSE_LINK },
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
    case: 'iOS, only the backup of the login is left, and a link has started the app',
    options: { os: 'ios', isLoggedIn: false, sessionBackup: 'backup-token', launchArguments: COURSE_LINK },
    pages: [HOME, COURSE],
  },
])('$case: opens $pages', async ({ options, events = [], pages }) => {
  // An earlier start has left a count of push messages. It must not count as a tap on a message.
  const storedValues = { pushTips: 0, ...options.storedValues }
  const app = await startPackagedApp({ ...options, storedValues })
  events.forEach(({ name, detail }) => app.native.sendEvent(name, detail))

  // Everybody starts on the login page, which the splash screen hides. After 1.5 seconds, the home tab replaces it for
  // those who may see it. One second later, the splash screen disappears.
  await app.advanceTime(1490)
  expect(app.getPages()).toEqual([LOGIN])
  await app.advanceTime(1000)
  expect(app.splashScreen.isShown).toBe(true)
  await app.advanceTime(20)
  expect(app.splashScreen.isShown).toBe(false)

  await app.advanceTime(5000)
  expect(app.getPages()).toEqual(pages)
})

test('opens the home tab only once if a push message has started the app on Android', async () => {
  const app = await startPackagedApp()
  await app.advanceTime(200)
  app.native.sendEvent(TAP_ON_MESSAGE_FOR_CLOSED_APP.name, TAP_ON_MESSAGE_FOR_CLOSED_APP.detail)
  // The reaction to the tap opens the home tab 1.5 seconds later. So the start itself must not open it before.
  await app.advanceTime(1400)
  expect(app.getPages()).toEqual([LOGIN])
  await app.advanceTime(200)
  expect(app.getPages()).toEqual([HOME])
  await app.advanceTime(1000)
  expect(app.getPages()).toEqual([HOME, MESSAGES])
})
