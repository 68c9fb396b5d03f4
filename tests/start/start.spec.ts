import { getUsers } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { leaveAndReturn, getTopPage, expectText, getSentFields, readLocalStorage, tap } from '../support/pageActions.ts'

const COURSE_ID = 2001
const COURSE_TITLE = '睡前一小时，先让家慢下来'

test('opens links and push messages while the home tab is open, and reports a lost connection', async ({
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

test('shows an Android guest the login page', async ({ startApp }) => {
  const page = await startApp()
  await expect(page.getByRole('button', { name: '登录', exact: true })).toBeVisible()
})

test('shows the tab of the learning circle if the server has opened the circle', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/mine/mine', user: 'main' })
  await expect(page.getByRole('navigation').getByText('学习圈')).toBeVisible()
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('shows a guest the home tab', async ({ startApp }) => {
    const page = await startApp()
    await expect(page).toHaveURL(/pages\/index\/Index/)
    await expect(page.getByRole('navigation')).toBeVisible()
  })

  test('opens the course of a link for a guest', async ({ startApp, server }) => {
    const page = await startApp()
    // The app sends this request right before it can handle links.
    await expect.poll(() => getSentFields(server, 'userFiring').length).toBe(1)
    await page.evaluate(
      (id) => window.phone!.launch!(`vlmr://appParam/pages/home/courseDetail/CourseDetail?courseId=${id}`),
      COURSE_ID,
    )
    await expectText(page, COURSE_TITLE)
  })

  for (const { tab, content } of [
    { tab: 'index/Index', content: '每天一分钟' },
    { tab: 'home/swiperVideoList/SwiperVideoList', content: COURSE_TITLE },
    { tab: 'circle/Circle', content: '点头像，关注我' },
  ]) {
    test(`keeps the tab ${tab} open if the login has expired`, async ({ startApp, server }) => {
      const page = await startApp({ path: `/pages/${tab}`, user: 'main' })
      await expectText(page, content)
      getUsers(server.db).tokens.clear()
      await leaveAndReturn(page)
      await expect.poll(() => readLocalStorage(page, 'token')).toBeNull()
      await page.waitForTimeout(500)
      await expectText(page, content)
      await expect(getTopPage(page).getByRole('alert')).toHaveCount(0)
      await expect(page).toHaveURL(new RegExp(tab))
    })
  }

  for (const tab of ['home/swiperVideoList/SwiperVideoList', 'circle/Circle']) {
    test(`opens the login page for a like on the tab ${tab} if the login has expired`, async ({ startApp, server }) => {
      const page = await startApp({ path: `/pages/${tab}`, user: 'main' })
      const likeButton = getTopPage(page).getByRole('button', { name: '点赞' }).first()
      await likeButton.waitFor()
      getUsers(server.db).tokens.clear()
      await likeButton.click()
      await expect(page).toHaveURL(/AppLogin/)
      await tap(page, '关闭')
      await expect(page).toHaveURL(new RegExp(tab))
    })
  }
})
