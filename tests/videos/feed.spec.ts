import { expect, test } from '../support/app.ts'
import { getSentFields, getTopPage, tapAnywhere } from '../support/pageActions.ts'
import { swipe } from '../support/swipe.ts'
import {
  expectCurrentVideo,
  expectVideoPaused,
  expectVideoPlays,
  getVideoButton,
  LONG_COMMENT,
  VIDEO_TAB_PATH,
} from './feedActions.ts'

/** The video tab: recommended videos, the search, the filter and the favorites. */

const CLASS_HIGHLIGHTS_PATH = '/pages/practicalUser/previousReview/swiperVideoList/SwiperVideoList'

test('the user finds a video by the search, and comments on another one that becomes a favorite', async ({
  startApp,
  server,
}) => {
  test.slow()
  const page = await startApp({ path: VIDEO_TAB_PATH, user: 'customer' })
  const getLatestRequest = () => getSentFields(server, 'getVideoRecommendList').at(-1)

  await tapAnywhere(page, '搜索')
  await page.getByPlaceholder('请输入视频名称').fill('先 抱抱')
  await expect(page.getByText(/共找到1条与\s*先抱抱/)).toBeVisible()
  await tapAnywhere(page, '孩子大哭的时候，先抱抱，再说话')
  await expectCurrentVideo(page, '孩子大哭的时候')
  await expectVideoPlays(page)
  expect(getLatestRequest()).toMatchObject({ videoId: '7003', isSearch: 'true' })
  expect(await page.evaluate(() => localStorage.getItem('video-history'))).toBe('["先 抱抱"]')

  // The next videos follow by a swipe or by the mouse wheel. One player plays them all.
  await swipe(page, { x: 150, y: 560 }, { x: 150, y: 250 })
  await expectCurrentVideo(page, '每晚同样的三件事')
  await page.mouse.move(150, 400)
  await page.mouse.wheel(0, 100)
  await expectCurrentVideo(page, '十分钟端上桌的早餐')
  await expectVideoPlays(page)
  await expect(page.locator('video')).toHaveCount(1)
  expect(getLatestRequest()).toMatchObject({ currentPage: '2', isSearch: 'false' })

  // The server rejects a comment with forbidden words. HTML is shown as text.
  await getVideoButton(page, '收藏').click()
  await getVideoButton(page, '评论').click()
  await tapAnywhere(page, '说点什么吧~')
  const commentField = page.getByRole('textbox', { name: '评论内容' })
  await commentField.fill(`${LONG_COMMENT}加微信`)
  await tapAnywhere(page, '发布')
  await page.getByRole('button', { name: /加微信.*点击修改/s }).click()
  await expect(commentField).toHaveValue(`${LONG_COMMENT}加微信`)
  await commentField.fill(`<b>${LONG_COMMENT}`)
  await tapAnywhere(page, '发布')
  await expect(page.getByText('2条评论')).toBeVisible()
  await expect(page.getByText('<b>今天早上')).toBeVisible()
  await tapAnywhere(page, '关闭')
  await expect(getVideoButton(page, '评论')).toContainText('2')

  // The user opens the favorite from the grid, and removes it there.
  await page.getByRole('tab', { name: '收藏' }).click()
  await tapAnywhere(page, '十分钟端上桌的早餐，照着做就行')
  await expect(page).toHaveURL(/CollectDetail\?collectId=7002/)
  await getVideoButton(page, '收藏').click()
  await expect.poll(() => getSentFields(server, 'removeFavorites')).toHaveLength(1)
  await tapAnywhere(page, '返回')
  await expect(page.getByText('暂无收藏哦~')).toBeVisible()

  // The tab bar, which is dark in the video tab, is white again in other tabs.
  await tapAnywhere(page, '首页')
  const tabBar = getTopPage(page).getByRole('navigation', { name: '主导航' })
  await expect(tabBar).toHaveCSS('background-color', 'rgb(255, 255, 255)')
})

test('each round of a video counts as a play, and a pause does not start another one', async ({
  page,
  startApp,
  server,
}) => {
  test.slow()
  // The stream can't be loaded, so the video file has to play.
  await page.route(/\.m3u8\?/, (route) => route.abort())
  await startApp({ path: VIDEO_TAB_PATH, user: 'main', localStorage: { skip_videoList_videoId: 7002 } })
  await expectVideoPlays(page)
  await tapAnywhere(page, '暂停')
  await tapAnywhere(page, '播放')
  await expectVideoPlays(page)
  expect(getSentFields(server, 'addPlayCounts')).toHaveLength(1)

  const getReportedRounds = () => getSentFields(server, 'complete')
  await expect.poll(getReportedRounds, { timeout: 30_000 }).toMatchObject([{ pkId: '7002', type: 'video' }])
  await expect.poll(() => getSentFields(server, 'addPlayCounts')).toHaveLength(2)
})

