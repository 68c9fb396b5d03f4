import type { Page } from '@playwright/test'
import { findCampaign } from '../../server/campaigns/campaigns.ts'
import { expect, test } from '../support/app.ts'
import { back, button, onTop, sleepOver, stored } from '../support/onScreen.ts'
import { askAs } from '../support/mockServer.ts'
import { confirmShare } from './walking.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

const LOTTERY = '/pages/home/newDayActivity/NewDayActivity?activityId='
const option = (page: Page, name: string) => onTop(page).getByRole('radio', { name })

test('each wrong answer of the quiz costs a share, and who leaves without the ticket still gets it', async ({
  start,
  server,
  toasts,
}) => {
  test.slow()
  const page = await start({ path: '/pages/grow/lanternFestival/LanternFestival?activityId=11', user: 0 })
  const answer = async (name: string, control = '下一题') => {
    await option(page, name).click()
    await button(page, control).click()
  }
  const wrong = onTop(page).getByText('抱歉，本题作答错误')
  await button(page, '去答题').click()
  await button(page, '已知晓').click()
  await back(page)
  await button(page, '继续作答').click()

  await answer('饺子')
  await button(page, '去分享').click()
  await button(page, '取消').click()
  await button(page, '去分享').click()
  await button(page, '微信').click()
  await confirmShare(page)
  await expect(wrong).toHaveCount(0)
  await expect(option(page, '饺子')).toBeDisabled()

  await answer('馒头')
  await expect(wrong).toBeVisible()
  expect(await stored(page, 'shareLanternFestival')).toBe(0)
  await page.goBack()
  await button(page, '去答题').click()
  await button(page, '已知晓').click()

  await answer('汤圆')
  await answer('牙齿')
  server.overrideResponse('saveTopicStatus', { status: 500 })
  await answer('两小时', '提交')
  await expect.poll(toasts).toContain('HTTP:状态码异常！')
  await back(page)
  await button(page, '继续作答').click()
  server.overrideResponse('getAnswerTicket', { data: {} })
  await button(page, '提交').click()
  await expect.poll(toasts).toContain('服务器返回的数据有误，请稍后再试')
  server.overrideResponse('getAnswerTicket', { code: 1, msg: '服务繁忙' })
  await button(page, '提交').click()
  await expect.poll(toasts).toContain('服务繁忙')
  await back(page)
  await button(page, '立即收下').click()
  await expect(onTop(page).getByRole('cell', { name: '11100031' })).toBeVisible()

  await button(page, '查看我的答题').click()
  await option(page, '月饼').click()
  await expect(option(page, '汤圆')).toBeChecked()
  await button(page, '下一题').click()
  await button(page, '下一题').click()
  await expect(onTop(page).locator('footer')).toHaveText('上一题')
})

test('the day’s sign-in and a share earn a ticket, without a step off the page', async ({ start, server }) => {
  const page = await start({
    path: '/pages/index/Index',
    user: 0,
    records: { homePopupDate: '2999-01-01', appPopupOpenTimes: -1 },
  })
  await onTop(page).getByText('做任务抽奖').click()
  await button(page, '去完成').first().waitFor()
  // The page is back before the server has heard of either.
  server.overrideResponse('fulfilTask', { delayMs: 600 }, 2)
  await onTop(page).getByRole('listitem').filter({ hasText: '分享活动' }).getByRole('button').click()
  await button(page, '微信').click()
  await confirmShare(page)
  await button(page, '领取抽奖券').click()
  await button(page, '立即收下').click()
  await expect(button(page, '今日已领取抽奖券')).toBeDisabled()
})

test('each day has a ticket and a sign-in of its own, whatever gets lost in the morning', async ({ start, server }) => {
  const member = askAs(0, server.db)
  for (const taskType of [2, 3]) await member('fulfilTask', { activityId: 1, taskType })
  await member('getLotteryTicket', { activityId: 1 })
  const records = { newDaysActivityId: 1, newDaysActivityType: '{"sign":1}' }
  const signIn = () => onTop(page).getByRole('listitem').filter({ hasText: '每日签到' }).getByRole('button')

  server.overrideResponse('fulfilTask', { status: 500, delayMs: 1000 })
  const page = await start({ path: `${LOTTERY}1`, user: 0, records })
  await expect(signIn()).toHaveText('已完成')
  await expect(button(page, '今日已领取抽奖券')).toBeVisible()

  server.overrideResponse('fulfilTask', { status: 500 })
  server.overrideResponse('getLotteryActivityDetail', { status: 500 })
  await sleepOver(page, server)
  await button(page, '重新加载').click()
  await expect(signIn()).toHaveText('已完成')
  await expect(button(page, '领取抽奖券')).toBeDisabled()
})

test('the draw shows its winners after the current campaign was dropped', async ({ start, server }) => {
  const page = await start({ path: `${LOTTERY}2`, user: 0 })
  await expect(onTop(page).getByRole('timer')).toContainText(/(29|30)小时/)
  const campaign = findCampaign(server.db, 2)
  campaign.drawnAt = Date.now() + 3000
  await page.reload()
  await expect(button(page, '查看全部幸运奖名单')).toBeVisible({ timeout: 15_000 })
  await page.evaluate(() => localStorage.removeItem('newDaysActivityId'))
  await button(page, '查看全部幸运奖名单').click()
  await expect(onTop(page).getByRole('listitem')).toHaveCount(14)
})

test('only a refusal ends a campaign', async ({ start, server }) => {
  server.overrideResponse('getLotteryActivityDetail', { status: 500 })
  const page = await start({ path: `${LOTTERY}4`, user: 0 })
  await expect(button(page, '重新加载')).toBeVisible()
  expect(await stored(page, 'newDaysActivityId')).toBe('4')
  await button(page, '重新加载').click()
  await expect(page).toHaveURL(/pages\/index\/Index/)
  expect(await stored(page, 'newDaysActivityId')).toBeNull()
})
