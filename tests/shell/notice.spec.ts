import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { tapBack, getTopPage, tapAnywhere, expectText, tap, tapContaining } from '../support/pageActions.ts'

test('an address that names no page shows a notice with a way home', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/no/Where', user: 'main' })
  await expect(page.getByText('没有找到这个页面')).toBeVisible()
  await page.getByRole('button', { name: '回到首页' }).last().click()
  await expect(page).toHaveURL(/pages\/index\/Index/)
})

test('a page shows that its code is on its way, and opens at the retry if it did not come', async ({
  page,
  startApp,
}) => {
  await startApp({ path: '/pages/mine/mine', user: 'main' })
  await expect(page.getByRole('button', { name: '设置' })).toBeVisible()
  let cutOff = () => {}
  const lost = new Promise<void>((resolve) => (cutOff = resolve))
  await page.route('**/assets/*', (route) => lost.then(() => route.abort()))
  await page.getByRole('button', { name: '门票' }).click()
  await expect(getTopPage(page).getByRole('status', { name: '加载中' })).toBeVisible()
  cutOff()
  await expect(page.getByText('页面没有加载出来')).toBeVisible()
  await page.unroute('**/assets/*')
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect(page.getByText('实战班门票')).toBeVisible()
})

/** The files of every further page are gone for whoever doesn't start the app anew. */
async function updateApp(page: Page, address: string) {
  let known = false
  await page.route(/assets\/(?!index-)/, (route) => (known ? route.fallback() : route.fulfill({ status: 404 })))
  await page.route(`${address}/`, (route) => {
    known ||= route.request().isNavigationRequest()
    return route.fallback()
  })
}

test('a page whose file went with an update of the app comes with the new start', async ({
  page,
  startApp,
  server,
}) => {
  await startApp({ path: '/pages/mine/mine', user: 'main' })
  await expect(page.getByRole('button', { name: '设置' })).toBeVisible()
  await updateApp(page, server.url)
  await page.getByRole('button', { name: '门票' }).click()
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect(page.getByText('实战班门票')).toBeVisible()
})

test('no new start takes away what was typed on the page below, unless the member agrees', async ({
  page,
  startApp,
  server,
}) => {
  await startApp({ path: '/pages/practicalUser/signUp/SignUp?type=cadres', user: 'main' })
  const phone = getTopPage(page).getByPlaceholder('请输入手机号')
  await phone.fill('13912345678')
  await updateApp(page, server.url)
  await tapContaining(page, '请选择助教')
  await tap(page, '重新加载')
  await expect(page.getByText('已填写的个人信息不会保留')).toBeVisible()
  await tapAnywhere(page, '取消')
  await tapBack(page)
  await expect(phone).toHaveValue('13912345678')

  await tapContaining(page, '请选择助教')
  await tap(page, '重新加载')
  await tapAnywhere(page, '重新打开')
  await expectText(page, '林慧')
})

test('whoever turns back while the app looks for its new files stays where they are', async ({
  page,
  startApp,
  server,
}) => {
  await startApp({ path: '/pages/practicalUser/signUp/SignUp?type=cadres', user: 'main' })
  const phone = getTopPage(page).getByPlaceholder('请输入手机号')
  await phone.waitFor()
  await updateApp(page, server.url)
  let answer = () => {}
  const slow = new Promise<void>((resolve) => (answer = resolve))
  await page.route(`${server.url}/`, (route) => slow.then(() => route.fallback()))
  await tapContaining(page, '请选择助教')
  await tap(page, '重新加载')
  await tapBack(page)
  await phone.fill('13912345678')
  const entry = page.waitForResponse(/assets\/index-.*js/)
  answer()
  await entry
  await page.waitForTimeout(500)
  await expect(page.getByText('需要重新打开应用')).toBeHidden()
  await expect(phone).toHaveValue('13912345678')
})

test('a tab whose code did not come tries again at the next visit, and does without its pull-down', async ({
  page,
  startApp,
}) => {
  await startApp({ path: '/pages/mine/mine', user: 'main' })
  const tab = (name: string) => page.locator('.frame:not(.off) .tabs').getByRole('button', { name }).click()
  await expect(page.getByRole('button', { name: '设置' })).toBeVisible()
  await page.route('**/assets/*', (route) => route.abort())
  await tab('学习圈')
  await expect(page.getByText('页面没有加载出来')).toBeVisible()
  await tab('我的')
  await page.unroute('**/assets/*')
  await page.route('**/assets/PullToRefresh*', (route) => route.abort())
  await tab('学习圈')
  await expect(page.getByText('欢迎来到学习圈')).toBeVisible()
})
