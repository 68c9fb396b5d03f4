import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import type { Page } from '@playwright/test'
import { users } from '../../server/core/users.ts'
import { circle } from '../../server/database/circle/posts.ts'
import { createPhoto } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { tapAnywhere } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, readQrCode, captureSavedPicture, readPngSize } from '../support/pictures.ts'

const POSTER = '/pages/home/picturePage/PicturePage'

/** How much of a PNG has a colour, which of a poster is its pictures. */
const colourfulPart = (page: Page, png: Buffer) =>
  page.evaluate(
    async (address) => {
      const bitmap = await createImageBitmap(await (await fetch(address)).blob())
      const pen = new OffscreenCanvas(100, 100).getContext('2d')!
      pen.drawImage(bitmap, 0, 0, 100, 100)
      const { data } = pen.getImageData(0, 0, 100, 100)
      let coloured = 0
      for (let i = 0; i < data.length; i += 4) {
        const channels = [...data.slice(i, i + 3)]
        if (Math.max(...channels) - Math.min(...channels) > 15) coloured++
      }
      return coloured / 10_000
    },
    `data:image/png;base64,${png.toString('base64')}`,
  )

/** The last Android that asks before a picture is saved. */
const ANDROID_12 =
  'Mozilla/5.0 (Linux; Android 12; Pixel 6) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/130.0.0.0 Mobile Safari/537.36'
test.describe(() => {
  test.use({ userAgent: ANDROID_12 })
  test('a message becomes a poster that is sent, saved and scanned', async ({ startApp, server, getToasts }) => {
    test.slow()
    const page = await startApp({ path: '/pages/home/courseDetail/CourseDetail?courseId=2001', user: 'learner' })
    await page.getByRole('heading', { name: '学员作业' }).scrollIntoViewIfNeeded()
    const message = page.getByRole('article').filter({ hasText: '糖糖画的睡前四格图' }).last()
    await message.getByRole('button', { name: /^分享/ }).click()
    await tapAnywhere(page, '生成图片')
    await expect(page.getByText('长按二维码，打开原文')).toBeVisible()
    const post = circle(server.db).posts.find(({ postId }) => postId === 90_003)!
    const { shareCount: shares } = post

    await tapAnywhere(page, '分享')
    await tapAnywhere(page, '企业微信')
    await expect(page.getByRole('dialog', { name: /企业微信/ }).locator('img')).toHaveAttribute('src', /^blob:/)
    await tapAnywhere(page, '确认分享')
    await expect.poll(() => post.shareCount).toBe(shares + 1)

    await tapAnywhere(page, '分享')
    await tapAnywhere(page, '保存图片')
    await tapAnywhere(page, '拒绝')
    await expect(page.getByRole('alertdialog', { name: '无法访问相册' })).toBeVisible()
    await tapAnywhere(page, '前往系统设置')
    await tapAnywhere(page, '全部允许')
    await tapAnywhere(page, '分享')
    const png = await captureSavedPicture(page, () => tapAnywhere(page, '保存图片'))
    await expect.poll(getToasts).toContain('已保存到相册')
    expect(await readQrCode(png)).toBe(`${server.url}/pages/cycle/trendDetail/TrendDetail?postId=90003&promoteId=1004`)
    expect(readPngSize(png).width).toBeGreaterThanOrEqual(2 * 690)
  })
})

