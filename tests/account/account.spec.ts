import type { Page } from '@playwright/test'
import { users, getSeedUser } from '../../server/core/users.ts'
import type { MockServer } from '../../server/core/mockServer.ts'
import { createQrCodePng } from '../../server/core/pictures/qrCode.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { getTopPage, readLocalStorage, tapContaining } from '../support/pageActions.ts'

const HOME = /pages\/index\/Index/
const LOGIN = /appLogin\/AppLogin/
const SETTINGS = '/pages/profile/mySetting/mySetting'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const fill = (page: Page, placeholder: string, text: string) =>
  getTopPage(page).getByPlaceholder(placeholder).fill(text)
async function fillCode(page: Page, { db }: MockServer, phone: string) {
  await tapContaining(page, '获取验证码')
  await expect(getTopPage(page).getByText('后重新获取')).toBeVisible()
  await fill(page, '请输入验证码', users(db).smsCodes.get(phone)!.code)
}
async function logIn(page: Page) {
  await page.getByText('我已阅读并同意').click()
  await tapContaining(page, /^登录$/)
}

test('WeChat login, a number of Singapore with its password, log-out, and back in by that password', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp()
  await page.getByText('我已阅读并同意').click()
  await tapContaining(page, '第三方登录')
  await page.getByRole('button', { name: '同意授权' }).click()
  await expect(page).toHaveURL(/WxLoginPerfectTel/)

  await tapContaining(page, '国家或地区代码')
  await tapContaining(page, '搜索')
  await expect(page.getByRole('searchbox')).toHaveValue('中国')
  await page.getByRole('searchbox').fill('新加')
  await page.keyboard.press('Enter')
  await tapContaining(page, '新加坡')
  await fill(page, '请输入手机号', '90001111')
  await tapContaining(page, '忘记密码')
  await expect(page).toHaveURL(/PasswordSetting\?phoneCode=65&phone=90001111/)
  await fill(page, '请输入密码', '135790')
  await fill(page, '请确认密码', '135791')
  await fillCode(page, server, '90001111')
  await tapContaining(page, '确定')
  await expect.poll(getToasts).toContain('当前密码与新密码不一致')
  await fill(page, '请确认密码', '135790')
  await tapContaining(page, '确定')
  await expect(page).toHaveURL(/WxLoginPerfectTel/)

  await fill(page, '请输入密码', '135790')
  await tapContaining(page, '确定')
  await expect(page).toHaveURL(HOME)
  const { userId } = await readLocalStorage(page, 'userinfo')

  await page.goto(`${server.url}/#/pages/mine/mine`)
  await tapContaining(page, '设置')
  await tapContaining(page, '退出登录')
  await expect(page).toHaveURL(LOGIN)
  expect(
    await Promise.all(
      ['token', 'runtime:token', 'userInfos', 'agreePrivacy'].map((key) => readLocalStorage(page, key)),
    ),
  ).toEqual([null, null, null, 1])

  await tapContaining(page, '国家或地区代码')
  await tapContaining(page, '新加坡')
  await fill(page, '请输入手机号码', '90001111')
  await fill(page, '请输入密码', '135790')
  await logIn(page)
  await expect(page).toHaveURL(HOME)
  expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ userId, telephone: '90001111', countryCode: '65' })
})

test('a member changes their number, deregisters, logs in again and withdraws', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const user = getSeedUser(server.db, 'newUser')
  const page = await startApp({ path: SETTINGS, user: 'newUser' })
  await tapContaining(page, '我的账号')
  await tapContaining(page, '去更换')
  await fill(page, '请输入手机号', '13912345678')
  await fillCode(page, server, '13912345678')
  await tapContaining(page, '确定')
  await expect(getTopPage(page)).toContainText('您已绑定手机号码13912345678')
  await tapContaining(page, '返回')

  await tapContaining(page, '账号注销')
  await page.getByRole('checkbox').check()
  server.overrideResponse('applyForLogoutVerify', { code: 1, msg: '您有未完成的门票' })
  await tapContaining(page, '申请注销')
  await expect(page.getByRole('dialog')).toContainText('您有未完成的门票')
  await tapContaining(page, '知道了')
  await tapContaining(page, '申请注销')
  await page.getByRole('radio', { name: '其他' }).check()
  await expect(page.getByLabel('您的理由')).toBeFocused()
  await tapContaining(page, '确认注销')
  await expect.poll(getToasts).toContain('请输入注销理由')
  await page.getByLabel('您的理由').fill(' 换了 新账号\n')
  await tapContaining(page, '确认注销')
  await expect(page.getByRole('timer')).toContainText('167小时59分')
  expect(user.deletion?.reason).toBe('换了新账号')

  await tapContaining(page, '返回登录')
  await tapContaining(page, /^同意$/)
  await fill(page, '请输入手机号码', '13912345678')
  await fillCode(page, server, '13912345678')
  await tapContaining(page, /^登录$/)
  await tapContaining(page, '撤销申请')
  await tapContaining(page, '确认')
  await expect(page).toHaveURL(LOGIN)
  expect(user.deletion).toBeUndefined()
  expect(await readLocalStorage(page, 'token')).not.toBeNull()
})

test('a rejected code is replaced while the card’s unsaved edits wait', async ({ startApp, getToasts }) => {
  const page = await startApp({ path: SETTINGS, user: 'videoSharer' })
  await tapContaining(page, '个人名片')
  const phone = getTopPage(page).getByLabel('电话', { exact: true })
  await phone.fill('65-81234567')
  await tapContaining(page, '未通过审核')
  await expect(page.getByRole('alert')).toHaveText('非常抱歉，您的二维码未通过审核')

  async function pick(button: string, buffer: Buffer) {
    await pickFiles(page, () => tapContaining(page, button), createPhoto('code', buffer))
  }
  await pick('重新上传', Buffer.alloc(2049 * 1024))
  await tapContaining(page, '确认上传')
  await expect.poll(getToasts).toContain('图片大小不能超过2M,请重新上传！')
  const tooLarge = await page.getByAltText('微信二维码').getAttribute('src')
  await pick('选择图片', createQrCodePng('wechat'))
  await expect(page.getByAltText('微信二维码')).not.toHaveAttribute('src', tooLarge!)
  await tapContaining(page, '确认上传')
  await expect(page.getByRole('button', { name: '审核中' })).toBeDisabled()

  await tapContaining(page, '返回')
  await expect(getTopPage(page)).toContainText('已上传，审核中')
  await expect(phone).toHaveValue('65-81234567')
  await tapContaining(page, '确定')
  await expect.poll(getToasts).toContain('修改名片成功')
})

for (const [way, oldWechat, version] of [
  ['newer', false, 'new'],
  ['older', true, undefined],
] as const) {
  test(`the authorisation’s ${way} way leads an account without a phone to the binding`, async ({
    startApp,
    server,
  }) => {
    const page = await startApp({
      path: '/pages/profile/appletAuth/AppletAuth',
      localStorage: { 'runtime:oldWechat': oldWechat },
    })
    await tapContaining(page, '微信授权')
    await page.getByRole('button', { name: '允许' }).click()
    await expect(page).toHaveURL(/login\/Login\?state=bind&code=1/)
    expect(server.requests.find(({ path }) => path === '/appletLogin')!.fields.version).toBe(version)
    expect(await readLocalStorage(page, 'token')).not.toBeNull()
  })
}
