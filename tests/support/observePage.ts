import type { Page } from '@playwright/test'

/**
 * Observes a page from now on. `errors` contains errors that the user doesn't see, and `waitForRequests` waits until
 * the page has finished loading.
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
    if (['fetch', 'script', 'stylesheet'].includes(request.resourceType())) pendingRequests.add(request)
  })
  page.on('requestfinished', (request) => pendingRequests.delete(request))
  page.on('requestfailed', (request) => pendingRequests.delete(request))
  page.on('framenavigated', (frame) => {
    if (frame === page.mainFrame()) pendingRequests.clear()
  })

  /** Waits until there were no requests for 150 ms, but at most five seconds. */
  async function waitForRequests() {
    const INTERVAL = 50
    let quietTime = 0
    for (let time = 0; time < 5000 && quietTime < 150; time += INTERVAL) {
      await page.waitForTimeout(INTERVAL)
      quietTime = pendingRequests.size > 0 ? 0 : quietTime + INTERVAL
    }
  }

  function clearErrors() {
    errors.length = 0
  }

  return { errors, clearErrors, waitForRequests }
}
