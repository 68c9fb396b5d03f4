/** Which pages are open after the start of the packaged app. */

import { expect, test } from 'vitest'
import { COURSE, createLink, HOME, LOGIN, MESSAGES } from './pagePaths'
import { startPackagedApp, type StartOptions } from './startPackagedApp'

/** The home tab opens this long after the start. */
const HOME_OPENS_AFTER_MS = 1500

/** The splash screen disappears this long after the start. */
const SPLASH_ENDS_AFTER_MS = 2500

const COURSE_LINK = createLink(COURSE)

// The payload of a tapped push message says whether the app was closed ("offline") or open ("online") when the message
// arrived.
const TAP_AFTER_APP_WAS_CLOSED = { name: 'pushClick', detail: 'offline' }
const TAP_WHILE_APP_WAS_OPEN = { name: 'pushClick', detail: 'online' }
const TAP_ON_OTHER_MESSAGE = { name: 'pushClick', detail: 'news' }
const ARRIVING_MESSAGE = { name: 'pushReceive' }

interface StartCase {
  title: string
  /** By default, the phone runs Android, and a user is logged in. */
  options?: StartOptions
  /** What the phone reports right after the start. */
  events?: Array<{ name: string; detail?: string }>
  pages: string[]
}

// On iOS, guests may use the app without logging in. On Android, the user has to give consent and log in first.
test.each<StartCase>([
  { title: 'Android, a guest', options: { isLoggedIn: false }, pages: [LOGIN] },
  { title: 'Android, a user', pages: [HOME] },
  {
    title: 'Android, two push messages arrive',
    events: [ARRIVING_MESSAGE, ARRIVING_MESSAGE],
    pages: [HOME],
  },
  {
    title: 'Android, the user taps a push message that arrived while the app was closed',
    events: [TAP_AFTER_APP_WAS_CLOSED],
    pages: [HOME, MESSAGES],
  },
  {
    title: 'Android, the user taps a push message that arrived while the app was open',
    events: [TAP_WHILE_APP_WAS_OPEN],
    pages: [HOME, MESSAGES],
  },
  {
    title: 'Android, the user taps a push message that opens no page',
    events: [TAP_ON_OTHER_MESSAGE],
    pages: [HOME],
  },
  {
    title: 'Android, a guest taps a push message',
    options: { isLoggedIn: false },
    events: [TAP_AFTER_APP_WAS_CLOSED],
    pages: [LOGIN],
  },
  {
    title: 'Android, the user has withdrawn the consent',
    options: { storedValues: { agreePrivacy: 0 } },
    pages: [LOGIN],
  },
  {
    title: 'Android, the user has withdrawn the consent, and taps a link and a push message',
    options: { storedValues: { agreePrivacy: 0 }, launchArguments: COURSE_LINK },
    events: [TAP_AFTER_APP_WAS_CLOSED],
    pages: [LOGIN],
  },
  { title: 'iOS, a guest', options: { os: 'ios', isLoggedIn: false }, pages: [HOME] },
  {
    title: 'iOS, the user taps a push message',
    options: { os: 'ios' },
    events: [TAP_AFTER_APP_WAS_CLOSED],
    pages: [HOME, MESSAGES],
  },
  {
    title: 'iOS, the login is restored from its backup, and a link has started the app',
    options: { os: 'ios', isLoggedIn: false, sessionBackup: 'backup-token', launchArguments: COURSE_LINK },
    pages: [HOME, COURSE],
  },
])('$title: the app opens $pages', async ({ options, events = [], pages }) => {
  // On Android, a tap on a push message stores 0 as `pushTips`. This one is from an earlier start, so it must not count
  // as a tap.
  const storedValues = { pushTips: 0, ...options?.storedValues }
  const app = await startPackagedApp({ ...options, storedValues })
  events.forEach(({ name, detail }) => app.native.sendEvent(name, detail))

  // Everybody starts on the login page, which the splash screen hides. The home tab then replaces it for those who may
  // see it, before the splash screen disappears.
  await app.advanceTimeTo(HOME_OPENS_AFTER_MS - 10)
  expect(app.getPages()).toEqual([LOGIN])
  await app.advanceTimeTo(SPLASH_ENDS_AFTER_MS - 10)
  expect(app.splashScreen.isShown).toBe(true)
  await app.advanceTimeTo(SPLASH_ENDS_AFTER_MS + 10)
  expect(app.splashScreen.isShown).toBe(false)

  await app.advanceTime(5000) // By then, the pages of links and push messages are open as well.
  expect(app.getPages()).toEqual(pages)
})

test('on Android, a tap on a push message postpones the home tab', async () => {
  const TAPPED_AFTER_MS = 200
  const app = await startPackagedApp()
  await app.advanceTimeTo(TAPPED_AFTER_MS)
  app.native.sendEvent(TAP_AFTER_APP_WAS_CLOSED.name, TAP_AFTER_APP_WAS_CLOSED.detail)
  // Without the tap, the home tab would already be open now. It opens the same time after the tap instead.
  await app.advanceTimeTo(HOME_OPENS_AFTER_MS + 100)
  expect(app.getPages()).toEqual([LOGIN])
  await app.advanceTimeTo(TAPPED_AFTER_MS + HOME_OPENS_AFTER_MS + 100)
  expect(app.getPages()).toEqual([HOME])
  await app.advanceTime(1000)
  expect(app.getPages()).toEqual([HOME, MESSAGES])
})
