import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { getTopPage, returnNextDay, tap, tapContaining } from '../support/pageActions.ts'

const RUNS = '/pages/practicalUser/activityList/ActivityList'
const HOME = '/pages/practicalUser/registeredHome/RegisteredHome'
const address = (page: Page) => () => decodeURIComponent(page.url().split('#')[1])

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('a student goes from the runs to today’s course, the live room and a replay', async ({ startApp, server }) => {
  test.slow()
  const page = await startApp({ path: `${RUNS}?strategyId=3`, user: 'main' })
  await tapContaining(page, /第10期/)
  await expect.poll(address(page)).toContain('ZarvicClass?activiteId=302&strategyId=3')
  await page.goBack()
  await tapContaining(page, /第9期/)
  await expect(getTopPage(page)).toContainText('第4天 · 共21天')
  expect(await page.evaluate(() => localStorage.getItem('studentId'))).toBe('301001')

  await tapContaining(page, /必修/)
  await tapContaining(page, '播放音频')
  await expect(getTopPage(page).getByRole('button', { name: '暂停音频' })).toBeVisible()
  await page.goBack()

  await tapContaining(page, '点击查看直播回放')
  await page.getByRole('dialog', { name: '选择回放时间' }).getByRole('button', { name: '确定' }).click()
  await expect
    .poll(address(page))
    .toMatch(/live\/replay\?recordFileId=801&subject=第4天直播答疑&.*activiteId=301&studentId=301001&strategyId=3$/)
  await expect(getTopPage(page)).toContainText('大家晚上好')
  await page.goBack()

  await tapContaining(page, /进入直播间/)
  await expect.poll(address(page)).toBe('/pages/home/wxLive/WxLive?id=1&hideShare=hide')
  await expect(getTopPage(page)).toContainText('睡眠答疑：今晚就能用的七个办法')
  expect(server.requests.filter(({ path }) => path.endsWith('/learning/overview'))).toEqual([])
})

test('a class stays itself on a bad network, and yesterday’s lessons leave it', async ({ startApp, server }) => {
  const page = await startApp({ path: HOME, user: 'main', localStorage: { activityId: 301 } })
  await expect(getTopPage(page)).toContainText('第4天 · 共21天')
  server.overrideResponse('/learning/overview', { status: 500 })
  server.overrideResponse('getPracticeMainList', { status: 500 })
  await returnNextDay(page, server)
  await tap(page, '重新加载')
  await expect(getTopPage(page)).toContainText('第5天 · 共21天')
})

test('the home finds out whose run is stored, and without one leads to the runs', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const ordinary = await startApp({ path: HOME, user: 'main', localStorage: { activityId: 301 } })
  await expect(getTopPage(ordinary)).toContainText('今日学习')
  expect(await getToasts()).toEqual([])

  const stranger = await startApp({ path: HOME, user: 'newcomer', localStorage: { activityId: 401 } })
  await expect.poll(address(stranger)).toBe('/pages/zarvic/home/Index?activityId=401')

  const page = await startApp({ path: HOME, user: 'main' })
  server.overrideResponse('getOnlinePractice', { data: { pastList: [{ activityId: 403 }] } })
  await tapContaining(page, '查看实战班')
  await expect.poll(address(page)).toBe('/pages/practicalUser/previousReview/index?activityId=403&strategyId=4')
  await page.goBack()
  await expect.poll(address(page)).toBe(HOME)
})
