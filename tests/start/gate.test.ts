/** What the app asks of users before an action that requires a login and a phone number. */

import { expect, test } from 'vitest'
import { COURSE, HOME, LOGIN } from './pagePaths'
import { startPackagedApp, type StartOptions } from './startPackagedApp'

interface GateCase {
  case: string
  options: StartOptions
  mayContinue: boolean
  isPromptShown: boolean
  pages: string[]
}
test.each<GateCase>([
  {
    case: 'lets an iOS guest continue',
    options: { os: 'ios', isLoggedIn: false },
    mayContinue: true,
    isPromptShown: false,
    pages: [HOME],
  },
  {
    case: 'asks an iOS user without a phone number for one',
    options: { os: 'ios' },
    mayContinue: false,
    isPromptShown: true,
    pages: [HOME],
  },
  {
    case: 'asks an Android guest to log in',
    options: { isLoggedIn: false },
    mayContinue: false,
    isPromptShown: false,
    pages: [HOME, LOGIN],
  },
])(
  'the app $case before an action that is open to iOS guests',
  async ({ options, mayContinue, isPromptShown, pages }) => {
    const app = await startPackagedApp(options)
    await app.waitUntilStarted()
    await app.navigation.relaunch(HOME)
    // An Android guest was on the login page until now. After leaving it, guests are only asked to log in again if they
    // tap something.
    document.body.click()
    const { phonePrompt, requireLoginAndPhoneNumber } = await import('@/store/gate')
    expect(requireLoginAndPhoneNumber({ allowIosGuestBrowse: true })).toBe(mayContinue)
    await app.settle()
    expect(phonePrompt.isShown).toBe(isPromptShown)
    expect(app.getPages()).toEqual(pages)
  },
)

test('the prompt for a phone number never opens on another page than the one that needs the number', async () => {
  // No component is mounted in this test, as if the code of the prompt were still loading.
  const app = await startPackagedApp()
  await app.waitUntilStarted()
  const { phonePrompt, showMandatoryPhonePrompt } = await import('@/store/gate')
  void app.navigation.push(COURSE)
  showMandatoryPhonePrompt()
  expect(phonePrompt.isShown).toBe(true)
  void app.navigation.back()
  expect(phonePrompt.isShown).toBe(false)
})
