import type { Page } from '@playwright/test'
import { users, getSeedUser } from '../../server/core/users.ts'
import type { Database } from '../../server/core/database.ts'
import { owns } from '../../server/database/membership/ownership.ts'
import { findBinding } from '../../server/database/referral/fans.ts'
import { expect, test } from '../support/app.ts'
import { fillLoginForm, logIn } from '../support/logIn.ts'
import {
  getButton,
  leaveAndReturn,
  getTopPage,
  payInSheet,
  tapAnywhere,
  expectText,
  getSentFields,
  readLocalStorage,
  tap,
  tapContaining,
} from '../support/pageActions.ts'

/** A login stands in somebody's way: afterwards they are where they wanted to be. */

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const NEWCOMER = '13912345678'
const COURSE = /courseDetail\/CourseDetail\?id=\d+&promoteId=1004/
const HOME = /index\/Index/

for (const os of ['android', 'ios'] as const)
  test.describe(os, () => {
    test.use({ os })

    test('a newcomer who follows a friend’s link ends on its course, and follows the friend once', async ({
      startApp,
      server,
    }) => {
      const page = await startApp(os === 'ios' ? { path: '/pages/appLogin/AppLogin' } : {})
      await expect.poll(() => getSentFields(server, 'userFiring').length).toBe(1)
      await page.evaluate(
        (link) => (window as unknown as { phone: { launch(text: string): void } }).phone.launch(link),
        'vlmr://appParam/pages/home/courseDetail/CourseDetail?id=101&promoteId=1004',
      )
      await fillLoginForm(page, server, NEWCOMER)
      await tap(page, '登录')
      await expect(page).toHaveURL(/AppBindWechat/)

      // WeChat brings the app to the front again, where links are looked after.
      await tap(page, '绑定微信')
      await tapAnywhere(page, '拒绝')
      await page.waitForTimeout(1000)
      await expect(page).toHaveURL(/AppBindWechat/)
      await page.goBack()
      await expect(page).toHaveURL(COURSE)
      await expect.poll(() => getSentFields(server, 'lockFans')).toMatchObject([{ recommendId: '1004' }])
      await page.goBack()
      await expect(page).toHaveURL(HOME)
      expect(getSentFields(server, 'lockFans')).toHaveLength(1)
    })

    test('whoever’s login ends finds what they typed, and what the pages below it know', async ({
      startApp,
      server,
    }) => {
      const page = await startApp({
        path: '/pages/profile/mySetting/mySetting',
        user: 'main',
        localStorage: { activityId: 7001 },
      })
      await tap(page, /我的账号/)
      await tap(page, '去更换')
      await getTopPage(page).getByPlaceholder('请输入手机号').fill(NEWCOMER)
      users(server.db).tokens.clear() // not before: a late call would have the number typed into the login page
      await tap(page, '获取验证码')
      await expect(page).toHaveURL(/AppLogin/)
      expect(await readLocalStorage(page, 'activityId')).toBeNull()
      await logIn(page, server, getSeedUser(server.db, 'main').telephone)
      await expect(getTopPage(page).getByPlaceholder('请输入手机号')).toHaveValue(NEWCOMER)
      expect(await readLocalStorage(page, 'activityId')).toBe(7001)
    })
  })

for (const os of ['android', 'ios'] as const)
  test.describe(os, () => {
    test.use({ os })
    const leave = (page: Page) => (os === 'ios' ? tap(page, '关闭') : page.goBack())

    test('whoever turns the login down is asked again only by a tap of their own', async ({ startApp, server }) => {
      const page = await startApp({ path: '/pages/cycle/messageCenter/MessageCenter' })
      await expect(page).toHaveURL(/AppLogin/)
      const undo = server.overrideResponse('', { delayMs: 500 }, Infinity)
      await leave(page)
      await expect(page).toHaveURL(/MessageCenter/)
      // What loads by itself is still on its way.
      await getTopPage(page).getByText('消息中心').click()
      await expectText(page, '请先登录')
      await page.waitForTimeout(700)
      await expect(page).toHaveURL(/MessageCenter/)
      undo()
      await tap(page, '登录')
      await logIn(page, server, getSeedUser(server.db, 'main').telephone)
      await expect(page).toHaveURL(/MessageCenter/)
      await expect(getTopPage(page)).not.toContainText('请先登录')
    })

    test('a WeChat newcomer whose number has an account goes on with that one', async ({ startApp, server }) => {
      const { telephone } = getSeedUser(server.db, 'customer')
      const page = await startApp({ path: '/pages/cycle/messageCenter/MessageCenter' })
      const byWechat = async () => {
        await page.getByText('我已阅读并同意').click()
        await tapContaining(page, '第三方登录')
        await tapAnywhere(page, '同意授权')
        await expect(page).toHaveURL(/WxLoginPerfectTel/)
        await getTopPage(page).getByPlaceholder('请输入手机号').fill(telephone)
      }
      await byWechat()
      // A login that ends here begins anew.
      users(server.db).tokens.clear()
      await tap(page, '获取验证码')
      await expect(page).toHaveURL(/AppLogin/)

      await byWechat()
      await tap(page, '获取验证码')
      await tapAnywhere(page, '用它登录')
      await expect(getTopPage(page).getByPlaceholder('请输入手机号码')).toHaveValue(telephone)
      // Whoever thinks better of it is where they were, and still logged in.
      await tap(page, '关闭')
      await expect(getTopPage(page).getByPlaceholder('请输入手机号')).toHaveValue(telephone)
      await tap(page, '获取验证码')
      await tapAnywhere(page, '用它登录')
      await page.goBack()
      await expect(page).toHaveURL(/WxLoginPerfectTel/)
      expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ telephone: '' })
      await tap(page, '获取验证码')
      await tapAnywhere(page, '用它登录')
      await logIn(page, server, telephone)
      await expect(page).toHaveURL(/MessageCenter/)
      expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ telephone })
    })
  })

