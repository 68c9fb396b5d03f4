import { users } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { comeBack, onTop, sees, sent, stored, tap } from '../support/onScreen.ts'

test('a member starts at home; a link from another app and a push message open their pages', async ({
  start,
  context,
}) => {
  const page = await start({ user: 0 })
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

test('on Android a guest starts at the login page; a member has the tabs that the server opens', async ({ start }) => {
  const page = await start()
  await expect(page.getByRole('button', { name: '登录', exact: true })).toBeVisible()
  await start({ path: '/pages/mine/mine', user: 0 })
  await expect(page.getByRole('navigation').getByText('学习圈')).toBeVisible()
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a guest reads what a friend’s link names', async ({ start, server }) => {
    const page = await start()
    await expect.poll(() => sent(server, 'userFiring').length).toBe(1)
    await page.evaluate(() =>
      window.phone!.launch!('vlmr://appParam/pages/home/courseDetail/CourseDetail?courseId=2001'),
    )
    await sees(page, '睡前一小时，先让家慢下来')
  })

  for (const [tab, shows] of [
    ['index/Index', '每天一分钟'],
    ['home/swiperVideoList/SwiperVideoList', '睡前一小时，先让家慢下来'],
    ['circle/Circle', '点头像，关注我'],
  ])
    test(`${tab} shows a member whose login has ended what guests see`, async ({ start, server }) => {
      const page = await start({ path: `/pages/${tab}`, user: 0 })
      await sees(page, shows)
      users(server.db).tokens.clear()
      await comeBack(page)
      await expect.poll(() => stored(page, 'token')).toBeNull()
      await page.waitForTimeout(500)
      await sees(page, shows)
      await expect(onTop(page).getByRole('alert')).toHaveCount(0)
      await expect(page).toHaveURL(new RegExp(tab))
    })

  for (const tab of ['home/swiperVideoList/SwiperVideoList', 'circle/Circle'])
    test(`${tab}: a like that meets the end of a login asks for the next one`, async ({ start, server }) => {
      const page = await start({ path: `/pages/${tab}`, user: 0 })
      const like = onTop(page).getByRole('button', { name: '点赞' }).first()
      await like.waitFor()
      users(server.db).tokens.clear()
      await like.click()
      await expect(page).toHaveURL(/AppLogin/)
      await tap(page, '关闭')
      await expect(page).toHaveURL(new RegExp(tab))
    })

  test('a guest looks around', async ({ start }) => {
    const page = await start()
    await expect(page).toHaveURL(/pages\/index\/Index/)
    await expect(page.getByRole('navigation')).toBeVisible()
  })
})
