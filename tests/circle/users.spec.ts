/** Finding and following users, their profiles, and the rankings. */

import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getArticle, getButton, getTopPage, tap, tapBack } from '../support/pageActions.ts'

test.use(WITHOUT_ANIMATIONS)

const CIRCLE_PATH = '/pages/circle/Circle'

/** The tabs of the circle. `RANKINGS` opens a page of its own, and the others show a feed. */
const FEED_TAB = { NEWEST: '最新', POPULAR: '最热', FOLLOWED: '关注', RANKINGS: '榜单' }
const getTab = (page: Page, name: string) => page.getByRole('tab', { name })

test('a user finds and follows another one, whose posts then appear in the feed of followed users', async ({
  startApp,
}) => {
  const page = await startApp({ path: CIRCLE_PATH, user: 'learner' })
  await getTab(page, FEED_TAB.FOLLOWED).click()
  await expect(page.getByText('暂无关注哦～')).toBeVisible()
  await tap(page, '搜索用户')
  await page.getByPlaceholder('昵称搜索').fill('林')
  await tap(page, '林老师')
  await tap(page, '关注')
  await expect(getButton(page, '取消关注')).toBeVisible()

  await tapBack(page)
  await tap(page, '清除') // Clears the search field. The page then shows the earlier searches.
  await expect(getButton(page, '林'), 'the search is in the history').toBeVisible()
  await tapBack(page)
  // A feed reloads when its tab is selected again, so another one is selected first.
  await getTab(page, FEED_TAB.POPULAR).click()
  await getTab(page, FEED_TAB.FOLLOWED).click()
  await expect(getArticle(page, '欢迎来到学习圈'), 'a post by 林老师').toBeVisible()
  await expect(getArticle(page, '坚持第21天'), 'a post by somebody else').toHaveCount(0)
})

test('the posts of a profile start at the top, even if the user has scrolled through the homework before', async ({
  startApp,
  server,
}) => {
  const { userId } = getSeedUser(server.db, 'main')
  const page = await startApp({ path: `/pages/cycle/personalInfo/PersonalInfo?id=${userId}`, user: 'main' })
  const articles = getTopPage(page).getByRole('article')
  // The profile opens with the homework.
  await articles.last().scrollIntoViewIfNeeded()
  await expect(articles.first()).not.toBeInViewport()
  await getTab(page, '帖子').click()
  await expect(articles.first()).toBeInViewport()
})

test('if a ranking cannot be loaded, the previous one disappears, and the user can try again', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/cycle/listFocus/ListFocus', user: 'main' })
  await expect(getButton(page, /林老师/)).toBeVisible()
  server.overrideNextResponse('newLearningCircleRankList', { status: 500 }) // Only for the next request.
  await getTab(page, '总榜').click()
  await expect(getButton(page, '重新加载')).toBeVisible()
  await expect(getButton(page, /林老师/)).toBeHidden()
  await tap(page, '重新加载')
  await expect(getButton(page, /林老师/)).toBeVisible()
})

// Only iPhones let guests look around. On Android, the app starts with the login.
test.describe('on an iPhone', () => {
  test.use({ os: 'ios' })

  test('a guest can see feeds and rankings, but not the pages of users, and has to log in to follow', async ({
    startApp,
  }) => {
    const page = await startApp({ path: CIRCLE_PATH })
    await getTab(page, FEED_TAB.RANKINGS).click()
    await expect(getTopPage(page).getByRole('listitem').first()).toContainText('林老师')
    await expect(getButton(page, /林老师/), 'the rows are not buttons').toHaveCount(0)
    await tapBack(page)
    await expect(getTab(page, FEED_TAB.NEWEST), 'the guest is back in the feed').toHaveAttribute(
      'aria-selected',
      'true',
    )
    await getTab(page, FEED_TAB.FOLLOWED).click()
    await expect(page).toHaveURL(/AppLogin/)
  })
})
