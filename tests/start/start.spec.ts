/** Opening the app, also from outside by a link or a push message, and opening it with an expired login. */

import type { MockServer } from '../../server/core/mockServer.ts'
import { expect, test } from '../support/app.ts'
import { expireLogins } from '../support/logIn.ts'
import {
  expectText,
  tapExternalLink,
  getSentFields,
  getTopPage,
  leaveAndReturn,
  readLocalStorage,
  tap,
} from '../support/pageActions.ts'

const HOME_TAB = 'pages/index/Index'
const VIDEO_TAB = 'pages/home/swiperVideoList/SwiperVideoList'
const CIRCLE_TAB = 'pages/circle/Circle'

const COURSE = { id: 2001, title: '睡前一小时，先让家慢下来' }

/** The app sends `userFiring` when it has started. From then on, it reacts to links, push messages and the network. */
const waitUntilStarted = (server: MockServer) => expect.poll(() => getSentFields(server, 'userFiring').length).toBe(1)

test('the app opens a link, and then a push message', async ({ startApp, server }) => {
  const page = await startApp({ user: 'main' })
  await waitUntilStarted(server)
  await tapExternalLink(page, '/pages/agreement/agreement?from=https://a.cn/b')
  await expect(page).toHaveURL(/pages\/agreement\/agreement\?from=https/)
  // "offline" means that the message arrived while the app was closed.
  await page.evaluate(() => window.phone!.tapPushMessage!('offline'))
  await expect(page).toHaveURL(/messageCenter\/MessageCenter/)
})

test('the app tells the user when the connection is lost', async ({ startApp, server, context }) => {
  const page = await startApp({ user: 'main' })
  await waitUntilStarted(server)
  await context.setOffline(true)
  await expect(page.getByText('请检查网络后重试')).toBeVisible()
})

test('an Android guest sees the login page', async ({ startApp }) => {
  const page = await startApp()
  await expect(page.getByRole('button', { name: '登录', exact: true })).toBeVisible()
})

test('the tab of the learning circle is visible if the server has opened the circle', async ({ startApp }) => {
  // In the mock server, the circle is open.
  const page = await startApp({ path: '/pages/mine/mine', user: 'main' })
  await expect(page.getByRole('navigation').getByText('学习圈')).toBeVisible()
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a guest sees the home tab', async ({ startApp }) => {
    const page = await startApp()
    await expect(page).toHaveURL(new RegExp(HOME_TAB))
    await expect(page.getByRole('navigation')).toBeVisible()
  })

  test('a guest can open the course of a link', async ({ startApp, server }) => {
    const page = await startApp()
    await waitUntilStarted(server)
    await tapExternalLink(page, `/pages/home/courseDetail/CourseDetail?courseId=${COURSE.id}`)
    await expectText(page, COURSE.title)
  })

  // `content` is a text that is on the tab once it has loaded.
  for (const { path, content } of [
    { path: HOME_TAB, content: '每天一分钟' },
    { path: VIDEO_TAB, content: COURSE.title }, // The first video is about this course.
    { path: CIRCLE_TAB, content: '点头像，关注我' },
  ]) {
    test(`the tab ${path} stays open if the login has expired`, async ({ startApp, server }) => {
      const page = await startApp({ path: `/${path}`, user: 'main' })
      await expectText(page, content)
      expireLogins(server)
      await leaveAndReturn(page)
      await expect.poll(() => readLocalStorage(page, 'token')).toBeNull()
      await page.waitForTimeout(500) // If the app wrongly opened the login page or showed an error, it would do so now.
      await expectText(page, content)
      await expect(getTopPage(page).getByRole('alert')).toHaveCount(0)
      await expect(page).toHaveURL(new RegExp(path))
    })
  }

  for (const path of [VIDEO_TAB, CIRCLE_TAB]) {
    test(`a user with an expired login has to log in again for a like on the tab ${path}`, async ({
      startApp,
      server,
    }) => {
      const page = await startApp({ path: `/${path}`, user: 'main' })
      const likeButton = getTopPage(page).getByRole('button', { name: '点赞' }).first()
      await likeButton.waitFor()
      expireLogins(server)
      await likeButton.click()
      await expect(page).toHaveURL(/AppLogin/)
      await tap(page, '关闭')
      await expect(page).toHaveURL(new RegExp(path))
    })
  }
})
