/** A login must not interrupt the user: afterwards, they are back on the page they came from, and nothing is lost. */

import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { ownsCourse } from '../../server/database/membership/ownership.ts'
import { findReferral } from '../../server/database/referral/referrals.ts'
import { expect, test } from '../support/app.ts'
import { expireLogins, fillLoginForm, logIn } from '../support/logIn.ts'
import {
  expectText,
  tapExternalLink,
  getSentFields,
  getTopPage,
  payInSheet,
  readLocalStorage,
  tap,
  tapButtonAnywhere,
  tapContaining,
} from '../support/pageActions.ts'

const NEW_PHONE_NUMBER = '13912345678'
/** The user who has shared the links. */
const FRIEND_ID = 1004
const MESSAGES_PATH = '/pages/cycle/messageCenter/MessageCenter'

/** The phone input of every page except the login page, whose placeholder is "请输入手机号码". */
const getPhoneInput = (page: Page) => getTopPage(page).getByPlaceholder('请输入手机号', { exact: true })

/** Submits a phone number that belongs to another account, and chooses to log in to that account. */
async function switchToOtherAccount(page: Page, submitButton = '获取验证码') {
  await tap(page, submitButton)
  await tapButtonAnywhere(page, '用它登录')
}

// Pages don't slide, so a closed page leaves the document at once.
test.use({ contextOptions: { reducedMotion: 'reduce' } })

for (const os of ['android', 'ios'] as const) {
  test.describe(`on ${os}`, () => {
    test.use({ os })

    test('a new user who opens a friend’s link to a course sees the course, and becomes the friend’s fan once', async ({
      startApp,
      server,
    }) => {
      const COURSE_URL = new RegExp(`courseDetail/CourseDetail\\?id=\\d+&promoteId=${FRIEND_ID}`)
      // On Android, the app opens the login page by itself.
      const page = await startApp(os === 'ios' ? { path: '/pages/appLogin/AppLogin' } : {})
      // The app only follows links after it has sent this request.
      await expect.poll(() => getSentFields(server, 'userFiring')).toHaveLength(1)
      await tapExternalLink(page, `/pages/home/courseDetail/CourseDetail?id=101&promoteId=${FRIEND_ID}`)
      await fillLoginForm(page, server, NEW_PHONE_NUMBER)
      await tap(page, '登录')
      await expect(page).toHaveURL(/AppBindWechat/)

      // Returning from WeChat must not open the link, because this page is still in use.
      await tap(page, '绑定微信')
      await tapButtonAnywhere(page, '拒绝')
      await page.waitForTimeout(1000) // The link would open within this time.
      await expect(page).toHaveURL(/AppBindWechat/)

      await page.goBack()
      await expect(page).toHaveURL(COURSE_URL)
      // With `lockFans`, the app reports whose link the user has opened.
      await expect.poll(() => getSentFields(server, 'lockFans')).toMatchObject([{ recommendId: String(FRIEND_ID) }])
      await page.goBack()
      await expect(page).toHaveURL(/index\/Index/)
      expect(getSentFields(server, 'lockFans')).toHaveLength(1)
    })

    test('after an expired login, users find their input again, and the values that the pages have stored', async ({
      startApp,
      server,
    }) => {
      const STORED_ACTIVITY_ID = 7001
      const page = await startApp({
        path: '/pages/profile/mySetting/mySetting',
        user: 'main',
        localStorage: { activityId: STORED_ACTIVITY_ID },
      })
      await tap(page, /我的账号/)
      await tap(page, '去更换')
      await getPhoneInput(page).fill(NEW_PHONE_NUMBER)
      // If the login expired earlier, a request of the page might open the login page before the input is filled.
      expireLogins(server)
      await tap(page, '获取验证码')
      await expect(page).toHaveURL(/AppLogin/)
      expect(await readLocalStorage(page, 'activityId')).toBeNull()

      await logIn(page, server, getSeedUser(server.db, 'main').telephone)
      await expect(getPhoneInput(page)).toHaveValue(NEW_PHONE_NUMBER)
      expect(await readLocalStorage(page, 'activityId')).toBe(STORED_ACTIVITY_ID)
    })

    test('if a user closes the login page, it only opens again when they tap a login button', async ({
      startApp,
      server,
    }) => {
      const page = await startApp({ path: MESSAGES_PATH })
      await expect(page).toHaveURL(/AppLogin/)
      const responseDelayMs = 1000
      const allEndpoints = ''
      const removeDelay = server.overrideNextResponse(allEndpoints, { delayMs: responseDelayMs }, Infinity)
      if (os === 'ios') await tap(page, '关闭')
      else await page.goBack()
      await expect(page).toHaveURL(/MessageCenter/)

      // The page is still loading, and the server will reject its requests. The tap must not make them open the login
      // page.
      await getTopPage(page).getByText('消息中心').click()
      await expectText(page, '请先登录')
      await page.waitForTimeout(responseDelayMs + 200) // By then, all delayed responses have arrived.
      await expect(page).toHaveURL(/MessageCenter/)

      removeDelay()
      await tap(page, '登录')
      await logIn(page, server, getSeedUser(server.db, 'main').telephone)
      await expect(page).toHaveURL(/MessageCenter/)
      await expect(getTopPage(page)).not.toContainText('请先登录')
    })

    test.describe('a new WeChat user whose phone number belongs to an account', () => {
      async function logInWithWechatAndEnterPhone(page: Page, telephone: string) {
        await page.getByText('我已阅读并同意').click()
        await tapContaining(page, '第三方登录')
        await tapButtonAnywhere(page, '同意授权')
        await expect(page).toHaveURL(/WxLoginPerfectTel/)
        await getPhoneInput(page).fill(telephone)
      }

      test('can log in to that account, or go back and stay logged in with WeChat', async ({ startApp, server }) => {
        const { telephone } = getSeedUser(server.db, 'customer')
        const page = await startApp({ path: MESSAGES_PATH })
        await logInWithWechatAndEnterPhone(page, telephone)
        await switchToOtherAccount(page)
        await expect(page).toHaveURL(/AppLogin/)
        await expect(getTopPage(page).getByPlaceholder('请输入手机号码')).toHaveValue(telephone)

        await tap(page, '关闭')
        await expect(page).toHaveURL(/WxLoginPerfectTel/)
        await expect(getPhoneInput(page)).toHaveValue(telephone)
        await switchToOtherAccount(page)
        await page.goBack()
        await expect(page).toHaveURL(/WxLoginPerfectTel/)
        expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ telephone: '' })

        await switchToOtherAccount(page)
        await logIn(page, server, telephone)
        await expect(page).toHaveURL(/MessageCenter/)
        expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ telephone })
      })

      test('starts again with WeChat if the login expires meanwhile', async ({ startApp, server }) => {
        const { telephone } = getSeedUser(server.db, 'customer')
        const page = await startApp({ path: MESSAGES_PATH })
        await logInWithWechatAndEnterPhone(page, telephone)
        expireLogins(server)
        await tap(page, '获取验证码')
        await expect(page).toHaveURL(/AppLogin/)

        await logInWithWechatAndEnterPhone(page, telephone)
        await switchToOtherAccount(page)
        await logIn(page, server, telephone)
        await expect(page).toHaveURL(/MessageCenter/)
      })
    })
  })
}

