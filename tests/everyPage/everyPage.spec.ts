/**
 * Opens every page that is listed in `tests/<subject>/pages.ts`, first with the seed data and then without a network.
 *
 * These environment variables change what is tested:
 *
 * - `SUBJECTS="shop exams"` only opens the pages of these subjects.
 * - `BROKEN_RESPONSES=1` opens each page with every fault in the list below.
 * - `BROKEN_RESPONSES="status 500"` opens each page with this fault instead of without a network.
 */

import { existsSync } from 'node:fs'
import type { Page } from '@playwright/test'
import type { ResponseOverride } from '../../server/core/overrides.ts'
import { Database } from '../../server/core/database.ts'
import type { RunningMockServer } from '../../server/core/mockServer.ts'
import { getPagePaths } from '../../src/navigation/pageTable.ts'
import { parseRoute } from '../../src/navigation/route.ts'
import { expect, test, WITHOUT_ANIMATIONS, type StartOptions } from '../support/app.ts'
import { observePage } from '../support/observePage.ts'
import type { PageCase } from '../support/definePages.ts'
import { getTopPage } from '../support/pageActions.ts'
import { findSubjectsWithFile, selectedSubjects } from '../support/subjectFiles.ts'
import { addMaliciousHtml } from './maliciousHtml.ts'
import { expectValidContent } from './pageContent.ts'

/**
 * Replaces lists by empty strings, as the platform's server may do with empty lists. A list within `depth` others is
 * replaced, and those around it stay.
 */
function replaceLists(value: unknown, depth: number): unknown {
  if (Array.isArray(value)) return depth === 0 ? '' : value.map((row) => replaceLists(row, depth - 1))
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([name, content]) => [name, replaceLists(content, depth)]))
}

/** The faults that the tests can give to all responses of the mock server. */
const FAULTS = {
  'no network': { dropRequest: true },
  'empty object': { data: {} },
  null: { data: null },
  'empty list': { data: [] },
  'empty strings': { transform: (data) => replaceLists(data, 0) },
  'empty strings in rows': { transform: (data) => replaceLists(data, 1) },
  rejection: { code: 1, msg: String(addMaliciousHtml('服务繁忙，请稍后再试')) },
  'status 500': { status: 500 },
  'invalid JSON': { body: '<html>' },
  'malicious HTML': { transform: addMaliciousHtml },
} satisfies Record<string, ResponseOverride>
type FaultName = keyof typeof FAULTS

const ALL_PATHS = ''

function selectFaults(): FaultName[] {
  const faultNames = Object.keys(FAULTS) as FaultName[]
  const selected = process.env.BROKEN_RESPONSES
  if (!selected) return ['no network']
  if (selected === '1') return faultNames
  const faultName = faultNames.find((name) => name === selected)
  if (!faultName) throw new Error(`BROKEN_RESPONSES has to be 1 or one of: ${faultNames.join(', ')}`)
  return [faultName]
}

interface ListedPage extends PageCase {
  /** The path without its query. */
  route: string
}

/** Only for the paths in the titles of the tests. Each test has a database of its own. */
const databaseForTitles = new Database()

async function loadPages(subject: string): Promise<ListedPage[]> {
  const module = (await import(`../${subject}/pages.ts`)) as { default: PageCase[] }
  return module.default.map((page) => ({ ...page, route: parseRoute(getPath(page, databaseForTitles)).path }))
}
const getPath = ({ path }: PageCase, db: Database) => (typeof path === 'string' ? path : path(db))

const pages = (await Promise.all(findSubjectsWithFile('pages.ts').map(loadPages))).flat()

test.use(WITHOUT_ANIMATIONS)

if (selectedSubjects.length === 0) {
  test('the lists in tests/<subject>/pages.ts contain all pages', () => {
    const listedRoutes = pages.map(({ route }) => route)
    const missing = getPagePaths().filter((route) => existsSync(`src/${route}.vue`) && !listedRoutes.includes(route))
    expect(missing).toEqual([])
  })
}

for (const listedPage of pages) {
  const title = createTitle(listedPage)
  for (const os of ['android', 'ios'] as const) {
    test.describe(title, () => {
      test.use({ os })
      // Faults are only tested on Android, because they don't depend on the system.
      const faults = os === 'android' ? selectFaults() : []
      const faultNames = faults.map((name) => `, with ${name}`).join('')

      // One test covers all faults, because starting a browser takes longer than opening a page.
      test(`the page opens on ${os}${faultNames}`, async ({ page, server, startApp }) => {
        test.slow(faults.length > 1)
        const observer = observePage(page)
        const openPage = () => startApp(createStartOptions(listedPage, server))
        await openPage()
        await expectPageWithSeedData(listedPage, { page, server, observer })
        for (const fault of faults) {
          // Closes the previous page, whose last requests may fail. These errors don't count.
          await page.goto('about:blank')
          observer.clearErrors()
          const removeFault = server.overrideResponses(ALL_PATHS, FAULTS[fault])
          await openPage()
          await expectPageWithFault(fault, { page, observer })
          removeFault()
        }
      })
    })
  }
}

/** Returns the page's route. If the lists contain it several times, adds a number, because titles have to differ. */
function createTitle(listedPage: ListedPage): string {
  const pagesWithSameRoute = pages.filter(({ route }) => route === listedPage.route)
  const index = pagesWithSameRoute.indexOf(listedPage)
  return index === 0 ? listedPage.route : `${listedPage.route} (${index + 1})`
}

function createStartOptions(pageCase: PageCase, { db, url }: RunningMockServer): StartOptions {
  const { user = 'main', localStorage } = pageCase
  return {
    path: getPath(pageCase, db),
    user,
    localStorage: typeof localStorage === 'function' ? localStorage(db, url) : localStorage,
  }
}

interface ObservedPage {
  page: Page
  observer: ReturnType<typeof observePage>
}

async function expectPageWithSeedData(
  { expectedText, redirects, route }: ListedPage,
  { page, server, observer }: ObservedPage & { server: RunningMockServer },
) {
  await expect(getTopPage(page)).toContainText(expectedText)
  await observer.waitForRequests()
  if (!redirects) expect(page.url()).toContain(`#/${route}`)
  await expectValidContent(page, 'with the seed data')
  expect([...observer.errors, ...server.errors]).toEqual([])
}

/** The page needn't show more than an error message. */
async function expectPageWithFault(fault: FaultName, { page, observer }: ObservedPage) {
  await getTopPage(page).waitFor()
  await observer.waitForRequests()
  await expectValidContent(page, `with ${fault}`)
  expect(observer.errors, `with ${fault}`).toEqual([])
}
