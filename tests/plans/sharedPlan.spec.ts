/** Shared plans: creating one, joining one, and what the members do together. */

import { CIRCLE_POSTING, PLAN_SCHEDULE, PLAN_TYPE } from '../../src/apis/records/plans.ts'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import type { Plan } from '../../server/database/plans/plan.ts'
import { getAllPlans } from '../../server/database/plans/plans.ts'
import { addPhotos } from '../support/album.ts'
import { createApiClient } from '../support/apiClient.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import {
  expectText,
  getButton,
  getTopPage,
  tap,
  tapOnScreen,
  tapBack,
  tapSamePosition,
} from '../support/pageActions.ts'
import { PHOTO_PLAN_ID } from './seedPlans.ts'

// Most browser tests run on Android, these on iOS.
test.use({ ...WITHOUT_ANIMATIONS, os: 'ios' })

const getPlanPath = (planId: number) => `/pages/home/planDetail/PlanDetail?planId=${planId}`

/** In the calendar, this marks the days with check-ins. 今 is today. */
const MARKED_DAY = /有记录/

/** Creates a plan of the user `main`. The user `newUser` joins it, and checks in. Returns the plan. */
async function createPlanWithCheckIn(db: Database): Promise<Plan> {
  const MILK_TEMPLATE_ID = 10
  const planId = await createApiClient('main', db)('addOrUpdatePlanInfo', {
    cateId: MILK_TEMPLATE_ID,
    type: PLAN_TYPE.SHARED,
    signType: PLAN_SCHEDULE.MONTHLY,
    signFrequency: 20,
  })
  const callAsFriend = createApiClient('newUser', db)
  await callAsFriend('addPlan', { planId }) // Joins the plan.
  await callAsFriend('submitPlan', {
    planId,
    state: CIRCLE_POSTING.POSTED_TO_CIRCLE,
    content: '喝完啦',
    image: '/static/square/milk-1.png',
  })
  return getAllPlans(db).at(-1)!
}

test('a user creates a shared plan', async ({ startApp, server, getToasts }) => {
  // `pageType=2` selects the tab with all plans of the user.
  const page = await startApp({ path: '/pages/home/smallTarget/SmallTarget?pageType=2', user: 'main' })

  await test.step('choose a template, after trying one of which the user already has a plan', async () => {
    await tap(page, '新建计划')
    await tap(page, '早睡早起')
    await expect.poll(getToasts).toContain('已添加')
    await tap(page, '一杯牛奶')
  })

  await test.step('enter a valid number of times per month', async () => {
    await tap(page, '共享')
    await tap(page, '按月')
    const timesPerMonth = getTopPage(page).getByLabel('次/每月')
    await timesPerMonth.fill('')
    await tap(page, '确定')
    await expect.poll(getToasts).toContain('请输入打卡次数')
    // The field ignores letters, and 300 is the maximum.
    await timesPerMonth.pressSequentially('9a999')
    await expect(timesPerMonth).toHaveValue('300')
  })

  await test.step('create the plan, and open it', async () => {
    await getTopPage(page).getByLabel('打卡必须上传图片').click()
    await tap(page, '确定')
    await expect(getButton(page, '新建计划')).toBeVisible()
    expect(getAllPlans(server.db).at(-1)).toMatchObject({
      type: PLAN_TYPE.SHARED,
      schedule: PLAN_SCHEDULE.MONTHLY,
      timesPerMonth: 300,
      requiresPhotos: true,
      hourRange: [],
    })
    await tap(page, '一杯牛奶')
    await expectText(page, '今日打卡人数：0/1')
  })
})

