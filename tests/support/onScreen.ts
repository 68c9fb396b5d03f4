import { expect, type Page } from '@playwright/test'
import type { MockServer } from '../../server/core/mockServer.ts'

/** What a browser test sees and does, in the member's words. */

type Name = string | RegExp

/** The page that the member sees; those below it stay in the document. */
export const onTop = (page: Page) => page.locator('.frame:not(.off)').last()
export const sees = (page: Page, text: string) => expect(onTop(page)).toContainText(text)
export const section = (page: Page, name: string) => page.getByRole('region', { name, exact: true })
export const article = (page: Page, hasText: string) => onTop(page).getByRole('article').filter({ hasText })

export const button = (page: Page, name: Name) => onTop(page).getByRole('button', { name, exact: true })
/** The last button of this name on the page on top, as a sheet lies after its page. */
export const tap = (page: Page, name: Name) => button(page, name).last().click()
/** The second tap of a fast finger, on whatever stands there by now. */
export async function tapAgain(page: Page) {
  await page.mouse.down()
  await page.mouse.up()
}
/** For a button that says more than these words, such as a row or a card. */
export const tapWith = (page: Page, words: Name) => onTop(page).getByRole('button', { name: words }).last().click()
export const tapInSheet = (page: Page, name: Name) =>
  onTop(page).getByRole('dialog').getByRole('button', { name, exact: true }).click()
export const back = (page: Page) => onTop(page).locator('.back').click()

/** Wherever it stands: on a page, in a dialog of the shell, or in the sheet of another app. */
export const anyButton = (page: Page, name: Name) => page.getByRole('button', { name, exact: true }).last()
export const press = (page: Page, name: Name) => anyButton(page, name).click()

/** From the button that opens the pay sheet to the end in the sheet of the paying app. */
export async function payInSheet(page: Page, opener: Name, outcome: '确认支付' | '取消支付' = '确认支付') {
  await press(page, opener)
  await page.getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '立即支付' }).click()
  await press(page, outcome)
}

/** `hidden` while the phone is locked, or another app is in front. */
export const turnApp = (page: Page, state: 'hidden' | 'visible') =>
  page.evaluate((now) => {
    Object.defineProperty(document, 'visibilityState', { value: now, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
  }, state)
/** To another app and back. */
export async function comeBack(page: Page) {
  await turnApp(page, 'hidden')
  await turnApp(page, 'visible')
}

/** The app stays in memory until the same time tomorrow. */
export async function sleepOver(page: Page, { db }: MockServer) {
  const night = 24 * 3600_000
  db.now = () => Date.now() + night
  await page.clock.setSystemTime(Date.now() + night)
  await comeBack(page)
}

/** The agreement before a purchase wants five seconds of the page's clock. */
export async function agree(page: Page) {
  await expect(anyButton(page, /我已阅读并同意/)).toBeDisabled()
  await page.clock.runFor(5000)
  await press(page, '我已阅读并同意')
}

/** A record of the phone's storage; `null` where there is none. */
export const stored = (page: Page, key: string) =>
  page.evaluate((name) => JSON.parse(localStorage.getItem(name) ?? 'null'), key)

/** The fields of every call so far whose path ends like this. */
export const sent = ({ requests }: MockServer, path: string) =>
  requests.filter((one) => one.path.endsWith(path)).map(({ fields }) => fields)
