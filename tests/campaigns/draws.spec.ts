/*
 * Plays through the quiz and the lotteries in a browser while the server's answers are delayed,
 * broken or refused. The tests override single responses, or change the campaign in the server's
 * database, and then check what the page offers and what it keeps in local storage. The order
 * matters: an override has to be in place before the tap that causes its request.
 */
import type { Page } from '@playwright/test'
import { findCampaign } from '../../server/campaigns/campaigns.ts'
import { expect, test } from '../support/app.ts'
import { tapBack, getButton, getTopPage, returnNextDay, readLocalStorage } from '../support/pageActions.ts'
import { createApiClient } from '../support/apiClient.ts'
import { confirmShare } from './walking.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const LOTTERY = '/pages/home/newDayActivity/NewDayActivity?activityId='
const option = (page: Page, name: string) => getTopPage(page).getByRole('radio', { name })

test('each wrong answer of the quiz costs a share, and who leaves without the ticket still gets it', async ({
  startApp,
  server,
  getToasts,
}) => {
  // The quiz is played nearly twice, with three failures on the way, which needs more than the
  // usual time limit.
  test.slow()
  const page = await startApp({ path: '/pages/grow/lanternFestival/LanternFestival?activityId=11', user: 'main' })
  const answer = async (name: string, control = '下一题') => {
    await option(page, name).click()
    await getButton(page, control).click()
  }
  // A locator searches anew each time it is used, so this one serves both before and after the
  // share.
  const wrong = getTopPage(page).getByText('抱歉，本题作答错误')
  await getButton(page, '去答题').click()
  await getButton(page, '已知晓').click()
  await tapBack(page)
  // Going back before the first answer keeps the attempt: the button now offers to continue
  // instead of to start.
  await getButton(page, '继续作答').click()

  await answer('饺子')
  await getButton(page, '去分享').click()
  // Closing the share menu doesn't count as a share, so the next step has to open it again.
  await getButton(page, '取消').click()
  await getButton(page, '去分享').click()
  await getButton(page, '微信').click()
  await confirmShare(page)
  await expect(wrong).toHaveCount(0)
  // The share buys another try at the same question, but the wrong option stays locked.
  await expect(option(page, '饺子')).toBeDisabled()

  await answer('馒头')
  await expect(wrong).toBeVisible()
  // The second wrong answer has used up the share: the flag is 0 again, so one share is worth one
  // try.
  expect(await readLocalStorage(page, 'shareLanternFestival')).toBe(0)
  await page.goBack()
  // Here the button says '去答题' and the notice appears again, so the quiz starts over from its
  // first question.
  await getButton(page, '去答题').click()
  await getButton(page, '已知晓').click()

  await answer('汤圆')
  await answer('牙齿')
  // Three failures follow at the end of the quiz: the answers can't be saved, the ticket comes
  // back without data, and the server refuses it with a message. Each one has its own toast, and
  // '提交' can be tapped again afterwards.
  server.overrideResponse('saveTopicStatus', { status: 500 })
  await answer('两小时', '提交')
  await expect.poll(getToasts).toContain('HTTP:状态码异常！')
  await tapBack(page)
  await getButton(page, '继续作答').click()
  server.overrideResponse('getAnswerTicket', { data: {} })
  await getButton(page, '提交').click()
  await expect.poll(getToasts).toContain('服务器返回的数据有误，请稍后再试')
  server.overrideResponse('getAnswerTicket', { code: 1, msg: '服务繁忙' })
  await getButton(page, '提交').click()
  await expect.poll(getToasts).toContain('服务繁忙')
  await tapBack(page)
  // No ticket has reached the page so far. After the step back, the page offers it all the same.
  await getButton(page, '立即收下').click()
  await expect(getTopPage(page).getByRole('cell', { name: '11100031' })).toBeVisible()

  await getButton(page, '查看我的答题').click()
  await option(page, '月饼').click()
  // The finished quiz is read-only: the tap on '月饼' leaves '汤圆' checked.
  await expect(option(page, '汤圆')).toBeChecked()
  await getButton(page, '下一题').click()
  await getButton(page, '下一题').click()
  // Two steps forward lead to the third and last question, where only the way back is left.
  await expect(getTopPage(page).locator('footer')).toHaveText('上一题')
})

