/** Tests lessons in the form of a chat. Some of them are locked until friends have opened the user's link. */

import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { trackNewOrders } from '../payment/serverState.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { getSentFields, tapOnScreen } from '../support/pageActions.ts'

const LESSON_LIST_PAGE = '/pages/home/mutualLearningList/MutualLearningList'
const LESSON_PAGE = '/pages/home/mutualDetail/MutualDetail'

/** Locked until eight friends have opened the user's link. In the seed data, two have opened the link of `main`. */
const LOCKED_LESSON_ID = 804
const REMOVED_LESSON_ID = 9

/** Earlier buttons with the same text stay in the chat, but are disabled. */
const tapNext = (page: Page) => page.getByRole('button', { name: '下一步', disabled: false }).click()

/** The share sheet shows the link that other apps would get. `caller=1` says that the sharer has a phone number. */
async function expectSharedLink(page: Page, sharerId: number) {
  const query = `id=${LOCKED_LESSON_ID}&caller=1&promoteId=${sharerId}&isShare=1`
  await expect(page.getByText(query)).toBeVisible()
}

test('the user follows a lesson to its end, in spite of a failed request, and then tips for it', async ({
  startApp,
  server,
}) => {
  test.slow()
  const page = await startApp({ path: LESSON_LIST_PAGE, user: 'customer' })

  await test.step('find a lesson by its category', async () => {
    await page.getByRole('tab', { name: '护理' }).click()
    await expect(page.getByText('暂无数据哦~')).toBeInViewport()
    await page.getByRole('tab', { name: '睡眠' }).click()
    await page.getByRole('button', { name: /孩子为什么不肯睡/ }).click()
    await tapOnScreen(page, '开始互动，有惊喜')
    await tapNext(page)
    await expect(page.getByText('2/4')).toBeVisible()
  })

  await test.step('answer a question, and load the next step again after an error', async () => {
    server.overrideNextResponse('particulars', { code: 1, msg: '服务繁忙' })
    await tapOnScreen(page, '看动画片或玩手机') // The first answer.
    await tapOnScreen(page, '点击重试')
    await expect(page.getByText('3/4')).toBeVisible()
    await expect(page.getByText('屏幕的光'), 'the response to the answer appears only once').toHaveCount(1)
  })

  await test.step('add the listed lessons to the favorites, and play one', async () => {
    await tapNext(page)
    await tapOnScreen(page, '批量收藏')
    await expect(page.getByRole('button', { name: '批量收藏' })).toBeDisabled()
    await tapOnScreen(page, '播放关灯前，说三件小小的好事')
    await tapOnScreen(page, '暂停关灯前，说三件小小的好事')
    expect(getSentFields(server, 'batchFavourite')).toMatchObject([
      { resourceIdList: '[3006,3011]', resourceType: '1' },
    ])
  })

  await test.step('finish the lesson', async () => {
    await tapNext(page)
    await expect(page.getByText('4/4')).toBeVisible()
    await tapNext(page)
    await expect(page.getByText('立即检测'), 'the link to the self-check').toBeVisible()
    await tapNext(page)
  })

  await test.step('tip for the lesson', async () => {
    const getNewOrders = trackNewOrders(server.db)
    await tapOnScreen(page, '感恩')
    await page.getByRole('radio', { name: '¥6.60' }).click()
    await page.getByRole('dialog', { name: '感恩' }).getByRole('button', { name: '感恩', exact: true }).click()
    await page.getByRole('button', { name: '立即支付' }).click()
    const wechat = page.getByRole('dialog', { name: /微信/ })
    await wechat.getByRole('button', { name: '确认支付' }).click()
    await expect(page.locator('.burst'), 'hearts rise').toBeAttached()

    // The user hasn't opened the lesson by a link, so the order contains no sharer.
    const withoutSharer = { byUserId: '0', byUserStatus: '2' } // The status 2 means that there is no sharer.
    expect(getSentFields(server, 'createGratitudeOrder')).toMatchObject([{ reward: '6.6', ...withoutSharer }])
    await expect.poll(() => getNewOrders().map(({ state }) => state)).toEqual(['paid'])

    await tapOnScreen(page, '感恩')
    await expect(page.getByText('1人已感恩')).toBeVisible()
  })
  // The app reports once that the user has finished the lesson, and not again after the tip.
  expect(getSentFields(server, 'addCompleteInteractLearning')).toHaveLength(1)
})

test('the start button of a locked lesson shares its link', async ({ startApp, server }) => {
  const page = await startApp({ path: `${LESSON_PAGE}?id=${LOCKED_LESSON_ID}`, user: 'main' })
  await tapOnScreen(page, '查看更多')
  await expect(page.getByRole('img', { name: '待帮助' })).toHaveCount(6)
  await tapOnScreen(page, '再帮助6个好友即可解锁')
  await expectSharedLink(page, getSeedUser(server.db, 'main').userId)
})

test('a link to a removed lesson says so, and leads to the home tab', async ({ startApp, server }) => {
  const sharerId = getSeedUser(server.db, 'teamLeader').userId
  const page = await startApp({ path: `${LESSON_PAGE}?id=${REMOVED_LESSON_ID}&promoteId=${sharerId}`, user: 'main' })
  await expect(page.getByRole('main').getByText('该互动课程不存在或已下架')).toBeVisible()
  await tapOnScreen(page, '学习更多')
  await expect(page).toHaveURL(/index\/Index/)
})

// On Android, guests only see the login page.
test.describe('on an iPhone', () => {
  test.use({ os: 'ios' })
  test('a guest who wants to share a locked lesson logs in first, and then sees the friends who have helped', async ({
    startApp,
    server,
  }) => {
    const { userId, telephone } = getSeedUser(server.db, 'main')
    const page = await startApp({ path: `${LESSON_PAGE}?id=${LOCKED_LESSON_ID}` })
    await tapOnScreen(page, '帮助8个好友即可解锁')
    await logIn(page, server, telephone)
    await tapOnScreen(page, '再帮助6个好友即可解锁')
    await expectSharedLink(page, userId)
  })
})
