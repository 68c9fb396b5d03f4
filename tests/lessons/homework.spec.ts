/** Tests the homework that users write about a course, and the comments of moderators. */

import type { Locator, Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { getArticle, getTopPage, tap, tapOnScreen } from '../support/pageActions.ts'
import {
  expectLesson,
  getCoursePath,
  scrollToMessages,
  SECOND_COURSE_ID,
  SECOND_COURSE_TITLE,
  TEACHER_COURSE_PATH,
} from './lessonPages.ts'

const HOMEWORK = '昨晚咳嗽，我按课上说的记了时间，心里踏实多了。'

/** Returns the text field for homework about the course of a teacher. Its placeholder names the shortest length. */
const getTextField = (page: Page) => getTopPage(page).getByPlaceholder('不能低于15字')

/** Keeps the finger on the author's avatar until the menu appears. */
async function openMenuWithLongPress(page: Page, homework: Locator) {
  await homework.locator('.face').hover()
  await page.mouse.down()
  await expect(page.getByRole('menu', { name: '管理' })).toBeVisible()
  await page.mouse.up()
}

test('homework that is too short is rejected, and stays in the form after a reload', async ({
  startApp,
  getToasts,
}) => {
  const page = await startApp({ path: TEACHER_COURSE_PATH, user: 'learner' })
  const unfinishedText = '还没写完'
  await tap(page, '写作业')
  await getTextField(page).fill(unfinishedText)
  await tap(page, '提交')
  await expect(page.getByText('留言不能少于15字')).toBeVisible()
  await tapOnScreen(page, '返回')
  await tap(page, '写作业')
  await expect(getTextField(page)).toHaveValue(unfinishedText)
  await page.reload()
  await expect(getTextField(page)).toHaveValue(unfinishedText)

  await getTextField(page).fill(HOMEWORK)
  await tap(page, '提交')
  await expect.poll(getToasts).toContain('提交成功')
  // The reload has closed the page of the course, so the app can't go back to it and opens the home tab.
  await expect(page).toHaveURL(/index\/Index/)
})

test('homework with a forbidden word can be corrected, and then appears below the course', async ({ startApp }) => {
  const page = await startApp({ path: TEACHER_COURSE_PATH, user: 'learner' })
  await tap(page, '写作业')
  await getTextField(page).fill(`${HOMEWORK}想加微信聊聊`)
  await tap(page, '提交')
  await expect(page.getByText('敏感词提示')).toBeVisible()
  await getTextField(page).fill(HOMEWORK)
  await tap(page, '提交')
  await expect(page).toHaveURL(/CourseDetail/)

  await scrollToMessages(page, '学员作业')
  await expect(page.getByText(HOMEWORK)).toBeVisible()
  await tap(page, /留言筛选/)
  await page.getByRole('menuitemradio', { name: '按倒序' }).click()
  // Each homework is an article inside the article of the course, and has the hint "tap the avatar" (点头像).
  const allHomework = getTopPage(page).locator('article article').filter({ hasText: '点头像' })
  await expect(allHomework.first()).toContainText(HOMEWORK)
})

test('without a network, the write button reports a network error, not a blacklisted user', async ({ startApp }) => {
  const page = await startApp({ path: getCoursePath(SECOND_COURSE_ID), user: 'learner' })
  await expectLesson(page, SECOND_COURSE_TITLE)
  await page.context().setOffline(true)
  await tap(page, '写作业')
  await expect(page.getByRole('status').getByText('网络异常')).toBeVisible()
  await expect(page.getByText('拉黑')).toHaveCount(0)
  await expect(page).toHaveURL(/CourseDetail/)
})

test('a moderator opens the menu of homework with a long press on the avatar, and comments on it', async ({
  startApp,
}) => {
  const GIFT_PACKAGE_COURSE_PATH = '/pages/home/healthPackageDetail/HealthPackageDetail?courseId=2101'
  const SEEDED_HOMEWORK = '缺睡眠，缺的是我的'
  const MODERATOR = 'main'
  const page = await startApp({ path: GIFT_PACKAGE_COURSE_PATH, user: MODERATOR })
  // The first match is the article of the course, which contains the homework.
  const homework = getArticle(page, SEEDED_HOMEWORK).last()
  await scrollToMessages(page, '学员作业')
  await openMenuWithLongPress(page, homework)
  await page.getByRole('menuitem', { name: '点评' }).click()
  await page.getByPlaceholder('请输入评论内容').fill('大人先睡好，孩子才学得像。')
  await tap(page, '提交')
  await expect(homework).toContainText('助教点评: 大人先睡好')
})

// On Android, guests have to log in before they see any page.
test.describe('on an iPhone', () => {
  test.use({ os: 'ios' })

  test('a guest can read a course, and has to log in to write homework', async ({ startApp }) => {
    const page = await startApp({ path: getCoursePath(SECOND_COURSE_ID) })
    await expectLesson(page, SECOND_COURSE_TITLE)
    await tap(page, '写作业')
    await expect(page).toHaveURL(/AppLogin/)
    await tapOnScreen(page, '关闭')
    await expectLesson(page, SECOND_COURSE_TITLE)
  })
})
