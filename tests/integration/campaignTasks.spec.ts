/**
 * In a lottery, users complete tasks, such as listening to a lesson, to get a ticket. The pages on which they do this
 * report each completed task to the server. The lottery has a page in the app and a web page, which the app shows in a
 * web view. Both list the same tasks.
 */

import type { Page } from '@playwright/test'
import { confirmShare, getWebPage } from '../campaigns/campaignActions.ts'
import { captureSounds, skipToSoundEnd } from '../campaigns/sounds.ts'
import { createApiClient } from '../support/apiClient.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getButton, getTopPage, tapBack } from '../support/pageActions.ts'

const LOTTERY_ID = 1
const LOTTERY_PATH = '/pages/home/newDayActivity/NewDayActivity'

/** The server's codes for the tasks. */
const TASK = {
  AUDIO: 2,
  COURSE: 3,
  SHARE: 4,
  LIKES: 5,
  CAMP_LESSON: 6,
  GOAL: 7,
  VIDEO: 8,
  VIDEO_MESSAGE: 9,
  FIRST_LIKE: 10,
}

/** Performs an action that completes tasks, and waits until the app has reported them. */
async function completeTasks(page: Page, tasks: number[], action: () => Promise<unknown>) {
  const reports = tasks.map((task) =>
    page.waitForResponse((response) => {
      const isReport = response.url().endsWith('/fulfilTask')
      return isReport && response.request().postDataJSON().taskType === String(task)
    }),
  )
  await Promise.all([...reports, action()])
}

const getTaskButton = (page: Page, title: string) =>
  getTopPage(page).locator('li', { hasText: title }).getByRole('button')
const getTaskButtonOnWebPage = (page: Page, title: string) =>
  getWebPage(page).locator('.row', { hasText: title }).getByRole('button')

/**
 * In a list, the name of a play button is "播放", followed by the item's title. The player's own button is only called
 * "播放".
 */
const ITEM_PLAY_BUTTON = /^播放./
const playFirstItem = (page: Page) => getButton(page, ITEM_PLAY_BUTTON).first().click()

/** A message below a video needs at least 100 characters. */
const LONG_MESSAGE = '跟着视频做了一遍，孩子很喜欢，明天继续。'.repeat(6)

test.use(WITHOUT_ANIMATIONS)

test('a user can complete tasks from the web page of the lottery', async ({ page, startApp }) => {
  test.slow()
  await captureSounds(page)
  await startApp({ path: `/pages/grow/webView/WebView?id=${LOTTERY_ID}&type=1&linkUrl=${LOTTERY_PATH}`, user: 'main' })
  const audioTask = getTaskButtonOnWebPage(page, '听一条健康音频')
  const shareTask = getTaskButtonOnWebPage(page, '分享活动')

  await audioTask.click()
  await playFirstItem(page)
  await completeTasks(page, [TASK.AUDIO], () => skipToSoundEnd(page))
  await tapBack(page)
  await expect(audioTask).toHaveText('已完成')

  // The app reports this task before the user confirms in WeChat.
  await completeTasks(page, [TASK.SHARE], () => shareTask.click())
  await confirmShare(page)
  await expect(shareTask).toHaveText('已完成')
})

test('a user completes the other tasks in the app, and then gets a lottery ticket', async ({
  page,
  startApp,
  server,
  getToasts,
}) => {
  test.setTimeout(180_000)
  const callApi = createApiClient('main', server.db)
  // The test above covers these two tasks.
  for (const taskType of [TASK.AUDIO, TASK.SHARE]) await callApi('fulfilTask', { activityId: LOTTERY_ID, taskType })
  await captureSounds(page)
  await startApp({ path: `${LOTTERY_PATH}?activityId=${LOTTERY_ID}`, user: 'main' })

  await test.step('listens to a course', async () => {
    await getTaskButton(page, '学完一节课').click()
    await getButton(page, '播放音频').click()
    await completeTasks(page, [TASK.COURSE], () => skipToSoundEnd(page))
    await tapBack(page)
  })

  await test.step('likes a message', async () => {
    await getTaskButton(page, '为留言点赞').click()
    const likeButton = getTopPage(page).getByRole('button', { name: /^点赞/, pressed: false }).first()
    // Each like counts for two tasks.
    await completeTasks(page, [TASK.LIKES, TASK.FIRST_LIKE], () => likeButton.click())
    await tapBack(page)
  })

  await test.step('listens to a lesson of a training camp', async () => {
    await getTaskButton(page, '学一节训练营课').click()
    await getButton(page, /家庭好习惯训练营/).click()
    await playFirstItem(page)
    await completeTasks(page, [TASK.CAMP_LESSON], () => skipToSoundEnd(page))
    await tapBack(page) // to the training camp
    await tapBack(page) // to the lottery
  })

  await test.step('checks in for a goal', async () => {
    await getTaskButton(page, '小目标打卡').click()
    await completeTasks(page, [TASK.GOAL], () => getButton(page, '打卡').click())
    await tapBack(page)
  })

  await test.step('watches a video and writes a message about it', async () => {
    await getTaskButton(page, '看完一个视频').click()
    await getButton(page, '播放视频').click()
    await completeTasks(page, [TASK.VIDEO], () => skipToSoundEnd(page)) // also works for videos
    await getButton(page, '写留言').click()
    await getTopPage(page).getByRole('textbox').fill(LONG_MESSAGE)
    await completeTasks(page, [TASK.VIDEO_MESSAGE], () => getButton(page, '提交').click())
    await expect(page).toHaveURL(/videodDetail/) // The path is really spelled like this.
    await tapBack(page)
  })
  await expect(getButton(page, '领取抽奖券')).toBeVisible()
  await expect(getButton(page, '去完成'), 'tasks that are left').toHaveCount(0)

  await test.step('gets the ticket at the second attempt, after the server has rejected the first', async () => {
    server.overrideNextResponse('getLotteryTicket', { code: 1, msg: '服务繁忙' })
    await getButton(page, '领取抽奖券').click()
    await expect.poll(getToasts).toContain('服务繁忙')
    await expect(getButton(page, '立即收下')).toHaveCount(0)

    await getButton(page, '领取抽奖券').click()
    const ticketNumber = await getTopPage(page).getByRole('dialog').locator('strong').innerText()
    await getButton(page, '立即收下').click()
    await expect(getButton(page, '今日已领取抽奖券')).toBeDisabled()
    await expect(getTopPage(page).getByRole('cell', { name: ticketNumber })).toBeVisible()
  })
})
