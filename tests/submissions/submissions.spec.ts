/**
 * Submits every form in `tests/<subject>/submissions.ts` while something goes wrong: the response is lost, the server
 * rejects the submission, or the login has expired. The server must receive each submission exactly once, and the user
 * must never have to type anything again. `SUBJECTS="shop exams"` only tests the forms of these subjects.
 *
 * Not all tests make sense for each form. This depends on `draftText`, `isRepeatable`, `hasNoInput` and `skippedTests`.
 */

import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { expect, test as base, WITHOUT_ANIMATIONS } from '../support/app.ts'
import type { SubmissionCase } from '../support/defineSubmissions.ts'
import { expireLogins, logIn } from '../support/logIn.ts'
import { getTopPage, openLink } from '../support/pageActions.ts'
import { ALBUM_ALLOWED } from '../support/pictures.ts'
import { findSubjectsWithFile } from '../support/subjectFiles.ts'

/** Parts of the app's messages. */
const SUCCESS = '成功'
const FAILURE = '失败'
const NETWORK_ERROR = '网络异常'

async function loadSubmissions(subject: string) {
  const module = (await import(`../${subject}/submissions.ts`)) as { default: SubmissionCase[] }
  return module.default.map((submission) => ({ ...submission, subject }))
}
const submissions = (await Promise.all(findSubjectsWithFile('submissions.ts').map(loadSubmissions))).flat()

interface FormFixtures {
  /**
   * Opens the page and fills in the form. Returns a function that counts how often the server has received the
   * submission since then.
   */
  openAndFillForm(submission: SubmissionCase): Promise<() => number>
  /**
   * Submits the form, but the response is lost, and the app can't reach the server afterwards to find out what
   * happened. At the end, the app can reach the server again.
   */
  submitAndLoseResponse(submission: SubmissionCase): Promise<void>
}

const test = base.extend<FormFixtures>({
  openAndFillForm: async ({ server, startApp, page }, use) => {
    await use(async ({ path, user = 'main', localStorage, prepareDatabase, fillForm, countSubmissions }) => {
      page.setDefaultTimeout(5000)
      await prepareDatabase?.(server.db)
      // The form opens above another page, so that the user can go back.
      await startApp({
        path: '/pages/agreement/agreement',
        user,
        localStorage: { ...ALBUM_ALLOWED, ...localStorage },
      })
      // The app only follows links after it has sent this request.
      await expect.poll(() => server.requests.some((request) => request.path.endsWith('userFiring'))).toBe(true)
      await openLink(page, typeof path === 'string' ? path : path(server.db))

      const countBefore = countSubmissions(server.db)
      await fillForm(page)
      return () => countSubmissions(server.db) - countBefore
    })
  },

  submitAndLoseResponse: async ({ server, page, getToasts }, use) => {
    await use(async ({ submit, endpoint }) => {
      server.overrideNextResponse(endpoint, { dropResponse: true })
      // Lets the submission through, and blocks every request after it.
      let isSubmitted = false
      await page.route('**', (route, request) => {
        if (isSubmitted && request.resourceType() === 'fetch') return route.abort()
        if (new URL(request.url()).pathname.endsWith(endpoint)) isSubmitted = true
        return route.continue()
      })
      await submit(page)
      await expect.poll(getToasts).toContainEqual(expect.stringContaining(NETWORK_ERROR))
      // The network error itself contains "成功", as in "not yet saved successfully".
      const otherToasts = (await getToasts()).filter((text) => !text.includes(NETWORK_ERROR))
      expect(otherToasts.join()).not.toContain(SUCCESS)
      await page.unrouteAll()
    })
  },
})

test.use(WITHOUT_ANIMATIONS)
test.describe.configure({ timeout: 60_000 }) // An exam alone takes more than a dozen steps before it can be submitted.

