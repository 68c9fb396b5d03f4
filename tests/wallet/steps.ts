import type { Page } from '@playwright/test'
import { expect } from '../support/app.ts'

export { onTop, stored, tap } from '../account/steps.ts'

/** Wherever it stands: on the page, in a dialog, or in the sheet of another app. */
export const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()

/** The agreement before a purchase wants five seconds of the page's clock. */
export async function agree(page: Page) {
  await expect(page.getByRole('button', { name: /我已阅读并同意/ })).toBeVisible()
  await page.clock.runFor(5000)
  await press(page, '我已阅读并同意')
}
