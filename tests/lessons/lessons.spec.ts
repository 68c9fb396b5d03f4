/*
 * Goes through the lessons in a real browser as different users, from articles and camps to
 * videos, gift courses and rankings. A test starts the app on a path, acts through visible texts
 * and labels, and then checks the page or the requests that the test server has received. Steps of
 * other people go through an API client on the same database, so they need no second browser. Much
 * of the app reacts with a delay, so many checks poll until the expected state is there.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { createApiClient } from '../support/apiClient.ts'
import { getButton, getTopPage, getSentFields, tap } from '../support/pageActions.ts'

/**
 * Waits until the video really plays, because its duration isn't known before it has loaded. Then
 * it jumps to 0.2 seconds before the end, for example to 9.8 in a video of 10 seconds, so that the
 * browser itself reaches the end. The function returns before that, so the caller has to wait for
 * the effects.
 */
async function watchToEnd(page: Page) {
  await tap(page, '播放视频')
  const film = getTopPage(page).locator('video')
  await expect.poll(() => film.evaluate((video: HTMLVideoElement) => video.currentTime)).toBeGreaterThan(0)
  await film.evaluate((video: HTMLVideoElement) => {
    video.currentTime = video.duration - 0.2
  })
}

test('an article is heard and written about, and the message goes on to its poster', async ({ startApp, server }) => {
  // This triples the time limit, because the test goes through several pages one after another.
  test.slow()
  // The sentence has 27 characters, so four of them make 108 and pass the minimum of 100.
  const message = '孩子发烧的那一晚，我照着文章先看他的精神，再记下体温。'.repeat(4)
  const page = await startApp({
    path: '/pages/home/imageAndTextDetails/ImageAndTextDetails?articleId=4001',
    user: 'learner',
  })
  await tap(page, '播放音频')
  await expect(page.getByLabel('正在收听').getByText('发烧了，先看精神再看度数')).toBeVisible()
  await tap(page, '关闭播放器')
  await tap(page, '写留言')
  await page.getByPlaceholder('不能低于100字').fill(message)
  await tap(page, '提交')
  // The page for writing closes by itself after a successful submission, and the article is on top
  // again.
  await expect(page).toHaveURL(/ImageAndTextDetails/)

  await page.getByRole('heading', { name: '用户留言' }).scrollIntoViewIfNeeded()
  // A message is an `article` element inside another one. The filter picks the new message by its
  // first words, whatever other messages are there.
  const mine = page.locator('article article').filter({ hasText: '孩子发烧的那一晚' })
  await mine.getByRole('button', { name: /^分享/ }).click()
  await tap(page, '生成图片')
  await expect(getTopPage(page)).toContainText('长按二维码，打开原文')
  await expect(getTopPage(page)).toContainText(message)
  expect(getSentFields(server, 'submitLesson')).toMatchObject([{ pkId: '4001', type: 'article' }])
})

test('a camp is unlocked by finishing, by a quiz and with friends', async ({ startApp, server, getToasts }) => {
  test.slow()
  const page = await startApp({ path: '/pages/home/zarvicTraining/ZarvicTraining', user: 'learner' })
  await tap(page, '轻松入学训练营')
  await expect.poll(getToasts).toContain('训练营未开启')
  await tap(page, '家庭好习惯训练营')
  // The second lesson is tried before the first one is finished, so the app must insist on the
  // order.
  await tap(page, /^解锁上床前/)
  await expect.poll(getToasts).toContain('请按顺序解锁课程')

  await tap(page, /^三步做好睡前准备/)
  await watchToEnd(page)
  // The video is still playing its last moment here, so the request is awaited by polling.
  await expect.poll(() => getSentFields(server, 'zarvic/complete')).toMatchObject([{ courseId: '7001' }])
  await tap(page, '课程目录')
  await expect(page.getByText('Zarvic积分：10')).toBeVisible()

  await tap(page, /^解锁上床前/)
  await tap(page, '去答题')
  await page.getByRole('radio', { name: '收起电视' }).click()
  // This answer is wrong on purpose, so that the way back to the questions and the mark on the
  // wrong answer are tested too.
  await page.getByRole('radio', { name: '换个花样' }).click()
  await tap(page, '提交答案')
  await tap(page, '去修改')
  await expect(page.getByRole('radio', { name: '换个花样' }).getByLabel('回答错误')).toBeVisible()
  await page.getByRole('radio', { name: '每天都一样' }).click()
  await tap(page, '提交答案')
  await tap(page, '去学习')
  await expect(page.getByRole('heading', { level: 1, name: '上床前闹脾气' })).toBeVisible()
  await tap(page, '课程目录')

  await tap(page, /^播放上床前/)
  await expect(getButton(page, /^暂停上床前/)).toBeVisible()
  await tap(page, '关闭播放器')
  // These two lessons are completed directly on the server, which saves watching them. The loop
  // waits for each one, so they are finished in their order.
  for (const courseId of [7002, 7003]) await createApiClient('learner', server.db)('completeCampLesson', { courseId })

  await tap(page, '解锁十分钟的好早餐')
  await expect(page.getByLabel('待邀请')).toHaveCount(2)
  await tap(page, '去邀请')
  await tap(page, '微信')
  await expect(page.getByRole('dialog', { name: /发送给朋友/ })).toContainText(
    'id=1&stageId=12&shareState=1&promoteId=1004',
  )
  await page.getByRole('button', { name: '确认分享' }).click()
  expect(getSentFields(server, 'ShareCount')).toMatchObject([{ trainingId: '1', stageId: '12' }])
  await page.getByRole('dialog', { name: '邀请朋友' }).getByRole('button', { name: '关闭' }).click()
  // Two invitations are open, so two friends have to open the shared list. Their `shareId` is the
  // 1004 that the shared link above contains as `promoteId`.
  for (const friend of [4, 5])
    await createApiClient(friend, server.db)('getZarvicCourseList', { trainingId: 1, stageId: 12, shareId: 1004 })
  await tap(page, /^十分钟的好早餐/)
  await expect(page.getByRole('heading', { level: 1, name: '十分钟的好早餐' })).toBeVisible()
})

