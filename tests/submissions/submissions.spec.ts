/**
 * Submits every form in `tests/<subject>/submissions.ts` under faults. The server must receive each submission exactly once, and
 * the user must never have to type anything again. `SUBJECTS` limits the tests to these subjects.
 */

import { existsSync, readdirSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { getUsers, getSeedUser } from '../../server/core/users.ts'
import type { MockServer } from '../../server/core/mockServer.ts'
import { expect, test, type StartOptions } from '../support/app.ts'
import type { SubmissionCase } from '../support/submissionList.ts'
import { logIn } from '../support/logIn.ts'
import { getTopPage, openLink } from '../support/pageActions.ts'
import { ALBUM_ALLOWED } from '../support/pictures.ts'

interface Fixtures {
  page: Page
  server: MockServer & { url: string }
  startApp(options?: StartOptions): Promise<Page>
  getToasts(): Promise<string[]>
}

const selectedSubjects = process.env.SUBJECTS?.split(' ').filter(Boolean) ?? []
const subjects = (selectedSubjects.length > 0 ? selectedSubjects : readdirSync('tests')).filter((subject) =>
  existsSync(`tests/${subject}/submissions.ts`),
)
async function loadSubmissions(subject: string) {
  const module = (await import(`../${subject}/submissions.ts`)) as { default: SubmissionCase[] }
  return module.default.map((submission) => ({ ...submission, subject }))
}
const submissions = (await Promise.all(subjects.map(loadSubmissions))).flat()

test.use({ contextOptions: { reducedMotion: 'reduce' } })
test.describe.configure({ timeout: 60_000 }) // An exam alone takes more than a dozen steps before it can be submitted.

for (const submission of submissions) {
  const { subject, title, endpoint, draftText, hasNoInput, reopenForm, user = 'main', skippedTests = {} } = submission

  /** Opens the page and fills in the form. Returns a function that counts how often the server has received the submission. */
  async function openAndFillForm({ server, startApp, page }: Fixtures): Promise<() => number> {
    page.setDefaultTimeout(5000)
    await submission.prepareDatabase?.(server.db)
    // The form opens above another page, so that the user can go back.
    const localStorage = { ...ALBUM_ALLOWED, ...submission.localStorage }
    await startApp({ path: '/pages/agreement/agreement', user, localStorage })
    // The app only follows links after it has sent this request.
    await expect.poll(() => server.requests.some(({ path }) => path.endsWith('userFiring'))).toBe(true)
    await openLink(page, typeof submission.path === 'string' ? submission.path : submission.path(server.db))

    const countBefore = submission.countReceived(server.db)
    await submission.fillForm(page)
    return () => submission.countReceived(server.db) - countBefore
  }

  /** Taps the button again, if it is still there. */
  const tryToSubmit = (page: Page) => submission.submit(page).catch(() => undefined)

  /** Submits the form, but the response is lost, and the app can't reach the server afterwards to find out what happened. */
  async function submitWithoutResult({ server, page, getToasts }: Fixtures) {
    server.overrideResponse(endpoint, { dropResponse: true })
    let isSubmitted = false
    await page.route('**', (route, request) => {
      if (isSubmitted && request.resourceType() === 'fetch') return route.abort()
      if (request.url().endsWith(endpoint)) isSubmitted = true
      return route.continue()
    })
    await submission.submit(page)
    await expect.poll(getToasts).toContainEqual(expect.stringContaining('网络异常'))
    const otherToasts = (await getToasts()).filter((text) => !text.includes('网络异常'))
    expect(otherToasts.join()).not.toContain('成功')
    await page.unrouteAll()
  }

  // Submissions of different subjects may have the same title.
  test.describe(`${subject}: ${title}`, () => {
    test('is received once if the response is lost and the user taps again', async ({
      server,
      startApp,
      page,
      getToasts,
    }) => {
      const countReceived = await openAndFillForm({ server, startApp, page, getToasts })
      server.overrideResponse(endpoint, { dropResponse: true })
      const toastsBeforeResponse: string[] = []
      await page.route(
        (url) => url.pathname.endsWith(endpoint),
        async (route) => {
          toastsBeforeResponse.push(...(await getToasts()))
          await route.continue()
        },
        { times: 1 },
      )
      await submission.submit(page)
      await tryToSubmit(page)
      await expect.poll(countReceived).toBeGreaterThan(0)
      expect(toastsBeforeResponse.join(), 'toasts before the response').not.toContain('成功')
      expect(server.requests.some(({ path }) => path.endsWith(endpoint))).toBe(true)

      await page.waitForTimeout(1500)
      await tryToSubmit(page)
      await page.waitForTimeout(500)
      expect(countReceived()).toBe(1)
      expect((await getToasts()).join()).not.toContain('失败')
    })

    test('shows a message if the server rejects it without a reason', async ({ server, startApp, page, getToasts }) => {
      await openAndFillForm({ server, startApp, page, getToasts })
      const countMessages = async () => {
        const alerts = await getTopPage(page).getByRole('alert').allInnerTexts()
        return alerts.length + (await getToasts()).length
      }
      const countBefore = await countMessages()
      server.overrideResponse(endpoint, { code: 9, msg: '' })
      await submission.submit(page)
      await expect.poll(countMessages).toBeGreaterThan(countBefore)
    })

    if (draftText && !skippedTests.resubmitAfterReload) {
      test('is received once if the user submits it again after a lost response and a reload', async ({
        server,
        startApp,
        page,
        getToasts,
      }) => {
        const fixtures = { server, startApp, page, getToasts }
        const countReceived = await openAndFillForm(fixtures)
        await submitWithoutResult(fixtures)
        await page.reload()
        await reopenForm?.(page).catch(() => undefined) // The page may not offer the form any more.
        await page.waitForTimeout(1500)
        await tryToSubmit(page)
        await page.waitForTimeout(500)
        expect(countReceived()).toBe(1)
      })
    }

    if (submission.isRepeatable) {
      test('asks before it sends another text while the result of the first one is unknown', async ({
        server,
        startApp,
        page,
        getToasts,
      }) => {
        const fixtures = { server, startApp, page, getToasts }
        await openAndFillForm(fixtures)
        await submitWithoutResult(fixtures)
        const textBox = getTopPage(page).getByRole('textbox').last()
        const otherText = `${draftText}，还有一句`
        await textBox.fill(otherText)
        await submission.submit(page)
        await getConfirmation(page).getByRole('button', { name: '取消' }).click()
        await expect(getConfirmation(page)).toBeHidden()
        await expect(textBox).toHaveValue(otherText)
        expect(server.requests.filter(({ path }) => path.endsWith(endpoint))).toHaveLength(1)
      })
    }

    if (!skippedTests.expiredLogin) {
      test('can be submitted after a new login if the login has expired', async ({
        server,
        startApp,
        page,
        getToasts,
      }) => {
        const countReceived = await openAndFillForm({ server, startApp, page, getToasts })
        getUsers(server.db).tokens.clear()
        await tryToSubmit(page) // If the page is still loading, it may open the login page before the tap.
        await expect(page).toHaveURL(/AppLogin/)
        await logIn(page, server, getSeedUser(server.db, user).telephone)
        if (draftText) await expect.poll(() => readPageText(page)).toContain(draftText)
        await submission.submit(page)
        await expect.poll(countReceived).toBe(1)
      })
    }

    if (!hasNoInput && !skippedTests.leavingPage) {
      test(
        draftText ? 'keeps the text if the user leaves the page' : 'asks before the user leaves the page',
        async ({ server, startApp, page, getToasts }) => {
          await openAndFillForm({ server, startApp, page, getToasts })
          const url = page.url()
          // Going back may first close a popup of the page.
          for (let step = 0; step < 3; step++) {
            if (page.url() !== url || (await getConfirmation(page).isVisible())) break
            await page.goBack()
            await page.waitForTimeout(150)
          }
          if (draftText === undefined) return expect(getConfirmation(page)).toBeVisible()
          // If the page asks before it closes, the user can't lose the text by accident.
          if (await getConfirmation(page).isVisible()) return
          await openLink(page, url.split('#')[1])
          await reopenForm?.(page)
          await expect.poll(() => readPageText(page)).toContain(draftText)
        },
      )
    }
  })
}

/** Returns the values of all inputs on the top page, and its text. */
const readPageText = (page: Page) =>
  getTopPage(page).evaluate((frame: HTMLElement) => {
    const inputs = [...frame.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>('input, textarea')]
    return [...inputs.map(({ value }) => value), frame.innerText].join('\n')
  })

/** The dialog in which the app, or the page itself, asks the user to confirm something. */
const getConfirmation = (page: Page) => page.getByRole('alertdialog').or(page.getByRole('dialog', { name: '温馨提示' }))
