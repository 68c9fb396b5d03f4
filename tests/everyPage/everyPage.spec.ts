/**
 * Opens every page that is listed in `tests/<subject>/pages.ts`, first with the seed data and then without a network.
 *
 * These environment variables change what is tested:
 *
 * - `SUBJECTS="shop exams"` only opens the pages of these subjects.
 * - `BROKEN_RESPONSES=1` also opens each page with every kind of broken response in the list below.
 * - `BROKEN_RESPONSES=null` opens each page with this kind of broken response instead of without a network.
 */

import { existsSync } from 'node:fs'
import type { ResponseOverride } from '../../server/core/overrides.ts'
import { Database } from '../../server/core/database.ts'
import type { RunningMockServer } from '../../server/core/mockServer.ts'
import { getPagePaths } from '../../src/navigation/pageTable.ts'
import { parseRoute } from '../../src/navigation/route.ts'
import { expect, test, type StartOptions } from '../support/app.ts'
import { observePage } from '../support/observePage.ts'
import type { PageCase } from '../support/definePages.ts'
import { getTopPage } from '../support/pageActions.ts'
import { findSubjectsWithFile, selectedSubjects } from '../support/subjectFiles.ts'
import { addMaliciousHtml } from './maliciousHtml.ts'
import { expectValidContent } from './pageContent.ts'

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
  if (selected === '1') return { ...NO_NETWORK, ...BROKEN_RESPONSES }
  if (Object.hasOwn(BROKEN_RESPONSES, selected)) return { [selected]: BROKEN_RESPONSES[selected] }
  throw new Error(`BROKEN_RESPONSES has to be 1 or one of: ${Object.keys(BROKEN_RESPONSES).join(', ')}`)
}

const seedData = new Database()
const getRoute = ({ path }: PageCase) => parseRoute(typeof path === 'string' ? path : path(seedData)).path

async function loadPageCases(subject: string) {
  const module = (await import(`../${subject}/pages.ts`)) as { default: PageCase[] }
  return module.default.map((pageCase) => ({ ...pageCase, route: getRoute(pageCase) }))
}
const pageCases = (await Promise.all(findSubjectsWithFile('pages.ts').map(loadPageCases))).flat()

/** The titles of tests have to differ, but some pages are in the lists several times. */
function createTitle(index: number): string {
  const { route } = pageCases[index]
  const earlierCount = pageCases.slice(0, index).filter((earlier) => earlier.route === route).length
  return earlierCount === 0 ? route : `${route} (${earlierCount + 1})`
}

test.use({ contextOptions: { reducedMotion: 'reduce' } })

if (selectedSubjects.length === 0) {
  test('the lists in tests/<subject>/pages.ts contain all pages', () => {
    const listedRoutes = pageCases.map(({ route }) => route)
    const missing = getPagePaths().filter((route) => existsSync(`src/${route}.vue`) && !listedRoutes.includes(route))
    expect(missing).toEqual([])
  })
}

for (const [index, pageCase] of pageCases.entries()) {
  for (const os of ['android', 'ios'] as const) {
    test.describe(createTitle(index), () => {
      test.use({ os })
      // Faults are only tested on Android, because they don't depend on the system. One test covers all of them,
      // because starting a browser takes longer than opening a page.
      const faults = os === 'android' ? Object.entries(selectFaults()) : []
      const faultNames = faults.map(([name]) => `, with ${name}`).join('')

      test(`opens on ${os}${faultNames}`, async ({ page, server, startApp }) => {
        test.slow(faults.length > 1)
        const { errors, clearErrors, waitForRequests } = observePage(page)
        await startApp(createStartOptions(pageCase, server))
        await expect(getTopPage(page)).toContainText(pageCase.expectedText)
        await waitForRequests()
        if (!pageCase.redirects) expect(page.url()).toContain(`#/${pageCase.route}`)
        await expectValidContent(page, 'with the seed data')
        expect([...errors, ...server.errors]).toEqual([])

        for (const [name, override] of faults) {
          // Closes the previous page, whose last requests may fail. These errors don't count.
          await page.goto('about:blank')
          clearErrors()
          const allPaths = ''
          const removeOverride = server.overrideNextResponse(allPaths, override, Infinity)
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

function createStartOptions(pageCase: PageCase, { db, url }: RunningMockServer): StartOptions {
  const { path, user = 'main', localStorage } = pageCase
  return {
    path: typeof path === 'string' ? path : path(db),
    user,
    localStorage: typeof localStorage === 'function' ? localStorage(db, url) : localStorage,
  }
}
