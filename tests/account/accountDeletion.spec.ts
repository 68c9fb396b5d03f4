/** Tests what users do with their account in the settings: changing its phone number, and deleting it. */

import { getSeedUser } from '../../server/core/users.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getTopPage, readLocalStorage, tap, tapOnScreen, tapContaining } from '../support/pageActions.ts'
import { enterSmsCode, fillField, LOGIN_URL } from './loginActions.ts'

test.use(WITHOUT_ANIMATIONS)

const SETTINGS_PATH = '/pages/profile/mySetting/mySetting'

test('a user changes their phone number', async ({ startApp, server }) => {
  // The test types this number, has the code sent to it and looks for it in the confirmation, so
  // all three must use the same constant.
  const NEW_PHONE = '13912345678'
  const page = await startApp({ path: SETTINGS_PATH, user: 'newUser' })
  await tapContaining(page, '我的账号')
  await tap(page, '去更换')
  await fillField(page, '请输入手机号', NEW_PHONE)
  await enterSmsCode(page, server, NEW_PHONE)
  await tap(page, '确定')
  await expectText(page, `您已绑定手机号码${NEW_PHONE}`)
})

test('a user who cannot delete their account yet reads why, and can try again', async ({ startApp, server }) => {
  const page = await startApp({ path: SETTINGS_PATH, user: 'newUser' })
  await tapContaining(page, '账号注销')
  await page.getByRole('checkbox').check()
  // Replaces one response only. The second tap on 申请注销 below gets the server's ordinary answer,
  // which is what lets the page for the reason open.
  server.overrideNextResponse('applyForLogoutVerify', { code: 1, msg: '您有未完成的门票' })
  await tap(page, '申请注销')
  await expect(page.getByRole('dialog')).toContainText('您有未完成的门票')
  await tap(page, '知道了')
  // The checkbox is not ticked again: the agreement given before the refusal has to still count
  // for the second attempt.
  await tap(page, '申请注销')
  await expect(page).toHaveURL(/LogoutReason/)
})

test('a user deletes their account, logs in again and cancels the deletion', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  // Taken once, before the deletion. The steps below read `deletion` from this same object, so it
  // must be the server's live record and not a copy.
  const user = getSeedUser(server.db, 'newUser')
  const page = await startApp({ path: SETTINGS_PATH, user: 'newUser' })

  await test.step('delete the account for a custom reason, which must not be empty', async () => {
    await tapContaining(page, '账号注销')
    await page.getByRole('checkbox').check()
    await tap(page, '申请注销')
    await page.getByRole('radio', { name: '其他' }).check()
    // Selecting 其他 has to move the focus to the text field, so that the user can type at once.
    await expect(page.getByLabel('您的理由')).toBeFocused()
    // The reason is still empty here. The page must refuse it and stay open, because the next
    // lines fill in the field and confirm again.
    await tap(page, '确认注销')
    await expect.poll(getToasts).toContain('请输入注销理由')
    await page.getByLabel('您的理由').fill(' 换了 新账号\n') // The page removes all spaces and line breaks.
    await tap(page, '确认注销')
    // Seven days are 168 hours. By the time the page shows the timer, a moment has passed, so it
    // reads 167 hours and 59 minutes. The seconds are left out because they change while the test
    // looks. This holds during the first minute after the deletion.
    await expect(page.getByRole('timer'), 'almost seven days').toContainText('167小时59分')
    expect(user.deletion?.reason).toBe('换了新账号')
  })

  await test.step('log in again, which leads to the same page', async () => {
    await tap(page, '返回登录')
    await tap(page, '同意') // The previous tap has also removed the consent to the legal texts.
    await fillField(page, '请输入手机号码', user.telephone)
    await enterSmsCode(page, server, user.telephone)
    await tap(page, '登录')
    await expect(getTopPage(page).getByRole('timer')).toBeVisible()
  })

  await test.step('cancel the deletion, after which the login page opens, but the login stays valid', async () => {
    await tap(page, '撤销申请')
    await tapOnScreen(page, '确认')
    await expect(page).toHaveURL(LOGIN_URL)
    // The record from the start of the test loses its `deletion`, whereas the stored token
    // remains. Canceling therefore leads to the login page without logging the user out.
    expect(user.deletion).toBeUndefined()
    expect(await readLocalStorage(page, 'token')).not.toBeNull()
  })
})
