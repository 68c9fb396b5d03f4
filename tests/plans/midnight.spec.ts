/** What the pages for plans, goals and the diet show after midnight. */

import { getStartOfDayInChina, getToday } from '../../server/database/plans/days.ts'
import { createApiClient } from '../support/apiClient.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getButton, getSentFields, getTopPage, reopenAppNextDay, tap } from '../support/pageActions.ts'
import { SHARED_PLAN_ID, DONE_PLAN_ID, GOAL_ID } from './seedPlans.ts'

// Most browser tests run on Android, these on iOS.
test.use({ ...WITHOUT_ANIMATIONS, os: 'ios' })

/** These pages show the check-ins of the user `main` for today as `doneText`. */
const PAGES_WITH_CHECK_IN = [
  { path: '/pages/home/smallTarget/SmallTarget', endpoint: 'getUserClockInList', doneText: '已打卡' },
  {
    path: `/pages/home/personalPlanDetail/PersonalPlanDetail?planId=${DONE_PLAN_ID}`,
    endpoint: 'getPlanDetails',
    doneText: '已打卡',
  },
  {
    path: `/pages/home/targetRankeDetail/TargetRankeDetail?id=${GOAL_ID}`,
    endpoint: 'getRankDetail',
    doneText: '今日打卡时间',
  },
]

/** A page whose data belong to a day. */
interface PageOfDay {
  path: string
  endpoint: string
  /** The field of the request that contains the day. Without it, the server sends today's data. */
  dayField?: string
}
const PAGES_OF_DAY: PageOfDay[] = [
  { path: '/pages/dietPlan/dietHome/DietHome', endpoint: 'foodHomePage', dayField: 'flagDate' },
  {
    path: `/pages/home/myClick/MyClick?planId=${SHARED_PLAN_ID}&type=2`,
    endpoint: 'getUserPlanLog',
    dayField: 'dataTime',
  },
  {
    path: `/pages/home/participant/Participant?planId=${SHARED_PLAN_ID}`,
    endpoint: 'getPlanDate',
    dayField: 'time',
  },
  {
    path: `/pages/home/personalPlanDetail/PersonalPlanDetail?planId=${DONE_PLAN_ID}`,
    endpoint: 'getPlanLog',
    dayField: 'selectDay',
  },
  { path: '/pages/home/smallTarget/SmallTarget', endpoint: 'getUserClockInList' },
]

test("the next morning, no page shows yesterday's check-in as today's", async ({ startApp, server, page }) => {
  test.slow() // Opens several pages.
  await createApiClient('main', server.db)('submitClock', { id: GOAL_ID })
  for (const { path, endpoint, doneText } of PAGES_WITH_CHECK_IN) {
    await test.step(path, async () => {
      // The previous step has moved the clocks of the server and the page to the next day.
      server.db.now = Date.now
      await page.clock.setSystemTime(Date.now())
      await startApp({ path, user: 'main' })
      // The list of today's plans contains several that are done, so there can be several labels.
      const doneLabels = getTopPage(page).getByText(doneText, { exact: true })
      await expect(doneLabels.last()).toBeVisible()

      // Even if the app can't load the new day, yesterday's data must disappear.
      server.overrideNextResponse(endpoint, { status: 500 })
      await reopenAppNextDay(page, server)
      await tap(page, '重新加载')
      await expect(getButton(page, '打卡').last()).toBeEnabled()
      await expect(doneLabels).toHaveCount(0)
    })
  }
})

test('a page that is open at midnight loads the new day', async ({ startApp, server, page }) => {
  test.slow() // Opens several pages.
  /** The next midnight in China, where the phones of the tests are. */
  const midnight = getStartOfDayInChina(getToday(server.db) + 1)
  await page.clock.install()

  for (const { path, endpoint, dayField } of PAGES_OF_DAY) {
    await test.step(path, async () => {
      const getFieldsOfRequests = () => getSentFields(server, endpoint)
      // The page is open from 10 seconds before midnight until 5 seconds after it. Only the page's clock changes, because
      // this test is about the app's requests, and not about the responses.
      await page.clock.setSystemTime(midnight - 10_000)
      await startApp({ path, user: 'main' })
      await expect.poll(() => getFieldsOfRequests().length).toBe(1)
      await page.clock.runFor(15_000)
      await expect.poll(() => getFieldsOfRequests().length).toBe(2)
      if (dayField) expect(getFieldsOfRequests()[1][dayField]).toBe(String(midnight))
    })
  }
})
