/** Shared plans: creating one, joining one, and what the members do together. */

import { CIRCLE_POSTING, PLAN_SCHEDULE, PLAN_TYPE } from '../../src/apis/records/plans.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { getAllPlans } from '../../server/database/plans/plans.ts'
import { addPhotos } from '../support/album.ts'
import { createApiClient } from '../support/apiClient.ts'
import { expect, test } from '../support/app.ts'
import {
  expectText,
  getButton,
  getTopPage,
  tap,
  tapButtonAnywhere,
  tapBack,
  tapSamePosition,
} from '../support/pageActions.ts'
import { PHOTO_PLAN_ID } from './seedPlans.ts'

// These tests cover the app on iOS, whereas most browser tests run on Android. Pages open without a transition.
/** The button that shows the calendar's month, such as 2025年5月. */
const CALENDAR_MONTH = /^\d+年\d+月$/
/** The value of `source` if a user joins a plan by an invitation. */
const INVITATION_SOURCE = '2'

test.use({ contextOptions: { reducedMotion: 'reduce' }, os: 'ios' })

test("a user creates a shared plan, responds to a friend's check-in, and finally deletes the plan", async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const user = getSeedUser(server.db, 'main')
  const friend = getSeedUser(server.db, 'newUser')
  const getLatestPlan = () => getAllPlans(server.db).at(-1)!
  // `pageType=2` selects the tab with all plans of the user.
  const page = await startApp({ path: '/pages/home/smallTarget/SmallTarget?pageType=2', user: 'main' })

  await test.step('choose a template, after trying one of which the user already has a plan', async () => {
    await tap(page, '新建计划')
    await tap(page, '早睡早起')
    await expect.poll(getToasts).toContain('已添加')
    await tap(page, '一杯牛奶')
  })

  await test.step('create a plan with a valid number of times per month', async () => {
    await tap(page, '共享')
    await tap(page, '按月')
    const timesPerMonth = getTopPage(page).getByLabel('次/每月')
    await timesPerMonth.fill('')
    await tap(page, '确定')
    await expect.poll(getToasts).toContain('请输入打卡次数')
    // The field ignores letters, and 300 is the maximum.
    await timesPerMonth.pressSequentially('9a999')
    await expect(timesPerMonth).toHaveValue('300')
    await getTopPage(page).getByLabel('打卡必须上传图片').click()
    await tap(page, '确定')
    await expect(getButton(page, '新建计划')).toBeVisible()
    expect(getLatestPlan()).toMatchObject({
      type: PLAN_TYPE.SHARED,
      schedule: PLAN_SCHEDULE.MONTHLY,
      timesPerMonth: 300,
      requiresPhotos: true,
      hours: [],
    })
  })

  await test.step('the friend joins the plan, and checks in', async () => {
    const { planId } = getLatestPlan()
    const callAsFriend = createApiClient('newUser', server.db)
    await callAsFriend('addPlan', { planId }) // With the id of an existing plan, this joins it.
    await callAsFriend('submitPlan', {
      planId,
      state: CIRCLE_POSTING.POSTED_TO_CIRCLE,
      content: '喝完啦',
      image: '/static/square/milk-1.png',
    })
  })

  await test.step("like the friend's check-in, and comment on it", async () => {
    await tap(page, '一杯牛奶')
    await tap(page, '点赞 0')
    await expect(getButton(page, '点赞 1')).toHaveAttribute('aria-pressed', 'true')
    // The button for comments shows how many there are.
    for (const [commentCount, comment] of ['真棒', '明天继续', '一起加油'].entries()) {
      await tap(page, `评论 ${commentCount}`)
      await getTopPage(page).getByPlaceholder(`回复@${friend.nickName}`).fill(comment)
      await tap(page, '发送')
    }
    const comments = getTopPage(page).locator('.comments p')
    // Only the latest two comments are visible until the user taps 展开.
    await expect(comments).toHaveText([`${user.nickName}：一起加油`, `${user.nickName}：明天继续`])
    await tap(page, '展开')
    await expect(comments).toHaveCount(3)
  })

  await test.step('feature the post about the check-in', async () => {
    // The user `main` has every permission, so the menu on the avatar contains 精选 (feature).
    // In a browser, a right click has the same effect as a long press on the avatar.
    await getTopPage(page).locator('.face').click({ button: 'right' })
    await getTopPage(page).getByRole('menuitem', { name: '精选' }).click()
    await expect.poll(() => getLatestPlan().checkIns[0].post!.isFeatured).toBe(true)
  })

  await test.step('see who has checked in today and on another day', async () => {
    await tap(page, /今日打卡人数：1\/2/)
    // In the calendar, today is the only day with a check-in.
    await expect(getButton(page, /有记录/)).toHaveText('今')
    await tap(page, CALENDAR_MONTH)
    await tap(page, '上个月')
    await tap(page, /月15日$/)
    await expectText(page, '已打卡人数 0/2')
    await tap(page, CALENDAR_MONTH)
    await expect(getButton(page, '下个月'), 'the calendar still shows the month of the selected day').toBeVisible()
    await tap(page, '回今天')
    await expectText(page, '已打卡人数 1/2')
  })

  await test.step('remove the friend, which also removes the check-in', async () => {
    await expect(getButton(page, `删除${user.nickName}`), 'users cannot remove themselves').toHaveCount(0)
    await tap(page, `删除${friend.nickName}`)
    await tapButtonAnywhere(page, '确认') // `tap` doesn't find buttons in dialogs.
    await expectText(page, '已打卡人数 0/1')
    await tapBack(page)
    await expectText(page, '暂无数据哦~')
  })

  await test.step('delete the plan on the second try', async () => {
    server.overrideNextResponse('deletePlan', { code: 1, msg: '服务繁忙' })
    await tap(page, '删除计划')
    await tapButtonAnywhere(page, '确认')
    await expect.poll(getToasts).toContain('服务繁忙')
    await tapButtonAnywhere(page, '确认') // The dialog is still open.
    await expect(page).toHaveURL(/pages\/index\/Index/)
  })
})

