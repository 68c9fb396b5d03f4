/*
 * Scrolls through the list of fans in a browser, then searches it for a name that nobody has.
 */
import { expect, test } from '../support/app.ts'
import { expectText, getSentFields } from '../support/pageActions.ts'

test('the list of fans loads page by page, and a search without results keeps the search box', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/grow/fansCheck/FansCheck', user: 'main' })
  const PAGE_SIZE = 20
  // Reaching row 20 makes the list load more, until its end text appears.
  const lastRowOfFirstPage = page.getByRole('listitem').nth(PAGE_SIZE - 1)
  await lastRowOfFirstPage.scrollIntoViewIfNeeded()
  await expectText(page, '没有更多了')

  const searchBox = page.getByRole('searchbox')
  await searchBox.fill(' 无此人 ') // The app sends the text unchanged, with its spaces.
  await searchBox.press('Enter')
  await expectText(page, '暂无数据')
  await expect(searchBox).toBeVisible()
  // The last request is the search, which starts again at page 1.
  expect(getSentFields(server, '/getFansList').at(-1)).toMatchObject({ keyword: ' 无此人 ', pageNumber: '1' })
})
