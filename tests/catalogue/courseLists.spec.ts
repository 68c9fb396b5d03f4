/** The lists of courses in the platform's columns and in the columns of teachers. */

import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { getSentFields, readLocalStorage } from '../support/pageActions.ts'

const SLEEP_COLUMN_ID = '11'
const MEAL_COLUMN_ID = '12'
const BREAKFAST_COURSE_ID = 2011
const getListPath = (columnId: string) => `/pages/home/curriculum/Curriculum?columnId=${columnId}`

/** The courses of the platform and of teachers are opened with different values of the parameter `teacher`. */
const TEACHER_PARAM = { PLATFORM: 1, ANY_TEACHER: 2 }

const getRow = (page: Page, courseId: number) => page.locator(`[data-key="${courseId}"]`)
const getTitles = (page: Page) => page.locator('[data-key] .title')
const getOrderButton = (page: Page) => page.locator('.order')

test('the user filters the courses by column and reverses their order', async ({ startApp, server }) => {
  const page = await startApp({ path: getListPath(SLEEP_COLUMN_ID) })
  await expect(getTitles(page).first()).toContainText('睡前一小时')
  // The button with the name of the column opens a panel with all columns. Until it closes, the order can't be
  // reversed.
  await page.getByRole('button', { name: '安心入睡' }).click()
  await expect(getOrderButton(page)).toBeDisabled()
  await page.getByRole('button', { name: '一家人的餐桌' }).click()
  await expect(getTitles(page).first()).toContainText('早餐')
  await getOrderButton(page).click()
  await expect(getTitles(page).last()).toContainText('早餐')
  expect(getSentFields(server, 'getCourseList')).toMatchObject([
    { columnId: SLEEP_COLUMN_ID, order: 'asc' },
    { columnId: MEAL_COLUMN_ID, order: 'asc' },
    { columnId: MEAL_COLUMN_ID, order: 'desc' },
  ])
})

test('a course opens with the order of the list, which then marks it as the last one', async ({ startApp }) => {
  const page = await startApp({ path: getListPath(MEAL_COLUMN_ID) })
  await expect(getTitles(page).first()).toContainText('早餐')
  await getOrderButton(page).click()
  await expect(getTitles(page).last()).toContainText('早餐')
  await getTitles(page).last().click()
  const query = `courseId=${BREAKFAST_COURSE_ID}&teacher=${TEACHER_PARAM.PLATFORM}&order=desc`
  await expect(page).toHaveURL(new RegExp(`CourseDetail\\?${query}`))
  await page.goBack()
  await expect(getRow(page, BREAKFAST_COURSE_ID)).toContainText('上次学到')
})

test("a teacher's column shows the number of its courses and opens them", async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/home/teachersList/TeachersList?columnId=21&teacherId=102&promoteId=7' })
  await expect(page.getByText('更新到5讲')).toBeVisible()
  expect(getSentFields(server, 'getFamousTeacherCourseList')).toMatchObject([
    { ownerId: '21', writerId: '102', order: 'asc' },
  ])
  expect(await readLocalStorage(page, 'promoteId')).toBe('7') // The user who has shared the link, for later orders.
  await page.getByRole('button', { name: /^家里的小药箱/ }).click()
  await expect(page).toHaveURL(
    new RegExp(`CourseDetail\\?courseId=20\\d\\d&teacher=${TEACHER_PARAM.ANY_TEACHER}&order=asc`),
  )
})

test.describe('a list of a thousand courses', () => {
  const COURSE_COUNT = 1000
  const LAST_STUDIED_ID = 600
  const INITIAL_STUDY_COUNT = 9
  /** The rows on screen, and a few screens of rows around them. */
  const MAX_RENDERED_ROWS = 40

  const courseList = Array.from({ length: COURSE_COUNT }, (_, index) => {
    // Rows of different heights make it harder to find the right scroll position.
    const hasLongTitle = index % 3 === 0
    return {
      courseId: index + 1,
      courseTitle: `第${index + 1}课${hasLongTitle ? '，一个要占两行的长标题，先让家里慢下来，再说别的事情' : ''}`,
      courseCreateTime: 0,
      courseReadCounts: INITIAL_STUDY_COUNT,
    }
  })
  const startOptions = {
    path: getListPath(SLEEP_COLUMN_ID),
    // Despite its name, this value contains the id of the course that the user studied last in each column.
    localStorage: { scrollPositionsData: { [`scroll-position${SLEEP_COLUMN_ID}`]: LAST_STUDIED_ID } },
  }
  async function scrollTo(page: Page, offset: number) {
    const scroller = page.locator('.scroller').first()
    await scroller.evaluate((element, top) => element.scrollTo(0, top), offset)
  }
  const scrollToEnd = (page: Page) => scrollTo(page, 1_000_000)

  test.beforeEach(({ server }) => {
    server.overrideNextResponse('getCourseList', { data: { courseList } })
  })

  test('a long list opens at the course studied last, and only renders the rows near it', async ({ startApp }) => {
    const page = await startApp(startOptions)
    await expect(getRow(page, LAST_STUDIED_ID)).toBeInViewport()
    await scrollTo(page, 0)
    await expect(getRow(page, 1)).toBeInViewport()
    expect(await page.locator('[data-key]').count()).toBeLessThan(MAX_RENDERED_ROWS)
  })

  test('a long list lets the user jump back to a course after opening it, and counts the visit', async ({
    startApp,
  }) => {
    const page = await startApp(startOptions)
    await expect(getRow(page, LAST_STUDIED_ID)).toBeInViewport()
    await scrollTo(page, 0)
    await getRow(page, 1).locator('.open').click()
    await page.goBack()
    await scrollToEnd(page)
    await expect(getRow(page, COURSE_COUNT)).toBeInViewport()
    await page.getByRole('button', { name: '回到上次学习' }).click()
    await expect(getRow(page, 1)).toBeInViewport()
    await expect(getRow(page, 1)).toContainText(new RegExp(`\\b${INITIAL_STUDY_COUNT + 1}\\b`))
  })
})
