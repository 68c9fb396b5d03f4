/** A user enters a phone number that belongs to another account, and logs in to that account. Nothing may be lost. */

import type { Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { ownsCourse } from '../../server/database/membership/ownership.ts'
import { findReferral } from '../../server/database/referral/referrals.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expireLogins, logIn } from '../support/logIn.ts'
import { getTopPage, payInSheet, readLocalStorage, tap, tapOnScreen, tapContaining } from '../support/pageActions.ts'

/**
 * Opening this page as a guest leads to the login page. Ending up on it again shows that the login
 * has brought the user back to where they started.
 */
const MESSAGES_PATH = '/pages/cycle/messageCenter/MessageCenter'

/** The phone input of every page except the login page, whose placeholder is "请输入手机号码". */
const getPhoneInput = (page: Page) => getTopPage(page).getByPlaceholder('请输入手机号', { exact: true })

/** Submits a phone number that belongs to another account, and chooses to log in to that account. */
async function switchToOtherAccount(page: Page, submitButton = '获取验证码') {
  // By default, this taps the button that asks for an SMS code. The form with a password has
  // another button, so its test passes `确定`. The form must already be filled in.
  await tap(page, submitButton)
  await tapOnScreen(page, '用它登录')
}

test.use(WITHOUT_ANIMATIONS)

for (const os of ['android', 'ios'] as const) {
  test.describe(`on ${os}, a new WeChat user who enters the phone number of an existing account`, () => {
    test.use({ os })

    // Starts on the login page and stops with the number filled in but not submitted, so that each
    // test can decide what happens before the submit, such as an expired login.
    async function logInWithWechatAndEnterPhone(page: Page, telephone: string) {
      await page.getByText('我已阅读并同意').click()
      await tapContaining(page, '第三方登录')
      await tapOnScreen(page, '同意授权')
      await expect(page).toHaveURL(/WxLoginPerfectTel/)
      await getPhoneInput(page).fill(telephone)
    }

    test('a new WeChat user can log in to the other account, or go back and stay logged in with WeChat', async ({
      startApp,
      server,
    }) => {
      const { telephone } = getSeedUser(server.db, 'customer')
      const page = await startApp({ path: MESSAGES_PATH })
      await logInWithWechatAndEnterPhone(page, telephone)
      await switchToOtherAccount(page)
      await expect(page).toHaveURL(/AppLogin/)
      // The login page has taken over the number, so the user needn't type it again.
      await expect(getTopPage(page).getByPlaceholder('请输入手机号码')).toHaveValue(telephone)

      // The test leaves the login page in two ways, with its own button and by going back in the
      // browser. Both must lead to the phone form, from which the user can submit the number
      // again.
      await tap(page, '关闭')
      await expect(page).toHaveURL(/WxLoginPerfectTel/)
      await expect(getPhoneInput(page)).toHaveValue(telephone)
      await switchToOtherAccount(page)
      await page.goBack()
      await expect(page).toHaveURL(/WxLoginPerfectTel/)
      // The empty number shows that the user is still logged in to the WeChat account, not to
      // `customer`.
      expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ telephone: '' })

      await switchToOtherAccount(page)
      await logIn(page, server, telephone)
      await expect(page).toHaveURL(/MessageCenter/)
      expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ telephone })
    })

    test('a new WeChat user whose login expires meanwhile starts again with WeChat', async ({ startApp, server }) => {
      const { telephone } = getSeedUser(server.db, 'customer')
      const page = await startApp({ path: MESSAGES_PATH })
      await logInWithWechatAndEnterPhone(page, telephone)
      // The login expires only after the number has been filled in, so that the submit is what
      // brings up the login page.
      expireLogins(server)
      // This isn't `switchToOtherAccount`, because the login page opens here instead of the choice
      // between the accounts.
      await tap(page, '获取验证码')
      await expect(page).toHaveURL(/AppLogin/)

      await logInWithWechatAndEnterPhone(page, telephone)
      await switchToOtherAccount(page)
      await logIn(page, server, telephone)
      await expect(page).toHaveURL(/MessageCenter/)
    })
  })
}

