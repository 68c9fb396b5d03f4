/*
 * Plays through the yearly report, the storytelling contest, the check of a book's code and the
 * entry ticket in a real browser. Each test starts the app on one page, acts as a user would, and
 * judges the result by the visible text, the sounds, the stored values or the requests that
 * reached the mock server. Failures are staged by overriding a server response or blocking an
 * image, and each is followed by a retry through the app's own buttons. The order of the steps
 * matters, because later checks build on what the server has already recorded.
 */
import type { Page } from '@playwright/test'
import { pickFromAlbum } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { tapBack, getButton, getTopPage, readLocalStorage } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, readQrCode, readPngSize } from '../support/pictures.ts'
import { hearToEnd, isSounding, watchSounds } from './walking.ts'

test.use({ contextOptions: { reducedMotion: 'reduce' }, viewport: { width: 375, height: 667 }, deviceScaleFactor: 3 })

test('the yearly report is swiped through with its music, and shared as its own picture', async ({
  page,
  startApp,
  server,
}) => {
  test.slow()
  await watchSounds(page)
  // The error lasts until `mend()` is called, so a repeated request cannot get past it before the
  // retry button is seen.
  const mend = server.overrideResponse('getYearReport', { status: 500 }, Infinity)
  await startApp({
    path: '/pages/home/annualReport/AnnualReport',
    user: 'main',
    localStorage: { shareAnnualImgUrl: '/old.png' },
  })
  await expect(getButton(page, '点击重试')).toBeVisible()
  mend()
  await getButton(page, '打开报告').click()
  await expect.poll(() => isSounding(page)).toBe(true)
  await getButton(page, '开启回忆').click()
  await expect(getTopPage(page)).toContainText('陪伴你1天')
  // Swipes up by 440 pixels, from 560 to 120. The intermediate steps give the page several move
  // events, as a finger would.
  await page.mouse.move(200, 560)
  await page.mouse.down()
  await page.mouse.move(200, 120, { steps: 4 })
  await page.mouse.up()
  await expect(getTopPage(page)).not.toContainText('陪伴你1天')
  for (const words of ['36堂课程', '一同见证了', '枚勋章', '并肩同行']) {
    await getButton(page, '下一页').click()
    await expect(getTopPage(page)).toContainText(words)
  }
  await getButton(page, '生成分享图').click()
  // The storage starts with `/old.png`, so only a newly made picture can satisfy this. It has to
  // be polled because the picture is stored some time after the tap.
  await expect.poll(() => readLocalStorage(page, 'shareAnnualImgUrl')).toContain('poster-36')
  // The music stops for the shared picture, and has to play again once the report is restarted
  // below.
  expect(await isSounding(page)).toBe(false)
  await tapBack(page)
  await getButton(page, '再看一次').click()
  await expect(getButton(page, '打开报告')).toBeVisible()
  await expect.poll(() => isSounding(page)).toBe(true)
})

test('a story scores for its start, a minute of listening and its end, and takes comments', async ({
  page,
  startApp,
  server,
}) => {
  test.slow()
  await watchSounds(page)
  await startApp({ path: '/pages/home/lectureTrain/LectureTrain?activityId=31', user: 'main' })
  const row = (place: number) => getTopPage(page).locator('article.card').nth(place)
  // Reduces the request log to entries such as `addClickScore 3101`, in the order in which the
  // server received them.
  const scores = () =>
    server.requests
      .filter(({ path }) => path.endsWith('Score'))
      .map(({ path, fields }) => `${path.split('/').pop()} ${fields.lecturerId}`)
  // This story is replaced by another one at once. The expected scores below contain nothing for
  // it.
  await row(5).getByRole('button', { name: '播放' }).click()
  await row(0).getByRole('button', { name: '播放' }).click()
  await expect.poll(() => isSounding(page)).toBe(true)
  await row(0).getByRole('slider').fill('72')
  // Matches 01:00 to 01:09, so the story has passed the minute that earns `addPlayScore`.
  await expect(row(0)).toContainText('01:0')
  await row(2).getByRole('button', { name: '播放' }).click()
  // At 00:00 this doesn't match, so the story has really played for a second before it is brought
  // to its end.
  await expect(row(2)).toContainText(/00:0[1-9]/)
  await hearToEnd(page)
  // The next story starts by itself when one ends, which shows in its pause button.
  await expect(row(3).getByRole('button', { name: '暂停' })).toBeVisible()
  // The comparison is exact, including the order. The first story was left before its end, so it
  // has no `addPlayAllScore`.
  await expect
    .poll(scores)
    .toEqual(['addClickScore 3101', 'addPlayScore 3101', 'addClickScore 3103', 'addPlayAllScore 3103'])

  await getButton(page, '评论(4)').click()
  await getTopPage(page).getByLabel('评论内容').fill('很受启发')
  await getButton(page, '发送').click()
  // The `s` flag lets `.*` cross line breaks. The total has to rise from 4 to 5 before the author
  // and the text of the new comment.
  await expect(getTopPage(page).getByRole('dialog')).toContainText(/总评论数 5.*小鹿妈妈.*很受启发/s)
  await expect(getTopPage(page).getByLabel('评论内容')).toHaveValue('')
  await expect(row(1)).toContainText('评论(5)')
})

