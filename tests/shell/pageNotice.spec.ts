import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { expectText, getTopPage, tap, tapAnywhere, tapBack, tapContaining } from '../support/pageActions.ts'

/** A notice takes the place of a page that can't be shown. */

/** On this page, the user types a phone number and opens another page to choose an assistant. */
const SIGN_UP_FORM = '/pages/practicalUser/signUp/SignUp?type=cadres'
const TYPED_PHONE = '13912345678'
const COURSE_TITLE = '睡前一小时，先让家慢下来'

test('a route without a page shows a notice that leads to the home tab', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/no/Where', user: 'main' })
  await expect(page.getByText('没有找到这个页面')).toBeVisible()
  await page.getByRole('button', { name: '回到首页' }).last().click()
  await expect(page).toHaveURL(/pages\/index\/Index/)
})

test('a page that could not be loaded without a network opens at a retry', async ({ startApp, context }) => {
  const page = await startApp({ path: '/pages/home/curriculum/Curriculum?columnId=11', user: 'main' })
  const course = page.getByText(COURSE_TITLE)
  await expect(course).toBeVisible()
  await page.waitForLoadState('networkidle')
  await context.setOffline(true)
  await course.click()
  await expect(page.getByText('页面没有加载出来，请检查网络')).toBeVisible()
  await context.setOffline(false)
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect(page).toHaveURL(/CourseDetail/)
  await expect(page.getByRole('heading', { name: COURSE_TITLE })).toBeVisible()
})

test('a page shows a loading state until its code has arrived or has failed', async ({ page, startApp }) => {
  await startApp({ path: '/pages/mine/mine', user: 'main' })
  await expect(page.getByRole('button', { name: '设置' })).toBeVisible()
  let abortRequests = () => {}
  const untilAborted = new Promise<void>((resolve) => {
    abortRequests = resolve
  })
  await page.route('**/assets/*', async (route) => {
    await untilAborted
    await route.abort()
  })
  await page.getByRole('button', { name: '门票' }).click()
  await expect(getTopPage(page).getByRole('status', { name: '加载中' })).toBeVisible()
  abortRequests()
  await expect(page.getByText('页面没有加载出来')).toBeVisible()
  await page.unroute('**/assets/*')
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect(page.getByText('实战班门票')).toBeVisible()
})

test('a tab that could not be loaded is loaded again when the user returns to it', async ({ page, startApp }) => {
  await startApp({ path: '/pages/mine/mine', user: 'main' })
  const openTab = (name: string) => page.locator('.frame:not(.off) .tabs').getByRole('button', { name }).click()
  await expect(page.getByRole('button', { name: '设置' })).toBeVisible()
  await page.route('**/assets/*', (route) => route.abort())
  await openTab('学习圈')
  await expect(page.getByText('页面没有加载出来')).toBeVisible()
  await openTab('我的')
  await page.unroute('**/assets/*')
  // The tab also works if only the component for pulling it down is missing.
  await page.route('**/assets/PullToRefresh*', (route) => route.abort())
  await openTab('学习圈')
  await expect(page.getByText('欢迎来到学习圈')).toBeVisible()
})

test.describe('after an update of the app on the server', () => {
  /** Simulates an update that removes the old files. They are only there again once the page has been reloaded. */
  async function updateApp(page: Page, appUrl: string) {
    let wasReloaded = false
    await page.route(/assets\/(?!index-)/, (route) => (wasReloaded ? route.fallback() : route.fulfill({ status: 404 })))
    await page.route(`${appUrl}/`, (route) => {
      wasReloaded ||= route.request().isNavigationRequest()
      return route.fallback()
    })
  }

  test('a retry reloads the app to open a page whose old file is gone', async ({ page, startApp, server }) => {
    await startApp({ path: '/pages/mine/mine', user: 'main' })
    await expect(page.getByRole('button', { name: '设置' })).toBeVisible()
    await updateApp(page, server.url)
    await page.getByRole('button', { name: '门票' }).click()
    await page.getByRole('button', { name: '重新加载' }).click()
    await expect(page.getByText('实战班门票')).toBeVisible()
  })

  test('the app asks before it reloads if the page below contains typed text', async ({ page, startApp, server }) => {
    await startApp({ path: SIGN_UP_FORM, user: 'main' })
    const phoneField = getTopPage(page).getByPlaceholder('请输入手机号')
    await phoneField.fill(TYPED_PHONE)
    await updateApp(page, server.url)
    await tapContaining(page, '请选择助教')
    await tap(page, '重新加载')
    await expect(page.getByText('已填写的个人信息不会保留')).toBeVisible()
    await tapAnywhere(page, '取消')
    await tapBack(page)
    await expect(phoneField).toHaveValue(TYPED_PHONE)

    await tapContaining(page, '请选择助教')
    await tap(page, '重新加载')
    await tapAnywhere(page, '重新打开')
    await expectText(page, '林慧')
  })

  test('the app doesn’t reload if the user has gone back meanwhile', async ({ page, startApp, server }) => {
    await startApp({ path: SIGN_UP_FORM, user: 'main' })
    const phoneField = getTopPage(page).getByPlaceholder('请输入手机号')
    await phoneField.waitFor()
    await updateApp(page, server.url)
    let answerRequest = () => {}
    const untilAnswered = new Promise<void>((resolve) => {
      answerRequest = resolve
    })
    // Before it reloads, the app requests its own document, to see whether it is there.
    await page.route(`${server.url}/`, async (route) => {
      await untilAnswered
      await route.fallback()
    })
    await tapContaining(page, '请选择助教')
    await tap(page, '重新加载')
    await tapBack(page)
    await phoneField.fill(TYPED_PHONE)
    const entryScriptResponse = page.waitForResponse(/assets\/index-.*js/)
    answerRequest()
    await entryScriptResponse
    await page.waitForTimeout(500)
    await expect(page.getByText('需要重新打开应用')).toBeHidden()
    await expect(phoneField).toHaveValue(TYPED_PHONE)
  })
})