for (const submission of submissions) {
  const { subject, title, endpoint, draftText, hasNoInput, reopenForm, user = 'main', skippedTests = {} } = submission

  // Submissions of different subjects may have the same title.
  test.describe(`${subject}: ${title}`, () => {
    test('the submission is received once if the response is lost and the user taps again', async ({
      openAndFillForm,
      server,
      page,
      getToasts,
    }) => {
      const countNewSubmissions = await openAndFillForm(submission)
      server.overrideNextResponse(endpoint, { dropResponse: true })
      // The app must not report success before the server has responded.
      const toastsBeforeResponse: string[] = []
      await page.route(
        (url) => url.pathname.endsWith(endpoint),
        async (route) => {
          toastsBeforeResponse.push(...(await getToasts()))
          await route.continue()
        },
        { times: 1 },
      )
      // A double tap. The first one may already have removed the button.
      await submission.submit(page)
      await submitIfPossible(submission, page)
      await expect.poll(countNewSubmissions).toBeGreaterThan(0)
      expect(toastsBeforeResponse.join(), 'toasts before the response').not.toContain(SUCCESS)
      const hasRequestedEndpoint = server.requests.some(({ path }) => path.endsWith(endpoint))
      expect(hasRequestedEndpoint, '`endpoint` is right, so its response was lost').toBe(true)

      await submitAgainLater(submission, page)
      expect(countNewSubmissions()).toBe(1)
      expect((await getToasts()).join()).not.toContain(FAILURE)
    })

    test('the user sees a message if the server rejects the submission without a reason', async ({
      openAndFillForm,
      server,
      page,
      getToasts,
    }) => {
      await openAndFillForm(submission)
      const countMessages = async () => {
        const alerts = await getTopPage(page).getByRole('alert').allInnerTexts()
        return alerts.length + (await getToasts()).length
      }
      const countBefore = await countMessages()
      // As text, because the mock server ignores `code` for uploads.
      server.overrideNextResponse(endpoint, { body: JSON.stringify({ code: 9, msg: '' }) })
      await submission.submit(page)
      await expect.poll(countMessages).toBeGreaterThan(countBefore)
    })

    if (draftText && !skippedTests.resubmitAfterReload) {
      test('the submission is received once if the user repeats it after a lost response and a reload', async ({
        openAndFillForm,
        submitAndLoseResponse,
        page,
      }) => {
        const countNewSubmissions = await openAndFillForm(submission)
        await submitAndLoseResponse(submission)
        await page.reload()
        await reopenForm?.(page).catch(() => undefined) // The page may not offer the form any more.
        await submitAgainLater(submission, page)
        expect(countNewSubmissions()).toBe(1)
      })
    }

    if (submission.isRepeatable) {
      test('the app asks before it sends another text while the result of the first one is unknown', async ({
        openAndFillForm,
        submitAndLoseResponse,
        server,
        page,
      }) => {
        await openAndFillForm(submission)
        await submitAndLoseResponse(submission)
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
      test('the form can be submitted after a new login if the login has expired', async ({
        openAndFillForm,
        server,
        page,
      }) => {
        const countNewSubmissions = await openAndFillForm(submission)
        expireLogins(server)
        // If the page is still loading, it may open the login page before the tap.
        await submitIfPossible(submission, page)
        await expect(page).toHaveURL(/AppLogin/)
        await logIn(page, server, getSeedUser(server.db, user).telephone)
        if (draftText) await expect.poll(() => readPageText(page)).toContain(draftText)
        await submission.submit(page)
        await expect.poll(countNewSubmissions).toBe(1)
      })
    }

    const canLoseInput = !hasNoInput && !skippedTests.leavingPage
    if (canLoseInput && draftText) {
      test('the text is kept if the user leaves the page', async ({ openAndFillForm, page }) => {
        await openAndFillForm(submission)
        const url = page.url()
        await tryToLeavePage(page)
        // If the page asks before it closes, the user can't lose the text by accident.
        if (await getConfirmation(page).isVisible()) return
        await openLink(page, url.split('#')[1])
        await reopenForm?.(page)
        await expect.poll(() => readPageText(page)).toContain(draftText)
      })
    }
    if (canLoseInput && !draftText) {
      test('the app asks before the user leaves the page', async ({ openAndFillForm, page }) => {
        await openAndFillForm(submission)
        await tryToLeavePage(page)
        await expect(getConfirmation(page)).toBeVisible()
      })
    }
  })
}

/** Submits the form, unless the page doesn't offer that any more. */
const submitIfPossible = (submission: SubmissionCase, page: Page) => submission.submit(page).catch(() => undefined)

/** Submits the form again after a pause, and leaves time for another request to arrive, which would be a mistake. */
async function submitAgainLater(submission: SubmissionCase, page: Page) {
  await page.waitForTimeout(1500)
  await submitIfPossible(submission, page)
  await page.waitForTimeout(500)
}

/** Goes back until the page closes or asks for confirmation. The first steps may only close popups of the page. */
async function tryToLeavePage(page: Page) {
  const MAX_STEPS = 3
  const url = page.url()
  for (let step = 0; step < MAX_STEPS; step++) {
    if (page.url() !== url || (await getConfirmation(page).isVisible())) return
    await page.goBack()
    await page.waitForTimeout(150)
  }
}

/** Returns the values of all inputs on the top page, and its text. */
const readPageText = (page: Page) =>
  getTopPage(page).evaluate((frame: HTMLElement) => {
    const inputs = [...frame.querySelectorAll<HTMLInputElement | HTMLTextAreaElement>('input, textarea')]
    return [...inputs.map(({ value }) => value), frame.innerText].join('\n')
  })

/** The dialog in which the app, or the page itself, asks the user to confirm something. */
const getConfirmation = (page: Page) => page.getByRole('alertdialog').or(page.getByRole('dialog', { name: '温馨提示' }))
