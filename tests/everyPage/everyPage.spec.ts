import { existsSync, readdirSync } from 'node:fs'
import type { Page } from '@playwright/test'
import type { ResponseOverride } from '../../server/core/overrides.ts'
import { Database } from '../../server/core/database.ts'
import { pagePaths } from '../../src/navigation/pageTable.ts'
import { parseRoute } from '../../src/navigation/route.ts'
import { expect, test, type StartOptions } from '../support/app.ts'
import type { PageCase } from '../support/pageList.ts'
import { getTopPage } from '../support/pageActions.ts'
import { liveMarkup, MARKUP, withMarkup } from './markup.ts'

/**
 * Opens every page of every subject's table. `SUBJECTS` narrows that.
 * `BAD_ANSWERS=1` adds all bad answers, and `BAD_ANSWERS=markup` the one of that name.
 */

const asked = process.env.SUBJECTS?.split(' ').filter(Boolean) ?? []
const subjects = (asked.length ? asked : readdirSync('tests')).filter((one) => existsSync(`tests/${one}/pages.ts`))
const tables = await Promise.all(
  subjects.map((one) => import(`../${one}/pages.ts`) as Promise<{ default: PageCase[] }>),
)

const inWorld = <T>(value: T | ((db: Database, origin: string) => T), db: Database, origin = '') =>
  typeof value === 'function' ? (value as (db: Database, origin: string) => T)(db, origin) : value
const anyWorld = new Database()
const rows = tables
  .flatMap((table) => table.default)
  .map((row) => ({ ...row, route: parseRoute(inWorld(row.path, anyWorld)).path }))

const startOf = (
  { path: address, user = 0, localStorage: records }: PageCase,
  { db, url }: { db: Database; url: string },
): StartOptions => ({
  path: inWorld(address, db),
  user: user ?? undefined,
  localStorage: inWorld(records, db, url),
})

const BAD_ANSWERS: Record<string, ResponseOverride> = {
  'an empty record': { data: {} },
  null: { data: null },
  'an empty list': { data: [] },
  'a refusal': { code: 1, msg: `服务繁忙，请稍后再试${MARKUP}` },
  'status 500': { status: 500 },
  'no JSON': { body: '<html>' },
  markup: { transform: withMarkup },
}

/** Collects what goes wrong out of sight, and answers how to wait until the page has nothing more to ask. */
function watch(page: Page) {
  const faults: string[] = []
  const flying = new Set<unknown>()
  page.on('pageerror', (error) => faults.push(String(error.stack ?? error)))
  // The framework catches what a page throws, and only logs it.
  page.on('console', (line) => {
    if (line.type() === 'error' && !line.text().startsWith('Failed to load resource')) faults.push(line.text())
  })
  page.on('request', (request) => {
    if (['fetch', 'script', 'stylesheet'].includes(request.resourceType())) flying.add(request)
  })
  page.on('requestfinished', (request) => flying.delete(request))
  page.on('requestfailed', (request) => flying.delete(request))
  page.on('framenavigated', (frame) => frame === page.mainFrame() && flying.clear())
  async function calm() {
    for (let quiet = 0, tries = 0; quiet < 3 && tries < 100; tries++) {
      await page.waitForTimeout(50)
      quiet = flying.size ? 0 : quiet + 1
    }
  }
  return { faults, calm }
}

async function expectDecent(page: Page, when: string) {
  const drawn = () =>
    getTopPage(page)
      .locator('.scroller')
      .evaluate((box: HTMLElement) => Boolean(box.innerText.trim() || box.querySelector('iframe, video, img')))
  await expect.poll(drawn, `a blank page ${when}`).toBe(true)
  await expect(page.locator('#app > .cover'), `a lasting cover ${when}`).toHaveCount(0)
  const text = await page.locator('#app').innerText()
  expect(text, when).not.toMatch(/\bundefined\b|\bNaN\b|\bnull\b|\[object \w+\]|Invalid Date|\bZV_[A-Z_]+/)
  // Seconds read as milliseconds, and the other way round.
  expect(text, when).not.toMatch(/\b1970\D0?1\b|\b\d{5}(-\d\d-|年)/)
  expect(await liveMarkup(page), `live markup ${when}`).toEqual([])
}

test.use({ contextOptions: { reducedMotion: 'reduce' } })

if (!asked.length) {
  test('every page that is built has an address', () => {
    const listed = new Set(rows.map(({ route }) => route))
    expect(pagePaths().filter((route) => existsSync(`src/${route}.vue`) && !listed.has(route))).toEqual([])
  })
}

const wanted = process.env.BAD_ANSWERS ?? ''
const mishaps: Record<string, ResponseOverride> =
  wanted in BAD_ANSWERS
    ? { [wanted]: BAD_ANSWERS[wanted] }
    : { 'no network': { dropRequest: true }, ...(wanted && BAD_ANSWERS) }

for (const [place, row] of rows.entries()) {
  const twin = rows.slice(0, place).filter(({ route }) => route === row.route).length
  for (const os of ['android', 'ios'] as const) {
    test.describe(twin ? `${row.route} (${twin + 1})` : row.route, () => {
      test.use({ os })
      // A new phone costs more than a page does, so the mishaps share Android's.
      const troubles = os === 'android' ? Object.entries(mishaps) : []

      test(`opens on ${os}${troubles.map(([name]) => `, with ${name}`).join('')}`, async ({
        page,
        server,
        startApp,
      }) => {
        test.slow(troubles.length > 1)
        const { faults, calm } = watch(page)
        await startApp(startOf(row, server))
        await expect(getTopPage(page)).toContainText(row.expectedText)
        await calm()
        if (!row.redirects) expect(page.url()).toContain(`#/${row.route}`)
        await expectDecent(page, 'in the seeded world')
        expect([...faults, ...server.errors]).toEqual([])

        for (const [name, answer] of troubles) {
          await page.goto('about:blank')
          // What the page did as it was cut off is no fault of the next.
          faults.length = 0
          const undo = server.overrideResponse('', answer, Infinity)
          await startApp(startOf(row, server))
          await getTopPage(page).waitFor()
          await calm()
          await expectDecent(page, `with ${name}`)
          expect(faults, `with ${name}`).toEqual([])
          undo()
        }
      })
    })
  }
}