test("a user likes a friend's check-in, comments on it, and features the post about it", async ({
  startApp,
  server,
}) => {
  const user = getSeedUser(server.db, 'main')
  const friend = getSeedUser(server.db, 'newUser')
  const { planId, checkIns } = await createPlanWithCheckIn(server.db)
  const page = await startApp({ path: getPlanPath(planId), user: 'main' })

  await tap(page, '点赞 0')
  await expect(getButton(page, '点赞 1')).toHaveAttribute('aria-pressed', 'true')

  /** Comments on the check-in. `countBefore` is the number of comments, which the button for comments shows. */
  async function sendComment(text: string, countBefore: number) {
    await tap(page, `评论 ${countBefore}`)
    await getTopPage(page).getByPlaceholder(`回复@${friend.nickName}`).fill(text)
    await tap(page, '发送')
  }
  await sendComment('真棒', 0)
  await sendComment('明天继续', 1)
  await sendComment('一起加油', 2)
  const comments = getTopPage(page).locator('.comments p')
  // Only the latest two comments are visible until the user taps 展开 (expand).
  await expect(comments).toHaveText([`${user.nickName}：一起加油`, `${user.nickName}：明天继续`])
  await tap(page, '展开')
  await expect(comments).toHaveCount(3)

  // The user `main` is a moderator, so the menu on the avatar contains 精选 (feature).
  // In a browser, a right click has the same effect as a long press on the avatar.
  await getTopPage(page).locator('.face').click({ button: 'right' })
  await getTopPage(page).getByRole('menuitem', { name: '精选' }).click()
  await expect.poll(() => checkIns[0].post!.isFeatured).toBe(true)
})

test('the creator of a plan sees who has checked in, removes a member, and deletes the plan', async ({
  startApp,
  server,
  getToasts,
}) => {
  const user = getSeedUser(server.db, 'main')
  const friend = getSeedUser(server.db, 'newUser')
  const { planId } = await createPlanWithCheckIn(server.db)
  const page = await startApp({ path: getPlanPath(planId), user: 'main' })

  await test.step('see who has checked in today and on another day', async () => {
    /** The button that shows the calendar's month, such as 2025年5月. It opens the calendar of the whole month. */
    const MONTH_BUTTON = /^\d+年\d+月$/
    await tap(page, /今日打卡人数：1\/2/)
    await expect(getButton(page, MARKED_DAY)).toHaveText('今')
    await tap(page, MONTH_BUTTON)
    await tap(page, '上个月') // Last month
    await tap(page, /月15日$/)
    await expectText(page, '已打卡人数 0/2')
    await tap(page, MONTH_BUTTON)
    // The calendar has no button for the next month (下个月) while it shows the current one.
    await expect(getButton(page, '下个月'), 'the calendar still shows the month of the selected day').toBeVisible()
    await tap(page, '回今天') // Back to today
    await expectText(page, '已打卡人数 1/2')
  })

  await test.step('remove the friend, which also removes the check-in', async () => {
    await expect(getButton(page, `删除${user.nickName}`), 'users cannot remove themselves').toHaveCount(0)
    await tap(page, `删除${friend.nickName}`)
    await tapOnScreen(page, '确认') // `tap` doesn't find buttons in dialogs.
    await expectText(page, '已打卡人数 0/1')
    await tapBack(page)
    await expectText(page, '暂无数据哦~')
  })

  await test.step('delete the plan on the second try', async () => {
    server.overrideNextResponse('deletePlan', { code: 1, msg: '服务繁忙' })
    await tap(page, '删除计划')
    await tapOnScreen(page, '确认')
    await expect.poll(getToasts).toContain('服务繁忙')
    await tapOnScreen(page, '确认') // The dialog is still open.
    await expect(page).toHaveURL(/pages\/index\/Index/)
  })
})

test('an invited user joins a plan, and checks in with photos, which are also posted to the circle', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow() // This test has many steps.
  /** The app sends this as the `source` if a user joins a plan by an invitation. */
  const INVITATION_SOURCE = '2'
  const inviterId = getSeedUser(server.db, 'customer').userId
  const page = await startApp({
    path: `${getPlanPath(PHOTO_PLAN_ID)}&promoteId=${inviterId}&isShare=1`,
    user: 'newUser',
  })

  await test.step('join the plan with a double tap, whose second tap does not check in', async () => {
    await tap(page, '查看更多') // Opens the whole log, but only for members.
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
    await expect(getButton(page, MARKED_DAY)).toHaveText('今')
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
