/**
 * Functions with which browser tests find elements and simulate what users do. They only search the top page and its
 * popups. Functions whose names end in `Anywhere` also find the dialogs of the app, which lie above all pages, and
 * mocks of other apps. `getSection` searches all open pages.
 */

import { expect, type Page } from '@playwright/test'
import type { MockServer } from '../../server/core/mockServer.ts'

type TextPattern = string | RegExp

const DAY_MS = 24 * 3600_000

/**
 * The page that the user sees. The pages below it stay in the document, so `page.getByText()` would find their content,
 * too.
 */
export const getTopPage = (page: Page) => page.locator('.frame:not(.off)').last()

/** Expects that the top page contains a text. */
export const expectText = (page: Page, text: TextPattern) => expect(getTopPage(page)).toContainText(text)

/** A section by its heading, on any open page. */
export const getSection = (page: Page, name: string) => page.getByRole('region', { name, exact: true })

/** The posts, comments or cards on the top page that contain a text. */
export const getArticle = (page: Page, hasText: string) => getTopPage(page).getByRole('article').filter({ hasText })

/** All buttons with this name on the top page. */
export const getButton = (page: Page, name: TextPattern) => getTopPage(page).getByRole('button', { name, exact: true })

/** A single button: the last one with this name on any page, in a dialog of the app, or in a mock of another app. */
export const getButtonOnScreen = (page: Page, name: TextPattern) =>
  page.getByRole('button', { name, exact: true }).last()

/**
 * Taps a button on the top page by its whole name. If there are several, taps the last one, because popups come after
 * the content of their page.
 */
export const tap = (page: Page, name: TextPattern) => getButton(page, name).last().click()

/** Taps a button on the top page by a part of its name. Use this for rows and cards, whose names are long. */
export const tapContaining = (page: Page, text: TextPattern) =>
  getTopPage(page).getByRole('button', { name: text }).last().click()

/**
 * Taps a button in a popup of the top page. If the page has a button of the same name, this waits for the popup,
 * whereas `tap` could tap the button of the page.
 */
export const tapInPopup = (page: Page, name: TextPattern) =>
  getTopPage(page).getByRole('dialog').getByRole('button', { name, exact: true }).click()

/** Taps a button wherever it is, for example in a dialog of the app, or in the mock of another app. */
export const tapOnScreen = (page: Page, name: TextPattern) => getButtonOnScreen(page, name).click()

/** Taps the back button in the title bar. */
export const tapBack = (page: Page) => getTopPage(page).locator('.back').click()

/** Taps at the position of the previous tap, whatever is there now. This simulates an accidental double tap. */
export async function tapSamePosition(page: Page) {
  await page.mouse.down()
  await page.mouse.up()
}

/**
 * Simulates a tap on a link to the app in another app. The phone passes the link's URL to the app. Doesn't wait for the
 * result, because the app may ask for a login before it opens the page.
 */
export const tapExternalLink = (page: Page, path: string) =>
  page.evaluate((url) => window.phone!.launch!(url), `vlmr://appParam${path}`)

/**
 * Opens a page above the current one, by a link in another app. Waits until the page is open, and contains
 * `expectedText`.
 */
export async function openLink(page: Page, path: string, expectedText?: TextPattern) {
  await tapExternalLink(page, path)
  const [route] = path.split('?')
  await page.waitForURL((url) => url.hash.startsWith(`#${route}`))
  if (expectedText !== undefined) await expectText(page, expectedText)
}

/**
 * Taps the button that opens the payment sheet, and goes on to the end of the payment in the mock of the payment app.
 */
export async function payInSheet(page: Page, openerName: TextPattern, outcome: '确认支付' | '取消支付' = '确认支付') {
  await tapOnScreen(page, openerName)
  await page.getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '立即支付' }).click()
  await tapOnScreen(page, outcome)
}

/**
 * Accepts the agreement before a purchase. Its button is disabled for five seconds, so the test has to call
 * `page.clock.install()` first.
 */
export async function acceptAgreement(page: Page) {
  await expect(getButtonOnScreen(page, /我已阅读并同意/)).toBeDisabled()
  await page.clock.runFor(5000)
  await tapOnScreen(page, '我已阅读并同意')
}

/** Simulates that the app goes to the background (`hidden`), or returns from there. `leaveAndReturn` does both. */
export const setAppVisibility = (page: Page, visibility: 'hidden' | 'visible') =>
  page.evaluate((value) => {
    Object.defineProperty(document, 'visibilityState', { value, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, visibility)

/** Simulates that the user switches to another app and back. */
export async function leaveAndReturn(page: Page) {
  await setAppVisibility(page, 'hidden')
  await setAppVisibility(page, 'visible')
}

/**
 * Simulates that the user returns to the app 24 hours from now. Changes the time of both the page and the mock server.
 * A second call doesn't add another day.
 */
export async function reopenAppNextDay(page: Page, { db }: MockServer) {
  db.now = () => Date.now() + DAY_MS
  await page.clock.setSystemTime(Date.now() + DAY_MS)
  await leaveAndReturn(page)
}

/** Returns a value that the app has stored in local storage, or `null`. */
export const readLocalStorage = (page: Page, key: string) =>
  page.evaluate((name) => JSON.parse(localStorage.getItem(name) ?? 'null'), key)

/** Returns the fields of all requests so far whose path ends with `endpoint`. */
export const getSentFields = ({ requests }: MockServer, endpoint: string) =>
  requests.filter(({ path }) => path.endsWith(endpoint)).map(({ fields }) => fields)
