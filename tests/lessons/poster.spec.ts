import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from '@playwright/test'
import { getUsers } from '../../server/core/users.ts'
import { getCircle, getPost, hidePost } from '../../server/database/circle/posts.ts'
import { createPhoto } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { getButtonAnywhere, getSentFields, tapAnywhere } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, captureSavedPicture, readPngSize, readQrCode } from '../support/pictures.ts'
import { FREE_COURSE_ID, getCoursePath, scrollToMessages } from './lessonPages.ts'

/** Posters show a post as a picture with a QR code. Users save them, or send them to friends. */

/** Homework with a picture, below the free course. */
const POST_ID = 90_003
const OTHER_POST_ID = 90_001
/** The user `learner`. */
const LEARNER_ID = 1004
const POSTER_PAGE = '/pages/home/picturePage/PicturePage'
const POSTER_PATH = `${POSTER_PAGE}?postId=${POST_ID}`

/** From Android 13 on, apps needn't ask before they save a picture. */
const ANDROID_12 =
  'Mozilla/5.0 (Linux; Android 12; Pixel 6) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0.0.0 Mobile Safari/537.36'

test.describe('on Android 12', () => {
  test.use({ userAgent: ANDROID_12 })

  test('the user makes a poster of homework, sends it by WeCom, and saves it to the album', async ({
    startApp,
    server,
    getToasts,
  }) => {
    test.slow()
    const page = await startApp({ path: getCoursePath(FREE_COURSE_ID), user: 'learner' })
    await scrollToMessages(page, '学员作业')
    const homework = page.getByRole('article').filter({ hasText: '糖糖画的睡前四格图' }).last()
    await homework.getByRole('button', { name: /^分享/ }).click()
    await tapAnywhere(page, '生成图片')
    await expect(page.getByText('长按二维码，打开原文')).toBeVisible()

    const post = getPost(server.db, POST_ID)
    const oldShareCount = post.shareCount
    await tapAnywhere(page, '分享')
    await tapAnywhere(page, '企业微信')
    await expect(page.getByRole('dialog', { name: /企业微信/ }).locator('img')).toHaveAttribute('src', /^blob:/)
    await tapAnywhere(page, '确认分享')
    await expect.poll(() => post.shareCount).toBe(oldShareCount + 1)

    await tapAnywhere(page, '分享')
    await tapAnywhere(page, '保存图片')
    await tapAnywhere(page, '拒绝')
    await expect(page.getByRole('alertdialog', { name: '无法访问相册' })).toBeVisible()
    await tapAnywhere(page, '前往系统设置')
    await tapAnywhere(page, '全部允许')
    await tapAnywhere(page, '分享')
    const png = await captureSavedPicture(page, () => tapAnywhere(page, '保存图片'))
    await expect.poll(getToasts).toContain('已保存到相册')
    const sharedPath = `/pages/cycle/trendDetail/TrendDetail?postId=${POST_ID}&promoteId=${LEARNER_ID}`
    expect(await readQrCode(png)).toBe(server.url + sharedPath)
    const POSTER_WIDTH = 690
    expect(readPngSize(png).width).toBeGreaterThanOrEqual(2 * POSTER_WIDTH)
  })
})

/**
 * Returns the fraction of a PNG's pixels that are colored, from 0 to 1. The texts of a poster are black and gray, so
 * colored pixels belong to pictures.
 */
const measureColoredFraction = (page: Page, png: Buffer) =>
  page.evaluate(
    async (url) => {
      const SIZE = 100
      /** The channels of a gray pixel are almost equal. */
      const MAX_GRAY_DIFFERENCE = 15
      const bitmap = await createImageBitmap(await (await fetch(url)).blob())
      const canvas = new OffscreenCanvas(SIZE, SIZE).getContext('2d')!
      canvas.drawImage(bitmap, 0, 0, SIZE, SIZE)
      const { data } = canvas.getImageData(0, 0, SIZE, SIZE)
      let coloredPixels = 0
      for (let i = 0; i < data.length; i += 4) {
        const channels = [...data.slice(i, i + 3)]
        const isColored = Math.max(...channels) - Math.min(...channels) > MAX_GRAY_DIFFERENCE
        if (isColored) coloredPixels++
      }
      return coloredPixels / (SIZE * SIZE)
    },
    `data:image/png;base64,${png.toString('base64')}`,
  )

