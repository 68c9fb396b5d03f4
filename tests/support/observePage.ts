import type { Page } from '@playwright/test'

/**
 * The types of requests for which `waitForRequests` waits. Pictures and media files aren't among them, because they
 * don't change what a page contains.
 */
const AWAITED_TYPES = ['fetch', 'script', 'stylesheet']
const CHECK_INTERVAL_MS = 50
const MIN_QUIET_MS = 150
const MAX_WAIT_MS = 5000

/**
 * Observes a page from now on. `errors` contains uncaught errors, and errors that were logged to the console.
 * `waitForRequests` waits until the page has finished loading.
 */
export function observePage(page: Page) {
  const errors: string[] = []
  page.on('pageerror', (error) => errors.push(String(error.stack ?? error)))
  // Vue catches the errors of components, and only logs them.
  page.on('console', (message) => {
    const isFailedRequest = message.text().startsWith('Failed to load resource')
    if (message.type() === 'error' && !isFailedRequest) errors.push(message.text())
  })

  const pendingRequests = new Set<unknown>()
  page.on('request', (request) => {
    if (AWAITED_TYPES.includes(request.resourceType())) pendingRequests.add(request)
  })
  page.on('requestfinished', (request) => pendingRequests.delete(request))
  page.on('requestfailed', (request) => pendingRequests.delete(request))
  // The browser doesn't report the end of requests of the previous page.
  page.on('framenavigated', (frame) => {
    if (frame === page.mainFrame()) pendingRequests.clear()
  })

  /** Waits until there were no requests for a short time. Gives up after `MAX_WAIT_MS`, without an error. */
  async function waitForRequests() {
    let quietMs = 0
    for (let waitedMs = 0; waitedMs < MAX_WAIT_MS && quietMs < MIN_QUIET_MS; waitedMs += CHECK_INTERVAL_MS) {
      await page.waitForTimeout(CHECK_INTERVAL_MS)
      quietMs = pendingRequests.size > 0 ? 0 : quietMs + CHECK_INTERVAL_MS
    }
  }

  function clearErrors() {
    errors.length = 0
  }

  return { errors, clearErrors, waitForRequests }
}
