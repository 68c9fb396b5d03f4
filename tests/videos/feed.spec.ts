import type { Page } from '@playwright/test'
import { users, getSeedUser } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { logIn } from '../support/logIn.ts'
import { getTopPage, tapAnywhere, getSentFields } from '../support/pageActions.ts'
import { cell, standsOn, TAB } from './steps.ts'

const film = (page: Page) => getTopPage(page).locator('video')
const isPlaying = (page: Page) => film(page).evaluate((one: HTMLVideoElement) => !one.paused && one.currentTime > 0.3)
const plays = (page: Page, now = true) => expect.poll(() => isPlaying(page), { timeout: 20_000 }).toBe(now)
const side = (page: Page, name: string) => cell(page).getByRole('button', { name, exact: true })

async function swipeUp(page: Page) {
  const finger = await page.context().newCDPSession(page)
  await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: 150, y: 560 }] })
  for (const y of [500, 400, 250])
    await finger.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x: 150, y }] })
  await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}

const COMMENT = '今天早上照着做了一遍，孩子自己打鸡蛋，吃得比平时都香。'.repeat(4)

test('a video is searched for, swiped to, kept, commented on and found again', async ({ startApp, server }) => {
  test.slow()
  const page = await startApp({ path: TAB, user: 'customer' })
  await tapAnywhere(page, '搜索')
  await page.getByPlaceholder('请输入视频名称').fill('先 抱抱')
  await expect(page.getByText(/共找到1条与\s*先抱抱/)).toBeVisible()
  await tapAnywhere(page, '孩子大哭的时候，先抱抱，再说话')
  await standsOn(page, '孩子大哭的时候')
  await plays(page)
  expect(getSentFields(server, 'getVideoRecommendList').at(-1)).toMatchObject({ videoId: '7003', isSearch: 'true' })
  expect(await page.evaluate(() => localStorage.getItem('video-history'))).toBe('["先 抱抱"]')

  await swipeUp(page)
  await standsOn(page, '每晚同样的三件事')
  await page.mouse.move(150, 400)
  await page.mouse.wheel(0, 100)
  await standsOn(page, '十分钟端上桌的早餐')
  await plays(page)
  await expect(page.locator('video')).toHaveCount(1)
  expect(getSentFields(server, 'getVideoRecommendList').at(-1)).toMatchObject({ currentPage: '2', isSearch: 'false' })

  await side(page, '收藏').click()
  await side(page, '评论').click()
  await tapAnywhere(page, '说点什么吧~')
  const box = page.getByRole('textbox', { name: '评论内容' })
  await box.fill(`${COMMENT}加微信`)
  await tapAnywhere(page, '发布')
  await page.getByRole('button', { name: /加微信.*点击修改/s }).click()
  await expect(box).toHaveValue(`${COMMENT}加微信`)
  await box.fill(`<b>${COMMENT}`)
  await tapAnywhere(page, '发布')
  await expect(page.getByText('2条评论')).toBeVisible()
  await expect(page.getByText('<b>今天早上')).toBeVisible()
  await tapAnywhere(page, '关闭')
  await expect(side(page, '评论')).toContainText('2')

  await page.getByRole('tab', { name: '收藏' }).click()

  await tapAnywhere(page, '十分钟端上桌的早餐，照着做就行')
  await expect(page).toHaveURL(/CollectDetail\?collectId=7002/)
  await side(page, '收藏').click()
  await expect.poll(() => getSentFields(server, 'removeFavorites')).toHaveLength(1)
  await tapAnywhere(page, '返回')
  await expect(page.getByText('暂无收藏哦~')).toBeVisible()
  await tapAnywhere(page, '首页')
  await expect(getTopPage(page).getByRole('navigation', { name: '主导航' })).toHaveCSS(
    'background-color',
    'rgb(255, 255, 255)',
  )
})

test('each round counts once, a pause outlasts a new page, and the filter always closes', async ({
  page,
  startApp,
  server,
}) => {
  test.slow()
  await page.route(/\.m3u8\?/, (route) => route.abort()) // the plain film has to step in
  await startApp({ path: TAB, user: 'main', localStorage: { skip_videoList_videoId: 7002 } })
  await plays(page)
  await tapAnywhere(page, '暂停')
  await tapAnywhere(page, '播放')
  await plays(page)
  expect(getSentFields(server, 'addPlayCounts')).toHaveLength(1)
  await expect
    .poll(() => getSentFields(server, 'complete'), { timeout: 30_000 })
    .toMatchObject([{ pkId: '7002', type: 'video' }])
  await expect.poll(() => getSentFields(server, 'addPlayCounts')).toHaveLength(2)

  let arrive = () => {}
  const held = new Promise<void>((done) => (arrive = done))
  await page.route('**/getVideoRecommendList', (route) => held.then(() => route.continue()), { times: 1 })
  for (const key of ['ArrowDown', 'ArrowDown']) await page.keyboard.press(key)
  await standsOn(page, '孩子大哭的时候')
  await plays(page)
  await tapAnywhere(page, '暂停')
  const answered = page.waitForResponse('**/getVideoRecommendList')
  arrive()
  await answered
  await tapAnywhere(page, '筛选')
  await expect(page.getByRole('button', { name: '全部' })).toBeVisible()
  await plays(page, false)

  server.overrideResponse('getVideoRecommendList', { code: 1, msg: '服务繁忙' })
  await tapAnywhere(page, '运动与户外')
  await tapAnywhere(page, '关闭')
  await tapAnywhere(page, '重新加载')
  await standsOn(page, '最便宜的护眼办法')
  expect(getSentFields(server, 'getVideoRecommendList').at(-1)).not.toHaveProperty('videoId')
})

