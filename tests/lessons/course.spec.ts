/*
 * Runs the app in a browser and checks the page of a course: homework, favourites, playback,
 * reports of studied courses, navigation and failures. Each test starts the app at a path that
 * `at` builds, acts as a user would, and then looks at the screen, the URL or the requests that
 * the server has received. Where the usual data doesn't fit, the test overrides a response before
 * it starts the app, because the page requests the course while it opens.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { tapAnywhere, getSentFields } from '../support/pageActions.ts'

/**
 * `more` is appended as it is, so it has to begin with `&`.
 */
const at = (courseId: number, more = '') => `/pages/home/courseDetail/CourseDetail?courseId=${courseId}${more}`
/**
 * Returns the promise of the expectation, so callers have to await it. If several headings match,
 * `last()` takes the one that comes latest in the document.
 */
const title = (page: Page, text: string) =>
  expect(page.getByRole('heading', { level: 1, name: text }).last()).toBeVisible()
const toBoard = (page: Page) => page.getByRole('heading', { name: '学员作业' }).scrollIntoViewIfNeeded()

const HOMEWORK = '昨晚咳嗽，我按课上说的记了时间，心里踏实多了。'

test('homework is written, kept while it is unfinished, and stands under the course', async ({
  startApp,
  getToasts,
}) => {
  const page = await startApp({ path: at(2041, '&teacher=102'), user: 'learner' })
  // A locator searches again at each use, so this one can be created before the box exists, and
  // still works after the reload.
  const box = page.getByPlaceholder('不能低于15字').last()
  await tapAnywhere(page, '写作业')
  // Four characters are below the minimum of 15, so the text is refused and stays a draft.
  // `HOMEWORK` has 23.
  await box.fill('还没写完')
  await tapAnywhere(page, '提交')
  await expect(page.getByText('留言不能少于15字')).toBeVisible()
  await tapAnywhere(page, '返回')
  await tapAnywhere(page, '写作业')
  await expect(box).toHaveValue('还没写完')
  await page.reload()
  await expect(box).toHaveValue('还没写完')

  // This text is long enough, so what stops it is the added part. The same homework without that
  // part is accepted below.
  await box.fill(`${HOMEWORK}想加微信聊聊`)
  await tapAnywhere(page, '提交')
  await expect(page.getByText('敏感词提示')).toBeVisible()
  await box.fill(HOMEWORK)
  await tapAnywhere(page, '提交')
  await expect.poll(getToasts).toContain('提交成功')
  await expect(page).toHaveURL(/index\/Index/) // since the reload there is no page below
  // Changes just the part after `#`, so the browser doesn't load the document again.
  await page.goto(page.url().replace(/#.*/, `#${at(2041)}`))
  await toBoard(page)
  await tapAnywhere(page, /留言筛选/)
  await page.getByRole('menuitemradio', { name: '按倒序' }).click()
  await expect(page.locator('article article').filter({ hasText: '点头像' }).first()).toContainText(HOMEWORK)
})

test('coming back from writing loads the board afresh; a favourite stays one', async ({ startApp, getToasts }) => {
  const page = await startApp({ path: at(2041, '&teacher=102'), user: 'learner' })
  await tapAnywhere(page, '收藏')
  await expect.poll(getToasts).toContain('收藏成功')
  await tapAnywhere(page, '写作业')
  await page.getByPlaceholder('不能低于15字').fill(HOMEWORK)
  await tapAnywhere(page, '提交')
  // Here the course is still below the page for writing, so submitting leads back to it, and not
  // to the home tab as in the test above.
  await expect(page).toHaveURL(/CourseDetail/)
  await toBoard(page)
  await expect(page.getByText(HOMEWORK)).toBeVisible()
  // The reload discards what the page holds in memory, so the mark has to be restored from
  // elsewhere.
  await page.reload()
  await tapAnywhere(page, '已收藏')
  await expect.poll(getToasts).toContain('取消收藏成功')
  // Without `exact`, the name would also match the button 已收藏, and the test could pass although
  // the course is still a favourite.
  await expect(page.getByRole('button', { name: '收藏', exact: true })).toBeVisible()
})

test('film and sound take turns, and a popup keeps the film’s place', async ({ startApp, server }) => {
  const page = await startApp({ path: at(2001), user: 'learner' })
  const film = page.getByLabel('课程视频')
  const state = () => film.evaluate((video: HTMLVideoElement) => ({ paused: video.paused, time: video.currentTime }))
  await tapAnywhere(page, '播放音频')
  await expect(page.getByText('00:01/')).toBeVisible()
  await tapAnywhere(page, '播放视频')
  await expect(page.getByRole('button', { name: '播放音频' })).toBeVisible()
  // The film has to move away from zero first. Otherwise the comparison of its place after the
  // popup would prove nothing.
  await expect.poll(async () => (await state()).time).toBeGreaterThan(0.6)

  await tapAnywhere(page, '立即加入')
  await expect(film).toBeHidden()
  const { paused, time } = await state()
  expect(paused).toBe(true)
  await page.getByRole('dialog', { name: '加入学习群' }).getByRole('button', { name: '关闭' }).click()
  await expect(film).toBeVisible()
  // The times can be compared exactly because the film has to stay paused after the popup closes.
  expect((await state()).time).toBe(time)
  await tapAnywhere(page, '播放音频')
  expect((await state()).paused).toBe(true)
  expect(getSentFields(server, 'course/complete')).toEqual([])
})

test('a stream that the phone can’t play gives way to the plain film', async ({ startApp, server }) => {
  // The two addresses differ: the stream points to `none.mp4`, and the plain film to
  // `goodnight.webm`. The test expects the time to advance, which takes a film that really plays.
  server.overrideResponse('getCourseDetail', {
    data: {
      courseId: 1,
      columnId: 11,
      writerId: 1,
      shelves: true,
      courseTitle: '春天',
      videoAddress: `${server.url}/media/goodnight.webm`,
      videoM3u8Url: `${server.url}/media/none.mp4`,
    },
  })
  const page = await startApp({ path: at(1), user: 'learner' })
  await tapAnywhere(page, '播放视频')
  await expect
    .poll(() => page.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime))
    .toBeGreaterThan(0)
})

test('the sample ends with an offer, which leads to the column of the teacher', async ({ startApp }) => {
  const page = await startApp({ path: at(2043), user: 'learner' })
  await tapAnywhere(page, '播放音频')
  const slider = page.getByRole('slider', { name: '音频播放进度' })
  await expect(slider).toBeEnabled()
  // Jumps to the end, so the test doesn't have to wait until the sample has been played.
  await slider.fill('100')
  await expect(page.getByRole('heading', { name: '购买课程学习完整内容' })).toBeVisible()
  // The next lesson stands in the player, and waits.
  await expect(page.getByLabel('正在收听').getByText('咳嗽拖了两周，要不要紧')).toBeVisible()
  // The selector needs the exact label 播放, so a button such as 播放音频 doesn't match. A play button
  // here means that the next lesson hasn't started.
  await expect(page.getByLabel('正在收听').locator('[aria-label=播放]')).toBeVisible()
  await tapAnywhere(page, '立即购买')
  await expect(page.getByText('立即支付')).toBeVisible()
  await expect(page.getByText('¥129').last()).toBeVisible()
})

test('who has read down to the messages has studied, once', async ({ startApp, server }) => {
  server.overrideResponse('getCourseDetail', { delayMs: 1500 }) // the messages may be there long before the text
  const page = await startApp({ path: at(2031), user: 'learner' })
  // The function runs in the browser and can't see `top`, so the position is passed as an
  // argument.
  const scroll = (top: number) =>
    page.locator('.scroller').evaluate((box, to) => {
      box.scrollTop = to
    }, top)
  await title(page, '十分钟亲子运动，在家就能做')
  await page.waitForTimeout(1200) // the place of the messages is measured when pictures have settled
  await scroll(300)
  // That nothing is sent can't be polled for, so the test gives the app a moment to react before
  // it looks.
  await page.waitForTimeout(200)
  expect(getSentFields(server, 'v1.0/complete')).toEqual([])
  // The browser limits 99,999 to the end of the page. The second visit to the end must not add a
  // report: the expected array has one entry, and its length is compared too.
  for (const top of [99_999, 0, 99_999]) {
    await scroll(top)
    await page.waitForTimeout(200)
  }
  expect(getSentFields(server, 'v1.0/complete')).toMatchObject([{ pkId: '2031', type: 'article' }])
})

test('who has read to the end has studied, however few messages there are', async ({ startApp, server, page }) => {
  for (const [width, height, courseId] of [
    [375, 812, 2002],
    [393, 852, 2003],
    [412, 915, 2004],
  ]) {
    await page.setViewportSize({ width, height })
    server.overrideResponse('getHomeworkPostList', { data: { circlePostVoList: [] } })
    await startApp({ path: at(courseId), user: 'learner' })
    await expect(page.getByText('暂无数据')).toBeAttached()
    await page.locator('.scroller').evaluate((box) => {
      box.scrollTop = box.scrollHeight
    })
    // The rounds share one test, so reports of earlier courses may still be in the list. The
    // latest one has to belong to this course.
    await expect.poll(() => getSentFields(server, 'v1.0/complete').at(-1)).toMatchObject({ pkId: String(courseId) })
  }
})

test('the way to the top doesn’t stay on the buttons under it', async ({ startApp }) => {
  const page = await startApp({ path: at(2001), user: 'main' })
  const toTop = page.getByRole('button', { name: '回到顶部' })
  await expect(page.locator('article article').first()).toBeAttached() // the messages come last
  await page.locator('.scroller').evaluate((box) => {
    box.scrollTop = 1500
  })
  // The order matters: the button has to be seen first, since the second expectation would also
  // hold before it appears.
  await expect(toTop).toBeVisible()
  await expect(toTop).toBeHidden()
})

test('the neighbours open in this page’s place, and the ends say so', async ({ startApp }) => {
  const page = await startApp({ path: at(2001), user: 'learner' })
  // Course 2001 is at one end of the list, so this shows a message and leaves the page open for
  // the next tap.
  await tapAnywhere(page, '上一篇')
  await expect(page.getByText('已经是最后一篇了')).toBeVisible()
  await tapAnywhere(page, '下一篇')
  await title(page, '几点睡比睡多久更重要吗')
  await expect(page).toHaveURL(/courseId=2002&teacher=1&order=desc/)
  await expect(page.getByRole('button', { name: '回到首页' }).last()).toBeVisible()
})

test('links in the text stay inside the app', async ({ startApp, server }) => {
  const courseContent = `<p><a href="${at(2002)}">另一课</a> <a href="https://example.com/a?b=1">网页</a></p>`
  server.overrideResponse('getCourseDetail', {
    data: { courseId: 1, columnId: 11, writerId: 1, shelves: true, courseTitle: '春天', courseContent },
  })
  const page = await startApp({ path: at(1), user: 'learner' })
  await page.getByRole('link', { name: '另一课' }).click()
  // Course 2002 has to show its own title, so the override must not apply to this second request.
  await title(page, '几点睡比睡多久更重要吗')
  await tapAnywhere(page, '返回')
  await page.getByRole('link', { name: '网页' }).click()
  await expect(page).toHaveURL(/ShopWebView/)
})

test('a failed load can be tried again', async ({ startApp, server }) => {
  server.overrideResponse('getCourseDetail', { status: 500 })
  const page = await startApp({ path: at(2002), user: 'learner' })
  await tapAnywhere(page, '重新加载')
  // The title can appear only if the second request is answered normally, and not with the 500
  // again.
  await title(page, '几点睡比睡多久更重要吗')
})

test('a course off the shelf leads home', async ({ startApp }) => {
  const page = await startApp({ path: at(2066), user: 'learner' })
  await expect(page.getByText('该课程已下架').first()).toBeVisible()
  await expect(page).toHaveURL(/pages\/index\/Index/)
})

test('without a network nobody is called barred, and the page for writing stays closed', async ({ startApp }) => {
  const page = await startApp({ path: at(2002), user: 'learner' })
  await title(page, '几点睡比睡多久更重要吗')
  // The course has to be loaded before the network goes, so that the failure concerns just the tap
  // on the button.
  await page.context().setOffline(true)
  await tapAnywhere(page, '写作业')
  await expect(page.getByRole('status').getByText('网络异常')).toBeVisible()
  // This count is already zero before the app reacts, so it means something only after the network
  // error has appeared.
  await expect(page.getByText('拉黑')).toHaveCount(0)
  await expect(page).toHaveURL(/CourseDetail/)
})

test.describe('on iOS', () => {
  test.use({ os: 'ios' })
  test('a guest reads, and logs in to write', async ({ startApp }) => {
    // Without `user`, the app starts for a guest. Closing the login has to lead back to the same
    // course.
    const page = await startApp({ path: at(2002) })
    await title(page, '几点睡比睡多久更重要吗')
    await tapAnywhere(page, '写作业')
    await expect(page).toHaveURL(/AppLogin/)
    await tapAnywhere(page, '关闭')
    await title(page, '几点睡比睡多久更重要吗')
  })
})
