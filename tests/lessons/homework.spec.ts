import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { getArticle, getButton, getTopPage, tap, tapAnywhere } from '../support/pageActions.ts'
import {
  expectLesson,
  getCoursePath,
  scrollToMessages,
  SECOND_COURSE_ID,
  SECOND_COURSE_TITLE,
  TEACHER_COURSE_ID,
  TEACHER_COURSE_PATH,
} from './lessonPages.ts'

/** Users write homework below a course. */

const HOMEWORK = '昨晚咳嗽，我按课上说的记了时间，心里踏实多了。'
/** Below the course of a teacher, homework needs only 15 characters. */
const getTextField = (page: Page) => getTopPage(page).getByPlaceholder('不能低于15字')

test('the user keeps unfinished homework, corrects a forbidden word, and finds the homework below the course', async ({
  startApp,
  getToasts,
}) => {
  const page = await startApp({ path: TEACHER_COURSE_PATH, user: 'learner' })
  const unfinishedText = '还没写完'
  await tap(page, '写作业')
  await getTextField(page).fill(unfinishedText)
  await tap(page, '提交')
  await expect(page.getByText('留言不能少于15字')).toBeVisible()
  await tapAnywhere(page, '返回')
  await tap(page, '写作业')
  await expect(getTextField(page)).toHaveValue(unfinishedText)
  await page.reload()
  await expect(getTextField(page)).toHaveValue(unfinishedText)

  await getTextField(page).fill(`${HOMEWORK}想加微信聊聊`)
  await tap(page, '提交')
  await expect(page.getByText('敏感词提示')).toBeVisible()
  await getTextField(page).fill(HOMEWORK)
  await tap(page, '提交')
  await expect.poll(getToasts).toContain('提交成功')
  // After the reload there is no page below, so the home tab opens.
  await expect(page).toHaveURL(/index\/Index/)

  await page.goto(page.url().replace(/#.*/, `#${getCoursePath(TEACHER_COURSE_ID)}`))
  await scrollToMessages(page, '学员作业')
  await tap(page, /留言筛选/)
  await page.getByRole('menuitemradio', { name: '按倒序' }).click()
  const allHomework = getTopPage(page).locator('article article').filter({ hasText: '点头像' })
  await expect(allHomework.first()).toContainText(HOMEWORK)
})

test('new homework is shown when the user returns to the course, whose favorite button has kept its state', async ({
  startApp,
  getToasts,
}) => {
  const page = await startApp({ path: TEACHER_COURSE_PATH, user: 'learner' })
  await tap(page, '收藏')
  await expect.poll(getToasts).toContain('收藏成功')
  await tap(page, '写作业')
  await getTextField(page).fill(HOMEWORK)
  await tap(page, '提交')
  await expect(page).toHaveURL(/CourseDetail/)
  await scrollToMessages(page, '学员作业')
  await expect(page.getByText(HOMEWORK)).toBeVisible()

  await page.reload()
  await tap(page, '已收藏')
  await expect.poll(getToasts).toContain('取消收藏成功')
  await expect(getButton(page, '收藏')).toBeVisible()
})

test('without a network, the page for writing stays closed, and nobody is called blacklisted', async ({ startApp }) => {
  const page = await startApp({ path: getCoursePath(SECOND_COURSE_ID), user: 'learner' })
  await expectLesson(page, SECOND_COURSE_TITLE)
  await page.context().setOffline(true)
  await tap(page, '写作业')
  await expect(page.getByRole('status').getByText('网络异常')).toBeVisible()
  await expect(page.getByText('拉黑')).toHaveCount(0)
  await expect(page).toHaveURL(/CourseDetail/)
})

test('a moderator comments on the homework of a gift package by a long press on the avatar', async ({ startApp }) => {
  const page = await startApp({
    path: '/pages/home/healthPackageDetail/HealthPackageDetail?courseId=2101',
    user: 'main',
  })
  const homework = getArticle(page, '缺睡眠，缺的是我的').last()
  await scrollToMessages(page, '学员作业')
  await homework.locator('.face').hover()
  await page.mouse.down()
  const commentAction = page.getByRole('menuitem', { name: '点评' })
  await expect(commentAction).toBeVisible()
  await page.mouse.up()
  await commentAction.click()
  await page.getByPlaceholder('请输入评论内容').fill('大人先睡好，孩子才学得像。')
  await tap(page, '提交')
  await expect(homework).toContainText('助教点评: 大人先睡好')
})

test.describe('on an iPhone', () => {
  test.use({ os: 'ios' })

  test('a guest can read a course, and has to log in to write homework', async ({ startApp }) => {
    const page = await startApp({ path: getCoursePath(SECOND_COURSE_ID) })
    await expectLesson(page, SECOND_COURSE_TITLE)
    await tap(page, '写作业')
    await expect(page).toHaveURL(/AppLogin/)
    await tapAnywhere(page, '关闭')
    await expectLesson(page, SECOND_COURSE_TITLE)
  })
})
