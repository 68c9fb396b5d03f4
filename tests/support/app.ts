import { test as base, type Page } from '@playwright/test'
import { loadEnv } from 'vite'
import { users, getSeedUser, toUserInfo, type SeedUserKey } from '../../server/core/users.ts'
import { startMockServer, type MockServer } from '../../server/core/mockServer.ts'

/** For tests in the browser: every test has a mock server of its own, and opens the built app as on a phone. */

const AGENTS = {
  android:
    'Mozilla/5.0 (Linux; Android 13; Pixel 7) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0.0.0 Mobile Safari/537.36',
  ios: 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_4 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.4 Mobile/15E148 Safari/604.1',
}

export interface Start {
  /** A route such as `/pages/index/Index?id=1`; without one the app starts as after a tap on its icon. */
  path?: string
  /** The user of the seed data who is logged in. By default nobody is. */
  user?: SeedUserKey
  records?: Record<string, unknown>
}
interface Fixtures {
  os: keyof typeof AGENTS
  server: MockServer & { url: string }
  /** Opens the app, each time on a fresh phone; consent is given and the phone is bound unless `records` say otherwise. */
  start(options?: Start): Promise<Page>
  /** The words of every toast since the app was last loaded: `await expect.poll(toasts).toContain('已收藏')`. */
  toasts(): Promise<string[]>
}

export const test = base.extend<Fixtures>({
  os: ['android', { option: true }],
  userAgent: async ({ os }, use) => {
    await use(AGENTS[os])
  },
  server: async ({}, use) => {
    const { VITE_SALT: salt = '', VITE_SIGN_DIGEST: digest = 'sha256' } = loadEnv('dev', 'env')
    const server = await startMockServer({
      salt,
      digest,
      app: process.env.APP_DIST ?? 'dist',
      log: process.env.SERVER_LOG ? console.log : undefined,
    })
    await use(server)
    await server.close()
  },
  toasts: async ({ page }, use) => {
    await page.addInitScript(() => {
      const shown: string[] = []
      Object.assign(window, { toastsShown: shown })
      new MutationObserver((changes) => {
        for (const node of changes.flatMap((change) => [...change.addedNodes]))
          if (node instanceof HTMLElement && node.matches('#app > .toast')) shown.push(node.textContent.trim())
      }).observe(document, { childList: true, subtree: true })
    })
    await use(() => page.evaluate(() => (window as unknown as { toastsShown: string[] }).toastsShown))
  },
  start: async ({ page, server }, use) => {
    page.on('pageerror', (error) => console.error(`In the page: ${error.stack ?? error}`))
    let starts = 0
    await use(async ({ path = '', user, records = {} } = {}) => {
      if (starts++) await page.goto('about:blank')
      const stored: Record<string, unknown> = { agreePrivacy: 1, ...records }
      if (user !== undefined) {
        const { tokens } = users(server.db)
        const who = getSeedUser(server.db, user)
        const token = `test-${who.userId}`
        tokens.set(token, who.userId)
        Object.assign(
          stored,
          { token, 'runtime:token': token, userinfo: toUserInfo(who, server.url), isBindTel: 1 },
          records,
        )
      }
      // Once for each start: what the app changes has to survive a reload.
      await page.addInitScript(
        ({ all, start }) => {
          if (location.protocol === 'about:' || window !== top) return
          if (Number(localStorage.getItem('testStarted')) >= start) return
          localStorage.clear()
          localStorage.setItem('testStarted', String(start))
          for (const [key, value] of Object.entries(all)) localStorage.setItem(key, JSON.stringify(value))
        },
        { all: stored, start: starts },
      )
      await page.goto(`${server.url}/${path ? `#${path}` : ''}`)
      return page
    })
  },
})

export { expect } from '@playwright/test'
