/**
 * Tests the login of users with a phone number from Singapore. They log in with a password, and need a code from an SMS
 * only to set it.
 */

import { SEED_PASSWORD } from '../../server/account/phones.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { readLocalStorage, tap, tapOnScreen, tapContaining } from '../support/pageActions.ts'
import { acceptTerms, enterSmsCode, fillField, HOME_URL, LOGIN_URL } from './loginActions.ts'

test.use(WITHOUT_ANIMATIONS)

/** On this page, users bind a phone number after a login with WeChat. */
const BIND_PHONE_URL = /WxLoginPerfectTel/
const PHONE = '90001111'
const PASSWORD = '135790'

test('a user binds a number from Singapore to their WeChat account, and later logs in with its password', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp()

  await test.step('log in with WeChat', async () => {
    await acceptTerms(page)
    await tapContaining(page, '第三方登录')
    await tapOnScreen(page, '同意授权')
    await expect(page).toHaveURL(BIND_PHONE_URL)
  })

  await test.step('search for Singapore', async () => {
    await tapContaining(page, '国家或地区代码')
    await tapContaining(page, '搜索')
    await expect(page.getByRole('searchbox'), 'the country that is selected').toHaveValue('中国')
    await page.getByRole('searchbox').fill('新加')
    await page.keyboard.press('Enter')
    await tapContaining(page, '新加坡')
  })

  await test.step('set a password, which has to be entered twice', async () => {
    await fillField(page, '请输入手机号', PHONE)
    // The link "forgot password" also leads to the page on which new users set their first one.
    await tapContaining(page, '忘记密码')
    await expect(page).toHaveURL(new RegExp(`PasswordSetting\\?phoneCode=65&phone=${PHONE}`))
    await fillField(page, '请输入密码', PASSWORD)
    await fillField(page, '请确认密码', '135791')
    await enterSmsCode(page, server, PHONE)
    await tap(page, '确定')
    await expect.poll(getToasts).toContain('当前密码与新密码不一致')
    await fillField(page, '请确认密码', PASSWORD)
    await tap(page, '确定')
    await expect(page).toHaveURL(BIND_PHONE_URL)
  })

  await test.step('bind the number with the password', async () => {
    await fillField(page, '请输入密码', PASSWORD)
    await tap(page, '确定')
    await expect(page).toHaveURL(HOME_URL)
  })
  const { userId } = await readLocalStorage(page, 'userinfo')

  await test.step('log out, which removes the login from the phone, but not the consent to the privacy terms', async () => {
    await page.goto(`${server.url}/#/pages/mine/mine`)
    await tapContaining(page, '设置')
    await tapContaining(page, '退出登录')
    await expect(page).toHaveURL(LOGIN_URL)
    expect(await readLocalStorage(page, 'token')).toBeNull()
    expect(await readLocalStorage(page, 'runtime:token'), 'the backup of the token').toBeNull()
    expect(await readLocalStorage(page, 'userInfos'), 'the record for the "mine" tab').toBeNull()
    expect(await readLocalStorage(page, 'agreePrivacy')).toBe(1)
  })

  await test.step('log in to the same account with number and password', async () => {
    await tapContaining(page, '国家或地区代码')
    await tapContaining(page, '新加坡')
    await fillField(page, '请输入手机号码', PHONE)
    await fillField(page, '请输入密码', PASSWORD)
    await acceptTerms(page)
    await tap(page, '登录')
    await expect(page).toHaveURL(HOME_URL)
    const user = await readLocalStorage(page, 'userinfo')
    expect(user).toMatchObject({ userId, telephone: PHONE, countryCode: '65' })
  })
})

test('if Singapore was chosen earlier, the login page asks for a password, and removes the choice after the login', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ localStorage: { countryCode: { countryName: '新加坡', countryCode: '65' } } })
  await fillField(page, '请输入手机号码', getSeedUser(server.db, 'singapore').telephone)
  await fillField(page, '请输入密码', SEED_PASSWORD)
  await acceptTerms(page)
  await tap(page, '登录')
  await expect(page).toHaveURL(HOME_URL)
  expect(await readLocalStorage(page, 'countryCode')).toBeNull()
})