test('an invited user joins a plan, and checks in with photos, which are also posted to the circle', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const inviterId = getSeedUser(server.db, 'customer').userId
  const page = await startApp({
    path: `/pages/home/planDetail/PlanDetail?planId=${PHOTO_PLAN_ID}&promoteId=${inviterId}&isShare=1`,
    user: 'newUser',
  })

  await test.step('join the plan, without checking in by a double tap', async () => {
    await tap(page, '查看更多')
    await expect.poll(getToasts).toContain('您未加入该计划，无法查看')
    const joinRequest = page.waitForRequest('**/addPlan')
    await tap(page, '加入')
    const templateId = String(PHOTO_PLAN_ID) // In the seed data, a plan has the same id as its template.
    expect((await joinRequest).postDataJSON()).toMatchObject({ source: INVITATION_SOURCE, cateId: templateId })
    // The button 打卡 (check in) replaces 加入 (join). The second tap of a double tap must not press it. Otherwise,
    // another page would open, and the next step wouldn't find its button.
    await getTopPage(page).getByText('打卡', { exact: true }).waitFor()
    await tapSamePosition(page)
  })

  await test.step('only the creator can invite others', async () => {
    await tap(page, '邀请')
    await expect.poll(getToasts).toContain('该计划仅创建人可以邀请')
  })

  await test.step('check in with photos, after correcting a forbidden word', async () => {
    await tap(page, '打卡')
    const textField = getTopPage(page).getByPlaceholder('请输入打卡心得...')
    await textField.fill('这是特效药')
    await addPhotos(page, 2)
    await expect(getButton(page, '删除图片2')).toBeVisible()
    await tap(page, '打卡')
    // The text with the marked words covers the text field until the user taps it.
    await tap(page, /这是特效药/)
    await textField.fill('刷得很干净')
    await tap(page, '打卡')
    await expect(getButton(page, '已打卡')).toBeVisible()
    const checkIn = getTopPage(page).getByRole('article').filter({ hasText: '刷得很干净' })
    await expect(checkIn.getByAltText('打卡照片')).toHaveCount(2)
  })

  await test.step("find the check-in among the user's own", async () => {
    await tap(page, /我的打卡/)
    await expect(getButton(page, /有记录/)).toHaveText('今')
    await expectText(page, '刷得很干净')
  })

  await test.step('open the plan from the post in the circle', async () => {
    const plan = getAllPlans(server.db).find(({ planId }) => planId === PHOTO_PLAN_ID)!
    const { postId } = plan.checkIns.at(-1)!.post!
    await page.goto(`${server.url}/#/pages/cycle/trendDetail/TrendDetail?postId=${postId}`)
    await tap(page, /早晚刷牙/)
    await expectText(page, '共享计划')
  })
})
