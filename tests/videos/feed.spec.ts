/** The short videos that fill the screen: those of the video tab, and the highlights of a class. */

import { expect, test } from '../support/app.ts'
import { createDeferred } from '../support/deferred.ts'
import { getSentFields, getTopPage, tapButtonAnywhere } from '../support/pageActions.ts'
import {
  expectCurrentVideo,
  expectVideoPaused,
  expectVideoPlays,
  getVideoButton,
  VALID_COMMENT,
  startWithVideo,
  swipeToNextVideo,
  VIDEO_TAB_PATH,
  VIDEOS,
} from './feedActions.ts'

/** A past class of the seed data. `VIDEOS.kite` is one of its highlights. */
const PAST_CLASS_ID = 403
const CLASS_HIGHLIGHTS_PATH = '/pages/practicalUser/previousReview/swiperVideoList/SwiperVideoList'

test('the search opens a video, and the user moves on to recommended ones by a swipe or the mouse wheel', async ({
  startApp,
  server,
}) => {
  test.slow() // Plays real videos.
  const page = await startApp({ path: VIDEO_TAB_PATH, user: 'customer' })
  const getLatestRequest = () => getSentFields(server, 'getVideoRecommendList').at(-1)

  await tapButtonAnywhere(page, '搜索')
  // The search ignores the space, but the history keeps it.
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
  await commentField.fill(`${VALID_COMMENT}加微信`)
  await tapButtonAnywhere(page, '发布')
  await page.getByRole('button', { name: /加微信.*点击修改/s }).click()
  await expect(commentField).toHaveValue(`${VALID_COMMENT}加微信`)

  await commentField.fill(`<b>${VALID_COMMENT}`)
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
  await expect(page).toHaveURL(new RegExp(`CollectDetail\\?collectId=${VIDEOS.breakfast.id}`))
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
  test.slow() // Plays a real video until its end.
  // The stream can't be loaded, so the video file has to play. The route has to be set before the app starts.
  await page.route(/\.m3u8\?/, (route) => route.abort())
  await startApp({ path: VIDEO_TAB_PATH, user: 'main', localStorage: startWithVideo(VIDEOS.breakfast) })
  await expectVideoPlays(page)
  await tapButtonAnywhere(page, '暂停')
  await tapButtonAnywhere(page, '播放')
  await expectVideoPlays(page)
  expect(getSentFields(server, 'addPlayCounts')).toHaveLength(1)

  // The app reports when the video has reached its end. Then the next loop begins.
  const getCompletedLoops = () => getSentFields(server, 'complete')
  await expect
    .poll(getCompletedLoops, { timeout: 30_000 })
    .toMatchObject([{ pkId: String(VIDEOS.breakfast.id), type: 'video' }])
  await expect.poll(() => getSentFields(server, 'addPlayCounts')).toHaveLength(2)
})

test('a paused video stays paused when the next page of the list arrives', async ({ page, startApp }) => {
  test.slow() // Plays real videos.
  await startApp({ path: VIDEO_TAB_PATH, user: 'main', localStorage: startWithVideo(VIDEOS.breakfast) })
  await expectVideoPlays(page)

  // Holds back the next request for videos until the video is paused.
  const heldRequest = createDeferred()
  await page.route(
    '**/getVideoRecommendList',
    async (route) => {
      await heldRequest.promise
      await route.continue()
    },
    { times: 1 },
  )
  await page.getByRole('region', { name: '短视频' }).focus()
  // The first page has five videos: `breakfast`, `bedtime`, `cryingChild` and two others. At the third one, the app
  // requests the next page.
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('ArrowDown')
  await expectCurrentVideo(page, VIDEOS.cryingChild)
  await expectVideoPlays(page)
  await tapButtonAnywhere(page, '暂停')
  const response = page.waitForResponse('**/getVideoRecommendList')
  heldRequest.resolve()
  await response
  // The app requests the categories of the filter only now. So once they are visible, it has also processed the
  // response with the videos.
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
  // The first request asked for the video with which the tab has started. That video may not belong to the chosen
  // category, so this request must not ask for it.
  expect(getSentFields(server, 'getVideoRecommendList').at(-1)).not.toHaveProperty('videoId')
})

test('a shared link opens its video, and assigns the user to the friend who has shared it', async ({
  startApp,
  server,
}) => {
  const friendIds = ['1002', '1003', '1004']
  const user = 4 // Any user who isn't one of these friends.
  const [firstFriendId, secondFriendId, thirdFriendId] = friendIds
  const page = await startApp({
    path: `${VIDEO_TAB_PATH}?vId=${VIDEOS.cryingChild.id}&promoteId=${firstFriendId}`,
    user,
  })
  await expectCurrentVideo(page, VIDEOS.cryingChild)

  // Another link arrives while the app is running.
  const link = `korvexvlmr://appParam${VIDEO_TAB_PATH}?vId=${VIDEOS.exercise.id}&promoteId=${secondFriendId}`
  // The app adds `phone.launch` after the first page has opened.
  await page.waitForFunction(() => window.phone?.launch)
  await page.evaluate((url) => window.phone?.launch?.(url), link)
  await expect(page).toHaveURL(new RegExp(`vId=${VIDEOS.exercise.id}`))
  await expect
    .poll(() => getSentFields(server, 'getVideoRecommendList').at(-1))
    .toMatchObject({ videoId: String(VIDEOS.exercise.id) })

  const highlightQuery = `vId=${VIDEOS.kite.id}&activityId=${PAST_CLASS_ID}&promoteId=${thirdFriendId}`
  await startApp({ path: `${CLASS_HIGHLIGHTS_PATH}?${highlightQuery}`, user })
  await expectCurrentVideo(page, VIDEOS.kite)
  // Each link has sent `lockFans`, which makes the user a fan of the friend if they have no referrer yet.
  await expect.poll(() => getSentFields(server, 'lockFans').map(({ recommendId }) => recommendId)).toEqual(friendIds)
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

test('the highlights of a class start with the tapped video, which can be shared and added to the favorites', async ({
  startApp,
  server,
}) => {
  const path = `/pages/practicalUser/previousReview/index?activityId=${PAST_CLASS_ID}`
  const page = await startApp({ path, user: 'main' })
  await page.getByRole('button', { name: /带孩子去放风筝/ }).click()
  await expectCurrentVideo(page, VIDEOS.kite)
  await getVideoButton(page, '收藏').click()
  await tapButtonAnywhere(page, '分享当前视频')
  const linkCard = page.getByRole('dialog', { name: /发送给朋友/ })
  await expect(linkCard).toContainText('带孩子去放风筝')
  // The link has no further parameters, such as the `isShare` of other shared links.
  const linkQuery = `vId=${VIDEOS.kite.id}&activityId=${PAST_CLASS_ID}&promoteId=1001`
  await expect(linkCard).toContainText(new RegExp(`${linkQuery}(?!&)`))
  expect(getSentFields(server, 'addFavorites')).toMatchObject([{ type: 'excellentVideo', id: String(VIDEOS.kite.id) }])
  // 分享当前视频 is in the title bar. Only shares by the button beside the video are counted, which the app reports before
  // it opens the dialog.
  expect(getSentFields(server, 'videoShare')).toEqual([])
})