test.describe('a user without a phone number, whose number belongs to another account', () => {
  /** Local storage of a user without a phone number. */
  const WITHOUT_PHONE_NUMBER = { isBindTel: 0 }

  /** Removes the phone number of the user `newUser` from the server, and returns that user. */
  function removePhoneNumber(db: Database) {
    const user = getSeedUser(db, 'newUser')
    user.telephone = ''
    return user
  }

  test('buys a recommended course with that account, which then follows the friend', async ({ startApp, server }) => {
    const COURSE_ID = 2043
    const { userId } = removePhoneNumber(server.db)
    const otherAccount = getSeedUser(server.db, 'customer')
    const page = await startApp({
      path: `/pages/home/courseDetail/CourseDetail?courseId=${COURSE_ID}&promoteId=${FRIEND_ID}`,
      user: 'newUser',
      localStorage: WITHOUT_PHONE_NUMBER,
    })
    await expect.poll(() => findReferral(server.db, userId)?.referrerId).toBe(FRIEND_ID)
    await tapButtonAnywhere(page, /单篇购买/)
    await tapButtonAnywhere(page, '去绑定')
    await getPhoneInput(page).fill(otherAccount.telephone)
    await switchToOtherAccount(page)
    await logIn(page, server, otherAccount.telephone)

    await expect(page).toHaveURL(new RegExp(`CourseDetail\\?courseId=${COURSE_ID}`))
    await expect.poll(() => findReferral(server.db, otherAccount.userId)?.referrerId).toBe(FRIEND_ID)
    expect(await readLocalStorage(page, 'promoteId')).toBe(String(FRIEND_ID))
    await payInSheet(page, /单篇购买/)
    await expect.poll(() => ownsCourse(server.db, otherAccount.userId, COURSE_ID)).toBe(true)
  })

  test('keeps the text of a post after a login to that account with its password', async ({ startApp, server }) => {
    const TEXT = '第一次带孩子看海'
    const PASSWORD = '246810'
    removePhoneNumber(server.db)
    // Numbers from other countries need a password instead of an SMS code.
    const { telephone } = getSeedUser(server.db, 'singapore')
    const page = await startApp({
      path: '/pages/cycle/issueTrends/IssueTrends',
      user: 'newUser',
      localStorage: { ...WITHOUT_PHONE_NUMBER, countryCode: { countryName: '新加坡', countryCode: '65' } },
    })
    const textBox = getTopPage(page).getByRole('textbox')
    const passwordInput = getTopPage(page).getByPlaceholder('请输入密码')
    await textBox.fill(TEXT)
    await tap(page, '选择要发布的版块')
    await tapButtonAnywhere(page, '去绑定')
    await getPhoneInput(page).fill(telephone)
    await passwordInput.fill(PASSWORD)
    await switchToOtherAccount(page, '确定')

    await passwordInput.fill(PASSWORD)
    await page.getByText('我已阅读并同意').click()
    await tap(page, '登录')
    await expect(page).toHaveURL(/IssueTrends/)
    expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ telephone })
    await expect(textBox).toHaveValue(TEXT)
    await page.reload()
    await expect(textBox).toHaveValue(TEXT)
  })
})
