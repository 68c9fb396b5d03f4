/*
 * Checks that loading further rows uses the search that was submitted, not the text that is in the
 * box at the moment.
 */
import { expect, test } from '../support/app.ts'
import { getButton, getTopPage } from '../support/pageActions.ts'

test('the list of foods keeps the filter of the last search until the user taps a tab', async ({
  startApp,
  server,
}) => {
  const PAGE_SIZE = 30
  const page = await startApp({ path: '/pages/dietPlan/selectFood/SelectFood', user: 'main' })
  await expect(getButton(page, /^米饭/)).toBeVisible()
  const firstPage = Array.from({ length: PAGE_SIZE }, (_, index) => ({ foodId: index + 1, foodName: `面${index}` }))
  // Set only after the first list is visible, because the page's initial request would otherwise
  // use up this single override.
  server.overrideNextResponse('getFoodList', { data: firstPage })
  const searchBox = getTopPage(page).getByRole('searchbox')
  await searchBox.fill('面')
  await searchBox.press('Enter')

  // The user types something else, but doesn't search for it.
  await searchBox.fill('鱼')
  // Starts waiting before the scrolling that triggers the request, so that a quick request isn't
  // missed.
  const nextPageRequest = page.waitForRequest((request) => request.postData()?.includes('currentPage=2') ?? false)
  // The names count from 0, so "面29" is the last of the 30 rows.
  await getButton(page, '面29').scrollIntoViewIfNeeded()
  expect((await nextPageRequest).postDataJSON()).toMatchObject({ foodName: '面', type: '1' })

  await getTopPage(page).getByRole('tab', { name: '全部' }).click()
  await expect(getButton(page, /^米饭/)).toBeVisible()
  await expect(searchBox).toHaveValue('')
})
