/** The video tab: recommended videos, the filter, the search and the favorites. */

import { expect, test } from '../support/app.ts'
import { getSentFields, getTopPage, tapOnScreen } from '../support/pageActions.ts'
import {
  expectCurrentVideo,
  expectVideoPlays,
  getVideoButton,
  startWithVideo,
  swipeToNextVideo,
  VIDEO_TAB_PATH,
  VIDEOS,
} from './feedActions.ts'

test('the search opens a video, and the user moves on to recommended ones by a swipe or the mouse wheel', async ({
  startApp,
  server,
}) => {
  test.slow() // Plays real videos.
  const page = await startApp({ path: VIDEO_TAB_PATH, user: 'customer' })
  const getLatestRequest = () => getSentFields(server, 'getVideoRecommendList').at(-1)

  await tapOnScreen(page, '搜索')
  // The search ignores the space, but the history keeps it.
  await page.getByPlaceholder('请输入视频名称').fill('先 抱抱')
  await expect(page.getByText(/共找到1条与\s*先抱抱/)).toBeVisible()
  await tapOnScreen(page, VIDEOS.cryingChild.title)
  await expectCurrentVideo(page, VIDEOS.cryingChild)
  await expectVideoPlays(page)
  expect(getLatestRequest()).toMatchObject({ videoId: String(VIDEOS.cryingChild.id), isSearch: 'true' })
  expect(await page.evaluate(() => localStorage.getItem('video-history'))).toBe('["先 抱抱"]')

  await swipeToNextVideo(page)
  await expectCurrentVideo(page, VIDEOS.bedtime)
  await page.mouse.move(150, 400)
  await page.mouse.wheel(0, 100)
  await expectCurrentVideo(page, VIDEOS.breakfast)
  await expectVideoPlays(page)
  // One player plays all videos.
  await expect(page.locator('video')).toHaveCount(1)
  expect(getLatestRequest()).toMatchObject({ currentPage: '2', isSearch: 'false' })
})

test('the user opens a favorite from the grid, and removes it there', async ({ startApp, server }) => {
  const page = await startApp({
    path: VIDEO_TAB_PATH,
    user: 'customer',
    localStorage: startWithVideo(VIDEOS.breakfast),
  })
  await expectCurrentVideo(page, VIDEOS.breakfast)
  await getVideoButton(page, '收藏').click()
  await expect.poll(() => getSentFields(server, 'addFavorites')).toHaveLength(1)

  await page.getByRole('tab', { name: '收藏' }).click()
  await tapOnScreen(page, VIDEOS.breakfast.title)
  await expect(page).toHaveURL(new RegExp(`CollectDetail\\?collectId=${VIDEOS.breakfast.id}`))
  await getVideoButton(page, '收藏').click()
  await expect.poll(() => getSentFields(server, 'removeFavorites')).toHaveLength(1)
  await tapOnScreen(page, '返回')
  await expect(page.getByText('暂无收藏哦~')).toBeVisible()
})

test('the tab bar is only dark in the video tab', async ({ startApp }) => {
  const page = await startApp({ path: VIDEO_TAB_PATH, user: 'customer' })
  const getTabBar = () => getTopPage(page).getByRole('navigation', { name: '主导航' })
  await expect(getTabBar()).toHaveCSS('background-color', 'rgb(21, 22, 23)')
  await tapOnScreen(page, '首页')
  await expect(getTabBar()).toHaveCSS('background-color', 'rgb(255, 255, 255)')
})

test('the filter can be closed after an error, and the user can then load the category again', async ({
  startApp,
  server,
}) => {
  const page = await startApp({
    path: VIDEO_TAB_PATH,
    user: 'main',
    localStorage: startWithVideo(VIDEOS.breakfast),
  })
  await expectCurrentVideo(page, VIDEOS.breakfast)
  await tapOnScreen(page, '筛选')
  await expect(page.getByRole('button', { name: '全部' })).toBeVisible()
  server.overrideNextResponse('getVideoRecommendList', { code: 1, msg: '服务繁忙' })
  await tapOnScreen(page, '运动与户外')
  await tapOnScreen(page, '关闭')
  await tapOnScreen(page, '重新加载')
  await expectCurrentVideo(page, VIDEOS.outdoors)
  // The first request asked for the video with which the tab has started. That video may not belong to the chosen
  // category, so this request must not ask for it.
  expect(getSentFields(server, 'getVideoRecommendList').at(-1)).not.toHaveProperty('videoId')
})

test('if the server only repeats known videos, the app stops requesting more', async ({ page, startApp }) => {
  let requestCount = 0
  /** The first video of the first response. All responses contain only this one. */
  let repeatedVideos: unknown[] | undefined
  await page.route('**/getVideoRecommendList', async (route) => {
    requestCount++
    const response = await route.fetch()
    const json = await response.json()
    repeatedVideos ??= json.data.videoRecommendPojoList.slice(0, 1)
    await route.fulfill({ response, json: { ...json, data: { videoRecommendPojoList: repeatedVideos } } })
  })
  await startApp({ path: VIDEO_TAB_PATH, user: 'main' })
  await expectVideoPlays(page)
  // The second response contained no new video, so there is no third request. While the video was loading, there was
  // enough time for one.
  expect(requestCount).toBe(2)
})