test.describe('a user without a phone number who enters the number of another account', () => {
  /** Local storage of a user without a phone number. */
  const WITHOUT_PHONE_NUMBER = { isBindTel: 0 }

  /** Removes the phone number of the user `newUser` from the server. */
  function removePhoneNumber(db: Database) {
    // Both tests call this before `startApp`, so that the server agrees with `isBindTel: 0` in
    // local storage from the first request on.
    getSeedUser(db, 'newUser').telephone = ''
  }

  test('a user buys a recommended course with the other account, which then counts as referred by the friend', async ({
    startApp,
    server,
  }) => {
    const courseId = 2043
    const friendId = 1004
    removePhoneNumber(server.db)
    const { userId } = getSeedUser(server.db, 'newUser')
    const otherAccount = getSeedUser(server.db, 'customer')
    const page = await startApp({
      path: `/pages/home/courseDetail/CourseDetail?courseId=${courseId}&promoteId=${friendId}`,
      user: 'newUser',
      localStorage: WITHOUT_PHONE_NUMBER,
    })
    // The friend must be recorded for the first account before the switch. The same check for the
    // other account below then shows that the referral has followed the user.
    await expect.poll(() => findReferral(server.db, userId)?.referrerId).toBe(friendId)
    await tapOnScreen(page, /单篇购买/)
    await tapOnScreen(page, '去绑定')
    await getPhoneInput(page).fill(otherAccount.telephone)
    await switchToOtherAccount(page)
    await logIn(page, server, otherAccount.telephone)

    await expect(page).toHaveURL(new RegExp(`CourseDetail\\?courseId=${courseId}`))
    await expect.poll(() => findReferral(server.db, otherAccount.userId)?.referrerId).toBe(friendId)
    expect(await readLocalStorage(page, 'promoteId')).toBe(String(friendId))
    // The purchase starts anew, since the first tap only led to the phone form.
    await payInSheet(page, /单篇购买/)
    await expect.poll(() => ownsCourse(server.db, otherAccount.userId, courseId)).toBe(true)
  })

  test('the text of a post stays after a login to the other account with its password', async ({
    startApp,
    server,
  }) => {
    const text = '第一次带孩子看海'
    const password = '246810'
    removePhoneNumber(server.db)
    // Numbers from other countries need a password instead of an SMS code.
    const { telephone } = getSeedUser(server.db, 'singapore')
    // The stored country matches the number from Singapore, for which the phone form asks for a
    // password.
    const page = await startApp({
      path: '/pages/cycle/issueTrends/IssueTrends',
      user: 'newUser',
      localStorage: { ...WITHOUT_PHONE_NUMBER, countryCode: { countryName: '新加坡', countryCode: '65' } },
    })
    const textBox = getTopPage(page).getByRole('textbox')
    // Playwright resolves a locator at each use, so this one finds the input of the phone form
    // first and that of the login page later.
    const passwordInput = getTopPage(page).getByPlaceholder('请输入密码')
    await textBox.fill(text)
    await tap(page, '选择要发布的版块')
    await tapOnScreen(page, '去绑定')
    await getPhoneInput(page).fill(telephone)
    await passwordInput.fill(password)
    await switchToOtherAccount(page, '确定')

    // Without this wait, the password might go into the phone form a second time.
    await expect(page).toHaveURL(/AppLogin/) // This page has a password input with the same placeholder.
    await passwordInput.fill(password)
    await page.getByText('我已阅读并同意').click()
    await tap(page, '登录')
    await expect(page).toHaveURL(/IssueTrends/)
    expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ telephone })
    await expect(textBox).toHaveValue(text)
    // A reload discards what the page holds in memory, so the text must have been stored to appear
    // again.
    await page.reload()
    await expect(textBox).toHaveValue(text)
  })
})
