import { expect, test } from '../support/app.ts'
import { onTop } from '../support/onScreen.ts'

test('an address that names no page shows a notice with a way home', async ({ start }) => {
  const page = await start({ path: '/pages/no/Where', member: 0 })
  await expect(page.getByText('没有找到这个页面')).toBeVisible()
  await page.getByRole('button', { name: '回到首页' }).last().click()
  await expect(page).toHaveURL(/pages\/index\/Index/)
})

test('a page shows that its code is on its way, and opens at the retry if it did not come', async ({ page, start }) => {
  await start({ path: '/pages/mine/mine', member: 0 })
  await expect(page.getByRole('button', { name: '设置' })).toBeVisible()
  let cutOff = () => {}
  const lost = new Promise<void>((resolve) => (cutOff = resolve))
  await page.route('**/assets/*', (route) => lost.then(() => route.abort()))
  await page.getByRole('button', { name: '门票' }).click()
  await expect(onTop(page).getByRole('status', { name: '加载中' })).toBeVisible()
  cutOff()
  await expect(page.getByText('页面没有加载出来')).toBeVisible()
  await page.unroute('**/assets/*')
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect(page.getByText('实战班门票')).toBeVisible()
})

test('a tab whose code did not come tries again at the next visit, and does without its pull-down', async ({
  page,
  start,
}) => {
  await start({ path: '/pages/mine/mine', member: 0 })
  const tab = (name: string) => page.locator('.frame:not(.off) .tabs').getByRole('button', { name }).click()
  await expect(page.getByRole('button', { name: '设置' })).toBeVisible()
  await page.route('**/assets/*', (route) => route.abort())
  await tab('学习圈')
  await expect(page.getByText('页面没有加载出来')).toBeVisible()
  await tab('我的')
  await page.unroute('**/assets/*')
  await page.route('**/assets/PullDown*', (route) => route.abort())
  await tab('学习圈')
  await expect(page.getByText('欢迎来到学习圈')).toBeVisible()
})
