/**
 * Opens every page in `tests/<subject>/pages.ts` with the seed data, and without a network.
 *
 * - `SUBJECTS` limits the tests to these subjects.
 * - `BROKEN_RESPONSES=1` also opens each page with all kinds of broken responses in the list below. To try a single kind, use its
 * name, as in `BROKEN_RESPONSES=null`.
 */

import { existsSync, readdirSync } from 'node:fs'
import type { Page } from '@playwright/test'
import type { ResponseOverride } from '../../server/core/overrides.ts'
import { Database } from '../../server/core/database.ts'
import type { MockServer } from '../../server/core/mockServer.ts'
import { getPagePaths } from '../../src/navigation/pageTable.ts'
import { parseRoute } from '../../src/navigation/route.ts'
import { expect, test, type StartOptions } from '../support/app.ts'
import type { PageCase } from '../support/pageList.ts'
import { getTopPage } from '../support/pageActions.ts'
import { addMaliciousHtml, findMaliciousElements } from './maliciousHtml.ts'

const BROKEN_RESPONSES: Record<string, ResponseOverride> = {
  'empty object': { data: {} },
  null: { data: null },
  'empty list': { data: [] },
  rejection: { code: 1, msg: String(addMaliciousHtml('服务繁忙，请稍后再试')) },
  'status 500': { status: 500 },
  'invalid JSON': { body: '<html>' },
  'malicious HTML': { transform: addMaliciousHtml },
}
const NO_NETWORK: Record<string, ResponseOverride> = { 'no network': { dropRequest: true } }

function selectFaults(): Record<string, ResponseOverride> {
  const selected = process.env.BROKEN_RESPONSES
  if (!selected) return NO_NETWORK
  return selected in BROKEN_RESPONSES
    ? { [selected]: BROKEN_RESPONSES[selected] }
    : { ...NO_NETWORK, ...BROKEN_RESPONSES }
}

const selectedSubjects = process.env.SUBJECTS?.split(' ').filter(Boolean) ?? []
const subjects = (selectedSubjects.length > 0 ? selectedSubjects : readdirSync('tests')).filter((subject) =>
  existsSync(`tests/${subject}/pages.ts`),
)
const modules = await Promise.all(
  subjects.map((subject) => import(`../${subject}/pages.ts`) as Promise<{ default: PageCase[] }>),
)
const pageCases = modules.flatMap((module) => module.default)
const seedData = new Database()
const routes = pageCases.map(({ path }) => parseRoute(typeof path === 'string' ? path : path(seedData)).path)

test.use({ contextOptions: { reducedMotion: 'reduce' } })

if (selectedSubjects.length === 0) {
  test('the lists in tests/<subject>/pages.ts contain all pages', () => {
    const missing = getPagePaths().filter((route) => existsSync(`src/${route}.vue`) && !routes.includes(route))
    expect(missing).toEqual([])
  })
}

for (const [index, pageCase] of pageCases.entries()) {
  const route = routes[index]
  // The titles of tests have to differ, but some pages are in the lists several times.
  const earlierCount = routes.slice(0, index).filter((earlier) => earlier === route).length
  const title = earlierCount === 0 ? route : `${route} (${earlierCount + 1})`

  for (const os of ['android', 'ios'] as const) {
    test.describe(title, () => {
      test.use({ os })
      // Starting a browser takes longer than opening a page. So one test opens the page with all faults, and only on Android.
      const faults = os === 'android' ? Object.entries(selectFaults()) : []
      const faultNames = faults.map(([name]) => `, with ${name}`).join('')

      test(`opens on ${os}${faultNames}`, async ({ page, server, startApp }) => {
        test.slow(faults.length > 1)
        const { errors, waitForRequests } = observePage(page)
        await startApp(createStartOptions(pageCase, server))
        await expect(getTopPage(page)).toContainText(pageCase.expectedText)
        await waitForRequests()
        if (!pageCase.redirects) expect(page.url()).toContain(`#/${route}`)
        await expectValidContent(page, 'with the seed data')
        expect([...errors, ...server.errors]).toEqual([])

        for (const [name, override] of faults) {
          await page.goto('about:blank')
          // Leaving the previous page may have caused errors.
          errors.length = 0
          const removeOverride = server.overrideResponse('', override, Infinity)
          await startApp(createStartOptions(pageCase, server))
          await getTopPage(page).waitFor()
          await waitForRequests()
          await expectValidContent(page, `with ${name}`)
          expect(errors, `with ${name}`).toEqual([])
          removeOverride()
        }
      })
    })
  }
}

function createStartOptions(pageCase: PageCase, { db, url }: MockServer & { url: string }): StartOptions {
  const { path, user = 'main', localStorage } = pageCase
  return {
    path: typeof path === 'string' ? path : path(db),
    user,
    localStorage: typeof localStorage === 'function' ? localStorage(db, url) : localStorage,
  }
}

/** Collects errors that the user doesn't see, and returns a function that waits until the page has finished loading. */
function observePage(page: Page) {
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
  return { errors, waitForRequests }
}

const PROGRAMMING_VALUE = /\bundefined\b|\bNaN\b|\bnull\b|\[object \w+\]|Invalid Date|\bZV_[A-Z_]+/
/** January 1970 appears if the app takes seconds for milliseconds, and a year with five digits in the opposite case. */
const DATE_IN_WRONG_UNIT = /\b1970\D0?1\b|\b\d{5}(-\d\d-|年)/

/** `situation` is for the message of a failed test. */
async function expectValidContent(page: Page, situation: string) {
  const hasContent = () =>
    getTopPage(page)
      .locator('.scroller')
      .evaluate((element: HTMLElement) => {
        return element.innerText.trim() !== '' || element.querySelector('iframe, video, img') !== null
      })
  await expect.poll(hasContent, `the page has content ${situation}`).toBe(true)
  await expect(page.locator('#app > .cover'), `a loading overlay ${situation}`).toHaveCount(0)
  const text = await page.locator('#app').innerText()
  expect(text, situation).not.toMatch(PROGRAMMING_VALUE)
  expect(text, situation).not.toMatch(DATE_IN_WRONG_UNIT)
  expect(await findMaliciousElements(page), `malicious HTML ${situation}`).toEqual([])
}
