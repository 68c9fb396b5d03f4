/*
 * Plays whole user journeys with plans and goals in the browser and checks them on the page, in
 * the requests sent and in the records of `server.db`. `startApp` opens a page as a given user,
 * while `createApiClient` acts for a user without a page on the same database, so a page opened
 * afterwards shows the result. An overridden response replaces one answer, and the repeated tap
 * then gets the real one. Toasts are polled because they appear some time after the tap that
 * causes them.
 */
import { DAY, HOUR } from '../../server/core/time.ts'
import { plans } from '../../server/database/plans/plans.ts'
import { addPhotos } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { createApiClient } from '../support/apiClient.ts'
import {
  tapBack,
  getButton,
  getTopPage,
  getSentFields,
  returnNextDay,
  tapSamePosition,
} from '../support/pageActions.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' }, os: 'ios' })

test('a member makes a shared plan, and answers a friend’s check-in in it', async ({ startApp, server, getToasts }) => {
  test.slow()
  const page = await startApp({ path: '/pages/home/smallTarget/SmallTarget?pageType=2', user: 'main' })
  await getButton(page, '新建计划').click()
  // The user already has a plan from this template, so the tap gives only a toast and the list
  // stays open for the next choice.
  await getButton(page, '早睡早起').last().click()
  await expect.poll(getToasts).toContain('已添加')
  await getButton(page, '一杯牛奶').last().click()
  await getButton(page, '共享').click()
  await getButton(page, '按月').click()
  const count = getTopPage(page).getByLabel('次/每月')
  await count.fill('')
  await getButton(page, '确定').click()
  await expect.poll(getToasts).toContain('请输入打卡次数')
  // Typed key by key, the letter drops out and the digits grow from 9 to 99 to 999, which is
  // capped at 300. The last 9 would make 3009, which is capped again.
  await count.pressSequentially('9a999')
  await expect(count).toHaveValue('300')
  await getTopPage(page).getByLabel('打卡必须上传图片').click()
  await getButton(page, '确定').click()
  await expect(getButton(page, '新建计划')).toBeVisible()
  // The new plan is the last in the list. Its id is split off for the friend's calls below, and
  // the rest is compared with the form's choices.
  const { planId, ...made } = plans(server.db).at(-1)!
  expect(made).toMatchObject({ type: 2, signType: 2, timesPerMonth: 300, requiresPhotos: true, hours: [] })

  // The friend joins and checks in before the plan's page opens, so that page loads with the
  // check-in already in its log.
  const friend = createApiClient('newUser', server.db)
  await friend('addPlan', { planId })
  await friend('submitPlan', { planId, state: 1, content: '喝完啦', image: '/static/square/milk-1.png' })
  await getButton(page, '一杯牛奶').click()
  await getButton(page, '点赞 0').click()
  await expect(getButton(page, '点赞 1')).toHaveAttribute('aria-pressed', 'true')
  // The index serves as the number of comments so far, which is part of the button's name: `评论 0`,
  // then `评论 1`, then `评论 2`. Finding the next button thus also proves that the previous comment
  // was counted.
  for (const [before, words] of ['真棒', '明天继续', '一起加油'].entries()) {
    await getButton(page, `评论 ${before}`).click()
    await getTopPage(page).getByPlaceholder('回复@麦穗妈妈').fill(words)
    await getButton(page, '发送').click()
  }
  // The newest comment comes first, and the first of the three stays hidden until the list is
  // expanded.
  await expect(getTopPage(page).locator('.comments p')).toHaveText(['小鹿妈妈：一起加油', '小鹿妈妈：明天继续'])
  await getButton(page, '展开').click()
  await expect(getTopPage(page).locator('.comments p')).toHaveCount(3)

  await getTopPage(page).locator('.face').click({ button: 'right' })
  await getTopPage(page).getByRole('menuitem', { name: '精选' }).click()
  // Reads the server's record, since the menu closing wouldn't prove that the change was saved.
  await expect.poll(() => plans(server.db).at(-1)!.checkIns[0].post!.isFeatured).toBe(1)

  await getButton(page, /今日打卡人数：1\/2/).click()
  await expect(getButton(page, /有记录/)).toHaveText('今')
  await getButton(page, /^\d+年\d+月$/).click()
  await getButton(page, '上个月').click()
  // Every month has a 15th, so this choice works whatever the date of the test run.
  await getButton(page, /月15日$/).click()
  await expect(getTopPage(page)).toContainText('已打卡人数 0/2')
  await getButton(page, /^\d+年\d+月$/).click()
  await expect(getButton(page, '下个月')).toBeVisible()
  await getButton(page, '回今天').click()
  await expect(getTopPage(page)).toContainText('已打卡人数 1/2')
  // An absence check passes at once on a page that is still loading. Here the preceding line has
  // already waited for the day's figures.
  await expect(getButton(page, '删除小鹿妈妈')).toHaveCount(0)
  await getButton(page, '删除麦穗妈妈').click()
  await page.getByRole('button', { name: '确认' }).click()
  // The friend's check-in goes together with the membership, so 1/2 turns into 0/1 and not 1/1.
  await expect(getTopPage(page)).toContainText('已打卡人数 0/1')
  await tapBack(page)
  await expect(getTopPage(page)).toContainText('暂无数据哦~')

  // The first confirmation fails and leaves the dialog open, so the second tap on 确认 needs no new
  // tap on 删除计划.
  server.overrideResponse('deletePlan', { code: 1, msg: '服务繁忙' })
  await getButton(page, '删除计划').click()
  await page.getByRole('button', { name: '确认' }).click()
  await expect.poll(getToasts).toContain('服务繁忙')
  await page.getByRole('button', { name: '确认' }).last().click()
  await expect(page).toHaveURL(/pages\/index\/Index/)
})