test('who opens an invitation has helped', async ({ startApp, server }) => {
  const page = await startApp({
    path: '/pages/home/zarvicTrainingList/ZarvicTrainingList?id=1&stageId=12&shareState=1&promoteId=1002&isShare=1',
    user: 'salesperson',
  })
  // The list becomes visible once the app has loaded it. Asking the server earlier could be too
  // soon for the help to count.
  await expect(page.getByText('共6课')).toBeVisible()
  // Asks for the same camp and stage as in the link, 1 and 12, but for another user than the one
  // who has opened it.
  const stage = await createApiClient('teamLeader', server.db)('getZarvicTrainingShareStageInfo', {
    trainingId: 1,
    stageId: 12,
  })
  expect(stage.surplusShareCount).toBe(0)
})

test('a video stays on top, and keeps its place under another page', async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/home/videodDetail/videodDetail?videoId=6002', user: 'learner' })
  const film = page.locator('video')
  const time = () => film.evaluate((video: HTMLVideoElement) => video.currentTime)
  await tap(page, '播放视频')
  // Playing for more than a second makes the position clearly different from the start, so a video
  // that begins again would be noticed.
  await expect.poll(time).toBeGreaterThan(1)
  await page.getByText('豆豆说盘子的蓝边也算').scrollIntoViewIfNeeded()
  await expect(film).toBeInViewport({ ratio: 0.99 })
  await tap(page, '写留言')
  await expect(page.getByPlaceholder('不能低于100字')).toBeVisible()
  const place = await time()
  await tap(page, '返回')
  // The second request shows that the lesson is loaded again after the return. The position is
  // compared only after that, because the reload is what could reset the video.
  await expect.poll(() => getSentFields(server, 'getVideoDetail')).toHaveLength(2)
  await expect(film).toBeVisible()
  // The position must be exactly the same, so the video has been paused in the meantime. Returning
  // must not count as another play either.
  expect([await time(), getSentFields(server, 'addPlayCounts').length]).toEqual([place, 1])
})

test('staff comment on the homework under a gift course', async ({ startApp }) => {
  const page = await startApp({
    path: '/pages/home/healthPackageDetail/HealthPackageDetail?courseId=2101',
    user: 'main',
  })
  const homework = page.locator('article article').filter({ hasText: '缺睡眠，缺的是我的' })
  await page.getByRole('heading', { name: '学员作业' }).scrollIntoViewIfNeeded()
  await homework.locator('.face').hover()
  // The menu opens while the button is held down. It must stay open after the release, so that its
  // entry can be clicked.
  await page.mouse.down()
  await expect(page.getByRole('menuitem', { name: '点评' })).toBeVisible()
  await page.mouse.up()
  await page.getByRole('menuitem', { name: '点评' }).click()
  await page.getByPlaceholder('请输入评论内容').fill('大人先睡好，孩子才学得像。')
  await tap(page, '提交')
  await expect(homework).toContainText('助教点评: 大人先睡好')
})

test('a ranking plays in place and in its own order', async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/home/MonthlyFocusDetail/MonthlyFocusDetail?type=audio', user: 'learner' })
  // The order comes from the server and isn't fixed in the test, so the test follows the ranking
  // in the database.
  const { mainRankVOList: [first, second] = [] } = await createApiClient('learner', server.db)('getMainRankList', {
    rankType: 3,
  })
  await tap(page, `播放${first.title}`)
  await expect(getButton(page, `暂停${first.title}`)).toBeVisible()
  await tap(page, '下一篇')
  await expect(getButton(page, `暂停${second.title}`)).toBeVisible()
  // The button of the first entry offers to play again, so the two recordings don't play at the
  // same time.
  await expect(getButton(page, `播放${first.title}`)).toBeVisible()
  // A tap on this part of the entry opens the lesson instead of playing it, and the link hands on
  // the order of the ranking.
  await page.getByRole('listitem').first().getByText('人学习').click()
  await expect(page).toHaveURL(new RegExp(`audioId=${first.id}&order=desc`))
})
