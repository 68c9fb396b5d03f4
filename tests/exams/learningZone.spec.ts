/** Tests the tab with lessons and teaching materials for exams. */

import { expect, test } from '../support/app.ts'
import { getSentFields, tap } from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'

/** From `getCertCourseware` of the mock server. */
const PASSWORD = 'k7m2'
const LIST_PAGE = profilePage('examRegistration/practicalClass/registrationList')

// Both the order and the page number matter: the reversed list has to start again at page 1.
test('the learning zone lists the oldest lessons first after a tap on "倒序"', async ({ startApp, server }) => {
  const page = await startApp({ path: LIST_PAGE, user: 'main' })
  await page.getByRole('tab', { name: '学习专区' }).click()
  await tap(page, '倒序')
  // The request goes out some time after the tap, so this polls. Looking at the last request keeps
  // an earlier one for the same list from counting.
  await expect
    .poll(() => getSentFields(server, 'getLearningList').at(-1))
    .toMatchObject({ order: 'sort asc', currentPage: '1' })
})

test('the learning zone shows the password for the teaching materials', async ({ startApp }) => {
  const page = await startApp({ path: LIST_PAGE, user: 'main' })
  await page.getByRole('tab', { name: '学习专区' }).click()
  await tap(page, '课件下载')
  // `toContainText` retries until the dialog shows the password, and allows other text around it.
  await expect(page.getByRole('dialog', { name: '课件下载提示' })).toContainText(PASSWORD)
})
