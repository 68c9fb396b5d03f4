/**
 * The home page of a practical class, which shows what its students learn today. Each run of a class is an activity. It
 * belongs either to the class programme, where it is also called a period, or to another class, such as that about
 * children's sleep. The app calls the class itself a strategy.
 */

import type { Page } from '@playwright/test'
import { PROGRAMME_STRATEGY_ID, SLEEP_STRATEGY_ID } from '../../server/database/practice/strategies.ts'
import { expect, test } from '../support/app.ts'
import {
  expectText,
  getButton,
  getSentFields,
  readLocalStorage,
  returnNextDay,
  tap,
  tapContaining,
} from '../support/pageActions.ts'
import {
  ACTIVITIES_PAGE,
  FINISHED_PROGRAMME_PERIOD_ID,
  HOME_PAGE,
  MAIN_STUDENT_ID,
  PROGRAMME_PERIOD_ID,
  SLEEP_ACTIVITY_ID,
  UPCOMING_SLEEP_ACTIVITY_ID,
} from './seedData.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

/** The address changes shortly after a tap, so tests have to poll this. */
const getRoute = (page: Page) => decodeURIComponent(page.url().split('#')[1])

test("a student finds today's course, a replay and the live room", async ({ startApp, server }) => {
  test.slow()
  const page = await startApp({ path: `${ACTIVITIES_PAGE}?strategyId=${SLEEP_STRATEGY_ID}`, user: 'main' })

  await test.step('An activity that the user has not joined leads to its introduction', async () => {
    await tapContaining(page, /第10期/)
    await expect
      .poll(() => getRoute(page))
      .toContain(`ZarvicClass?activiteId=${UPCOMING_SLEEP_ACTIVITY_ID}&strategyId=${SLEEP_STRATEGY_ID}`)
    await page.goBack()
  })

  await test.step("The user's own activity leads to its home page", async () => {
    await tapContaining(page, /第9期/)
    await expectText(page, '第4天 · 共21天')
    expect(await readLocalStorage(page, 'studentId')).toBe(MAIN_STUDENT_ID)
  })

  await test.step('The course of the day can be played', async () => {
    await tapContaining(page, /必修/)
    await tapContaining(page, '播放音频')
    await expect(getButton(page, '暂停音频')).toBeVisible()
    await page.goBack()
  })

  await test.step('The user opens the first of two replays, which is preselected', async () => {
    await tapContaining(page, '点击查看直播回放')
    await page.getByRole('dialog', { name: '选择回放时间' }).getByRole('button', { name: '确定' }).click()
    const ids = `activiteId=${SLEEP_ACTIVITY_ID}&studentId=${MAIN_STUDENT_ID}&strategyId=${SLEEP_STRATEGY_ID}`
    await expect
      .poll(() => getRoute(page))
      .toMatch(new RegExp(`live/replay\\?recordFileId=801&subject=第4天直播答疑&.*${ids}$`))
    await expectText(page, '大家晚上好')
    await page.goBack()
  })

  await test.step('The live room opens without a share button', async () => {
    await tapContaining(page, /进入直播间/)
    await expect.poll(() => getRoute(page)).toBe('/pages/home/wxLive/WxLive?id=1&hideShare=hide')
    await expectText(page, '睡眠答疑：今晚就能用的七个办法')
  })

  // The app asks the server for this only to find out whether the activity belongs to the class programme. Here, the
  // strategy in the route already says that it doesn't.
  expect(getSentFields(server, '/learning/overview')).toEqual([])
})

test('at midnight, the next day replaces the old one, even if the first requests fail', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: HOME_PAGE, user: 'main', localStorage: { activityId: SLEEP_ACTIVITY_ID } })
  await expectText(page, '第4天 · 共21天')
  server.overrideNextResponse('/learning/overview', { status: 500 })
  server.overrideNextResponse('getPracticeMainList', { status: 500 })
  await returnNextDay(page, server)
  await tap(page, '重新加载')
  await expectText(page, '第5天 · 共21天')
})

test('the home page shows the activity that the user opened last, and no error', async ({ startApp, getToasts }) => {
  const page = await startApp({ path: HOME_PAGE, user: 'main', localStorage: { activityId: SLEEP_ACTIVITY_ID } })
  await expectText(page, '今日学习')
  expect(await getToasts()).toEqual([])
})

test('a period of the class programme leads to the home page of the programme, even if the user has no access to the period', async ({
  startApp,
}) => {
  const page = await startApp({ path: HOME_PAGE, user: 'newcomer', localStorage: { activityId: PROGRAMME_PERIOD_ID } })
  await expect.poll(() => getRoute(page)).toBe(`/pages/zarvic/home/Index?activityId=${PROGRAMME_PERIOD_ID}`)
})

test('a user who has not opened an activity yet gets to the only review of the class programme', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: HOME_PAGE, user: 'main' })
  const onlyPastActivity = { pastList: [{ activityId: FINISHED_PROGRAMME_PERIOD_ID }] }
  server.overrideNextResponse('getOnlinePractice', { data: onlyPastActivity })
  await tapContaining(page, '查看实战班')
  await expect
    .poll(() => getRoute(page))
    .toBe(
      `/pages/practicalUser/previousReview/index?activityId=${FINISHED_PROGRAMME_PERIOD_ID}&strategyId=${PROGRAMME_STRATEGY_ID}`,
    )

  // The review has replaced the list of activities, so the back key leads to the home page.
  await page.goBack()
  await expect.poll(() => getRoute(page)).toBe(HOME_PAGE)
})
