/*
 * Runs the app in a real browser to check two recoveries: going back through dialogs, pages and a
 * reload, and opening a page whose code could not be loaded.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'

const heading = (page: Page, name: string) => expect(page.getByRole('heading', { name, level: 2 })).toBeVisible()

test("the browser's back closes a dialog first, and after a reload still finds the page before", async ({
  startApp,
}) => {
  const page = await startApp()
  const back = () => page.evaluate(() => history.back())
  await page.getByRole('link', { name: 'Velmora服务使用协议' }).click()
  await heading(page, 'Velmora服务使用协议')
  await back()
  await page.getByRole('link', { name: 'Velmora用户隐私协议' }).click()
  await page.getByRole('button', { name: '撤回同意' }).click()
  await expect(page.getByRole('alertdialog')).toBeVisible()
  await back()
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  await heading(page, 'Velmora隐私协议')
  // A reload discards the app's memory, so the page below has to be restored for the next step
  // back to reach it.
  await page.reload()
  await heading(page, 'Velmora隐私协议')
  await back()
  await expect(page.getByRole('button', { name: '登录', exact: true })).toBeVisible()
})

test('a page whose code does not come offers a second try', async ({ startApp, context }) => {
  const page = await startApp({ path: '/pages/home/curriculum/Curriculum?columnId=11', user: 'main' })
  const course = page.getByText('睡前一小时，先让家慢下来')
  await expect(course).toBeVisible()
  // Lets the running requests finish first, so that going offline affects what the click on the
  // course asks for.
  await page.waitForLoadState('networkidle')
  await context.setOffline(true)
  await course.click()
  await expect(page.getByText('页面没有加载出来，请检查网络')).toBeVisible()
  await context.setOffline(false)
  await page.getByRole('button', { name: '重新加载' }).click()
  // The second try has to lead to the course that was tapped, not back to the list.
  await expect(page).toHaveURL(/CourseDetail/)
  await expect(page.getByRole('heading', { name: '睡前一小时，先让家慢下来' })).toBeVisible()
})
