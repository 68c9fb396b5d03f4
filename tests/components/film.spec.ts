import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { tapAnywhere } from '../support/pageActions.ts'

const path = '/pages/home/courseDetail/CourseDetail?courseId=2011'
const film = (page: Page) =>
  page.locator('video').evaluate(({ currentSrc, currentTime }: HTMLVideoElement) => ({ currentSrc, currentTime }))

async function expectPlaying(page: Page, source: RegExp) {
  await expect.poll(async () => (await film(page)).currentTime, { timeout: 20_000 }).toBeGreaterThan(0.2)
  expect((await film(page)).currentSrc).toMatch(source)
}

test('a stream plays, whichever way this browser takes', async ({ startApp }) => {
  const page = await startApp({ path, user: 'main' })
  await tapAnywhere(page, '播放视频')
  await expectPlaying(page, /\.m3u8\?|^blob:/)
})

test.describe('where the web view knows no streams', () => {
  test.beforeEach(({ page }) =>
    page.addInitScript(() => {
      HTMLVideoElement.prototype.canPlayType = () => ''
    }),
  )

  test('the library plays them', async ({ startApp }) => {
    const page = await startApp({ path, user: 'main' })
    await tapAnywhere(page, '播放视频')
    await expectPlaying(page, /^blob:/)
  })

  test('a film that doesn’t come says so, and the retry falls back to the plain one', async ({ page, startApp }) => {
    await page.route(/\.m3u8\?/, (route) => route.fulfill({ status: 404 }))
    await page.route(/rainbow-plate\.webm\?/, (route) => route.abort())
    await startApp({ path, user: 'main' })
    await expect(page.getByRole('alert')).toContainText('视频加载失败')
    await page.unroute(/rainbow-plate\.webm\?/)
    await tapAnywhere(page, '重新播放')
    await expectPlaying(page, /rainbow-plate\.webm\?/)
  })
})
