import type { Page } from '@playwright/test'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getSentFields } from '../support/pageActions.ts'

const AUDIO_TAB = 0
const EXCELLENT_ARTICLES_TAB = 4
const TAB_COUNT = 5
const PAGE_SIZE = 20

/** How many audio favorites the user `main` has in the seed data. */
const AUDIO_COUNT = 22

/** The lists of all tabs are on the page at the same time, in the order of the tabs. */
const getRows = (page: Page, tab: number) => page.locator('.favorite-list').nth(tab).getByRole('listitem')

// Without animations, the rows don't move while the test taps them.
test.use(WITHOUT_ANIMATIONS)

test('when the user scrolls through their favorites, the next page loads and the mini player collapses', async ({
  startApp,
}) => {
  const page = await startApp({ path: '/pages/profile/collectList/CollectList', user: 'main' })
  const rows = getRows(page, AUDIO_TAB)
  const miniPlayer = page.locator('.mini')
  await rows.first().getByRole('button', { name: /^播放/ }).click()
  await expect(miniPlayer).not.toHaveClass(/collapsed/)
  await rows.nth(PAGE_SIZE - 1).scrollIntoViewIfNeeded()
  await expect(rows).toHaveCount(AUDIO_COUNT)
  await expect(miniPlayer).toHaveClass(/collapsed/)
})

test('when the user changes the tab, all lists of favorites load again, except for "图文"', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/profile/collectList/CollectList', user: 'main' })
  const getRequestedTypes = () => getSentFields(server, 'favoritesList').map(({ type }) => type)
  await expect.poll(() => getRequestedTypes().length).toBe(TAB_COUNT)

  await page.getByRole('tab', { name: '优秀案例' }).click()
  const getTypesRequestedAgain = () => getRequestedTypes().slice(TAB_COUNT).sort()
  await expect.poll(getTypesRequestedAgain).toEqual(['audio', 'course', 'excellentArticle', 'publicLecture'])
})

/** The article that the user `main` has added last to this tab in the seed data. */
const LATEST_EXCELLENT_ARTICLE_ID = 4009

test('a favorite from the tab "优秀案例" opens as a review of an earlier class', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/profile/collectList/CollectList', user: 'main' })
  await page.getByRole('tab', { name: '优秀案例' }).click()
  await getRows(page, EXCELLENT_ARTICLES_TAB).first().click()
  await expect(page).toHaveURL(
    new RegExp(`previousReview/courseDetail/index\\?courseId=${LATEST_EXCELLENT_ARTICLE_ID}$`),
  )
})
