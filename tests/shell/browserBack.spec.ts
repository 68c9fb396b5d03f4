/*
 * Checks in a real browser what its back button closes: the page on top, or first a dialog that is
 * open over it. The agreements linked from the login page serve as the pages, so no user has to
 * log in.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'

const expectHeading = (page: Page, name: string) => expect(page.getByRole('heading', { name, level: 2 })).toBeVisible()
const pressBrowserBack = (page: Page) => page.evaluate(() => history.back())

test("the browser's back button closes the page on top", async ({ startApp }) => {
  const page = await startApp() // The login page links to the two agreements.
  await page.getByRole('link', { name: 'Velmora服务使用协议' }).click()
  await expectHeading(page, 'Velmora服务使用协议')
  await pressBrowserBack(page)
  await expect(page.getByRole('link', { name: 'Velmora用户隐私协议' })).toBeVisible()
})

test("the browser's back button closes an open dialog first, and works after a reload, too", async ({ startApp }) => {
  const page = await startApp()
  await page.getByRole('link', { name: 'Velmora用户隐私协议' }).click()
  await page.getByRole('button', { name: '撤回同意' }).click()
  await expect(page.getByRole('alertdialog')).toBeVisible()
  await pressBrowserBack(page)
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  // The page under the dialog must still be there, as one step back may close only one of the two.
  await expectHeading(page, 'Velmora隐私协议')

  // The step back after this has to work without anything the app kept in memory.
  await page.reload()
  await expectHeading(page, 'Velmora隐私协议')
  await pressBrowserBack(page)
  await expect(page.getByRole('button', { name: '登录', exact: true })).toBeVisible()
})
