import type { Page } from '@playwright/test'
import { users } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { fillLoginForm } from '../support/logIn.ts'
import { getButton, readLocalStorage } from '../support/pageActions.ts'

const KNOWN = '13800001000'
const NEW = '13912345678'
const HOME = /pages\/index\/Index/
const agreeToTerms = (page: Page) => page.getByText('我已阅读并同意').click()
const cover = (page: Page) => page.getByText('登录中')

const logIn = (page: Page) => page.getByRole('button', { name: '登录', exact: true }).click()

const loseWechat = (page: Page) =>
  page.evaluate(() =>
    (window as unknown as { phone: { installed(app: string, yes: boolean): void } }).phone.installed('wechat', false),
  )

test('a known member comes in by code, a pasted number without all that isn’t its own', async ({
  startApp,
  server,
}) => {
  const page = await startApp()
  await page.getByPlaceholder('请输入手机号码').fill('+86 138 0000-1000')
  await expect(page.getByPlaceholder('请输入手机号码')).toHaveValue(KNOWN)
  await fillLoginForm(page, server, KNOWN)
  await logIn(page)
  await expect(page).toHaveURL(HOME)
  expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ telephone: KNOWN })
  expect(await readLocalStorage(page, 'runtime:token')).toContain(await readLocalStorage(page, 'token'))
  expect(await readLocalStorage(page, 'isBindTel')).toBe(1)
})

for (const [choice, bound] of [
  ['绑定微信', true],
  ['跳过', false],
] as const) {
  test(`a new member is offered WeChat: ${choice}`, async ({ startApp, server }) => {
    const page = await startApp()
    await fillLoginForm(page, server, NEW)
    await logIn(page)
    await expect(page).toHaveURL(/appBindWechat\/AppBindWechat\?code=86&tel=13912345678/)
    if (!bound) {
      await loseWechat(page)
      await page.getByRole('button', { name: '绑定微信' }).click()
      await expect(page.getByText('请先安装微信')).toBeVisible()
    }
    await page.getByRole('button', { name: choice }).click()
    if (bound) await page.getByRole('button', { name: '同意授权' }).click()
    await expect(page).toHaveURL(HOME)
    expect(await readLocalStorage(page, 'userinfo')).toMatchObject({
      telephone: NEW,
      ...(bound ? { nickName: '微信用户小鹿' } : {}),
    })
    expect(Boolean(users(server.db).all.at(-1)!.unionId)).toBe(bound)
  })
}

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('a login leads back to the page that asked for it', async ({ startApp, server }) => {
    server.overrideResponse('agreementSetting', { code: 403, msg: '请先登录' })
    const page = await startApp({ path: '/pages/agreement/agreement' })
    await expect(page.getByRole('button', { name: '关闭' })).toBeVisible()
    await fillLoginForm(page, server, KNOWN)
    await logIn(page)
    await expect(page).toHaveURL(/agreement\/agreement/)
    await expect(page.getByRole('heading', { name: 'Velmora服务使用协议' })).toBeVisible()
    expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ telephone: KNOWN })
  })

  for (const [who, member] of Object.entries({ guest: undefined, member: 0 }))
    test(`where the server only says that a login is missing, a ${who} is offered it`, async ({ startApp, server }) => {
      server.overrideResponse('agreementSetting', { code: 9, msg: '无token信息' })
      const page = await startApp({ path: '/pages/agreement/agreement', user: member })
      await expect(page.getByText('请先登录')).toBeVisible()
      await logIn(page)
      await fillLoginForm(page, server, KNOWN)
      await logIn(page)
      await expect(page.getByRole('heading', { name: 'Velmora服务使用协议' })).toBeVisible()
    })

  test('without WeChat on the phone there is no WeChat login', async ({ startApp, server }) => {
    server.overrideResponse('agreementSetting', { status: 500 })
    const page = await startApp({ path: '/pages/agreement/agreement' })
    await loseWechat(page)
    server.overrideResponse('agreementSetting', { code: 403, msg: '请先登录' })
    await page.getByRole('button', { name: '重新加载' }).click()
    await expect(page).toHaveURL(/AppLogin/)
    await expect(getButton(page, '登录')).toBeVisible()
    await expect(page.getByText('第三方登录')).toHaveCount(0)
  })
})

test('whatever goes wrong is said, and nothing typed is lost', async ({ startApp, server }) => {
  const page = await startApp()
  const phone = page.getByPlaceholder('请输入手机号码')
  const code = page.getByPlaceholder('请输入验证码')
  await phone.fill('10800001000')
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page.getByRole('status')).toHaveText('请输入正确的手机号')
  expect(server.requests.some(({ path }) => path.endsWith('loginSendVerifyCode'))).toBe(false)

  await fillLoginForm(page, server, KNOWN)
  const typed = await code.inputValue()
  const failures = [
    [undefined, '网络异常'],
    [{ status: 500 }, 'HTTP:状态码异常'],
    [{ body: '<html>' }, '数据有误'],
    [{ code: 1, msg: '验证码已过期，请重新获取' }, '验证码已过期'],
  ] as const
  for (const [answer, words] of failures) {
    if (answer) server.overrideResponse('telLoginApp', answer)
    await page.context().setOffline(!answer)
    await logIn(page)
    await expect(page.getByText(words)).toBeVisible()
    await expect(cover(page)).toHaveCount(0)
    await expect(phone).toHaveValue(KNOWN)
    await expect(code).toHaveValue(typed)
  }
  await logIn(page)
  await expect(page).toHaveURL(HOME)
})

