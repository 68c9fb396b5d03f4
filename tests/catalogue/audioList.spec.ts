/*
 * Drives the list of short audio lessons from paging through the category filter and playback to
 * the reversed order, which has to reach both the list's own request and the player's.
 */
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { expectText, getButton, getSentFields, tap } from '../support/pageActions.ts'

test.use(WITHOUT_ANIMATIONS)

test('the list of short audio lessons loads more rows, and can be filtered and reversed', async ({
  startApp,
  server,
}) => {
  const PAGE_SIZE = 20
  const HEALTH_CATEGORY = { id: 5, name: '身体与运动' }
  /** The oldest lesson of this category. */
  const OLDEST_TITLE = '看二十分钟书'
  const page = await startApp({ path: '/pages/home/dayClassList/dayClassList?cateId=103' })
  const rows = page.locator('[data-key]')
  // `nth` counts from 0, so with 20 rows per page this is index 19. The text for the end of the
  // list is expected only after scrolling there.
  const lastRowOfFirstPage = rows.nth(PAGE_SIZE - 1)
  await lastRowOfFirstPage.scrollIntoViewIfNeeded()
  await expectText(page, '没有更多了')

  await tap(page, '筛选')
  await expect(getButton(page, '全部')).toHaveAttribute('aria-pressed', 'true')
  await tap(page, HEALTH_CATEGORY.name)
  await tap(page, new RegExp(`^播放${OLDEST_TITLE}`))
  await expect(getButton(page, new RegExp(`^暂停${OLDEST_TITLE}`))).toBeVisible()

  await tap(page, '倒序')
  await expect(rows.first()).toContainText(OLDEST_TITLE)
  expect(getSentFields(server, 'getAudioList').at(-1)).toMatchObject({
    categoryId: String(HEALTH_CATEGORY.id),
    order: 'asc',
    currentPage: '1',
  })
  // The player follows the new order.
  await expect.poll(() => getSentFields(server, 'audioPlayNext').map(({ order }) => order)).toEqual(['desc', 'asc'])
})