test.describe(() => {
  test.use({ os: 'ios' })
  test('a long poster waits for all nine pictures, and is saved whole', async ({ page, startApp, server }) => {
    test.slow()
    const post = circle(server.db).posts.find(({ images }) => images.length === 9)!
    post.content = '很长的一天。\n'.repeat(20)
    const mend = server.overrideResponse(post.images[8], { dropRequest: true }, Infinity)
    await startApp({ path: `${POSTER}?postId=${post.postId}`, user: 'main' })
    await tapAnywhere(page, '分享')
    await expect(page.getByRole('alertdialog')).toContainText('【生成图片失败，请重试】图片加载失败')
    await tapAnywhere(page, '确定')

    mend()
    await tapAnywhere(page, '分享')
    await tapAnywhere(page, '保存图片')
    await tapAnywhere(page, '不允许')
    await tapAnywhere(page, '前往系统设置')
    await tapAnywhere(page, '全部允许')
    await tapAnywhere(page, '分享')
    const png = await captureSavedPicture(page, () => tapAnywhere(page, '保存图片'))
    const { width, height } = readPngSize(png)
    expect(height / width).toBeGreaterThan(812 / 345)
    expect(await readQrCode(png)).toContain(`postId=${post.postId}`)
    expect(await colourfulPart(page, png)).toBeGreaterThan(0.2)
  })
})

test('a poster does without a portrait that is gone, and its host needn’t let scripts read what was only shown', async ({
  startApp,
  server,
}) => {
  const host = createServer(({ url, headers }, answer) => {
    if (url === '/face.png') return answer.writeHead(404).end()
    if (headers.origin) answer.setHeader('access-control-allow-origin', '*')
    answer.setHeader('cache-control', 'max-age=600').end(createPhoto('a').buffer)
  }).listen(0)
  const address = `http://localhost:${(host.address() as AddressInfo).port}`
  for (const user of users(server.db).all) user.headImgUrl = `${address}/face.png`
  circle(server.db).posts.find(({ postId }) => postId === 90_003)!.images = [`${address}/a.png`]

  const page = await startApp({ path: `${POSTER}?postId=90003`, user: 'main' })
  await expect(page.getByAltText('图片1')).not.toHaveJSProperty('naturalWidth', 0)
  await tapAnywhere(page, '分享')
  await expect(page.getByRole('button', { name: '保存图片' })).toBeVisible()
  host.close()
})

for (const [query, words] of [
  ['', 'postId不能为空'],
  ['?postId=90003', '该帖子已被删除或无法查看'],
]) {
  test(`"${words}", and the page is left`, async ({ startApp, server, getToasts }) => {
    circle(server.db).posts.find(({ postId }) => postId === 90_003)!.status = 0
    const page = await startApp({ path: POSTER + query, user: 'main' })
    await expect.poll(getToasts).toContain(words)
    await expect(page).toHaveURL(/index\/Index/)
  })
}

test('a learning record’s poster needs the proof that the post is its homework', async ({ startApp, server }) => {
  test.slow()
  const RECORD = 'zarvic/v1/class/record'
  const ids = 'activityId=7&studentId=8&recordId=9&recordType=REFRAME_TRAINING'
  const data = { activityId: 7, recordId: 9, type: 'REFRAME_TRAINING', title: '睡前', learningDate: '2026-03-02' }
  const mend = server.overrideResponse(RECORD, { dropRequest: true }, Infinity)
  const page = await startApp({ path: `${POSTER}?postId=90003&${ids}`, user: 'main', localStorage: ALBUM_ALLOWED })
  await expect(page.getByRole('button', { name: '重新加载' })).toBeVisible()
  mend()
  server.overrideResponse(RECORD, { data: { ...data, circlePostId: 90_001 } })
  await tapAnywhere(page, '重新加载')
  await expect(page.getByText('暂无作业分享权限')).toBeVisible()
  await expect(page.getByRole('button', { name: '分享', exact: true })).toBeDisabled()
  expect(server.requests.filter(({ path }) => path.endsWith('postDetails'))).toEqual([])

  server.overrideResponse(RECORD, { data: { ...data, circlePostId: 90_003 } })
  await page.reload()
  await expect(page.getByRole('article')).toContainText(/roza｜睡前.*课程日期：2026-03-02/)
  await tapAnywhere(page, '分享')
  const png = await captureSavedPicture(page, () => tapAnywhere(page, '保存图片'))
  expect(await readQrCode(png)).toBe(`${server.url}/pages/zarvic/record/Index?${ids}`)
})
