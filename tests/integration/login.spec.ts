/** A login must not interrupt the user: afterwards, they are back on the page they came from, and nothing is lost. */

import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expireLogins, fillLoginForm, logIn } from '../support/logIn.ts'
import {
  expectText,
  tapExternalLink,
  getSentFields,
  getTopPage,
  readLocalStorage,
  tap,
  tapOnScreen,
} from '../support/pageActions.ts'
import { delayResponses } from './delayResponses.ts'

const UNREGISTERED_PHONE_NUMBER = '13912345678'
const MESSAGES_PATH = '/pages/cycle/messageCenter/MessageCenter'

/** The phone input of every page except the login page, whose placeholder is "请输入手机号码". */
const getPhoneInput = (page: Page) => getTopPage(page).getByPlaceholder('请输入手机号', { exact: true })

test.use(WITHOUT_ANIMATIONS)

for (const os of ['android', 'ios'] as const) {
  test.describe(`on ${os}`, () => {
    test.use({ os })

    test('a new user who opens a friend’s link to a course sees it after the login, and counts as referred once', async ({
      startApp,
      server,
    }) => {
      const friendId = 1004
      const courseLink = `/pages/home/courseDetail/CourseDetail?id=101&promoteId=${friendId}`
      // On Android, the app opens the login page by itself.
      const page = await startApp(os === 'ios' ? { path: '/pages/appLogin/AppLogin' } : {})
      // The app only follows links after it has sent this request.
      await expect.poll(() => getSentFields(server, 'userFiring')).toHaveLength(1)
      await tapExternalLink(page, courseLink)
      await fillLoginForm(page, server, UNREGISTERED_PHONE_NUMBER)
      await tap(page, '登录')
      await expect(page).toHaveURL(/AppBindWechat/)

      // Returning from WeChat must not open the link, because this page is still in use.
      await tap(page, '绑定微信')
      await tapOnScreen(page, '拒绝')
      await page.waitForTimeout(1000) // The link would open within this time.
      await expect(page).toHaveURL(/AppBindWechat/)

      await page.goBack()
      await expect.poll(() => page.url()).toContain(courseLink)
      // With `lockFans`, the app reports whose link the user has opened.
      await expect.poll(() => getSentFields(server, 'lockFans')).toMatchObject([{ recommendId: String(friendId) }])
      await page.goBack()
      await expect(page).toHaveURL(/index\/Index/)
      expect(getSentFields(server, 'lockFans')).toHaveLength(1)
    })

    test('after a login has expired and the user has logged in again, the input and the stored values are back', async ({
      startApp,
      server,
    }) => {
      const storedActivityId = 7001
      const page = await startApp({
        path: '/pages/profile/mySetting/mySetting',
        user: 'main',
        localStorage: { activityId: storedActivityId },
      })
      await tap(page, /我的账号/)
      await tap(page, '去更换')
      await getPhoneInput(page).fill(UNREGISTERED_PHONE_NUMBER)
      // If the login expired earlier, a request of the page might open the login page before the input is filled.
      expireLogins(server)
      await tap(page, '获取验证码')
      await expect(page).toHaveURL(/AppLogin/)
      expect(await readLocalStorage(page, 'activityId')).toBeNull()

      await logIn(page, server, getSeedUser(server.db, 'main').telephone)
      await expect(getPhoneInput(page)).toHaveValue(UNREGISTERED_PHONE_NUMBER)
      expect(await readLocalStorage(page, 'activityId')).toBe(storedActivityId)
    })

    test('if a user closes the login page, it only opens again when they tap a login button', async ({
      startApp,
      server,
    }) => {
      const page = await startApp({ path: MESSAGES_PATH })
      await expect(page).toHaveURL(/AppLogin/)
      const responseDelayMs = 1000
      const endDelay = delayResponses(server, responseDelayMs)
      if (os === 'ios') await tap(page, '关闭')
      else await page.goBack()
      await expect(page).toHaveURL(/MessageCenter/)

      // The page is still loading, and the server will reject its requests. The tap must not make them open the login
      // page.
      await getTopPage(page).getByText('消息中心').click()
      await expectText(page, '请先登录')
      await page.waitForTimeout(responseDelayMs + 200) // By then, all delayed responses have arrived.
      await expect(page).toHaveURL(/MessageCenter/)

      endDelay()
      await tap(page, '登录')
      await logIn(page, server, getSeedUser(server.db, 'main').telephone)
      await expect(page).toHaveURL(/MessageCenter/)
      await expect(getTopPage(page)).not.toContainText('请先登录')
    })
  })
}
