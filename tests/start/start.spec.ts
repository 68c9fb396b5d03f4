import { users } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { leaveAndReturn, getTopPage, expectText, getSentFields, readLocalStorage, tap } from '../support/pageActions.ts'

test('a member starts at home; a link from another app and a push message open their pages', async ({
  startApp,
  context,
}) => {
  const page = await startApp({ user: 'main' })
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

test('on Android a guest starts at the login page; a member has the tabs that the server opens', async ({
  startApp,
}) => {
  const page = await startApp()
  await expect(page.getByRole('button', { name: '登录', exact: true })).toBeVisible()
  await startApp({ path: '/pages/mine/mine', user: 'main' })
  await expect(page.getByRole('navigation').getByText('学习圈')).toBeVisible()
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a guest reads what a friend’s link names', async ({ startApp, server }) => {
    const page = await startApp()
    await expect.poll(() => getSentFields(server, 'userFiring').length).toBe(1)
    await page.evaluate(() =>
      window.phone!.launch!('vlmr://appParam/pages/home/courseDetail/CourseDetail?courseId=2001'),
    )
    await expectText(page, '睡前一小时，先让家慢下来')
  })

  for (const [tab, shows] of [
    ['index/Index', '每天一分钟'],
    ['home/swiperVideoList/SwiperVideoList', '睡前一小时，先让家慢下来'],
    ['circle/Circle', '点头像，关注我'],
  ])
    test(`${tab} shows a member whose login has ended what guests see`, async ({ startApp, server }) => {
      const page = await startApp({ path: `/pages/${tab}`, user: 'main' })
      await expectText(page, shows)
      users(server.db).tokens.clear()
      await leaveAndReturn(page)
      await expect.poll(() => readLocalStorage(page, 'token')).toBeNull()
      await page.waitForTimeout(500)
      await expectText(page, shows)
      await expect(getTopPage(page).getByRole('alert')).toHaveCount(0)
      await expect(page).toHaveURL(new RegExp(tab))
    })

  for (const tab of ['home/swiperVideoList/SwiperVideoList', 'circle/Circle'])
    test(`${tab}: a like that meets the end of a login asks for the next one`, async ({ startApp, server }) => {
      const page = await startApp({ path: `/pages/${tab}`, user: 'main' })
      const like = getTopPage(page).getByRole('button', { name: '点赞' }).first()
      await like.waitFor()
      users(server.db).tokens.clear()
      await like.click()
      await expect(page).toHaveURL(/AppLogin/)
      await tap(page, '关闭')
      await expect(page).toHaveURL(new RegExp(tab))
    })

  test('a guest looks around', async ({ startApp }) => {
    const page = await startApp()
    await expect(page).toHaveURL(/pages\/index\/Index/)
    await expect(page.getByRole('navigation')).toBeVisible()
  })
})
