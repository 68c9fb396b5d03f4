import { getSeedUser } from '../../server/core/users.ts'
import { getPreferences } from '../../server/database/account/preferences.ts'
import { expect, test } from '../support/app.ts'
import { expectText, getTopPage, readLocalStorage, tap, tapBack, tapContaining } from '../support/pageActions.ts'
import { readQrCode } from '../support/pictures.ts'
import { LOGIN_URL } from './pageActions.ts'

/** The "mine" tab, and pages that it opens. */

const MINE_PATH = '/pages/mine/mine'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('a parent coach edits their profile, and uses the entries for coaches and sharers', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: MINE_PATH, user: 'main' })

  await test.step('change the sex in the profile', async () => {
    await tapContaining(page, '小鹿妈妈')
    await page.getByRole('radio', { name: '男' }).check()
    await tap(page, '保存')
    await expect(page).toHaveURL(/mine\/mine/)
    const { userId } = getSeedUser(server.db, 'main')
    const MALE = 0
    expect(getPreferences(server.db, userId).sex).toBe(MALE)
  })

  await test.step('open the website with their sales orders, which logs them in', async () => {
    await tapContaining(page, '订单线索')
    await expect(page.frameLocator('iframe').getByRole('status')).toContainText('小鹿妈妈，你有')
    await tapBack(page)
  })

  await test.step("find the stories among a trainee's exercises", async () => {
    await tapContaining(page, '训练数据')
    await page.getByRole('searchbox').fill('晨晨')
    await expectText(page, '总人数：1人 ｜ 总次数：34次')
    await page.getByRole('tab', { name: '故事' }).click()
    await expectText(page, '总次数：11次')
    await tapContaining(page, '晨晨爸爸')
    await expect(getTopPage(page).getByRole('listitem')).toHaveCount(11)
    await tapBack(page)
    await tapBack(page)
  })

  await test.step('apply for sharing the video channel with their WeChat id', async () => {
    const wechatId = page.getByLabel('微信号', { exact: true })
    await tapContaining(page, '视频分享')
    await expect(wechatId).toBeFocused()
    await tap(page, '确定')
    await expect.poll(getToasts).toContain('请输入您的微信号')
    await wechatId.fill(' xiaolu_88 ')
    await tap(page, '确定')
    await expect(page).toHaveURL(/videoShare\/VideoShare$/)
    const qrCode = Buffer.from(await readLocalStorage(page, 'videoShareQrcode'), 'base64')
    expect(await readQrCode(qrCode)).toContain('xiaolu_88')
  })
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('if nothing can be loaded, the user can still log out, and then sees the tab as a guest', async ({
    startApp,
    server,
  }) => {
    const endOutage = server.overrideResponse('', { status: 500 }, Infinity)
    const page = await startApp({ path: MINE_PATH, user: 'main' })
    await expect(page.getByRole('button', { name: '点击重试' })).toBeVisible()
    await tapContaining(page, '设置')
    await expect(getTopPage(page).getByRole('button', { name: '点击重试' })).toBeVisible()
    endOutage()
    await tapContaining(page, '退出登录')
    await tap(page, '关闭')
    await tapContaining(page, '登录/注册')
    await expect(page).toHaveURL(LOGIN_URL)
  })

  test('the tab offers guests the login', async ({ startApp }) => {
    const page = await startApp({ path: MINE_PATH })
    await tap(page, '登录')
    await expect(page).toHaveURL(LOGIN_URL)
  })

  test("a campaign's page neither requires a login from guests nor reports a finished task for them", async ({
    startApp,
    server,
  }) => {
    const page = await startApp({ path: '/pages/home/newDayActivity/NewDayActivity?activityId=1' })
    await expectText(page, '每日任务')
    await page.waitForLoadState('networkidle')
    await expect(page).toHaveURL(/NewDayActivity/)
    expect(server.requests.some(({ path }) => path.endsWith('fulfilTask'))).toBe(false)
  })
})
