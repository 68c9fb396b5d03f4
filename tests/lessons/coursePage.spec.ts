/** Tests the page of a course: its buttons and links, and when the app reports the course as studied. */

import { expect, test } from '../support/app.ts'
import { getButton, getSentFields, getTopPage, tap, tapOnScreen } from '../support/pageActions.ts'
import {
  expectLesson,
  FREE_COURSE_ID,
  getCoursePath,
  PAGE_END,
  scrollTo,
  SECOND_COURSE_ID,
  SECOND_COURSE_TITLE,
  TEACHER_COURSE_PATH,
} from './lessonPages.ts'

const WITHDRAWN_COURSE_ID = 2066
const SECOND_COURSE_PATH = getCoursePath(SECOND_COURSE_ID)

test('after a failed request, the user can load the course again', async ({ startApp, server }) => {
  server.overrideNextResponse('getCourseDetail', { status: 500 })
  const page = await startApp({ path: SECOND_COURSE_PATH, user: 'learner' })
  await tap(page, '重新加载')
  await expectLesson(page, SECOND_COURSE_TITLE)
})

test('a withdrawn course leads to the home tab', async ({ startApp }) => {
  const page = await startApp({ path: getCoursePath(WITHDRAWN_COURSE_ID), user: 'learner' })
  await expect(page.getByText('该课程已下架').first()).toBeVisible()
  await expect(page).toHaveURL(/pages\/index\/Index/)
})

test('the first course has no previous one', async ({ startApp }) => {
  const page = await startApp({ path: getCoursePath(FREE_COURSE_ID), user: 'learner' })
  await tap(page, '上一篇')
  // The app shows the same message at both ends of the list.
  await expect(page.getByText('已经是最后一篇了')).toBeVisible()
})

test('the next course opens in place of the current one', async ({ startApp }) => {
  const page = await startApp({ path: getCoursePath(FREE_COURSE_ID), user: 'learner' })
  await tap(page, '下一篇')
  await expectLesson(page, SECOND_COURSE_TITLE)
  await expect(page).toHaveURL(new RegExp(`courseId=${SECOND_COURSE_ID}&teacher=1&order=desc`))
  // The back button has this name if there is no page below.
  await expect(getButton(page, '回到首页')).toBeVisible()
})

test('links in the text open lessons and web pages inside the app', async ({ startApp, server }) => {
  const lessonLink = `<a href="${SECOND_COURSE_PATH}">另一课</a>`
  const webLink = '<a href="https://example.com/a?b=1">网页</a>'
  const courseContent = `<p>${lessonLink} ${webLink}</p>`
  server.overrideNextResponse('getCourseDetail', {
    data: { courseId: 1, columnId: 11, writerId: 1, shelves: true, courseTitle: '春天', courseContent },
  })
  const page = await startApp({ path: getCoursePath(1), user: 'learner' })
  await page.getByRole('link', { name: '另一课' }).click()
  await expectLesson(page, SECOND_COURSE_TITLE)
  await tapOnScreen(page, '返回')
  await page.getByRole('link', { name: '网页' }).click()
  await expect(page).toHaveURL(/ShopWebView/)
})

test('a favorite course is still marked after a reload', async ({ startApp, getToasts }) => {
  const page = await startApp({ path: TEACHER_COURSE_PATH, user: 'learner' })
  await tap(page, '收藏')
  await expect.poll(getToasts).toContain('收藏成功')
  await page.reload()
  await tap(page, '已收藏')
  await expect.poll(getToasts).toContain('取消收藏成功')
  await expect(getButton(page, '收藏')).toBeVisible()
})

test('the back-to-top button disappears after a moment', async ({ startApp }) => {
  const page = await startApp({ path: getCoursePath(FREE_COURSE_ID), user: 'main' })
  const backToTopButton = getButton(page, '回到顶部')
  // The messages are inside the article of the lesson. They are the last part of the page that is loaded.
  const firstMessage = getTopPage(page).locator('article article').first()
  await expect(firstMessage).toBeAttached()
  await scrollTo(page, 1500)
  await expect(backToTopButton).toBeVisible()
  await expect(backToTopButton).toBeHidden()
})

test.describe('reports of studied courses', () => {
  /** The app measures the position of the messages only a second after they have loaded. */
  const MEASURING_DELAY_MS = 1200
  /** Enough for the app to handle a scroll event, and to send a report. */
  const REPORTING_DELAY_MS = 200
  const REPORT_ENDPOINT = 'v1.0/complete'
  const FREE_SPORTS_COURSE_ID = 2031

  test('a course is reported as studied once, when the user has scrolled down to the messages', async ({
    startApp,
    server,
  }) => {
    // The messages may be loaded long before the text above them.
    server.overrideNextResponse('getCourseDetail', { delayMs: 1500 })
    const getReports = () => getSentFields(server, REPORT_ENDPOINT)
    const page = await startApp({ path: getCoursePath(FREE_SPORTS_COURSE_ID), user: 'learner' })
    await expectLesson(page, '十分钟亲子运动，在家就能做')
    await page.waitForTimeout(MEASURING_DELAY_MS)
    const POSITION_ABOVE_MESSAGES = 300
    await scrollTo(page, POSITION_ABOVE_MESSAGES)
    await page.waitForTimeout(REPORTING_DELAY_MS)
    expect(getReports()).toEqual([])

    // The second visit to the end must not be reported.
    for (const position of [PAGE_END, 0, PAGE_END]) {
      await scrollTo(page, position)
      await page.waitForTimeout(REPORTING_DELAY_MS)
    }
    // In these reports, the server calls a course an article.
    expect(getReports()).toMatchObject([{ pkId: String(FREE_SPORTS_COURSE_ID), type: 'article' }])
  })

  // Browsers round the scroll position, so a page may seem to end a fraction of a pixel too early. Whether it does
  // depends on the size of the screen and on the length of the text, so this tests several combinations.
  for (const { width, height, courseId } of [
    { width: 375, height: 812, courseId: 2002 },
    { width: 393, height: 852, courseId: 2003 },
    { width: 412, height: 915, courseId: 2004 },
  ]) {
    test(`a course without messages is reported at the end of the page, on a screen of ${width} × ${height}`, async ({
      startApp,
      server,
      page,
    }) => {
      await page.setViewportSize({ width, height })
      server.overrideNextResponse('getHomeworkPostList', { data: { circlePostVoList: [] } })
      await startApp({ path: getCoursePath(courseId), user: 'learner' })
      await expect(page.getByText('暂无数据')).toBeAttached()
      await scrollTo(page, PAGE_END)
      await expect.poll(() => getSentFields(server, REPORT_ENDPOINT)).toMatchObject([{ pkId: String(courseId) }])
    })
  }
})
