/** The app draws the entry ticket for a release event as a picture, on a phone with a high resolution. */

import type { Page } from '@playwright/test'
import { pickFromAlbum } from '../support/album.ts'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getTopPage, tap } from '../support/pageActions.ts'
import { ALBUM_ALLOWED, readPngSize, readQrCode } from '../support/pictures.ts'

// With a factor of 3, the screen has 1125 × 2001 device pixels. The test of the ticket's size
// below needs this to tell the app's own scale from that of the screen.
test.use({ ...WITHOUT_ANIMATIONS, viewport: { width: 375, height: 667 }, deviceScaleFactor: 3 })

/** Drawing a ticket takes several seconds. */
const DRAWING_TIMEOUT_MS = 20_000

const EVENT_PAGE = '/pages/home/releaseEvent/ReleaseEvent'
/**
 * Both designs have the same width, so only the height is listed. It is in pixels of the finished
 * picture.
 */
const TICKETS = [
  { design: 'the default design', query: 'activityId=41&shareCode=spring', height: 1240 },
  { design: 'a design by the organizers', query: 'activityId=42&shareCode=autumn', height: 1252 },
]

async function submitQuestionnaire(page: Page) {
  await getTopPage(page).getByLabel('4到6岁').click()
  await getTopPage(page).getByLabel('饮食与营养').click()
  await tap(page, '提交问卷领入场券')
}

async function enterProfile(page: Page) {
  await getTopPage(page).getByLabel('入场券姓名').fill(' 林小鹿 ')
  // 'css' keeps the photo at 375 × 667 pixels. By default, the screenshot would have three times
  // as many in each direction.
  const photo = await page.screenshot({ scale: 'css' }) // Any picture will do.
  await tap(page, /上传本人正面照片/)
  await pickFromAlbum(page, { name: 'me.png', mimeType: 'image/png', buffer: photo })
  // The changed label shows that the photo has been taken over. Drawing the ticket before that
  // could start without it.
  await expect(getTopPage(page)).toContainText('更换照片')
}

test('the app names a question that the user has to answer', async ({ startApp, getToasts }) => {
  const page = await startApp({ path: `${EVENT_PAGE}?${TICKETS[0].query}`, user: 'main' })
  // Answers only the first of the two questions, so the message has to name the second one.
  await getTopPage(page).getByLabel('4到6岁').click()
  await tap(page, '提交问卷领入场券')
  await expect.poll(getToasts).toContain('请完成：您最希望得到哪些帮助？')
})

for (const { design, query, height } of TICKETS) {
  test(`the entry ticket with ${design} is a PNG with a readable QR code, and is issued only once`, async ({
    startApp,
    server,
  }) => {
    test.slow() // Draws the ticket several times.
    const path = `${EVENT_PAGE}?${query}`
    const page = await startApp({ path, user: 'main', localStorage: ALBUM_ALLOWED })
    const ticket = getTopPage(page).getByAltText('VelmoraAI发布礼入场券')
    await submitQuestionnaire(page)
    await enterProfile(page)

    await test.step('a missing QR code is reported', async () => {
      // The route has to be in place before the tap, as drawing loads the QR code. It is removed
      // again at the end of the step so that the retry can succeed.
      await page.route('**/static/qr/**', (route) => route.abort())
      await tap(page, '制作入场券')
      await expect(getTopPage(page).getByRole('alert')).toHaveText('助教二维码加载失败，请联系助教重新配置')
      await page.unroute('**/static/qr/**')
    })

    await test.step('the ticket has the right size and link', async () => {
      // This button appears after the failure. The name and the photo aren't entered again.
      await tap(page, '重新生成')
      await expect(ticket).toBeVisible({ timeout: DRAWING_TIMEOUT_MS })
      const dataUrl = await ticket.getAttribute('src')
      // The picture is a data URL: what follows the comma is the PNG in base64.
      const png = Buffer.from(dataUrl!.split(',')[1], 'base64')
      // The app draws the ticket at twice its size on the page, even if the screen has a higher resolution.
      expect(readPngSize(png)).toEqual({ width: 680, height })
      // The code leads back to this very event page, including the `shareCode` with which the user
      // came.
      expect(await readQrCode(png)).toBe(server.url + path)
    })

    await test.step('drawing the ticket again neither issues another one nor sends the profile again', async () => {
      await tap(page, '关闭')
      await tap(page, '制作入场券')
      await expect(ticket).toBeVisible({ timeout: DRAWING_TIMEOUT_MS })
      // The server's log covers the whole test: the failed attempt, the retry and this second
      // drawing. An array in `toMatchObject` must also have the same length, so one more 'issue'
      // or any separate 'profile' request would fail the check.
      const submissions = server.requests.filter((request) => /releaseEvent\/(issue|profile)/.test(request.path))
      // The app has removed the spaces around the name.
      expect(submissions).toMatchObject([{ path: '/vlmr/web/releaseEvent/issue', fields: { displayName: '林小鹿' } }])
    })
  })
}