test('an invited member joins, checks in with photos, and finds the post in the circle', async ({
  startApp,
  server,
  getToasts,
}) => {
  test.slow()
  const page = await startApp({
    path: '/pages/home/planDetail/PlanDetail?planId=2&promoteId=1003&isShare=1',
    user: 'newUser',
  })
  await getButton(page, '查看更多').click()
  await expect.poll(getToasts).toContain('您未加入该计划，无法查看')
  // Starts listening before the tap, because a request sent before the listener exists would be
  // missed and the test would wait in vain.
  const joining = page.waitForRequest('**/addPlan')
  await getButton(page, '加入').click()
  expect((await joining).postDataJSON()).toMatchObject({ source: '2', cateId: '2' })
  await getTopPage(page).getByText('打卡', { exact: true }).waitFor()
  // The second half of a double tap lands where 加入 was and 打卡 is now. It must not start a
  // check-in, or the invitation button would be out of reach.
  await tapSamePosition(page)
  await getButton(page, '邀请').last().click()
  await expect.poll(getToasts).toContain('该计划仅创建人可以邀请')

  await getButton(page, '打卡').click()
  const note = getTopPage(page).getByPlaceholder('请输入打卡心得...')
  await note.fill('这是特效药')
  await addPhotos(page, 2)
  // The second photo's delete button shows that both photos have arrived. Submitting earlier could
  // send fewer than the two expected below.
  await expect(getButton(page, '删除图片2')).toBeVisible()
  await getButton(page, '打卡').click()
  // The refused text is shown with its marked words over the field, and has to be tapped away
  // before the field can be filled again.
  await getButton(page, /这是特效药/).click()
  await note.fill('刷得很干净')
  await getButton(page, '打卡').click()
  await expect(getButton(page, '已打卡')).toBeVisible()
  const entry = getTopPage(page).getByRole('article').filter({ hasText: '刷得很干净' })
  await expect(entry.getByAltText('打卡照片')).toHaveCount(2)

  await getButton(page, /我的打卡/).click()
  await expect(getButton(page, /有记录/)).toHaveText('今')
  await expect(getTopPage(page)).toContainText('刷得很干净')

  // Index 1 is the second seeded plan, the one just joined, and its last check-in is the one this
  // test made.
  const { postId } = plans(server.db)[1].checkIns.at(-1)!.post!
  await page.goto(`${server.url}/#/pages/cycle/trendDetail/TrendDetail?postId=${postId}`)
  await getButton(page, /早晚刷牙/).click()
  await expect(getTopPage(page)).toContainText('共享计划')
})