test.describe('somebody without a phone number, whose number has an account', () => {
  const FRIEND = 1004
  const newcomer = (db: Database) => Object.assign(getSeedUser(db, 'newUser'), { telephone: '' })

  test('buys the course that a friend has sent with that account, which follows the friend', async ({
    startApp,
    server,
  }) => {
    const { userId } = newcomer(server.db)
    const other = getSeedUser(server.db, 'customer')
    const page = await startApp({
      path: `/pages/home/courseDetail/CourseDetail?courseId=2043&promoteId=${FRIEND}`,
      user: 'newUser',
      localStorage: { isBindTel: 0 },
    })
    await expect.poll(() => findBinding(server.db, userId)?.promoterId).toBe(FRIEND)
    await tapAnywhere(page, /单篇购买/)
    await tapAnywhere(page, '去绑定')
    await getTopPage(page).getByPlaceholder('请输入手机号').fill(other.telephone)
    await tap(page, '获取验证码')
    await tapAnywhere(page, '用它登录')
    await logIn(page, server, other.telephone)

    await expect(page).toHaveURL(/CourseDetail\?courseId=2043/)
    await expect.poll(() => findBinding(server.db, other.userId)?.promoterId).toBe(FRIEND)
    expect(await readLocalStorage(page, 'promoteId')).toBe(String(FRIEND))
    await payInSheet(page, /单篇购买/)
    await expect.poll(() => owns(server.db, other.userId, 'courses', 2043)).toBe(true)
  })

  test('finds what they have written in that account, also where a password opens it', async ({ startApp, server }) => {
    newcomer(server.db)
    const { telephone } = getSeedUser(server.db, 'singapore')
    const page = await startApp({
      path: '/pages/cycle/issueTrends/IssueTrends',
      user: 'newUser',
      localStorage: { isBindTel: 0, countryCode: { countryName: '新加坡', countryCode: '65' } },
    })
    const box = getTopPage(page).getByRole('textbox')
    await box.fill('第一次带孩子看海')
    await tap(page, '选择要发布的版块')
    await tapAnywhere(page, '去绑定')
    const enterPassword = () => getTopPage(page).getByPlaceholder('请输入密码').fill('246810')
    await getTopPage(page).getByPlaceholder('请输入手机号').fill(telephone)
    await enterPassword()
    await tap(page, '确定')
    await tapAnywhere(page, '用它登录')
    await enterPassword()
    await page.getByText('我已阅读并同意').click()
    await tap(page, '登录')
    await expect(page).toHaveURL(/IssueTrends/)
    expect(await readLocalStorage(page, 'userinfo')).toMatchObject({ telephone })
    await expect(box).toHaveValue('第一次带孩子看海')
    await page.reload()
    await expect(box).toHaveValue('第一次带孩子看海')
  })
})

test.describe('a guest on iOS', () => {
  test.use({ os: 'ios' })

  for (const [what, path] of [
    ['credits', '/pages/profile/credit/credit'],
    ['credits of one kind', '/pages/profile/studyTime/StudyTime?integral=36&type=1&typeCode=1'],
    ['small targets', '/pages/home/smallTarget/SmallTarget'],
    ['team columns', '/pages/team/teamService/TeamService'],
  ])
    test(`is offered the login for their ${what}, and never told that there are none`, async ({ startApp }) => {
      const page = await startApp({ path })
      await expect(page).toHaveURL(/AppLogin/)
      await tap(page, '关闭')
      await expectText(page, '请先登录')
      await expect(getButton(page, '登录')).toBeVisible()
    })

  test('who looks up the code in another app finds the phone login as it was', async ({ startApp }) => {
    const page = await startApp({ path: '/pages/profile/login/Login' })
    await getTopPage(page).getByPlaceholder('请输入手机号').fill(NEWCOMER)
    await leaveAndReturn(page)
    await page.waitForTimeout(800)
    await expectText(page, '用手机号登录，继续你的学习')
    await expect(getTopPage(page).getByPlaceholder('请输入手机号')).toHaveValue(NEWCOMER)
  })
})