test('a book is genuine once', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/home/security/Security', user: 'main' })
  // The code is entered with spaces around it, and the check must succeed all the same. It is
  // filled in once, so the second round of the loop sends the code that is still in the field.
  await getTopPage(page).getByLabel('防伪码').fill(' 88880001 ')
  // The first check finds the book genuine and shows its price. The same code then only gets the
  // message that it was already verified.
  for (const verdict of [/验证成功 正品保证.*49\.80元/s, '二维码信息已验证']) {
    await getButton(page, '点击查询').click()
    await expect(getTopPage(page)).toContainText(verdict)
    await tapBack(page)
  }
})

test('a check whose answer was lost leaves the book genuine', async ({ startApp, server, getToasts }) => {
  const page = await startApp({ path: '/pages/home/security/Security', user: 'main' })
  const check = async () => {
    await getTopPage(page).getByLabel('防伪码').fill('88880002')
    await getButton(page, '点击查询').click()
  }
  await check()
  await expect.poll(getToasts).toContain('验证成功')
  // Set only after the success message, so that the answer to a later check is lost. That loss is
  // what brings up the reload button.
  server.overrideResponse('shopAntiFake', { dropResponse: true })
  await expect(getButton(page, '重新加载')).toBeVisible()
  await tapBack(page)
  await check()
  // Unlike in the test above, the repeated check must not say that the code was already verified,
  // because the user never saw the result.
  await expect(getTopPage(page)).toContainText('验证成功 正品保证')
})

async function choosePortrait(page: Page) {
  // The screenshot serves as the photo. With the `css` scale it measures 375 by 667 pixels instead
  // of three times as much on each side.
  const photo = await page.screenshot({ scale: 'css' })
  await getButton(page, /上传本人正面照片/).click()
  await pickFromAlbum(page, { name: 'me.png', mimeType: 'image/png', buffer: photo })
  // Waits until the app has taken the photo, so that the caller doesn't continue without a
  // portrait.
  await expect(getTopPage(page)).toContainText('更换照片')
}

// Both events go through the same steps. Their tickets are equally wide, but the second is 12
// pixels higher.
for (const [face, query, height] of [
  ['plain', 'activityId=41&shareCode=spring', 1240],
  ['template', 'activityId=42&shareCode=autumn', 1252],
] as const) {
  test(`the ${face} entry ticket is a PNG whose QR code can be read`, async ({ startApp, server, getToasts }) => {
    test.slow()
    const path = `/pages/home/releaseEvent/ReleaseEvent?${query}`
    const page = await startApp({ path, user: 'main', localStorage: ALBUM_ALLOWED })
    await getTopPage(page).getByLabel('4到6岁').click()
    // The second question is still open, so the app names it instead of sending the answers. The
    // first answer stays selected for the next attempt.
    await getButton(page, '提交问卷领入场券').click()
    await expect.poll(getToasts).toContain('请完成：您最希望得到哪些帮助？')
    await getTopPage(page).getByLabel('饮食与营养').click()
    await getButton(page, '提交问卷领入场券').click()
    await getTopPage(page).getByLabel('入场券姓名').fill(' 林小鹿 ')
    await choosePortrait(page)

    // Without the assistant's QR code, the picture cannot be made. The block must be lifted before
    // the retry, or that would fail as well.
    await page.route('**/static/qr/**', (route) => route.abort())
    await getButton(page, '制作入场券').click()
    await expect(getTopPage(page).getByRole('alert')).toHaveText('助教二维码加载失败，请联系助教重新配置')
    await page.unroute('**/static/qr/**')
    await getButton(page, '重新生成').click()
    const ticket = getTopPage(page).getByAltText('VelmoraAI发布礼入场券')
    // The picture is a data URL, so the Base64 data follows the comma.
    const png = Buffer.from((await ticket.getAttribute('src'))!.split(',')[1], 'base64')
    expect(readPngSize(png)).toEqual({ width: 680, height })
    // The code holds the full address of this page, including the event's query.
    expect(await readQrCode(png)).toBe(server.url + path)

    await getButton(page, '关闭').click()
    await getButton(page, '制作入场券').click()
    await expect(ticket).toBeVisible({ timeout: 20_000 })
    // Collects the requests that issue a ticket or save a profile. The array must match in length
    // too, so the failed picture, the retry and the second making together led to a single issue
    // request, with the spaces around the name removed.
    const saves = server.requests.filter((one) => /releaseEvent\/(issue|profile)/.test(one.path))
    expect(saves).toMatchObject([{ path: '/vlmr/web/releaseEvent/issue', fields: { displayName: '林小鹿' } }])
  })
}
