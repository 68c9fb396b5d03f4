import { expect, test } from '../support/app.ts'

test('a member starts at home; a link from another app and a push message open their pages', async ({
  start,
  context,
}) => {
  const page = await start({ member: 0 })
  await expect(page).toHaveURL(/pages\/index\/Index/)
  await page.evaluate(() =>
    window.phone!.launch!('korvexvlmr://appParam/pages/agreement/agreement?from=https://a.cn/b'),
  )
  await expect(page).toHaveURL(/pages\/agreement\/agreement\?from=https/)
  await page.evaluate(() => window.phone!.pushClick!('offline'))
  await expect(page).toHaveURL(/messageCenter\/MessageCenter/)
  await context.setOffline(true)
  await expect(page.getByText('请检查网络后重试')).toBeVisible()
})

test("on Android a guest starts at the login page; the server opens the circle's tab", async ({ start }) => {
  const page = await start()
  await expect(page.getByRole('button', { name: '登录', exact: true })).toBeVisible()
  await page.evaluate(() => {
    location.hash = '#/pages/mine/mine'
  })
  await expect(page.getByRole('navigation').getByText('学习圈')).toBeVisible()
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })
  test('a guest looks around', async ({ start }) => {
    const page = await start()
    await expect(page).toHaveURL(/pages\/index\/Index/)
    await expect(page.getByRole('navigation')).toBeVisible()
  })
})
