import { expect, test, vi } from 'vitest'
import { HOME, LOGIN, PHONE_BINDING } from './pagePaths'
import { startPackagedApp, type StartOptions } from './startPackagedApp'

/** Storage key: 1 if a phone number is bound to the account, 0 if there is none. */
const HAS_PHONE_KEY = 'isBindTel'
/** Storage key: 1 after the app has sent the user to the page that binds a phone number. */
const IS_BINDING_KEY = 'isToPhoned'

/** The server rejects all requests. The app recognizes a missing login by this message. */
const requireLoginForRequests = () => vi.stubGlobal('fetch', async () => Response.json({ code: 9, msg: '无token信息' }))

test('still knows that a phone number is bound if the server requires a login for the settings', async () => {
  await startPackagedApp({ storedValues: { [HAS_PHONE_KEY]: 1 } })
  requireLoginForRequests()
  const { refreshAndRequirePhone } = await import('@/services/bindPhone')
  await expect(refreshAndRequirePhone()).rejects.toThrow('无token信息')
  expect(localStorage.getItem(HAS_PHONE_KEY)).toBe('1')
})

test('doesn’t open the page that binds a phone number if the server requires a login for the settings', async () => {
  const app = await startPackagedApp()
  await app.waitUntilStarted()
  requireLoginForRequests()
  const { goBindPhone } = await import('@/services/bindPhone')
  await goBindPhone()
  await app.advanceTime(0)
  expect(app.getPages()).toEqual([HOME])
  expect(localStorage.getItem(HAS_PHONE_KEY)).toBeNull()
})

test('opens the page that binds a phone number if the server rejects the settings with an ordinary code', async () => {
  const app = await startPackagedApp({ responseCodes: { '/settings': 1 } })
  await app.waitUntilStarted()
  const { goBindPhone } = await import('@/services/bindPhone')
  await goBindPhone()
  await app.advanceTime(0)
  expect(app.getPages()).toEqual([HOME, PHONE_BINDING])
  expect(localStorage.getItem(HAS_PHONE_KEY)).toBe('0')
  expect(localStorage.getItem(IS_BINDING_KEY)).toBe('1')
})

interface PermissionCase {
  case: string
  options: StartOptions
  mayContinue: boolean
  isPromptShown: boolean
  pages: string[]
}
test.each<PermissionCase>([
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
])('$case before an action that is open to iOS guests', async ({ options, mayContinue, isPromptShown, pages }) => {
  const app = await startPackagedApp(options)
  await app.waitUntilStarted()
  await app.navigation.relaunch(HOME)
  // After leaving the login page, a guest isn't asked to log in before the next tap.
  document.body.click()
  const { phonePrompt, requireLoginAndPhone } = await import('@/store/gate')
  expect(requireLoginAndPhone({ allowIosGuestBrowse: true })).toBe(mayContinue)
  await app.advanceTime(0)
  expect(phonePrompt.isShown).toBe(isPromptShown)
  expect(app.getPages()).toEqual(pages)
})