test('after a lost answer the code may be used up: that is put down to the network, and a new one comes at once', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp()
  await fillLoginForm(page, server, KNOWN)
  server.overrideResponse('telLoginApp', { dropResponse: true })
  await logIn(page)
  await expect.poll(getToasts).toContain('网络异常，请稍后再试!')
  await logIn(page)
  await expect.poll(getToasts).toContain('验证码有误。刚才网络异常，请重新获取验证码')
  await page.getByRole('button', { name: '重新获取' }).click()
  await expect(page.getByText('后重新获取')).toBeVisible()
  await page.getByPlaceholder('请输入验证码').fill(users(server.db).smsCodes.get(KNOWN)!.code)
  await logIn(page)
  await expect(page).toHaveURL(HOME)
})

test('a late refusal of an earlier call leaves the login page as it is', async ({ startApp, server }) => {
  server.overrideResponse('userFiring', { code: 403, msg: '请先登录', delayMs: 1000 })
  const page = await startApp()
  const phone = page.getByPlaceholder('请输入手机号码')
  await phone.fill(KNOWN)
  await page.waitForResponse(/userFiring/)
  await page.waitForTimeout(300)
  await expect(phone).toHaveValue(KNOWN)
})

test('a phone without room says that the login will not last', async ({ startApp, server, getToasts }) => {
  const page = await startApp()
  await fillLoginForm(page, server, KNOWN)
  await page.evaluate(() => {
    for (let size = 1 << 22; size >= 1; size >>= 1) {
      try {
        for (let i = 0; ; i++) localStorage.setItem(`full${size}-${i}`, 'x'.repeat(size))
      } catch {
        /* the next size still fits */
      }
    }
  })
  await logIn(page)
  await expect.poll(getToasts).toContain('手机存储空间不足，下次打开时需要重新登录')
  await expect(page).toHaveURL(HOME)
})

test('a code can be asked for once a minute', async ({ startApp, server, page: phone }) => {
  await phone.clock.install()
  const page = await startApp()
  await fillLoginForm(page, server, KNOWN)
  await page.clock.runFor(10_000)
  await page.getByRole('button', { name: /^\d\d后重新获取/ }).click()
  await page.getByRole('button', { name: '知道了' }).click()
  await page.clock.runFor(50_000)
  await page.getByRole('button', { name: '重新获取' }).click()
  await expect.poll(() => server.requests.filter(({ path }) => path.endsWith('loginSendVerifyCode')).length).toBe(2)
})

test('with the code 65 a password takes the place of the SMS code', async ({ startApp }) => {
  const page = await startApp({ localStorage: { countryCode: { countryName: '新加坡', countryCode: '65' } } })
  await page.getByPlaceholder('请输入手机号码').fill('81230000')
  await page.getByPlaceholder('请输入密码').fill('246810')
  await agreeToTerms(page)
  await logIn(page)
  await expect(page).toHaveURL(HOME)
  expect(await readLocalStorage(page, 'countryCode')).toBeNull()
})

test('whoever comes back from WeChat by hand can go on', async ({ startApp, page }) => {
  await page.clock.install()
  await startApp()
  await agreeToTerms(page)
  await page.getByRole('button', { name: '第三方登录' }).click()
  await page.getByRole('button', { name: '切换回 Velmora' }).click()
  await expect(page.getByText('加载中')).toBeVisible()
  await page.clock.runFor(10_000)
  await expect(page.getByText('微信登录失败')).toBeVisible()
  await expect(page.getByText('加载中')).toHaveCount(0)
})

test('WeChat refused changes nothing; agreed, it asks for a phone number', async ({ startApp }) => {
  const page = await startApp()
  const wechat = page.getByRole('button', { name: '第三方登录' })
  await wechat.click()
  await expect(page.getByText('请勾选同意协议后再登录')).toBeVisible()
  await agreeToTerms(page)
  await wechat.click()
  await page.getByRole('button', { name: '拒绝' }).click()
  await expect(page.getByText('微信登录失败')).toBeVisible()
  await expect(page.getByText('加载中')).toHaveCount(0)
  expect(await readLocalStorage(page, 'token')).toBeNull()
  await wechat.click()
  await page.getByRole('button', { name: '同意授权' }).click()
  await expect(page).toHaveURL(/WxLoginPerfectTel\?state=bind&code=1/)
  expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ nickName: '微信用户小鹿' })
  expect(await readLocalStorage(page, 'isBindTel')).toBeNull()

  await page.getByPlaceholder('请输入手机号', { exact: true }).fill(NEW)
  await page.goBack()
  await page.getByRole('button', { name: '离开' }).click()
  await expect(page).toHaveURL(HOME)
})
