import { getPreferences } from '../../server/database/account/preferences.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { getTopPage, readLocalStorage, tapContaining } from '../support/pageActions.ts'
import { readQrCode } from '../support/pictures.ts'

const MINE = '/pages/mine/mine'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('a coach goes through their tab: profile, sales site, trainings, video channel', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({ path: MINE, user: 'main' })
  await tapContaining(page, '小鹿妈妈')
  await page.getByRole('radio', { name: '男' }).check()
  await tapContaining(page, '保存')
  await expect(page).toHaveURL(/mine\/mine/)
  const { userId } = getSeedUser(server.db, 'main')
  expect(getPreferences(server.db, userId).sex).toBe(0)

  await tapContaining(page, '订单线索')
  await expect(page.frameLocator('iframe').getByRole('status')).toContainText('小鹿妈妈，你有')
  await tapContaining(page, '返回')

  await tapContaining(page, '训练数据')
  await page.getByRole('searchbox').fill('晨晨')
  await expect(getTopPage(page)).toContainText('总人数：1人 ｜ 总次数：34次')
  await page.getByRole('tab', { name: '故事' }).click()
  await expect(getTopPage(page)).toContainText('总次数：11次')
  await tapContaining(page, '晨晨爸爸')
  await expect(getTopPage(page).getByRole('listitem')).toHaveCount(11)
  await tapContaining(page, '返回')
  await tapContaining(page, '返回')

  await tapContaining(page, '视频分享')
  await expect(page.getByLabel('微信号', { exact: true })).toBeFocused()
  await tapContaining(page, '确定')
  await expect.poll(getToasts).toContain('请输入您的微信号')
  await page.getByLabel('微信号', { exact: true }).fill(' xiaolu_88 ')
  await tapContaining(page, '确定')
  await expect(page).toHaveURL(/videoShare\/VideoShare$/)
  expect(await readQrCode(Buffer.from(await readLocalStorage(page, 'videoShareQrcode'), 'base64'))).toContain(
    'xiaolu_88',
  )
})

test('the favourites page on, play, fold the player and reload all tabs but the articles', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/profile/collectList/CollectList', user: 'main' })
  const asked = () =>
    server.requests.filter(({ path }) => path.endsWith('favoritesList')).map(({ fields }) => fields.type)
  const rows = (tab: number) => page.locator('.shelf').nth(tab).getByRole('listitem')
  await rows(0).first().getByRole('button', { name: /^播放/ }).click()
  await expect(page.locator('.mini')).not.toHaveClass(/collapsed/)
  await rows(0).nth(19).scrollIntoViewIfNeeded()
  await expect(rows(0)).toHaveCount(22)
  await expect(page.locator('.mini')).toHaveClass(/collapsed/)

  const before = asked().length
  await page.getByRole('tab', { name: '优秀案例' }).click()
  await expect
    .poll(() => asked().slice(before).sort())
    .toEqual(['audio', 'course', 'excellentArticle', 'publicLecture'])
  await rows(4).first().click()
  await expect(page).toHaveURL(/previousReview\/courseDetail\/index\?courseId=4009$/)
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('without a record the member can still log out, and the tab is a guest’s', async ({ startApp, server }) => {
    const mend = server.overrideResponse('', { status: 500 }, Infinity)
    const page = await startApp({ path: MINE, user: 'main' })
    await expect(page.getByRole('button', { name: '点击重试' })).toBeVisible()
    await tapContaining(page, '设置')
    await expect(getTopPage(page).getByRole('button', { name: '点击重试' })).toBeVisible()
    mend()
    await tapContaining(page, '退出登录')
    await tapContaining(page, '关闭')
    await tapContaining(page, '登录/注册')
    await expect(page).toHaveURL(/appLogin\/AppLogin/)
  })

  test('a guest whom the server refuses is offered the login, and a campaign’s page asks for none', async ({
    startApp,
    server,
  }) => {
    const page = await startApp({ path: MINE })
    await tapContaining(page, '登录')
    await expect(page).toHaveURL(/appLogin\/AppLogin/)

    await startApp({ path: '/pages/home/newDayActivity/NewDayActivity?activityId=1' })
    await expect(getTopPage(page)).toContainText('每日任务')
    await page.waitForLoadState('networkidle')
    await expect(page).toHaveURL(/NewDayActivity/)
    expect(server.requests.some(({ path }) => path.endsWith('fulfilTask'))).toBe(false)
  })
})
