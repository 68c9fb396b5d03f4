/** Tests the login with WeChat, and linking WeChat to an account that was created with a phone number. */

import type { Page } from '@playwright/test'
import type { MockServer } from '../../server/core/mockServer.ts'
import { RESPONSE_CODE } from '../../server/core/endpoints.ts'
import { getUsers } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { fillLoginForm } from '../support/logIn.ts'
import { readLocalStorage, tap, tapOnScreen, tapContaining } from '../support/pageActions.ts'
import { acceptTerms, fillField, HOME_URL, uninstallWechat } from './loginActions.ts'

const NEW_PHONE = '13912345678'
const WECHAT_NAME = '微信用户小鹿'

test('a user who has declined in WeChat can try again, and is then asked for a phone number', async ({ startApp }) => {
  const page = await startApp()

  await test.step('the user has to accept the legal texts first', async () => {
    await tapContaining(page, '第三方登录')
    await expect(page.getByText('请勾选同意协议后再登录')).toBeVisible()
    await acceptTerms(page)
  })

  await test.step('decline in WeChat', async () => {
    await tapContaining(page, '第三方登录')
    await tapOnScreen(page, '拒绝')
    await expect(page.getByText('微信登录失败')).toBeVisible()
    await expect(page.getByText('加载中')).toHaveCount(0)
    expect(await readLocalStorage(page, 'token')).toBeNull()
  })

  await test.step('agree in WeChat', async () => {
    await tapContaining(page, '第三方登录')
    await tapOnScreen(page, '同意授权')
    await expect(page).toHaveURL(/WxLoginPerfectTel\?state=bind&code=1/)
    expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ nickName: WECHAT_NAME })
    expect(await readLocalStorage(page, 'isBindTel')).toBeNull()
  })

  await test.step('leave without a phone number', async () => {
    // The app asks for a confirmation only if the user has entered something.
    await fillField(page, '请输入手机号', NEW_PHONE)
    await page.goBack()
    await tapOnScreen(page, '离开')
    await expect(page).toHaveURL(HOME_URL)
  })
})

for (const { path, endpoint } of [
  { path: '/pages/profile/volunteerInvite/VolunteerInvite', endpoint: 'getVolunteer' },
  { path: '/pages/home/commodityTraceability/CommodityTraceability?bookId=1', endpoint: 'shopAntiFake' },
]) {
  test(`a new user is asked for a phone number only once, although ${path} needs one, too`, async ({
    server,
    startApp,
  }) => {
    const page = await startApp({ path })
    await acceptTerms(page)
    await tapContaining(page, '第三方登录')
    if (endpoint === 'shopAntiFake') server.overrideResponses(endpoint, { code: RESPONSE_CODE.PHONE_REQUIRED })
    const waitForPageBelow = () => page.waitForResponse((response) => response.url().endsWith(endpoint))
    const hasReloadedAfterLogin = waitForPageBelow()
    await tapOnScreen(page, '同意授权')
    await hasReloadedAfterLogin
    await expect(page).toHaveURL(/WxLoginPerfectTel/)

    const hasReloadedAfterReturn = waitForPageBelow()
    await page.goBack()
    await hasReloadedAfterReturn
    await page.waitForTimeout(300) // Another page for the phone number would open by then.
    await expect(page).toHaveURL((url) => url.hash === `#${path}`)
  })
}

test('if the user returns from WeChat without an answer, the login fails after ten seconds', async ({
  startApp,
  page,
}) => {
  const WECHAT_TIMEOUT_MS = 10_000
  await page.clock.install()
  await startApp()
  await acceptTerms(page)
  await tapContaining(page, '第三方登录')
  await tapOnScreen(page, '切换回 Velmora')
  await expect(page.getByText('加载中')).toBeVisible()
  await page.clock.runFor(WECHAT_TIMEOUT_MS)
  await expect(page.getByText('微信登录失败')).toBeVisible()
  await expect(page.getByText('加载中')).toHaveCount(0)
})

test.describe('after the first login with a phone number', () => {
  async function logInForTheFirstTime(page: Page, server: MockServer) {
    await fillLoginForm(page, server, NEW_PHONE)
    await tap(page, '登录')
    await expect(page).toHaveURL(new RegExp(`appBindWechat/AppBindWechat\\?code=86&tel=${NEW_PHONE}`))
  }
  /** Whether the user who has registered last has linked a WeChat account. */
  const isNewestUserLinkedToWechat = ({ db }: MockServer) => Boolean(getUsers(db).at(-1)?.unionId)

  test('the user can link their WeChat account', async ({ startApp, server }) => {
    const page = await startApp()
    await logInForTheFirstTime(page, server)
    await tap(page, '绑定微信')
    await tapOnScreen(page, '同意授权')
    await expect(page).toHaveURL(HOME_URL)
    expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ telephone: NEW_PHONE, nickName: WECHAT_NAME })
    expect(isNewestUserLinkedToWechat(server)).toBe(true)
  })

  test('a user without WeChat can skip linking it', async ({ startApp, server }) => {
    const page = await startApp()
    await logInForTheFirstTime(page, server)
    await uninstallWechat(page)
    await tap(page, '绑定微信')
    await expect(page.getByText('请先安装微信')).toBeVisible()
    await tap(page, '跳过')
    await expect(page).toHaveURL(HOME_URL)
    expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ telephone: NEW_PHONE })
    expect(isNewestUserLinkedToWechat(server)).toBe(false)
  })
})