test('a quick check-in goes out once, and an edit never saves defaults', async ({ startApp, server, getToasts }) => {
  const page = await startApp({ path: '/pages/home/smallTarget/SmallTarget', user: 'main' })
  const row = getTopPage(page).getByRole('listitem').filter({ hasText: '早睡早起' })
  // Both clicks run in one browser task, before any response can arrive. Two Playwright clicks
  // would leave time between them for the button to change.
  await row.getByRole('button').evaluate((one: HTMLElement) => [one.click(), one.click()])
  await expect(row.getByRole('button')).toHaveText('已打卡')
  // Compares the whole list of toasts, so a second check-in would show up as a second entry.
  expect(await getToasts()).toEqual(['打卡成功'])

  await getTopPage(page).getByRole('tab', { name: '计划' }).click()
  await getButton(page, '每天八杯水').click()
  // This answer has a name but no settings. The page must offer a reload instead of a form,
  // because a form filled with defaults could overwrite the saved plan.
  server.overrideResponse('getUserPlanInfo', { data: { name: '每天八杯水' } })
  await getButton(page, '编辑计划').click()
  await expect(getButton(page, '重新加载')).toBeVisible()
  await expect(getButton(page, '确定')).toHaveCount(0)
  await getButton(page, '重新加载').click()
  await expect(getButton(page, '周一')).toBeDisabled()
  await getTopPage(page).getByLabel('每天可多次打卡').click()
  await getButton(page, '确定').click()
  // The user has already checked in today, so this button appears only because the edit allowed
  // several check-ins a day.
  await expect(getButton(page, '再次打卡')).toBeVisible()
  await expect(getTopPage(page)).toContainText('00:00-24:00')
})

test('an older goal takes a check-in after an empty answer, and reports the campaign’s task', async ({
  startApp,
  server,
}) => {
  // The stored activity type is JSON text. Its `target` of 7 comes back as the `taskType` '7' in
  // the report below.
  const records = { newDaysActivityId: 1, newDaysActivityType: '{"target":7}' }
  const page = await startApp({
    path: '/pages/home/targetRankeDetail/TargetRankeDetail?id=1&title=喝水',
    user: 'main',
    localStorage: records,
  })
  await getTopPage(page).getByRole('tab', { name: '打卡日历' }).click()
  // An answer without data doesn't count as a check-in, so the button stays usable for the second
  // tap.
  server.overrideResponse('submitClock', { data: null })
  await getButton(page, '打卡').click()
  const report = page.waitForRequest(/fulfilTask/)
  await getButton(page, '打卡').click()
  expect((await report).postDataJSON()).toMatchObject({ taskType: '7' })
  await expect(getTopPage(page)).toContainText(/坚持天数\s*19/)
  // Asks the browser for the date, since the test process may be in another time zone. The
  // calendar pads it to two digits, such as 05.
  const today = await page.evaluate(() => String(new Date().getDate()).padStart(2, '0'))
  await expect(getTopPage(page).locator('mark').last()).toHaveText(today)
})

