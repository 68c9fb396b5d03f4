/** Tests of the notice that takes the place of a page that can't be shown. */

import type { Page, Route } from '@playwright/test'
import type { RunningMockServer } from '../../server/core/mockServer.ts'
import { expect, test, type StartOptions } from '../support/app.ts'
import { expectText, getTopPage, tap, tapOnScreen, tapBack, tapContaining } from '../support/pageActions.ts'

const MINE_TAB = '/pages/mine/mine'

/** A form with a text field, and a button that opens another page. */
const SIGN_UP_FORM = '/pages/practicalUser/signUp/SignUp?type=cadres'
const TYPED_PHONE = '13912345678'
const COURSE_TITLE = '睡前一小时，先让家慢下来'

/** An assistant in the list that the form opens. */
const ASSISTANT_NAME = '林慧'

/** The title of the dialog that asks before a reload. */
const RELOAD_DIALOG_TITLE = '需要重新打开应用'

const getPhoneField = (page: Page) => getTopPage(page).getByPlaceholder('请输入手机号')
const openTab = (page: Page, name: string) => getTopPage(page).locator('.tabs').getByRole('button', { name }).click()

/**
 * Starts the app, and waits until the tab has loaded, so that failures that are simulated later only affect the next
 * page.
 */
async function startOnMineTab(startApp: (options: StartOptions) => Promise<Page>) {
  const page = await startApp({ path: MINE_TAB, user: 'main' })
  await expect(page.getByRole('button', { name: '设置' })).toBeVisible()
  return page
}

/** Holds back all requests to `url` until the returned function is called. Then `handleRequest` gets them. */
async function holdRequests(page: Page, url: string, handleRequest: (route: Route) => Promise<void>) {
  let release = () => {}
  const released = new Promise<void>((resolve) => {
    release = resolve
  })
  await page.route(url, async (route) => {
    await released
    await handleRequest(route)
  })
  return release
}

test('a route without a page shows a notice that leads to the home tab', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/no/Where', user: 'main' })
  await expect(page.getByText('没有找到这个页面')).toBeVisible()
  await page.getByRole('button', { name: '回到首页' }).last().click()
  await expect(page).toHaveURL(/pages\/index\/Index/)
})

test('a page that could not be loaded offline opens when the user retries online', async ({ startApp, context }) => {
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

test('a page shows a loading state until its code has failed to load', async ({ startApp }) => {
  const page = await startOnMineTab(startApp)
  const abortRequests = await holdRequests(page, '**/assets/*', (route) => route.abort())
  await page.getByRole('button', { name: '门票' }).click()
  await expect(getTopPage(page).getByRole('status', { name: '加载中' })).toBeVisible()
  abortRequests()
  await expect(page.getByText('页面没有加载出来')).toBeVisible()
  await page.unroute('**/assets/*')
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect(page.getByText('实战班门票')).toBeVisible()
})

test('a tab that could not be loaded is loaded again when the user returns to it', async ({ startApp }) => {
  const page = await startOnMineTab(startApp)
  await page.route('**/assets/*', (route) => route.abort())
  await openTab(page, '学习圈')
  await expect(page.getByText('页面没有加载出来')).toBeVisible()
  await openTab(page, '我的')
  await page.unroute('**/assets/*')
  await openTab(page, '学习圈')
  await expect(page.getByText('欢迎来到学习圈')).toBeVisible()
})

test('a tab opens even if the code for pull-to-refresh can’t be loaded', async ({ startApp }) => {
  const page = await startOnMineTab(startApp)
  await page.route('**/assets/PullToRefresh*', (route) => route.abort())
  await openTab(page, '学习圈')
  await expect(page.getByText('欢迎来到学习圈')).toBeVisible()
})

test.describe('after an update of the app on the server', () => {
  /** Simulates an update on the server: the files of the running app are gone. After a reload, all files load again. */
  async function simulateAppUpdate(page: Page, server: RunningMockServer) {
    let wasReloaded = false
    // The entry script `index-*.js` still loads, because the app requests it to find out whether it can reload.
    await page.route(/assets\/(?!index-)/, (route) => {
      if (wasReloaded) return route.fallback()
      return route.fulfill({ status: 404 })
    })
    await page.route(`${server.url}/`, (route) => {
      // Before a reload, the app fetches this document as well.
      if (route.request().isNavigationRequest()) wasReloaded = true
      return route.fallback()
    })
  }

  test('a retry reloads the app to open a page whose old file is gone', async ({ startApp, server }) => {
    const page = await startOnMineTab(startApp)
    await simulateAppUpdate(page, server)
    await page.getByRole('button', { name: '门票' }).click()
    await page.getByRole('button', { name: '重新加载' }).click()
    await expect(page.getByText('实战班门票')).toBeVisible()
  })

  test('the app asks before it reloads if the page below contains typed text', async ({ startApp, server }) => {
    const page = await startApp({ path: SIGN_UP_FORM, user: 'main' })
    await getPhoneField(page).fill(TYPED_PHONE)
    await simulateAppUpdate(page, server)
    await tapContaining(page, '请选择助教')
    await tap(page, '重新加载')
    await expect(page.getByText(RELOAD_DIALOG_TITLE)).toBeVisible()
    await expect(page.getByText('已填写的个人信息不会保留')).toBeVisible()
    await tapOnScreen(page, '取消')
    await tapBack(page)
    await expect(getPhoneField(page)).toHaveValue(TYPED_PHONE)

    await tapContaining(page, '请选择助教')
    await tap(page, '重新加载')
    await tapOnScreen(page, '重新打开')
    await expectText(page, ASSISTANT_NAME)
  })

  test('the app doesn’t reload if the user goes back before the server has answered', async ({ startApp, server }) => {
    const page = await startApp({ path: SIGN_UP_FORM, user: 'main' })
    await getPhoneField(page).waitFor()
    await simulateAppUpdate(page, server)
    // Before a reload, the app checks that its document and its entry script can be loaded. This holds back that check
    // until the user has gone back.
    const continueReloadCheck = await holdRequests(page, `${server.url}/`, (route) => route.fallback())
    await tapContaining(page, '请选择助教')
    await tap(page, '重新加载')
    await tapBack(page)
    await getPhoneField(page).fill(TYPED_PHONE)
    const entryScriptResponse = page.waitForResponse(/assets\/index-.*js/)
    continueReloadCheck()
    await entryScriptResponse
    await page.waitForTimeout(500) // A wrong reload or dialog would appear within this time.
    await expect(page.getByText(RELOAD_DIALOG_TITLE)).toBeHidden()
    await expect(getPhoneField(page)).toHaveValue(TYPED_PHONE)
  })
})
