import { confirmShare, hearToEnd, watchSounds, web } from '../campaigns/walking.ts'
import { expect, test } from '../support/app.ts'
import { back, button, onTop } from '../support/onScreen.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('what a member does all over the app finishes the campaign’s tasks, and earns a ticket', async ({
  page,
  start,
  server,
  toasts,
}) => {
  test.setTimeout(180_000)
  await watchSounds(page)
  await start({
    path: '/pages/grow/webView/WebView?id=1&type=1&linkUrl=/pages/home/newDayActivity/NewDayActivity',
    user: 0,
  })
  const reported = (code: number) =>
    page.waitForResponse(
      (answer) => answer.url().endsWith('/fulfilTask') && answer.request().postDataJSON().taskType === String(code),
    )
  const playFirst = () =>
    button(page, /^播放./)
      .first()
      .click()

  await test.step('from the campaign’s web page', async () => {
    const task = (name: string) => web(page).locator('.row', { hasText: name }).getByRole('button')
    await task('听一条健康音频').click()
    await playFirst()
    await Promise.all([reported(2), hearToEnd(page)])
    await back(page)
    await expect(task('听一条健康音频')).toHaveText('已完成')

    await Promise.all([reported(4), task('分享活动').click()])
    await confirmShare(page)
    await expect(task('分享活动')).toHaveText('已完成')
  })

  await page.goto(`${server.url}/#/pages/home/newDayActivity/NewDayActivity?activityId=1`)
  const task = (name: string) => onTop(page).locator('li', { hasText: name }).getByRole('button')

  await test.step('a course is heard, and a message under it liked', async () => {
    await task('学完一节课').click()
    await button(page, '播放音频').click()
    await Promise.all([reported(3), hearToEnd(page)])
    await back(page)
    await task('为留言点赞').click()
    const like = onTop(page).getByRole('button', { name: /^点赞/, pressed: false }).first()
    await Promise.all([reported(5), reported(10), like.click()])
    await back(page)
  })

  await test.step('a camp’s lesson is heard', async () => {
    await task('学一节训练营课').click()
    await button(page, /家庭好习惯训练营/).click()
    await playFirst()
    await Promise.all([reported(6), hearToEnd(page)])
    await back(page)
    await back(page)
  })

  await test.step('a goal is checked in on', async () => {
    await task('小目标打卡').click()
    await Promise.all([reported(7), button(page, '打卡').click()])
    await back(page)
  })

  await test.step('a video is watched and written under', async () => {
    await task('看完一个视频').click()
    await button(page, '播放视频').click()
    await Promise.all([reported(8), hearToEnd(page)])
    await button(page, '写留言').click()
    await onTop(page).getByRole('textbox').fill('跟着视频做了一遍，孩子很喜欢，明天继续。'.repeat(6))
    await Promise.all([reported(9), button(page, '提交').click()])
    await expect(page).toHaveURL(/videodDetail/)
    await back(page)
  })

  await expect(button(page, '去完成')).toHaveCount(0)

  server.overrideResponse('getLotteryTicket', { code: 1, msg: '服务繁忙' })
  await button(page, '领取抽奖券').click()
  await expect.poll(toasts).toContain('服务繁忙')
  await expect(button(page, '立即收下')).toHaveCount(0)
  await button(page, '领取抽奖券').click()
  const code = await onTop(page).getByRole('dialog').locator('strong').innerText()
  await button(page, '立即收下').click()
  await expect(button(page, '今日已领取抽奖券')).toBeDisabled()
  await expect(onTop(page).getByRole('cell', { name: code })).toBeVisible()
})
