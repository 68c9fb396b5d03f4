/** Tests the login when a page requires it. Only on iOS, guests can open other pages before they log in. */

import { expect, test } from '../support/app.ts'
import { fillLoginForm } from '../support/logIn.ts'
import { getButton, readLocalStorage, tap } from '../support/pageActions.ts'
import { LOGIN_URL, MAIN_USER_PHONE, uninstallWechat } from './loginActions.ts'

test.use({ os: 'ios' })

const AGREEMENT_PATH = '/pages/agreement/agreement'
const AGREEMENT_HEADING = { name: 'Velmora服务使用协议' }
const LOGIN_REQUIRED = { code: 403, msg: '请先登录' }

test('after the login, the user returns to the page that required it', async ({ startApp, server }) => {
  server.overrideNextResponse('agreementSetting', LOGIN_REQUIRED)
  const page = await startApp({ path: AGREEMENT_PATH })
  await expect(getButton(page, '关闭')).toBeVisible()
  await fillLoginForm(page, server, MAIN_USER_PHONE)
  await tap(page, '登录')
  await expect(page).toHaveURL(/agreement\/agreement/)
  await expect(page.getByRole('heading', AGREEMENT_HEADING)).toBeVisible()
  expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ telephone: MAIN_USER_PHONE })
})

for (const user of ['guest', 'main'] as const) {
  test(`the app also offers the login if the server reports the missing login with an unusual code (user: ${user})`, async ({
    startApp,
    server,
  }) => {
    server.overrideNextResponse('agreementSetting', { code: 9, msg: '无token信息' })
    const page = await startApp({ path: AGREEMENT_PATH, user })
    await expect(page.getByText('请先登录')).toBeVisible()
    await tap(page, '登录')
    await fillLoginForm(page, server, MAIN_USER_PHONE)
    await tap(page, '登录')
    await expect(page.getByRole('heading', AGREEMENT_HEADING)).toBeVisible()
  })
}

test('without WeChat on the phone, there is no login with WeChat', async ({ startApp, server }) => {
  // WeChat can be uninstalled only while the app runs. So the page fails first, and requires the login when it is
  // loaded again.
  server.overrideNextResponse('agreementSetting', { status: 500 })
  const page = await startApp({ path: AGREEMENT_PATH })
  await uninstallWechat(page)
  server.overrideNextResponse('agreementSetting', LOGIN_REQUIRED)
  await tap(page, '重新加载')
  await expect(page).toHaveURL(LOGIN_URL)
  await expect(getButton(page, '登录')).toBeVisible()
  await expect(page.getByText('第三方登录')).toHaveCount(0)
})
