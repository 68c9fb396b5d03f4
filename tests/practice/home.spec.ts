/**
 * Tests the home page of a practical class, which shows its students what to learn today. Terms:
 *
 * - strategy: the app's name for a class, such as that about children's sleep
 * - activity: one run of a class
 * - class programme: one of the classes. Its activities are also called periods, and have a home page of their own.
 */

import type { Page } from '@playwright/test'
import { PROGRAMME_STRATEGY_ID, SLEEP_STRATEGY_ID } from '../../server/database/practice/strategies.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import {
  expectText,
  getButton,
  getSentFields,
  readLocalStorage,
  reopenAppNextDay,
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

test.use(WITHOUT_ANIMATIONS)

/** Returns the path and the query of the open page. They change shortly after a tap, so tests have to poll this. */
const getRoute = (page: Page) => decodeURIComponent(page.url().split('#')[1])

/** Today, the activity is on its fourth day. */
const SLEEP_HOME_PAGE = `${HOME_PAGE}?activityId=${SLEEP_ACTIVITY_ID}&strategyId=${SLEEP_STRATEGY_ID}`

test('the list of activities leads students to the home page, and others to the introduction', async ({ startApp }) => {
  const page = await startApp({ path: `${ACTIVITIES_PAGE}?strategyId=${SLEEP_STRATEGY_ID}`, user: 'main' })
  await tapContaining(page, /第10期/)
  await expect
    .poll(() => getRoute(page))
    .toContain(`ZarvicClass?activiteId=${UPCOMING_SLEEP_ACTIVITY_ID}&strategyId=${SLEEP_STRATEGY_ID}`)
  await page.goBack()

  await tapContaining(page, /第9期/)
  await expectText(page, '第4天 · 共21天')
  expect(await readLocalStorage(page, 'studentId')).toBe(MAIN_STUDENT_ID)
})

test("a student can play today's course", async ({ startApp }) => {
  const page = await startApp({ path: SLEEP_HOME_PAGE, user: 'main' })
  await tapContaining(page, /必修/)
  await tapContaining(page, '播放音频')
  await expect(getButton(page, '暂停音频')).toBeVisible()
})

test('a student opens the first of two replays, which is preselected', async ({ startApp }) => {
  const page = await startApp({ path: SLEEP_HOME_PAGE, user: 'main' })
  await tapContaining(page, '点击查看直播回放')
  await page.getByRole('dialog', { name: '选择回放时间' }).getByRole('button', { name: '确定' }).click()
  await expectText(page, '大家晚上好')

  await expect.poll(() => getRoute(page)).toContain('/pages/live/replay?')
  const [, query] = getRoute(page).split('?')
  expect(Object.fromEntries(new URLSearchParams(query))).toMatchObject({
    recordFileId: '801',
    subject: '第4天直播答疑',
    activiteId: String(SLEEP_ACTIVITY_ID),
    studentId: String(MAIN_STUDENT_ID),
    strategyId: String(SLEEP_STRATEGY_ID),
  })
})

test('the live room opens without a share button', async ({ startApp }) => {
  const page = await startApp({ path: SLEEP_HOME_PAGE, user: 'main' })
  await tapContaining(page, /进入直播间/)
  await expect.poll(() => getRoute(page)).toBe('/pages/home/wxLive/WxLive?id=1&hideShare=hide')
  await expectText(page, '睡眠答疑：今晚就能用的七个办法')
})

test('the app does not ask whether an activity belongs to the programme if the route names another class', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: SLEEP_HOME_PAGE, user: 'main' })
  await expectText(page, '今日学习')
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
  await reopenAppNextDay(page, server)
  await tap(page, '重新加载')
  await expectText(page, '第5天 · 共21天')
})

test('the home page shows the activity that the user opened last, without an error message', async ({
  startApp,
  getToasts,
}) => {
  const page = await startApp({ path: HOME_PAGE, user: 'main', localStorage: { activityId: SLEEP_ACTIVITY_ID } })
  await expectText(page, '今日学习')
  // The app has asked whether the activity belongs to the class programme. The server rejects that for this activity.
  expect(await getToasts()).toEqual([])
})

test('a period of the programme opens the home page of the programme, even without access', async ({ startApp }) => {
  const page = await startApp({ path: HOME_PAGE, user: 'newcomer', localStorage: { activityId: PROGRAMME_PERIOD_ID } })
  await expect.poll(() => getRoute(page)).toBe(`/pages/zarvic/home/Index?activityId=${PROGRAMME_PERIOD_ID}`)
})

test('if the programme has only one past activity, its review opens in place of the list', async ({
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
