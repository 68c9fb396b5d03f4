import { DAY, HOUR } from '../../server/core/time.ts'
import { createApiClient } from '../support/apiClient.ts'
import { expect, test } from '../support/app.ts'
import { getButton, getSentFields, getTopPage, returnNextDay, tap } from '../support/pageActions.ts'
import { BIG_PLAN_ID, DONE_PLAN_ID, GOAL_ID } from './seedPlans.ts'

/** What pages about habits show after midnight. */

test.use({ contextOptions: { reducedMotion: 'reduce' }, os: 'ios' })

test("the next morning, yesterday's check-in is not shown as today's, even if the first request fails", async ({
  startApp,
  server,
  page,
}) => {
  test.slow()
  await createApiClient('main', server.db)('submitClock', { id: GOAL_ID })
  const PAGES = [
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
  for (const { path, endpoint, doneText } of PAGES) {
    await test.step(path, async () => {
      server.db.now = Date.now
      await page.clock.setSystemTime(Date.now())
      await startApp({ path, user: 'main' })
      const doneSigns = getTopPage(page).getByText(doneText, { exact: true })
      await expect(doneSigns.last()).toBeVisible()

      server.overrideResponse(endpoint, { status: 500 })
      await returnNextDay(page, server)
      await tap(page, '重新加载')
      await expect(getButton(page, '打卡').last()).toBeEnabled()
      await expect(doneSigns).toHaveCount(0)
    })
  }
})

test('a page that is open at midnight loads the new day', async ({ startApp, server, page }) => {
  test.slow()
  const CHINA_OFFSET = 8 * HOUR
  /** The next midnight in China, where the phones of the tests are. */
  const midnight = Math.ceil((Date.now() + CHINA_OFFSET) / DAY) * DAY - CHINA_OFFSET
  await page.clock.install()

  interface PageOfDay {
    path: string
    endpoint: string
    /** The field of the request that contains the day. Without it, the server sends today's data. */
    dayField?: string
  }
  const PAGES: PageOfDay[] = [
    { path: '/pages/dietPlan/dietHome/DietHome', endpoint: 'foodHomePage', dayField: 'flagDate' },
    {
      path: `/pages/home/myClick/MyClick?planId=${BIG_PLAN_ID}&type=2`,
      endpoint: 'getUserPlanLog',
      dayField: 'dataTime',
    },
    {
      path: `/pages/home/participant/Participant?planId=${BIG_PLAN_ID}`,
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
  for (const { path, endpoint, dayField } of PAGES) {
    await test.step(path, async () => {
      const getRequests = () => getSentFields(server, endpoint)
      await page.clock.setSystemTime(midnight - 10_000)
      await startApp({ path, user: 'main' })
      await expect.poll(() => getRequests().length).toBe(1)
      await page.clock.runFor(15_000)
      await expect.poll(() => getRequests().length).toBe(2)
      if (dayField) expect(getRequests()[1][dayField]).toBe(String(midnight))
    })
  }
})
