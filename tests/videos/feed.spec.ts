/** The video tab: recommended videos, the search, the filter and the favorites. */

import { expect, test } from '../support/app.ts'
import { createDeferred } from '../support/deferred.ts'
import { getSentFields, getTopPage, tapButtonAnywhere } from '../support/pageActions.ts'
import {
  expectCurrentVideo,
  expectVideoPaused,
  expectVideoPlays,
  getVideoButton,
  LONG_COMMENT,
  startWithVideo,
  swipeToNextVideo,
  VIDEO_TAB_PATH,
  VIDEOS,
} from './feedActions.ts'

const CLASS_HIGHLIGHTS_PATH = '/pages/practicalUser/previousReview/swiperVideoList/SwiperVideoList'

test('the search opens a video, and the user moves on to recommended ones by a swipe or the mouse wheel', async ({
  startApp,
  server,
}) => {
  test.slow()
  const page = await startApp({ path: VIDEO_TAB_PATH, user: 'customer' })
  const getLatestRequest = () => getSentFields(server, 'getVideoRecommendList').at(-1)

  await tapButtonAnywhere(page, '搜索')
  await page.getByPlaceholder('请输入视频名称').fill('先 抱抱')
  await expect(page.getByText(/共找到1条与\s*先抱抱/)).toBeVisible()
  await tapButtonAnywhere(page, VIDEOS.cryingChild.title)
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

test('a comment with forbidden words can be corrected and sent again, and its HTML is shown as text', async ({
  startApp,
}) => {
  const page = await startApp({
    path: VIDEO_TAB_PATH,
    user: 'customer',
    localStorage: startWithVideo(VIDEOS.breakfast),
  })
  await expectCurrentVideo(page, VIDEOS.breakfast)
  await getVideoButton(page, '评论').click()
  await expect(page.getByText('1条评论')).toBeVisible()
  await tapButtonAnywhere(page, '说点什么吧~')
  const commentField = page.getByRole('textbox', { name: '评论内容' })
  await commentField.fill(`${LONG_COMMENT}加微信`)
  await tapButtonAnywhere(page, '发布')
  await page.getByRole('button', { name: /加微信.*点击修改/s }).click()
  await expect(commentField).toHaveValue(`${LONG_COMMENT}加微信`)

  await commentField.fill(`<b>${LONG_COMMENT}`)
  await tapButtonAnywhere(page, '发布')
  await expect(page.getByText('2条评论')).toBeVisible()
  await expect(page.getByText('<b>今天早上')).toBeVisible()
  await tapButtonAnywhere(page, '关闭')
  await expect(getVideoButton(page, '评论')).toContainText('2')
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
  await tapButtonAnywhere(page, VIDEOS.breakfast.title)
  await expect(page).toHaveURL(/CollectDetail\?collectId=7002/)
  await getVideoButton(page, '收藏').click()
  await expect.poll(() => getSentFields(server, 'removeFavorites')).toHaveLength(1)
  await tapButtonAnywhere(page, '返回')
  await expect(page.getByText('暂无收藏哦~')).toBeVisible()
})

test('the tab bar is only dark in the video tab', async ({ startApp }) => {
  const page = await startApp({ path: VIDEO_TAB_PATH, user: 'customer' })
  const getTabBar = () => getTopPage(page).getByRole('navigation', { name: '主导航' })
  await expect(getTabBar()).toHaveCSS('background-color', 'rgb(21, 22, 23)')
  await tapButtonAnywhere(page, '首页')
  await expect(getTabBar()).toHaveCSS('background-color', 'rgb(255, 255, 255)')
})

test('each loop of a video counts as a play, but resuming it after a pause does not', async ({
  page,
  startApp,
  server,
}) => {
  test.slow()
  // The stream can't be loaded, so the video file has to play.
  await page.route(/\.m3u8\?/, (route) => route.abort())
  await startApp({ path: VIDEO_TAB_PATH, user: 'main', localStorage: startWithVideo(VIDEOS.breakfast) })
  await expectVideoPlays(page)
  await tapButtonAnywhere(page, '暂停')
  await tapButtonAnywhere(page, '播放')
  await expectVideoPlays(page)
  expect(getSentFields(server, 'addPlayCounts')).toHaveLength(1)

  const getCompletedLoops = () => getSentFields(server, 'complete')
  await expect.poll(getCompletedLoops, { timeout: 30_000 }).toMatchObject([{ pkId: '7002', type: 'video' }])
  await expect.poll(() => getSentFields(server, 'addPlayCounts')).toHaveLength(2)
})

test('a paused video stays paused when the next page of the list arrives', async ({ page, startApp }) => {
  test.slow()
  await startApp({ path: VIDEO_TAB_PATH, user: 'main', localStorage: startWithVideo(VIDEOS.breakfast) })
  await expectVideoPlays(page)

  // The server only receives the next request for videos when the test allows it.
  const permission = createDeferred()
  await page.route(
    '**/getVideoRecommendList',
    async (route) => {
      await permission.promise
      await route.continue()
    },
    { times: 1 },
  )
  await page.getByRole('region', { name: '短视频' }).focus()
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('ArrowDown')
  await expectCurrentVideo(page, VIDEOS.cryingChild)
  await expectVideoPlays(page)
  await tapButtonAnywhere(page, '暂停')
  const response = page.waitForResponse('**/getVideoRecommendList')
  permission.resolve()
  await response
  // Once the filter has loaded its categories, the app has also processed the earlier response.
  await tapButtonAnywhere(page, '筛选')
  await expect(page.getByRole('button', { name: '全部' })).toBeVisible()
  await expectVideoPaused(page)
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
  await tapButtonAnywhere(page, '筛选')
  await expect(page.getByRole('button', { name: '全部' })).toBeVisible()
  server.overrideNextResponse('getVideoRecommendList', { code: 1, msg: '服务繁忙' })
  await tapButtonAnywhere(page, '运动与户外')
  await tapButtonAnywhere(page, '关闭')
  await tapButtonAnywhere(page, '重新加载')
  await expectCurrentVideo(page, VIDEOS.outdoors)
  // The tab has started with a certain video, which may belong to another category. So the app no longer asks for it.
  expect(getSentFields(server, 'getVideoRecommendList').at(-1)).not.toHaveProperty('videoId')
})

test('a shared link opens its video, and assigns the user to the friend who has shared it', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: `${VIDEO_TAB_PATH}?vId=${VIDEOS.cryingChild.id}&promoteId=1002`, user: 4 })
  await expectCurrentVideo(page, VIDEOS.cryingChild)

  // Another link arrives while the app is running.
  const link = `korvexvlmr://appParam${VIDEO_TAB_PATH}?vId=7005&promoteId=1003`
  // The app adds `phone.launch` after the first page has opened.
  await page.waitForFunction(() => window.phone?.launch)
  await page.evaluate((url) => window.phone?.launch?.(url), link)
  await expect(page).toHaveURL(/vId=7005/)
  expect(getSentFields(server, 'getVideoRecommendList').at(-1)).toMatchObject({ videoId: '7005' })

  await startApp({ path: `${CLASS_HIGHLIGHTS_PATH}?vId=${VIDEOS.kite.id}&activityId=403&promoteId=1004`, user: 4 })
  await expectCurrentVideo(page, VIDEOS.kite)
  // This request assigns the user to a friend.
  const friendIds = getSentFields(server, 'lockFans').map(({ recommendId }) => recommendId)
  expect(friendIds).toEqual(['1002', '1003', '1004'])
})

test('if the server only repeats known videos, the app stops requesting more', async ({ page, startApp }) => {
  let requestCount = 0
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
  // The second response contained no new video, so there is no third request.
  expect(requestCount).toBe(2)
})

test('the highlights of a class start with the tapped video, which can be shared and added to the favorites', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/practicalUser/previousReview/index?activityId=403', user: 'main' })
  await page.getByRole('button', { name: /带孩子去放风筝/ }).click()
  await expectCurrentVideo(page, VIDEOS.kite)
  await getVideoButton(page, '收藏').click()
  await tapButtonAnywhere(page, '分享当前视频')
  const linkCard = page.getByRole('dialog', { name: /发送给朋友/ })
  await expect(linkCard).toContainText('带孩子去放风筝')
  // The link has no further parameters, such as the `isShare` of other shared links.
  await expect(linkCard).toContainText(/vId=7503&activityId=403&promoteId=1001(?!&)/)
  expect(getSentFields(server, 'addFavorites')).toMatchObject([{ type: 'excellentVideo', id: '7503' }])
  // Shares by the button in the title bar aren't counted.
  expect(getSentFields(server, 'videoShare')).toEqual([])
})