test('an older goal is added from its catalogue, also after a refusal and an empty answer', async ({
  startApp,
  server,
  getToasts,
}) => {
  const page = await startApp({ path: '/pages/home/addTarget/AddTarget', user: 'newUser' })
  await getButton(page, /亲子共读/).click()
  // The first try is refused, the second gets an empty answer and the third succeeds. The two
  // failures have different toasts, and the page must allow another try after each.
  server.overrideResponse('addGoal', { code: 1, msg: '请稍后' })
  await getButton(page, '添加目标').click()
  await expect.poll(getToasts).toContain('添加失败')
  server.overrideResponse('addGoal', { data: null })
  await getButton(page, '添加目标').click()
  await expect.poll(getToasts).toContain('网络异常，还没有添加成功，请再试一次')
  await getButton(page, '添加目标').click()
  await getButton(page, /亲子共读\s*65人坚持/).click()
  await expect.poll(getToasts).toContain('目标已添加')
})

test('yesterday’s check-in isn’t today’s, also when the first call of the morning is lost', async ({
  startApp,
  server,
  page,
}) => {
  test.slow()
  // Gives the goal a check-in for today, so its page has something that must disappear on the next
  // day.
  await createApiClient('main', server.db)('submitClock', { id: 1 })
  for (const [path, call, done] of [
    ['/pages/home/smallTarget/SmallTarget', 'getUserClockInList', '已打卡'],
    ['/pages/home/personalPlanDetail/PersonalPlanDetail?planId=4', 'getPlanDetails', '已打卡'],
    ['/pages/home/targetRankeDetail/TargetRankeDetail?id=1', 'getRankDetail', '今日打卡时间'],
  ]) {
    // Puts the server and the browser back on the real day, so that each round starts today and
    // ends tomorrow.
    server.db.now = Date.now
    await page.clock.setSystemTime(Date.now())
    await startApp({ path, user: 'main' })
    const yesterdays = getTopPage(page).getByText(done, { exact: true })
    await expect(yesterdays.last(), path).toBeVisible()
    // The first call of the new day fails. The page must then show the reload button and not
    // yesterday's state.
    server.overrideResponse(call, { status: 500 })
    await returnNextDay(page, server)
    await getButton(page, '重新加载').click()
    await expect(getButton(page, '打卡').last(), path).toBeEnabled()
    await expect(yesterdays, path).toHaveCount(0)
  }
})

test('what stands open at midnight goes on to the new day', async ({ startApp, server, page }) => {
  test.slow()
  // The phones of the tests are in China.
  const tomorrow = Math.ceil((Date.now() + 8 * HOUR) / DAY) * DAY - 8 * HOUR
  // The fake clock has to be in place before the app starts, so that the app's timers follow it
  // and `runFor` can fire them.
  await page.clock.install()
  for (const [path, call, field] of [
    ['/pages/dietPlan/dietHome/DietHome', 'foodHomePage', 'flagDate'],
    ['/pages/home/myClick/MyClick?planId=3&type=2', 'getUserPlanLog', 'dataTime'],
    ['/pages/home/participant/Participant?planId=3', 'getPlanDate', 'time'],
    ['/pages/home/personalPlanDetail/PersonalPlanDetail?planId=4', 'getPlanLog', 'selectDay'],
    ['/pages/home/smallTarget/SmallTarget', 'getUserClockInList'],
  ]) {
    // `tomorrow` is the next midnight in China. At 17:00 UTC it is 01:00 there, so adding 8 hours
    // gives 25, rounding up gives 48, and subtracting 8 gives 40, which is 16:00 UTC on the next
    // day.
    await page.clock.setSystemTime(tomorrow - 10_000)
    await startApp({ path, user: 'main' })
    await expect.poll(() => getSentFields(server, call).length, path).toBe(1)
    // Runs from ten seconds before midnight to five seconds after it. The first request must
    // already be counted, or it could be taken for the one of the new day.
    await page.clock.runFor(15_000)
    await expect.poll(() => getSentFields(server, call).length, path).toBe(2)
    if (field) expect(getSentFields(server, call)[1][field], path).toBe(String(tomorrow))
  }
})
