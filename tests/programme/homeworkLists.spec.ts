/** The lists that contain submitted homework: below a lesson, and on the page of a student. */

import { getStudyRecords } from '../../server/database/programme/studyRecords.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getButton, tap } from '../support/pageActions.ts'
import { getLessonPath, getProgrammePath } from './pagePaths.ts'
import { CONTENT, MAIN_STUDENT } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

test('the homework of the class is listed below the lesson, ten at a time', async ({ startApp }) => {
  const page = await startApp({ path: getLessonPath(CONTENT.articleOfDay8), user: 'main' })
  const PAGE_SIZE = 10
  const HOMEWORK_COUNT = 15 // All homework for this lesson in the seed data.
  // The pattern matches the button of any student. The locator counts the rows anew at each check,
  // so it also serves after more are loaded.
  const homeworkRows = getButton(page, /^查看.+的作业$/)
  await tap(page, /^全部作业/)
  await expect(homeworkRows).toHaveCount(PAGE_SIZE)
  await tap(page, '查看更多作业')
  // The second page is added below the first one: 10 rows and the remaining 5.
  await expect(homeworkRows).toHaveCount(HOMEWORK_COUNT)
})

test('the list below a lesson shows new comments, and no longer contains homework that was hidden', async ({
  startApp,
  server,
}) => {
  const lesson = CONTENT.articleOfDay8
  // Counted before the test hides anything, so that the last step can expect exactly one less, for
  // example 14 of 15.
  const homeworkCount = getStudyRecords(server.db).submittedHomework.filter(
    ({ contentItem }) => contentItem.id === lesson.contentId,
  ).length
  const page = await startApp({ path: getLessonPath(lesson), user: 'main' })
  await tap(page, /^全部作业/)
  const homework = getButton(page, '查看团子爸爸的作业')

  // The steps share one page, and each ends with a step back to the list. The list has to pick up
  // the change by itself, because the test never reloads it.
  await test.step('A new comment is counted in the list', async () => {
    await homework.click()
    await tap(page, '写评论…')
    await page.getByLabel('评论内容').fill('学到了')
    await tap(page, '发送')
    await expectText(page, '全部评论 (1)')
    await page.goBack()
    await expect(homework).toContainText('评论 1')
  })

  await test.step('Hidden homework disappears from the list', async () => {
    await homework.click()
    await tap(page, '⋯') // opens the menu for moderators
    await tap(page, /^屏蔽作业/)
    await tap(page, '确认屏蔽')
    // Wait for this text before going back, as it shows that the server no longer gives out the
    // record.
    await expectText(page, '暂时无法查看这份记录')
    await page.goBack()
    await expectText(page, `全部作业${homeworkCount - 1}`)
    await expect(homework).toHaveCount(0)
  })
})

test("the list of a student's records keeps its scroll position while a record is open", async ({ startApp }) => {
  const page = await startApp({ path: getProgrammePath('student/Index', MAIN_STUDENT), user: 'main' })
  const lastRecord = getButton(page, '查看作业 ›').last()
  await lastRecord.waitFor()
  // Makes sure that the list is longer than the screen. Otherwise the last check would pass even
  // if the scroll position were lost.
  await expect(lastRecord).not.toBeInViewport()
  await lastRecord.click() // scrolls down to the record
  await expectText(page, '全部评论')
  await page.goBack()
  await expect(lastRecord).toBeInViewport()
})
