import { confirmShare, hearToEnd, watchSounds, web } from '../campaigns/walking.ts'
import { expect, test } from '../support/app.ts'
import { tapBack, getButton, getTopPage } from '../support/pageActions.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('what a member does all over the app finishes the campaign’s tasks, and earns a ticket', async ({
  page,
  startApp,
  server,
  getToasts,
}) => {
  test.setTimeout(180_000)
  await watchSounds(page)
  await startApp({
    path: '/pages/grow/webView/WebView?id=1&type=1&linkUrl=/pages/home/newDayActivity/NewDayActivity',
    user: 'main',
  })
  const reported = (code: number) =>
    page.waitForResponse(
      (answer) => answer.url().endsWith('/fulfilTask') && answer.request().postDataJSON().taskType === String(code),
    )
  const playFirst = () =>
    getButton(page, /^播放./)
      .first()
      .click()

  await test.step('from the campaign’s web page', async () => {
    const task = (name: string) => web(page).locator('.row', { hasText: name }).getByRole('button')
    await task('听一条健康音频').click()
    await playFirst()
    await Promise.all([reported(2), hearToEnd(page)])
    await tapBack(page)
    await expect(task('听一条健康音频')).toHaveText('已完成')

    await Promise.all([reported(4), task('分享活动').click()])
    await confirmShare(page)
    await expect(task('分享活动')).toHaveText('已完成')
  })

  await page.goto(`${server.url}/#/pages/home/newDayActivity/NewDayActivity?activityId=1`)
  const task = (name: string) => getTopPage(page).locator('li', { hasText: name }).getByRole('button')

  await test.step('a course is heard, and a message under it liked', async () => {
    await task('学完一节课').click()
    await getButton(page, '播放音频').click()
    await Promise.all([reported(3), hearToEnd(page)])
    await tapBack(page)
    await task('为留言点赞').click()
    const like = getTopPage(page).getByRole('button', { name: /^点赞/, pressed: false }).first()
    await Promise.all([reported(5), reported(10), like.click()])
    await tapBack(page)
  })

  await test.step('a camp’s lesson is heard', async () => {
    await task('学一节训练营课').click()
    await getButton(page, /家庭好习惯训练营/).click()
    await playFirst()
    await Promise.all([reported(6), hearToEnd(page)])
    await tapBack(page)
    await tapBack(page)
  })

  await test.step('a goal is checked in on', async () => {
    await task('小目标打卡').click()
    await Promise.all([reported(7), getButton(page, '打卡').click()])
    await tapBack(page)
  })

  await test.step('a video is watched and written under', async () => {
    await task('看完一个视频').click()
    await getButton(page, '播放视频').click()
    await Promise.all([reported(8), hearToEnd(page)])
    await getButton(page, '写留言').click()
    await getTopPage(page).getByRole('textbox').fill('跟着视频做了一遍，孩子很喜欢，明天继续。'.repeat(6))
    await Promise.all([reported(9), getButton(page, '提交').click()])
    await expect(page).toHaveURL(/videodDetail/)
    await tapBack(page)
  })

  await expect(getButton(page, '去完成')).toHaveCount(0)

  server.overrideResponse('getLotteryTicket', { code: 1, msg: '服务繁忙' })
  await getButton(page, '领取抽奖券').click()
  await expect.poll(getToasts).toContain('服务繁忙')
  await expect(getButton(page, '立即收下')).toHaveCount(0)
  await getButton(page, '领取抽奖券').click()
  const code = await getTopPage(page).getByRole('dialog').locator('strong').innerText()
  await getButton(page, '立即收下').click()
  await expect(getButton(page, '今日已领取抽奖券')).toBeDisabled()
  await expect(getTopPage(page).getByRole('cell', { name: code })).toBeVisible()
})
