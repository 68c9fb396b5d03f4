import { existsSync, readdirSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { users, getSeedUser } from '../../server/core/users.ts'
import type { MockServer } from '../../server/core/mockServer.ts'
import { expect, test, type Start } from '../support/app.ts'
import type { SubmissionCase } from '../support/submissionList.ts'
import { logIn } from '../support/logIn.ts'
import { onTop } from '../support/onScreen.ts'
import { albumAllowed } from '../support/pictures.ts'

/** Every form of every subject on a bad network: the server has each thing once, and nothing is typed twice. `SUBJECTS` narrows that. */

type Server = MockServer & { url: string }

const asked = process.env.SUBJECTS?.split(' ').filter(Boolean) ?? []
const subjects = (asked.length ? asked : readdirSync('tests')).filter((one) =>
  existsSync(`tests/${one}/submissions.ts`),
)
const tables = await Promise.all(
  subjects.map((one) => import(`../${one}/submissions.ts`) as Promise<{ default: SubmissionCase[] }>),
)

test.use({ contextOptions: { reducedMotion: 'reduce' } })
test.describe.configure({ timeout: 60_000 }) // a paper alone has more than a dozen steps before it is handed in

/** What stands in the page's fields, and in its text. */
const words = (page: Page) =>
  onTop(page).evaluate((frame: HTMLElement) =>
    [...frame.querySelectorAll('input, textarea')]
      .map((field) => (field as HTMLInputElement).value)
      .concat(frame.innerText)
      .join('\n'),
  )
/** Opens a page above the present one, as a link from another app does. */
async function openLink(page: Page, path: string) {
  await page.evaluate(
    (link) => (window as unknown as { phone: { launch(text: string): void } }).phone.launch(link),
    `vlmr://appParam${path}`,
  )
  await expect(page).toHaveURL(new RegExp(path.split('?')[0]))
}
/** A question, of the app or of the page itself. */
const dialog = (page: Page) => page.getByRole('alertdialog').or(page.getByRole('dialog', { name: '温馨提示' }))

/** The answer gets lost, and the look behind it as well. */
async function leaveInDoubt(
  { server, page, toasts }: { server: Server; page: Page; toasts(): Promise<string[]> },
  { call, send }: SubmissionCase,
) {
  server.overrideResponse(call, { dropResponse: true })
  let sent = false
  await page.route('**', (route, request) => {
    if (sent && request.resourceType() === 'fetch') return route.abort()
    sent ||= request.url().endsWith(call)
    return route.continue()
  })
  await send(page)
  await expect.poll(toasts).toContainEqual(expect.stringContaining('网络异常'))
  const others = (await toasts()).filter((one) => !one.includes('网络异常'))
  expect(others.join()).not.toContain('成功')
  await page.unrouteAll()
}

/** A tap, wherever there is still something to tap. */
const again = (row: SubmissionCase, page: Page) => row.send(page).catch(() => undefined)

for (const row of tables.flatMap((table) => table.default)) {
  const { what, fill, send, call, count, typed, open, prepare, user = 0, except = {} } = row

  async function begin({ server, start, page }: { server: Server; start(options?: Start): Promise<Page>; page: Page }) {
    page.setDefaultTimeout(5000)
    await prepare?.(server.db)
    // Something to go back to. Once this call is out, the app follows links.
    await start({ path: '/pages/agreement/agreement', user, records: { ...albumAllowed, ...row.records } })
    await expect.poll(() => server.requests.some((call) => call.path.endsWith('userFiring'))).toBe(true)
    await openLink(page, typeof row.address === 'string' ? row.address : row.address(server.db))
    const before = count(server.db)
    await fill(page)
    return () => count(server.db) - before
  }

  test.describe(what, () => {
    test('a lost answer and an impatient finger leave it there once', async ({ server, start, page, toasts }) => {
      const arrived = await begin({ server, start, page })
      server.overrideResponse(call, { dropResponse: true })
      const early: string[] = []
      await page.route(
        (url) => url.pathname.endsWith(call),
        async (route) => {
          early.push(...(await toasts()))
          await route.continue()
        },
        { times: 1 },
      )
      await send(page)
      await again(row, page)
      await expect.poll(arrived).toBeGreaterThan(0)
      expect(early.join(), 'said before any answer').not.toContain('成功')
      expect(server.requests.some(({ path }) => path.endsWith(call))).toBe(true)
      await page.waitForTimeout(1500)
      await again(row, page)
      await page.waitForTimeout(500)
      expect(arrived()).toBe(1)
      expect((await toasts()).join()).not.toContain('失败')
    })

    test('a refusal without words is told all the same', async ({ server, start, page, toasts }) => {
      await begin({ server, start, page })
      const said = async () => [...(await toasts()), ...(await onTop(page).getByRole('alert').allInnerTexts())].length
      const before = await said()
      server.overrideResponse(call, { code: 9, msg: '' })
      await send(page)
      await expect.poll(said).toBeGreaterThan(before)
    })

    if (typed && !except.twice)
      test('left in doubt, it isn’t there twice the next day', async ({ server, start, page, toasts }) => {
        const arrived = await begin({ server, start, page })
        await leaveInDoubt({ server, page, toasts }, row)
        await page.reload()
        await open?.(page).catch(() => undefined) // there may be nothing left to open
        await page.waitForTimeout(1500)
        await again(row, page)
        await page.waitForTimeout(500)
        expect(arrived()).toBe(1)
      })

    if (row.several)
      test('while it is in doubt, another text goes out only if the member says so', async ({
        server,
        start,
        page,
        toasts,
      }) => {
        await begin({ server, start, page })
        await leaveInDoubt({ server, page, toasts }, row)
        const box = onTop(page).getByRole('textbox').last()
        await box.fill(`${typed}，还有一句`)
        await send(page)
        await dialog(page).getByRole('button', { name: '取消' }).click()
        await expect(dialog(page)).toBeHidden()
        await expect(box).toHaveValue(`${typed}，还有一句`)
        expect(server.requests.filter(({ path }) => path.endsWith(call))).toHaveLength(1)
      })

    if (!except.login)
      test('an expired login brings the member back to it', async ({ server, start, page }) => {
        const arrived = await begin({ server, start, page })
        users(server.db).tokens.clear()
        await again(row, page) // a page that still loads may lead to the login before the tap
        await expect(page).toHaveURL(/AppLogin/)
        await logIn(page, server, getSeedUser(server.db, user).telephone)
        if (typed) await expect.poll(() => words(page)).toContain(typed)
        await send(page)
        await expect.poll(arrived).toBe(1)
      })

    if (typed !== null && !except.leaving)
      test('leaving loses nothing without a question', async ({ server, start, page }) => {
        await begin({ server, start, page })
        const address = page.url()
        for (let steps = 0; steps < 3 && page.url() === address && !(await dialog(page).isVisible()); steps++) {
          await page.goBack()
          await page.waitForTimeout(150)
        }
        if (typed === undefined) return expect(dialog(page)).toBeVisible()
        if (await dialog(page).isVisible()) return
        await openLink(page, address.split('#')[1])
        await open?.(page)
        await expect.poll(() => words(page)).toContain(typed)
      })
  })
}