test.describe('on an iPhone', () => {
  test.use({ os: 'ios' })

  test('a poster that is longer than the screen is saved with all nine pictures, once they can be loaded', async ({
    page,
    startApp,
    server,
  }) => {
    test.slow()
    const post = getCircle(server.db).posts.find(({ images }) => images.length === 9)!
    post.content = '很长的一天。\n'.repeat(20)
    const restorePicture = server.overrideResponse(post.images[8], { dropRequest: true }, Infinity)
    await startApp({ path: `${POSTER_PAGE}?postId=${post.postId}`, user: 'main' })
    await tapAnywhere(page, '分享')
    await expect(page.getByRole('alertdialog')).toContainText('【生成图片失败，请重试】图片加载失败')
    await tapAnywhere(page, '确定')

    restorePicture()
    await tapAnywhere(page, '分享')
    await tapAnywhere(page, '保存图片')
    await tapAnywhere(page, '不允许')
    await tapAnywhere(page, '前往系统设置')
    await tapAnywhere(page, '全部允许')
    await tapAnywhere(page, '分享')
    const png = await captureSavedPicture(page, () => tapAnywhere(page, '保存图片'))
    const { width, height } = readPngSize(png)
    const SCREEN_HEIGHT = 812
    const POSTER_WIDTH = 345
    expect(height / width).toBeGreaterThan(SCREEN_HEIGHT / POSTER_WIDTH)
    expect(await readQrCode(png)).toContain(`postId=${post.postId}`)
    expect(await measureColoredFraction(page, png)).toBeGreaterThan(0.2)
  })
})

test('a poster can be made without a missing avatar, and with pictures that the browser has cached without CORS', async ({
  startApp,
  server,
}) => {
  // This picture host only allows scripts to read a picture if the request names its origin. The page has already shown the
  // picture, without such a request, when the poster is made.
  const pictureHost = createServer(({ url, headers }, response) => {
    if (url === '/avatar.png') {
      response.writeHead(404).end()
      return
    }
    if (headers.origin) response.setHeader('access-control-allow-origin', '*')
    response.setHeader('cache-control', 'max-age=600').end(createPhoto('a').buffer)
  }).listen(0)
  const hostUrl = `http://localhost:${(pictureHost.address() as AddressInfo).port}`
  for (const user of getUsers(server.db).all) user.headImgUrl = `${hostUrl}/avatar.png`
  getPost(server.db, POST_ID).images = [`${hostUrl}/a.png`]

  const page = await startApp({ path: POSTER_PATH, user: 'main' })
  await expect(page.getByAltText('图片1')).not.toHaveJSProperty('naturalWidth', 0)
  await tapAnywhere(page, '分享')
  await expect(getButtonAnywhere(page, '保存图片')).toBeVisible()
  pictureHost.close()
})

for (const { link, path, message } of [
  { link: 'without a post', path: POSTER_PAGE, message: 'postId不能为空' },
  { link: 'to a hidden post', path: POSTER_PATH, message: '该帖子已被删除或无法查看' },
]) {
  test(`a link ${link} leads to the home tab`, async ({ startApp, server, getToasts }) => {
    hidePost(getPost(server.db, POST_ID))
    const page = await startApp({ path, user: 'main' })
    await expect.poll(getToasts).toContain(message)
    await expect(page).toHaveURL(/index\/Index/)
  })
}

test('homework of the branded programme is only shown after the server has confirmed to which record it belongs', async ({
  startApp,
  server,
}) => {
  test.slow()
  const RECORD_ENDPOINT = 'zarvic/v1/class/record'
  const recordQuery = 'activityId=7&studentId=8&recordId=9&recordType=REFRAME_TRAINING'
  const record = { activityId: 7, recordId: 9, type: 'REFRAME_TRAINING', title: '睡前', learningDate: '2026-03-02' }
  const restoreEndpoint = server.overrideResponse(RECORD_ENDPOINT, { dropRequest: true }, Infinity)
  const page = await startApp({ path: `${POSTER_PATH}&${recordQuery}`, user: 'main', localStorage: ALBUM_ALLOWED })
  await expect(getButtonAnywhere(page, '重新加载')).toBeVisible()

  restoreEndpoint()
  server.overrideResponse(RECORD_ENDPOINT, { data: { ...record, circlePostId: OTHER_POST_ID } })
  await tapAnywhere(page, '重新加载')
  await expect(page.getByText('暂无作业分享权限')).toBeVisible()
  await expect(getButtonAnywhere(page, '分享')).toBeDisabled()
  expect(getSentFields(server, 'postDetails')).toEqual([])

  server.overrideResponse(RECORD_ENDPOINT, { data: { ...record, circlePostId: POST_ID } })
  await page.reload()
  await expect(page.getByRole('article')).toContainText(/roza｜睡前.*课程日期：2026-03-02/)
  await tapAnywhere(page, '分享')
  const png = await captureSavedPicture(page, () => tapAnywhere(page, '保存图片'))
  expect(await readQrCode(png)).toBe(`${server.url}/pages/zarvic/record/Index?${recordQuery}`)
})
