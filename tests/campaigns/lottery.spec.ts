/** The lottery: users get a ticket on each day on which they finish two tasks. */

import type { Page } from '@playwright/test'
import { getCampaign } from '../../server/campaigns/drawCampaigns.ts'
import { CAMPAIGN_ID, DRAW_PRIZES } from '../../server/campaigns/drawCampaignSeeds.ts'
import { createApiClient } from '../support/apiClient.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { WITHOUT_HOME_POPUP } from '../support/homePopups.ts'
import { getButton, getTopPage, readLocalStorage, reopenAppNextDay, tap } from '../support/pageActions.ts'
import { confirmShare, STORAGE_KEY } from './campaignActions.ts'

const getLotteryPath = (id: number) => `/pages/home/newDayActivity/NewDayActivity?activityId=${id}`

/** Some values of the app's `NewDaysTaskType`. */
const TASK_TYPE = { SIGN_IN: 1, AUDIO: 2, COURSE: 3 }

test.use(WITHOUT_ANIMATIONS)

const getTaskButton = (page: Page, task: string) =>
  getTopPage(page).getByRole('listitem').filter({ hasText: task }).getByRole('button')

test('the user gets a ticket for opening the app and sharing the lottery, without reloading the page', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/index/Index', user: 'main', localStorage: WITHOUT_HOME_POPUP })
  await getTopPage(page).getByText('做任务抽奖').click()
  await getButton(page, '去完成').first().waitFor()

  // The server receives the next two reports of finished tasks only after the user has returned from WeChat.
  const reportCount = 2
  server.overrideResponses('fulfilTask', { delayMs: 600 }, { count: reportCount })
  await getTaskButton(page, '分享活动').click()
  await tap(page, '微信')
  await confirmShare(page)
  await tap(page, '领取抽奖券')
  await tap(page, '立即收下')
  await expect(getButton(page, '今日已领取抽奖券')).toBeDisabled()
})

test('the daily sign-in is reported again if the first report fails, on the same day and on the next one', async ({
  startApp,
  server,
}) => {
  const callApi = createApiClient('main', server.db)
  // The user already has today's ticket. The sign-in must be reported all the same.
  for (const taskType of [TASK_TYPE.AUDIO, TASK_TYPE.COURSE]) {
    await callApi('fulfilTask', { activityId: CAMPAIGN_ID.OPEN_LOTTERY, taskType })
  }
  await callApi('getLotteryTicket', { activityId: CAMPAIGN_ID.OPEN_LOTTERY })

  // The app reports the sign-in when it starts. This report only fails after the page has loaded the campaign.
  server.overrideNextResponse('fulfilTask', { status: 500, delayMs: 1000 })
  const page = await startApp({
    path: getLotteryPath(CAMPAIGN_ID.OPEN_LOTTERY),
    user: 'main',
    localStorage: {
      [STORAGE_KEY.CURRENT_CAMPAIGN]: CAMPAIGN_ID.OPEN_LOTTERY,
      [STORAGE_KEY.TASK_CODES]: JSON.stringify({ sign: TASK_TYPE.SIGN_IN }),
    },
  })
  await expect(getTaskButton(page, '每日签到')).toHaveText('已完成')
  await expect(getButton(page, '今日已领取抽奖券')).toBeVisible()

  // On the next day, the tasks start again.
  server.overrideNextResponse('fulfilTask', { status: 500 })
  server.overrideNextResponse('getLotteryActivityDetail', { status: 500 })
  await reopenAppNextDay(page, server)
  await tap(page, '重新加载')
  await expect(getTaskButton(page, '每日签到')).toHaveText('已完成')
  await expect(getButton(page, '领取抽奖券')).toBeDisabled() // The sign-in alone isn't enough for a ticket.
})

test('the winners appear at the time of the draw', async ({ startApp, server }) => {
  const page = await startApp({ path: getLotteryPath(CAMPAIGN_ID.CLOSED_LOTTERY), user: 'main' })
  // In the seed data, the winners are drawn in 30 hours.
  await expect(getTopPage(page).getByRole('timer')).toContainText(/(29|30)小时/)

  // The winners are drawn now, but the page learns that they will be drawn in three seconds.
  getCampaign(server.db, CAMPAIGN_ID.CLOSED_LOTTERY).drawsAt = Date.now()
  server.overrideNextResponse('getLotteryActivityDetail', {
    transform: (campaign) => ({ ...(campaign as object), lotteryTime: 3000 }),
  })
  await page.reload()
  await expect(getTopPage(page).getByRole('timer')).toBeVisible()
  await expect(getButton(page, '查看全部幸运奖名单')).toBeVisible({ timeout: 15_000 })

  await test.step('the list of all winners does not need the current campaign', async () => {
    await page.evaluate((key) => localStorage.removeItem(key), STORAGE_KEY.CURRENT_CAMPAIGN)
    await tap(page, '查看全部幸运奖名单')
    const luckyPrize = DRAW_PRIZES.find(({ lotteryName }) => lotteryName === '幸运奖')!
    await expect(getTopPage(page).getByRole('listitem')).toHaveCount(luckyPrize.count)
  })
})

test('the page closes if the server rejects the campaign, but stays open after a server error', async ({
  startApp,
  server,
}) => {
  server.overrideNextResponse('getLotteryActivityDetail', { status: 500 })
  const page = await startApp({ path: getLotteryPath(CAMPAIGN_ID.WITHDRAWN_LOTTERY), user: 'main' })
  await expect(getButton(page, '重新加载')).toBeVisible()
  expect(await readLocalStorage(page, STORAGE_KEY.CURRENT_CAMPAIGN)).toBe(String(CAMPAIGN_ID.WITHDRAWN_LOTTERY))

  await tap(page, '重新加载') // This time, the server rejects the request, because the campaign was withdrawn.
  await expect(page).toHaveURL(/pages\/index\/Index/)
  expect(await readLocalStorage(page, STORAGE_KEY.CURRENT_CAMPAIGN)).toBeNull()
})

// Only on iOS, guests can open the page.
test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  test('the lottery neither requires a login from guests nor reports a finished task for them', async ({
    startApp,
    server,
  }) => {
    const page = await startApp({ path: getLotteryPath(CAMPAIGN_ID.OPEN_LOTTERY) })
    await expect(getTopPage(page)).toContainText('每日任务')
    await page.waitForLoadState('networkidle')
    await expect(page).toHaveURL(/NewDayActivity/)
    expect(server.requests.some(({ path }) => path.endsWith('fulfilTask'))).toBe(false)
  })
})