test('the day’s sign-in and a share earn a ticket, without a step off the page', async ({ startApp, server }) => {
  const page = await startApp({
    path: '/pages/index/Index',
    user: 'main',
    localStorage: { homePopupDate: '2999-01-01', appPopupOpenTimes: -1 },
  })
  await getTopPage(page).getByText('做任务抽奖').click()
  await getButton(page, '去完成').first().waitFor()
  // The page is back before the server has heard of either.
  server.overrideResponse('fulfilTask', { delayMs: 600 }, 2)
  await getTopPage(page).getByRole('listitem').filter({ hasText: '分享活动' }).getByRole('button').click()
  await getButton(page, '微信').click()
  await confirmShare(page)
  // The click waits until the button is enabled, and so until the delayed reports have come
  // through.
  await getButton(page, '领取抽奖券').click()
  await getButton(page, '立即收下').click()
  await expect(getButton(page, '今日已领取抽奖券')).toBeDisabled()
})

test('each day has a ticket and a sign-in of its own, whatever gets lost in the morning', async ({
  startApp,
  server,
}) => {
  const member = createApiClient('main', server.db)
  // Earns and collects today's ticket through the API, so that the page finds a day that is
  // already complete.
  for (const taskType of [2, 3]) await member('fulfilTask', { activityId: 1, taskType })
  await member('getLotteryTicket', { activityId: 1 })
  const records = { newDaysActivityId: 1, newDaysActivityType: '{"sign":1}' }
  const signIn = () => getTopPage(page).getByRole('listitem').filter({ hasText: '每日签到' }).getByRole('button')

  server.overrideResponse('fulfilTask', { status: 500, delayMs: 1000 })
  const page = await startApp({ path: `${LOTTERY}1`, user: 'main', localStorage: records })
  // The report fails after a second, yet the sign-in has to be shown as done.
  await expect(signIn()).toHaveText('已完成')
  await expect(getButton(page, '今日已领取抽奖券')).toBeVisible()

  server.overrideResponse('fulfilTask', { status: 500 })
  // On the next day both the report and the campaign's details fail once. '重新加载' then gets the
  // server's real answer.
  server.overrideResponse('getLotteryActivityDetail', { status: 500 })
  await returnNextDay(page, server)
  await getButton(page, '重新加载').click()
  await expect(signIn()).toHaveText('已完成')
  // Yesterday's tasks and ticket don't count any more. With only the new sign-in done, there is no
  // ticket to collect yet.
  await expect(getButton(page, '领取抽奖券')).toBeDisabled()
})

test('the draw shows its winners after the current campaign was dropped', async ({ startApp, server }) => {
  const page = await startApp({ path: `${LOTTERY}2`, user: 'main' })
  await expect(getTopPage(page).getByRole('timer')).toContainText(/(29|30)小时/)
  const campaign = findCampaign(server.db, 2)
  // Moves the draw to three seconds from now. The reloaded page has to show the winners by itself
  // once that time has come, hence the longer timeout below.
  campaign.drawnAt = Date.now() + 3000
  await page.reload()
  await expect(getButton(page, '查看全部幸运奖名单')).toBeVisible({ timeout: 15_000 })
  // Without the stored id, the list can only open if the page hands over the campaign itself.
  await page.evaluate(() => localStorage.removeItem('newDaysActivityId'))
  await getButton(page, '查看全部幸运奖名单').click()
  await expect(getTopPage(page).getByRole('listitem')).toHaveCount(14)
})

test('only a refusal ends a campaign', async ({ startApp, server }) => {
  server.overrideResponse('getLotteryActivityDetail', { status: 500 })
  const page = await startApp({ path: `${LOTTERY}4`, user: 'main' })
  await expect(getButton(page, '重新加载')).toBeVisible()
  // An HTTP error says nothing about the campaign, so its id stays stored. The server's real
  // answer after the reload refuses campaign 4, and only then is the id removed and the home page
  // opened.
  expect(await readLocalStorage(page, 'newDaysActivityId')).toBe('4')
  await getButton(page, '重新加载').click()
  await expect(page).toHaveURL(/pages\/index\/Index/)
  expect(await readLocalStorage(page, 'newDaysActivityId')).toBeNull()
})
