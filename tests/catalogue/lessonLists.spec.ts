/*
 * Walks through search, the audio list and the gift package in a browser, with reduced motion. The
 * tests act through visible texts and then look at the address, the local storage or the fields
 * that the server received. The steps within a test build on one another: the search repeated from
 * the history, for example, exists because a result was opened before.
 */
import { expect, test } from '../support/app.ts'
import { expectText, getButton, getSentFields, readLocalStorage, tap, tapAnywhere } from '../support/pageActions.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' } })

test('a search is added to the history when the user opens a result', async ({ startApp }) => {
  // The count must start with a digit from 1 to 9, so "0条" doesn't match. The text has no space
  // between the two characters although one is typed below: the page shows the search without it.
  const RESULT_COUNT = /共找到[1-9]\d*条与睡前相关内容/
  const page = await startApp({ path: '/pages/home/search/Search' })
  const searchBox = page.getByRole('searchbox')
  await expect(searchBox).toBeFocused()
  await searchBox.fill('睡 前')
  await expectText(page, RESULT_COUNT)
  // Results are already visible at this point, but the history is still empty. It is the tap on a
  // result that stores the search.
  expect(await readLocalStorage(page, 'indexHistory')).toBeNull()
  await tap(page, /^睡前\s*一小时.*课程$/)
  await expect(page).toHaveURL(/CourseDetail\?courseId=2001$/)

  await test.step('a tap on the earlier search repeats it', async () => {
    await page.goBack()
    await tap(page, '清除')
    // The history keeps the text as it was typed, with the space.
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

test('the list of short audio lessons loads more rows, and can be filtered and reversed', async ({
  startApp,
  server,
}) => {
  const HEALTH_CATEGORY = { id: 5, name: '身体与运动' }
  const OLDEST_TITLE = '看二十分钟书'
  const page = await startApp({ path: '/pages/home/dayClassList/dayClassList?cateId=103' })
  const rows = page.locator('[data-key]')
  // Counting starts at 0, so this is the twentieth row. Scrolling to it loads the rest, after
  // which the page says that there is no more.
  const lastRowOfFirstPage = rows.nth(19)
  await lastRowOfFirstPage.scrollIntoViewIfNeeded()
  await expectText(page, '没有更多了')

  await tap(page, '筛选')
  // Before a category is chosen, the filter stands on "全部". This also makes sure that the panel is
  // open before the next tap.
  await expect(getButton(page, '全部')).toHaveAttribute('aria-pressed', 'true')
  await tap(page, HEALTH_CATEGORY.name)
  // The button changes its label from "播放" to "暂停" once the lesson plays. The lesson must be
  // playing before the list is reversed, so that the player has an order to follow.
  await tap(page, new RegExp(`^播放${OLDEST_TITLE}`))
  await expect(getButton(page, new RegExp(`^暂停${OLDEST_TITLE}`))).toBeVisible()

  await tap(page, '倒序')
  await expect(rows.first()).toContainText(OLDEST_TITLE)
  // The last request shows that reversing keeps the category and starts again at page 1.
  expect(getSentFields(server, 'getAudioList').at(-1)).toMatchObject({
    categoryId: String(HEALTH_CATEGORY.id),
    order: 'asc',
    currentPage: '1',
  })
  // The player follows the new order.
  await expect.poll(() => getSentFields(server, 'audioPlayNext').map(({ order }) => order)).toEqual(['desc', 'asc'])
})

test('after the claim of a gift package, its first course can be played and the next one is locked', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/home/healthPackage/HealthPackage', user: 'learner' })
  // The second click must not send another claim; the number of requests is checked at the end.
  await getButton(page, '免费领取').dblclick()
  // The label of a locked course begins with "解锁", that of one that can be played with "播放". A tap
  // on the locked one explains that the courses have to be taken in order.
  await tap(page, /^解锁平衡的饮食/)
  await expect(page.getByText('请按照顺序学习课程')).toBeVisible()
  await tapAnywhere(page, '知道了')
  await tap(page, /^播放健康的四块基石/)
  await expect(getButton(page, /^暂停健康的四块基石/)).toBeVisible()
  expect(getSentFields(server, 'collectGiftPackage')).toHaveLength(1)

  await test.step('the package can be shared', async () => {
    await tap(page, '分享')
    await expect(page.getByRole('dialog', { name: '分享到' })).toBeVisible()
  })
})
