/**
 * Browser tests import `test` and `expect` from here. Each test gets its own mock server with fresh seed data. The
 * server also serves the built app from the folder `dist`, or from `APP_DIST` if this environment variable is set. With
 * `SERVER_LOG=1`, it prints all requests.
 */

import { test as base, type Page } from '@playwright/test'
import { loadSignatureSettings } from '../../server/core/settings.ts'
import { getLoginTokens, getSeedUser, toUserInfo, type SeedUserKey } from '../../server/core/users.ts'
import { startMockServer, type RunningMockServer } from '../../server/core/mockServer.ts'

export { expect } from '@playwright/test'

const USER_AGENTS = {
  android:
    'Mozilla/5.0 (Linux; Android 13; Pixel 7) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0.0.0 Mobile Safari/537.36',
  ios: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.4 Mobile/15E148 Safari/604.1',
}

export interface StartOptions {
  /** A route such as `/pages/index/Index?id=1`. By default, the app opens its start page. */
  path?: string
  /** The user who is logged in. With `guest`, the default, nobody is. */
  user?: SeedUserKey | 'guest'
  /** Values in local storage. They take precedence over those that `startApp` sets by itself. */
  localStorage?: Record<string, unknown>
}

interface Fixtures {
  /** The phone's system. Use `test.use({ os: 'ios' })` to change it. */
  os: keyof typeof USER_AGENTS
  server: RunningMockServer
  /**
   * Starts the app as on a new phone: nothing is stored, except that the user has accepted the privacy policy and may
   * be logged in. Another call starts the app again in the same page, with new stored data and the same server.
   */
  startApp(options?: StartOptions): Promise<Page>
  /** Returns the texts of all toasts since the app was last loaded: `await expect.poll(getToasts).toContain('已收藏')`. */
  getToasts(): Promise<string[]>
}

/** The page's `window`, in which `getToasts` collects the texts of the toasts. */
type WindowWithToasts = Window & { toastsShown?: string[] }

/**
 * `test.use(WITHOUT_ANIMATIONS)` makes tests faster that don't need to see how pages and popups move. Closed pages
 * don't slide out, so they leave the document immediately.
 */
export const WITHOUT_ANIMATIONS = { contextOptions: { reducedMotion: 'reduce' } } as const

export const test = base.extend<Fixtures>({
  os: ['android', { option: true }],
  userAgent: async ({ os }, use) => {
    await use(USER_AGENTS[os])
  },

  // Playwright requires the braces.
  server: async ({}, use) => {
    const server = await startMockServer({
      ...loadSignatureSettings(),
      app: process.env.APP_DIST ?? 'dist',
      log: process.env.SERVER_LOG ? console.log : undefined,
    })
    await use(server)
    await server.close()
  },

  getToasts: async ({ page }, use) => {
    await page.addInitScript(() => {
      const toastsShown: string[] = []
      const testWindow = window as WindowWithToasts
      testWindow.toastsShown = toastsShown
      // `#app > .toast` is the element of `Toast.vue`.
      new MutationObserver((changes) => {
        const addedNodes = changes.flatMap((change) => [...change.addedNodes])
        for (const node of addedNodes) {
          if (node instanceof HTMLElement && node.matches('#app > .toast')) toastsShown.push(node.textContent.trim())
        }
      }).observe(document, { childList: true, subtree: true })
    })
    await use(() => page.evaluate(() => (window as WindowWithToasts).toastsShown ?? []))
  },

  startApp: async ({ page, server }, use) => {
    page.on('pageerror', (error) => console.error(`In the page: ${error.stack ?? error}`))
    /** How often this test has started the app. */
    let startNumber = 0
    await use(async ({ path = '', user = 'guest', localStorage: customValues = {} } = {}) => {
      // If only the hash of the address changed, the browser wouldn't load the app again.
      if (startNumber > 0) await page.goto('about:blank')
      startNumber++
      const login = user === 'guest' ? {} : logInUser(server, user)
      await fillLocalStorage(page, { agreePrivacy: 1, ...login, ...customValues }, startNumber)
      const hash = path && `#${path}`
      await page.goto(`${server.url}/${hash}`)
      return page
    })
  },
})

/**
 * Logs a user in on the server, and returns what the app would store after the login. The app keeps a copy of the token
 * under `runtime:token`, and `isBindTel: 1` means that the user has a phone number.
 */
function logInUser({ db, url }: RunningMockServer, userKey: SeedUserKey) {
  const user = getSeedUser(db, userKey)
  const token = `test-${user.userId}`
  getLoginTokens(db).set(token, user.userId)
  return { token, 'runtime:token': token, userinfo: toUserInfo(user, url), isBindTel: 1 }
}

/**
 * Replaces the content of local storage when the next page loads, before the app's own scripts run. If the test reloads
 * the app later, the app keeps what it has stored.
 */
async function fillLocalStorage(page: Page, values: Record<string, unknown>, startNumber: number) {
  // Playwright can't remove this script, so it also runs on reloads and after later starts. By the stored number, it
  // knows whether this start, or a later one, has already filled local storage.
  await page.addInitScript(
    ({ values, startNumber }) => {
      const isAppWindow = location.protocol !== 'about:' && window === top
      if (!isAppWindow) return
      const latestStartNumber = Number(localStorage.getItem('test:startNumber')) // 0 before the first start.
      if (latestStartNumber >= startNumber) return
      localStorage.clear()
      localStorage.setItem('test:startNumber', String(startNumber))
      for (const [key, value] of Object.entries(values)) localStorage.setItem(key, JSON.stringify(value))
    },
    { values, startNumber },
  )
}
