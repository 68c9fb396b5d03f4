/** Tests posters, which show a post as a picture with a QR code. Users save them, or send them to friends. */

import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from '@playwright/test'
import { getSeedUser, getUsers } from '../../server/core/users.ts'
import { getAllPosts, getPost, hidePost } from '../../server/database/circle/posts.ts'
import { createPhoto } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { getButtonAnywhere, getSentFields, tapButtonAnywhere } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, captureSavedPicture, readPngSize, readQrCode } from '../support/pictures.ts'
import { FREE_COURSE_ID, getCoursePath, scrollToMessages } from './lessonPages.ts'

/** Homework with a picture, below the free course. */
const POST_ID = 90_003
const OTHER_POST_ID = 90_001
const POSTER_PAGE = '/pages/home/picturePage/PicturePage'
const POSTER_PATH = `${POSTER_PAGE}?postId=${POST_ID}`

/** In CSS pixels. */
const POSTER_WIDTH = 345

/** For `overrideNextResponse`: all requests get this response until the test restores the endpoint. */
const ALL_REQUESTS = Infinity

const ANDROID_12_USER_AGENT =
  'Mozilla/5.0 (Linux; Android 12; Pixel 6) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0.0.0 Mobile Safari/537.36'

test.describe('on Android 12', () => {
  // Up to this version, apps have to ask before they save a picture.
  test.use({ userAgent: ANDROID_12_USER_AGENT })

  test('the user makes a poster of homework, sends it by WeCom, and saves it to the album', async ({
    startApp,
    server,
    getToasts,
  }) => {
    test.slow()
    const page = await startApp({ path: getCoursePath(FREE_COURSE_ID), user: 'learner' })

    await test.step('make the poster', async () => {
      await scrollToMessages(page, '学员作业')
      const homework = page.getByRole('article').filter({ hasText: '糖糖画的睡前四格图' }).last()
      await homework.getByRole('button', { name: /^分享/ }).click()
      await tapButtonAnywhere(page, '生成图片')
      await expect(page.getByText('长按二维码，打开原文')).toBeVisible()
    })

    await test.step('send it by WeCom', async () => {
      const post = getPost(server.db, POST_ID)
      const oldShareCount = post.shareCount
      await tapButtonAnywhere(page, '分享')
      await tapButtonAnywhere(page, '企业微信')
      await expect(page.getByRole('dialog', { name: /企业微信/ }).locator('img')).toHaveAttribute('src', /^blob:/)
      await tapButtonAnywhere(page, '确认分享')
      await expect.poll(() => post.shareCount).toBe(oldShareCount + 1)
    })

    await test.step('deny access to the album, and then allow it in the settings', async () => {
      await tapButtonAnywhere(page, '分享')
      await tapButtonAnywhere(page, '保存图片')
      await tapButtonAnywhere(page, '拒绝')
      await expect(page.getByRole('alertdialog', { name: '无法访问相册' })).toBeVisible()
      await tapButtonAnywhere(page, '前往系统设置')
      await tapButtonAnywhere(page, '全部允许')
    })

    await test.step('save it to the album', async () => {
      await tapButtonAnywhere(page, '分享')
      const png = await captureSavedPicture(page, () => tapButtonAnywhere(page, '保存图片'))
      await expect.poll(getToasts).toContain('已保存到相册')
      const { userId } = getSeedUser(server.db, 'learner')
      const sharedPath = `/pages/cycle/trendDetail/TrendDetail?postId=${POST_ID}&promoteId=${userId}`
      expect(await readQrCode(png)).toBe(server.url + sharedPath)
      const MIN_PIXEL_RATIO = 4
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
    const post = getAllPosts(server.db).find(({ images }) => images.length === 9)!
    post.content = '很长的一天。\n'.repeat(20)
    const restorePicture = server.overrideNextResponse(post.images[8], { dropRequest: true }, ALL_REQUESTS)
    await startApp({ path: `${POSTER_PAGE}?postId=${post.postId}`, user: 'main' })
    await tapButtonAnywhere(page, '分享')
    await expect(page.getByRole('alertdialog')).toContainText('【生成图片失败，请重试】图片加载失败')
    await tapButtonAnywhere(page, '确定')

    restorePicture()
    // The user denies access to the album, and then allows it in the settings.
    await tapButtonAnywhere(page, '分享')
    await tapButtonAnywhere(page, '保存图片')
    await tapButtonAnywhere(page, '不允许')
    await tapButtonAnywhere(page, '前往系统设置')
    await tapButtonAnywhere(page, '全部允许')

    await tapButtonAnywhere(page, '分享')
    const png = await captureSavedPicture(page, () => tapButtonAnywhere(page, '保存图片'))
    const { width, height } = readPngSize(png)
    const SCREEN_HEIGHT = 812
    expect(height / width).toBeGreaterThan(SCREEN_HEIGHT / POSTER_WIDTH)
    expect(await readQrCode(png)).toContain(`postId=${post.postId}`)
    // Without its pictures, the poster would have hardly any colored pixels.
    const MIN_COLORED_FRACTION = 0.2
    expect(await measureColoredFraction(page, png)).toBeGreaterThan(MIN_COLORED_FRACTION)
  })
})

test('a poster can be made if an avatar is missing, or a picture is cached without CORS headers', async ({
  startApp,
  server,
}) => {
  const pictureHost = startPictureHost()
  try {
    for (const user of getUsers(server.db)) user.headImgUrl = `${pictureHost.url}/avatar.png`
    getPost(server.db, POST_ID).images = [`${pictureHost.url}/photo.png`]

    const page = await startApp({ path: POSTER_PATH, user: 'main' })
    // The page shows the picture, whose request doesn't name the origin. So the browser caches it without CORS headers.
    await expect(page.getByAltText('图片1')).not.toHaveJSProperty('naturalWidth', 0)
    await tapButtonAnywhere(page, '分享')
    await expect(getButtonAnywhere(page, '保存图片')).toBeVisible()
  } finally {
    pictureHost.close()
  }
})

for (const { name, path, message } of [
  { name: 'a link without a post', path: POSTER_PAGE, message: 'postId不能为空' },
  { name: 'a link to a hidden post', path: POSTER_PATH, message: '该帖子已被删除或无法查看' },
]) {
  test(`${name} leads to the home tab`, async ({ startApp, server, getToasts }) => {
    hidePost(getPost(server.db, POST_ID))
    const page = await startApp({ path, user: 'main' })
    await expect.poll(getToasts).toContain(message)
    await expect(page).toHaveURL(/index\/Index/)
  })
}

test('homework of the class programme is only shown after the server has confirmed to which record it belongs', async ({
  startApp,
  server,
}) => {
  test.slow()
  const RECORD_ENDPOINT = 'zarvic/v1/class/record'
  const recordQuery = 'activityId=7&studentId=8&recordId=9&recordType=REFRAME_TRAINING'
  const record = { activityId: 7, recordId: 9, type: 'REFRAME_TRAINING', title: '睡前', learningDate: '2026-03-02' }
  const restoreEndpoint = server.overrideNextResponse(RECORD_ENDPOINT, { dropRequest: true }, ALL_REQUESTS)
  const page = await startApp({ path: `${POSTER_PATH}&${recordQuery}`, user: 'main', localStorage: ALBUM_ALLOWED })
  await expect(getButtonAnywhere(page, '重新加载')).toBeVisible()

  // The record belongs to another post.
  restoreEndpoint()
  server.overrideNextResponse(RECORD_ENDPOINT, { data: { ...record, circlePostId: OTHER_POST_ID } })
  await tapButtonAnywhere(page, '重新加载')
  await expect(page.getByText('暂无作业分享权限')).toBeVisible()
  await expect(getButtonAnywhere(page, '分享')).toBeDisabled()
  expect(getSentFields(server, 'postDetails')).toEqual([])

  // The record belongs to this post.
  server.overrideNextResponse(RECORD_ENDPOINT, { data: { ...record, circlePostId: POST_ID } })
  await page.reload()
  await expect(page.getByRole('article')).toContainText(/roza｜睡前.*课程日期：2026-03-02/)
  await tapButtonAnywhere(page, '分享')
  const png = await captureSavedPicture(page, () => tapButtonAnywhere(page, '保存图片'))
  expect(await readQrCode(png)).toBe(`${server.url}/pages/zarvic/record/Index?${recordQuery}`)
})

/**
 * Starts a picture host that only allows scripts to read a picture if the request names its origin. There is a
 * `/photo.png`, but no `/avatar.png`.
 */
function startPictureHost() {
  const server = createServer(({ url, headers }, response) => {
    if (url === '/avatar.png') {
      response.writeHead(404).end()
      return
    }
    if (headers.origin) response.setHeader('access-control-allow-origin', '*')
    response.setHeader('cache-control', 'max-age=600').end(createPhoto('a').buffer)
  }).listen(0)
  const { port } = server.address() as AddressInfo
  return { url: `http://localhost:${port}`, close: () => server.close() }
}

/**
 * Returns the fraction of a PNG's pixels that are colored, from 0 to 1. The texts of a poster are black and gray, so
 * colored pixels belong to pictures.
 */
function measureColoredFraction(page: Page, png: Buffer): Promise<number> {
  return page.evaluate(
    async (url) => {
      const SAMPLE_SIZE = 100
      /** The channels of a gray pixel are almost equal. */
      const MAX_GRAY_DIFFERENCE = 15
      const response = await fetch(url)
      const bitmap = await createImageBitmap(await response.blob())
      const canvas = new OffscreenCanvas(SAMPLE_SIZE, SAMPLE_SIZE).getContext('2d')!
      canvas.drawImage(bitmap, 0, 0, SAMPLE_SIZE, SAMPLE_SIZE)
      const { data } = canvas.getImageData(0, 0, SAMPLE_SIZE, SAMPLE_SIZE)
      let coloredPixels = 0
      for (let i = 0; i < data.length; i += 4) {
        const channels = [...data.slice(i, i + 3)]
        const isColored = Math.max(...channels) - Math.min(...channels) > MAX_GRAY_DIFFERENCE
        if (isColored) coloredPixels++
      }
      return coloredPixels / (SAMPLE_SIZE * SAMPLE_SIZE)
    },
    `data:image/png;base64,${png.toString('base64')}`,
  )
}
