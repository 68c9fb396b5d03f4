import { expect, test } from '../support/app.ts'
import { getButton, getTopPage, tap } from '../support/pageActions.ts'
import { GOAL_ID } from './seedPlans.ts'

/**
 * Goals are habits that many users share, such as drinking enough water. If the response to a change of a goal is empty, the server
 * hasn't stored the change.
 */

test.use({ contextOptions: { reducedMotion: 'reduce' }, os: 'ios' })

const EMPTY_RESPONSE = { data: null }

test('a check-in that the server has not stored can be repeated, and finishes the task of a campaign', async ({
  startApp,
  server,
}) => {
  const GOAL_TASK = 7
  /** What the page of the campaign has stored: its id, and the codes of its tasks. */
  const CAMPAIGN = { newDaysActivityId: 1, newDaysActivityType: JSON.stringify({ target: GOAL_TASK }) }
  const page = await startApp({
    path: `/pages/home/targetRankeDetail/TargetRankeDetail?id=${GOAL_ID}&title=喝水`,
    user: 'main',
    localStorage: CAMPAIGN,
  })
  await getTopPage(page).getByRole('tab', { name: '打卡日历' }).click()
  server.overrideResponse('submitClock', EMPTY_RESPONSE)
  await tap(page, '打卡')

  const taskReport = page.waitForRequest(/fulfilTask/)
  await tap(page, '打卡')
  expect((await taskReport).postDataJSON()).toMatchObject({ taskType: String(GOAL_TASK) })
  await expect(getTopPage(page)).toContainText(/坚持天数\s*19/)
  const today = await page.evaluate(() => String(new Date().getDate()).padStart(2, '0'))
  await expect(getTopPage(page).locator('mark').last(), 'today is marked in the calendar').toHaveText(today)
})

test('a user can add a goal, even after the server has rejected it and not stored it', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp({ path: '/pages/home/addTarget/AddTarget', user: 'newUser' })
  await tap(page, /亲子共读/)
  server.overrideResponse('addGoal', { code: 1, msg: '请稍后' })
  await tap(page, '添加目标')
  await expect.poll(getToasts).toContain('添加失败')
  server.overrideResponse('addGoal', EMPTY_RESPONSE)
  await tap(page, '添加目标')
  await expect.poll(getToasts).toContain('网络异常，还没有添加成功，请再试一次')
  await tap(page, '添加目标')

  await getButton(page, /亲子共读\s*65人坚持/).click()
  await expect.poll(getToasts, 'the list shows the goal as added').toContain('目标已添加')
})
