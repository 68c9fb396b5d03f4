/*
 * Follows one search through the page in a browser: typing, opening a result, and going back to
 * repeat it from the history. The later steps build on the history entry that the first part
 * creates, so their order matters.
 */
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, readLocalStorage, tap } from '../support/pageActions.ts'

test.use(WITHOUT_ANIMATIONS)

test('a search is added to the history when the user opens a result', async ({ startApp }) => {
  // A count that starts with 1 to 9 rules out an empty result.
  const RESULT_COUNT = /共找到[1-9]\d*条与睡前相关内容/
  const page = await startApp({ path: '/pages/home/search/Search' })
  const searchBox = page.getByRole('searchbox')
  await expect(searchBox).toBeFocused()
  // The search ignores the space, but the history keeps it.
  await searchBox.fill('睡 前')
  await expectText(page, RESULT_COUNT)
  // Typing and seeing results stores nothing yet; the entry is written later.
  expect(await readLocalStorage(page, 'indexHistory')).toBeNull()
  await tap(page, /^睡前\s*一小时.*课程$/)
  await expect(page).toHaveURL(/CourseDetail\?courseId=2001$/)

  await test.step('a tap on the earlier search repeats it', async () => {
    await page.goBack()
    await tap(page, '清除') // Clears the search box.
    await tap(page, '睡 前')
    await expectText(page, RESULT_COUNT)
  })

  await test.step('a tap on a popular category lists its courses', async () => {
    await tap(page, '清除')
    await tap(page, '饮食营养')
    await expectText(page, '条与饮食营养相关内容')
    await expect(searchBox).toHaveValue('饮食营养')
  })
})
