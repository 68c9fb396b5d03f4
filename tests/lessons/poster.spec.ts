/** Tests posters, which show a post as a picture with a QR code. Users save them, or send them to friends. */

import type { Page } from '@playwright/test'
import { getSeedUser, getUsers } from '../../server/core/users.ts'
import { getAllPosts, getPost, hidePost } from '../../server/database/circle/posts.ts'
import { expect, test } from '../support/app.ts'
import { getButtonOnScreen, getSentFields, tapOnScreen } from '../support/pageActions.ts'
import { startPictureHost } from '../support/pictureHost.ts'
import {
  ALBUM_ALLOWED,
  captureSavedPicture,
  measureColoredFraction,
  readPngSize,
  readQrCode,
} from '../support/pictures.ts'
import { FREE_COURSE_ID, getCoursePath, scrollToMessages } from './lessonPages.ts'

/** Homework with a picture, below the free course. */
const POST_ID = 90_003
/**
 * Stands for the wrong post in the test where a record doesn't belong to the poster.
 */
const OTHER_POST_ID = 90_001
const POSTER_PAGE = '/pages/home/picturePage/PicturePage'
const POSTER_PATH = `${POSTER_PAGE}?postId=${POST_ID}`

/** In CSS pixels. */
const POSTER_WIDTH = 345

const ANDROID_12_USER_AGENT =
  'Mozilla/5.0 (Linux; Android 12; Pixel 6) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0.0.0 Mobile Safari/537.36'

/** Tries to save a poster, denies access to the album, and then allows it in the settings. */
async function denyAndAllowAlbum(page: Page, denyButton: '拒绝' | '不允许') {
  // The poster must be ready to be saved, or the question about the album doesn't appear. The two
  // systems label the button for denying differently, hence the parameter. No picture is saved in
  // here: callers have to open the menu again afterwards.
  await tapOnScreen(page, '分享')
  await tapOnScreen(page, '保存图片')
  await tapOnScreen(page, denyButton)
  await expect(page.getByRole('alertdialog', { name: '无法访问相册' })).toBeVisible()
  await tapOnScreen(page, '前往系统设置')
  await tapOnScreen(page, '全部允许')
}

test.describe('on Android 12', () => {
  // Up to this version, apps have to ask before they save a picture.
  test.use({ userAgent: ANDROID_12_USER_AGENT })

  test('the user makes a poster of homework, sends it by WeCom, and saves it to the album', async ({
    startApp,
    server,
    getToasts,
  }) => {
    // Triples the time limit, as the three steps below share one page and one test.
    test.slow()
    const page = await startApp({ path: getCoursePath(FREE_COURSE_ID), user: 'learner' })

    await test.step('make the poster', async () => {
      await scrollToMessages(page, '学员作业')
      // The text can also match an article around the homework. The last match in the document is
      // the inner one.
      const homework = page.getByRole('article').filter({ hasText: '糖糖画的睡前四格图' }).last()
      await homework.getByRole('button', { name: /^分享/ }).click()
      await tapOnScreen(page, '生成图片')
      await expect(page.getByText('长按二维码，打开原文')).toBeVisible()
    })

    await test.step('send it by WeCom', async () => {
      // This is the object in the server's own database, so its count changes while the test runs.
      // The old number has to be read before the tap on the button that shares the poster.
      const post = getPost(server.db, POST_ID)
      const oldShareCount = post.shareCount
      await tapOnScreen(page, '分享')
      await tapOnScreen(page, '企业微信')
      // A `blob:` address shows that the picture was made in the page and not loaded from a
      // server.
      await expect(page.getByRole('dialog', { name: /企业微信/ }).locator('img')).toHaveAttribute('src', /^blob:/)
      await tapOnScreen(page, '确认分享')
      await expect.poll(() => post.shareCount).toBe(oldShareCount + 1)
    })

    await test.step('save it to the album', async () => {
      await denyAndAllowAlbum(page, '拒绝')
      await tapOnScreen(page, '分享')
      // The tap is passed as a function and not done beforehand, as the picture could otherwise be
      // saved before the helper looks for it.
      const png = await captureSavedPicture(page, () => tapOnScreen(page, '保存图片'))
      await expect.poll(getToasts).toContain('已保存到相册')
      const { userId } = getSeedUser(server.db, 'learner')
      // The QR code names the user who shares the poster, not the author of the homework.
      const sharedPath = `/pages/cycle/trendDetail/TrendDetail?postId=${POST_ID}&promoteId=${userId}`
      expect(await readQrCode(png)).toBe(server.url + sharedPath)
      const MIN_PIXEL_RATIO = 4
      // With a width of 345 CSS pixels, the file must be at least 1380 pixels wide.
      expect(readPngSize(png).width).toBeGreaterThanOrEqual(MIN_PIXEL_RATIO * POSTER_WIDTH)
    })
  })
})

