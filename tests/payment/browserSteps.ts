/** Steps that browser tests of purchases share. */

import type { Page } from '@playwright/test'
import type { MockServer } from '../../server/core/mockServer.ts'
import { tapOnScreen } from '../support/pageActions.ts'

/** Loads the app again on another page. It then remembers only what it has stored. */
export async function restartApp(page: Page, { url }: { url: string }, path: string) {
  await page.goto('about:blank') // If only the hash of the address changed, the browser wouldn't load the app again.
  await page.goto(`${url}/#${path}`)
}

/** Pays in the mock of WeChat or Alipay, which the app has opened. */
export const confirmInPaymentApp = (page: Page) => tapOnScreen(page, '确认支付')

/** Closes the notice that the result of a payment isn't known yet. */
export const closeUnknownResultNotice = (page: Page) => tapOnScreen(page, '稍后再说')

/** Requests to these endpoints don't reach the server until the returned function is called. */
export function dropRequests(server: MockServer, ...paths: string[]): () => void {
  const restoreRequests = paths.map((path) => server.overrideResponses(path, { dropRequest: true }))
  return () => restoreRequests.forEach((restore) => restore())
}
