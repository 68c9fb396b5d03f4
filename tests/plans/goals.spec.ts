/** Goals are ready-made habits that anybody can choose, such as drinking enough water. */

import { createApiClient } from '../support/apiClient.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getTopPage, tap } from '../support/pageActions.ts'
import { GOAL_ID, UNCHOSEN_GOAL_ID } from './seedPlans.ts'

// Most browser tests run on Android, these on iOS.
test.use({ ...WITHOUT_ANIMATIONS, os: 'ios' })

/** With this response, the server says that it hasn't stored a change. */
const NOT_STORED = { data: null }

/**
 * A campaign rewards users for tasks. While one is running, its page has stored its id on the phone, and the codes of
 * the tasks that the app has to report.
 */
const GOAL_TASK_CODE = 7
const STORED_CAMPAIGN = { newDaysActivityId: 1, newDaysActivityType: JSON.stringify({ target: GOAL_TASK_CODE }) }

test('a check-in that the server has not stored can be repeated, and finishes the task of a campaign', async ({
  startApp,
  server,
  getToasts,
}) => {
  const { accumulatedDay: daysBefore } = await createApiClient('main', server.db)('getRankDetail', { id: GOAL_ID })
  const page = await startApp({
    path: `/pages/home/targetRankeDetail/TargetRankeDetail?id=${GOAL_ID}&title=喝水`,
    user: 'main',
    localStorage: STORED_CAMPAIGN,
  })
  await getTopPage(page).getByRole('tab', { name: '打卡日历' }).click()
  server.overrideNextResponse('submitClock', NOT_STORED)
  await tap(page, '打卡')
  await expect.poll(getToasts).toContain('网络异常，还没有打卡成功，请再试一次')

  const taskReport = page.waitForRequest(/fulfilTask/)
  await tap(page, '打卡')
  expect((await taskReport).postDataJSON()).toMatchObject({ taskType: String(GOAL_TASK_CODE) })
  await expect(getTopPage(page)).toContainText(new RegExp(`坚持天数\\s*${daysBefore! + 1}`))
  // The browser may be in another time zone than the test.
  const dayOfMonth = await page.evaluate(() => String(new Date().getDate()).padStart(2, '0'))
  await expect(getTopPage(page).locator('mark').last(), 'today is marked in the calendar').toHaveText(dayOfMonth)
})

test('a user can add a goal after one request was rejected and another was not stored', async ({
  startApp,
  server,
  getToasts,
}) => {
  const callApi = createApiClient('newUser', server.db)
  const { totalCount: countBefore } = await callApi('getGoalDetail', { id: UNCHOSEN_GOAL_ID })
  const page = await startApp({ path: '/pages/home/addTarget/AddTarget', user: 'newUser' })
  await tap(page, /亲子共读/)
  server.overrideNextResponse('addGoal', { code: 1, msg: '请稍后' })
  await tap(page, '添加目标')
  await expect.poll(getToasts).toContain('添加失败')
  server.overrideNextResponse('addGoal', NOT_STORED)
  await tap(page, '添加目标')
  await expect.poll(getToasts).toContain('网络异常，还没有添加成功，请再试一次')
  await tap(page, '添加目标')

  // A tap on a goal that has been added only shows a message.
  await tap(page, new RegExp(`亲子共读\\s*${countBefore! + 1}人坚持`))
  await expect.poll(getToasts, 'the list shows the goal as added').toContain('目标已添加')
})