test.describe('on an iPhone', () => {
  test.use({ os: 'ios' })

  test('a poster that is longer than the screen is saved with all nine pictures, once they can be loaded', async ({
    page,
    startApp,
    server,
  }) => {
    test.slow()
    // Relies on a post with exactly nine pictures in the seed data. The text is made longer before
    // the app starts, so the page loads it that way.
    const post = getAllPosts(server.db).find(({ images }) => images.length === 9)!
    post.content = '很长的一天。\n'.repeat(20)
    // Only the ninth picture fails. The poster must then be refused as a whole, and not be made
    // with a gap.
    const restorePicture = server.overrideResponses(post.images[8], { dropRequest: true })
    await startApp({ path: `${POSTER_PAGE}?postId=${post.postId}`, user: 'main' })
    await tapOnScreen(page, '分享')
    await expect(page.getByRole('alertdialog')).toContainText('【生成图片失败，请重试】图片加载失败')
    await tapOnScreen(page, '确定')

    // Has to happen before the next attempt, which would otherwise end with the same alert and
    // never reach the question about the album.
    restorePicture()
    await denyAndAllowAlbum(page, '不允许')
    await tapOnScreen(page, '分享')
    const png = await captureSavedPicture(page, () => tapOnScreen(page, '保存图片'))
    const { width, height } = readPngSize(png)
    const SCREEN_HEIGHT = 812
    // Compares proportions, so the pixel ratio doesn't matter. The limit is 812 / 345, or about
    // 2.35: a file 1380 pixels wide has to be more than 3248 pixels high.
    expect(height / width).toBeGreaterThan(SCREEN_HEIGHT / POSTER_WIDTH)
    expect(await readQrCode(png)).toContain(`postId=${post.postId}`)
    // Without its pictures, the poster would have hardly any colored pixels.
    const MIN_COLORED_FRACTION = 0.2
    expect(await measureColoredFraction(page, png)).toBeGreaterThan(MIN_COLORED_FRACTION)
  })
})

test('a poster can be made although the avatars are missing, and a picture is cached without CORS headers', async ({
  startApp,
  server,
}) => {
  const pictureHost = startPictureHost()
  try {
    // The addresses have to be replaced before the app starts, so that it never gets the original
    // ones.
    for (const user of getUsers(server.db)) user.headImgUrl = `${pictureHost.url}/avatar.png`
    getPost(server.db, POST_ID).images = [`${pictureHost.url}/photo.png`]

    const page = await startApp({ path: POSTER_PATH, user: 'main' })
    // The page shows the picture, whose request doesn't name the origin. So the browser caches it without CORS headers.
    await expect(page.getByAltText('图片1')).not.toHaveJSProperty('naturalWidth', 0)
    await tapOnScreen(page, '分享')
    // The button to save only helps if the poster could be made, so its appearance shows that
    // neither the avatars nor the cached picture got in the way.
    await expect(getButtonOnScreen(page, '保存图片')).toBeVisible()
  } finally {
    // Runs even if an assertion fails, so the host doesn't outlive the test.
    pictureHost.close()
  }
})

test('a link without a post leads to the home tab', async ({ startApp, getToasts }) => {
  const page = await startApp({ path: POSTER_PAGE, user: 'main' })
  await expect.poll(getToasts).toContain('postId不能为空')
  await expect(page).toHaveURL(/index\/Index/)
})

test('a link to a hidden post leads to the home tab', async ({ startApp, server, getToasts }) => {
  hidePost(getPost(server.db, POST_ID))
  const page = await startApp({ path: POSTER_PATH, user: 'main' })
  await expect.poll(getToasts).toContain('该帖子已被删除或无法查看')
  await expect(page).toHaveURL(/index\/Index/)
})

test('homework of the class programme is only shown if the server confirms its record', async ({
  startApp,
  server,
}) => {
  test.slow()
  const RECORD_ENDPOINT = 'zarvic/v1/class/record'
  const recordQuery = 'activityId=7&studentId=8&recordId=9&recordType=REFRAME_TRAINING'
  // `circlePostId` is left out on purpose. Each response below adds it, and it decides whether the
  // record fits the poster.
  const record = { activityId: 7, recordId: 9, type: 'REFRAME_TRAINING', title: '睡前', learningDate: '2026-03-02' }
  const restoreEndpoint = server.overrideResponses(RECORD_ENDPOINT, { dropRequest: true })
  // Access to the album is already allowed here, so the test can save the poster without going
  // through the settings.
  const page = await startApp({ path: `${POSTER_PATH}&${recordQuery}`, user: 'main', localStorage: ALBUM_ALLOWED })
  await expect(getButtonOnScreen(page, '重新加载')).toBeVisible()

  // The record belongs to another post.
  restoreEndpoint()
  // Applies to a single request, the one sent by the tap on the next line.
  server.overrideNextResponse(RECORD_ENDPOINT, { data: { ...record, circlePostId: OTHER_POST_ID } })
  await tapOnScreen(page, '重新加载')
  await expect(page.getByText('暂无作业分享权限')).toBeVisible()
  await expect(getButtonOnScreen(page, '分享')).toBeDisabled()
  // The page hasn't even asked for the post, neither after the failed request nor after the wrong
  // record. It checks the record first.
  expect(getSentFields(server, 'postDetails')).toEqual([])

  // The record belongs to this post.
  server.overrideNextResponse(RECORD_ENDPOINT, { data: { ...record, circlePostId: POST_ID } })
  // The disabled page is loaded anew, which requests the record again and gets the matching
  // response.
  await page.reload()
  await expect(page.getByRole('article')).toContainText(/roza｜睡前.*课程日期：2026-03-02/)
  await tapOnScreen(page, '分享')
  const png = await captureSavedPicture(page, () => tapOnScreen(page, '保存图片'))
  // Unlike the poster of an ordinary post, this one leads to the record in the class programme,
  // with the same query that opened the page.
  expect(await readQrCode(png)).toBe(`${server.url}/pages/zarvic/record/Index?${recordQuery}`)
})