test('a paused video stays paused when the next page of the list arrives', async ({ page, startApp }) => {
  test.slow()
  await startApp({ path: VIDEO_TAB_PATH, user: 'main', localStorage: { skip_videoList_videoId: 7002 } })
  await expectVideoPlays(page)

  let releaseRequest = () => {}
  const untilReleased = new Promise<void>((resolve) => (releaseRequest = resolve))
  await page.route('**/getVideoRecommendList', (route) => untilReleased.then(() => route.continue()), { times: 1 })
  await page.getByRole('region', { name: '短视频' }).focus()
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('ArrowDown')
  await expectCurrentVideo(page, '孩子大哭的时候')
  await expectVideoPlays(page)
  await tapAnywhere(page, '暂停')
  const response = page.waitForResponse('**/getVideoRecommendList')
  releaseRequest()
  await response
  await tapAnywhere(page, '筛选')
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
    localStorage: { skip_videoList_videoId: 7002 },
  })
  await expectCurrentVideo(page, '十分钟端上桌的早餐')
  await tapAnywhere(page, '筛选')
  await expect(page.getByRole('button', { name: '全部' })).toBeVisible()
  server.overrideResponse('getVideoRecommendList', { code: 1, msg: '服务繁忙' })
  await tapAnywhere(page, '运动与户外')
  await tapAnywhere(page, '关闭')
  await tapAnywhere(page, '重新加载')
  await expectCurrentVideo(page, '最便宜的护眼办法')
  // The first video of the tab may belong to another category.
  expect(getSentFields(server, 'getVideoRecommendList').at(-1)).not.toHaveProperty('videoId')
})

test('the link of a friend opens their video, and assigns the user to that friend', async ({ startApp, server }) => {
  const page = await startApp({ path: `${VIDEO_TAB_PATH}?vId=7003&promoteId=1002`, user: 4 })
  await expectCurrentVideo(page, '孩子大哭的时候')

  // Another link arrives while the app is running.
  const link = `korvexvlmr://appParam${VIDEO_TAB_PATH}?vId=7005&promoteId=1003`
  await page.evaluate((url) => window.phone?.launch?.(url), link)
  await expect(page).toHaveURL(/vId=7005/)
  expect(getSentFields(server, 'getVideoRecommendList').at(-1)).toMatchObject({ videoId: '7005' })

  await startApp({ path: `${CLASS_HIGHLIGHTS_PATH}?vId=7503&activityId=403&promoteId=1004`, user: 4 })
  await expectCurrentVideo(page, '带孩子去放风筝')
  const friendIds = getSentFields(server, 'lockFans').map(({ recommendId }) => recommendId)
  expect(friendIds).toEqual(['1002', '1003', '1004'])
})

test('if the server only repeats known videos, the app stops requesting more', async ({ page, startApp }) => {
  let requestCount = 0
  let firstVideo: unknown[] | undefined
  await page.route('**/getVideoRecommendList', async (route) => {
    requestCount++
    const response = await route.fetch()
    const json = await response.json()
    firstVideo ??= json.data.videoRecommendPojoList.slice(0, 1)
    await route.fulfill({ response, json: { ...json, data: { videoRecommendPojoList: firstVideo } } })
  })
  await startApp({ path: VIDEO_TAB_PATH, user: 'main' })
  await expectVideoPlays(page)
  expect(requestCount).toBe(2)
})

test('the highlights of a class start with the tapped video, which can be shared', async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/practicalUser/previousReview/index?activityId=403', user: 'main' })
  await page.getByRole('button', { name: /带孩子去放风筝/ }).click()
  await expectCurrentVideo(page, '带孩子去放风筝')
  await getVideoButton(page, '收藏').click()
  await tapAnywhere(page, '分享当前视频')
  const linkCard = page.getByRole('dialog', { name: /发送给朋友/ })
  await expect(linkCard).toContainText('带孩子去放风筝')
  // The link has no further parameters, such as the `isShare` of other shared links.
  await expect(linkCard).toContainText(/vId=7503&activityId=403&promoteId=1001(?!&)/)
  expect(getSentFields(server, 'addFavorites')).toMatchObject([{ type: 'excellentVideo', id: '7503' }])
  expect(getSentFields(server, 'videoShare')).toEqual([])
})