test('a handed-over comment opens the sheet, where a moderator works and anybody may complain', async ({
  startApp,
  server,
}) => {
  test.slow()
  const page = await startApp({
    path: TAB,
    user: 'main',
    localStorage: { skip_videoList_videoId: 7001, skip_videoList_commentId: 97002 },
  })
  const comment = page.getByRole('dialog', { name: '评论' }).getByRole('article').first()
  await expect(comment).toContainText('说个反面教材')
  await expect(comment.getByRole('button', { name: '收起' })).toBeVisible()

  await comment.getByText('被说中了').click({ button: 'right' })
  await page.getByRole('menuitem', { name: '屏蔽' }).click()
  await tapAnywhere(page, '确认')
  await expect(comment.getByRole('button', { name: '回复' })).toContainText('1')
  await comment.locator('.face').click({ button: 'right' })
  await page.getByRole('menuitem', { name: '精选' }).click()
  await expect(comment.getByRole('heading')).toContainText('精选')
  await comment.getByText('说个反面教材').click({ button: 'right' })
  await page.getByRole('menuitem', { name: '投诉' }).click()
  await expect(page.getByRole('dialog', { name: '联系电话' })).toContainText('400')
  expect(server.errors).toEqual([])
})

test("a class run's highlights open on the tapped video, and the bar shares that one", async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/practicalUser/previousReview/index?activityId=403', user: 'main' })
  await page.getByRole('button', { name: /带孩子去放风筝/ }).click()
  await standsOn(page, '带孩子去放风筝')
  await side(page, '收藏').click()
  await tapAnywhere(page, '分享当前视频')
  const card = page.getByRole('dialog', { name: /发送给朋友/ })
  await expect(card).toContainText('带孩子去放风筝')
  await expect(card).toContainText(/vId=7503&activityId=403&promoteId=1001(?!&)/)
  expect(getSentFields(server, 'addFavorites')).toMatchObject([{ type: 'excellentVideo', id: '7503' }])
  expect(getSentFields(server, 'videoShare')).toEqual([])
})

test('a friend’s link opens its video, and the member follows the friend', async ({ startApp, server }) => {
  const page = await startApp({ path: `${TAB}?vId=7003&promoteId=1002`, user: 4 })
  await standsOn(page, '孩子大哭的时候')
  await page.evaluate((link) => window.phone?.launch?.(link), `korvexvlmr://appParam${TAB}?vId=7005&promoteId=1003`)
  await expect(page).toHaveURL(/vId=7005/)
  expect(getSentFields(server, 'getVideoRecommendList').at(-1)).toMatchObject({ videoId: '7005' })

  const run = '/pages/practicalUser/previousReview/swiperVideoList/SwiperVideoList'
  await startApp({ path: `${run}?vId=7503&activityId=403&promoteId=1004`, user: 4 })
  await standsOn(page, '带孩子去放风筝')
  expect(getSentFields(server, 'lockFans').map(({ recommendId }) => recommendId)).toEqual(['1002', '1003', '1004'])
})

test('a server that only repeats known videos is not asked again and again', async ({ page, startApp }) => {
  let asked = 0
  let first: unknown[] | undefined
  await page.route('**/getVideoRecommendList', async (route) => {
    asked++
    const response = await route.fetch()
    const json = await response.json()
    first ??= json.data.videoRecommendPojoList.slice(0, 1)
    await route.fulfill({ response, json: { ...json, data: { videoRecommendPojoList: first } } })
  })
  await startApp({ path: TAB, user: 'main' })
  await plays(page)
  expect(asked).toBe(2)
})

test.describe('on an iPhone, whose tabs let a guest browse on', () => {
  test.use({ os: 'ios' })
  test('a comment whose login has expired asks for a new one, and stays with its video', async ({
    startApp,
    server,
  }) => {
    const page = await startApp({ path: TAB, user: 'main', localStorage: { skip_videoList_videoId: 7003 } })
    await standsOn(page, '孩子大哭的时候')
    await side(page, '评论').click()
    await tapAnywhere(page, '说点什么吧~')
    const box = page.getByRole('textbox', { name: '评论内容' })
    await box.fill(COMMENT)
    users(server.db).tokens.clear()
    await tapAnywhere(page, '发布')
    await expect(page).toHaveURL(/AppLogin/)
    await logIn(page, server, getSeedUser(server.db, 'main').telephone)
    await expect(box).toHaveValue(COMMENT)
    await tapAnywhere(page, '发布')
    await expect(box).toBeHidden()
    await tapAnywhere(page, '关闭')
    await standsOn(page, '孩子大哭的时候')
  })
})
