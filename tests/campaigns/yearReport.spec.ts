/** The yearly report: slides with music, and a picture for sharing. */

import type { Page } from '@playwright/test'
import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getButton, getTopPage, readLocalStorage, tap, tapBack } from '../support/pageActions.ts'
import { captureSounds, isSoundPlaying } from './sounds.ts'

test.use({ ...WITHOUT_ANIMATIONS, viewport: { width: 375, height: 667 } })

/** How many lessons the user `main` has studied in the seed data. */
const LESSON_COUNT = 36

/** The text of the first slide after the cover and the greeting. */
const STUDY_TIME_TEXT = '陪伴你1天'

/** Where the app stores the picture that the share sheet sends. */
const SHARED_PICTURE_KEY = 'shareAnnualImgUrl'

/** The coordinates fit the viewport above. */
async function swipeUp(page: Page) {
  await page.mouse.move(200, 560)
  await page.mouse.down()
  await page.mouse.move(200, 120, { steps: 4 })
  await page.mouse.up()
}

test('the user goes through the yearly report with its music, and shares its picture', async ({
  page,
  startApp,
  server,
}) => {
  test.slow() // Goes through all slides.
  await captureSounds(page)
  const restoreReport = server.overrideResponses('getYearReport', { status: 500 })
  await startApp({
    path: '/pages/home/annualReport/AnnualReport',
    user: 'main',
    localStorage: { [SHARED_PICTURE_KEY]: '/old.png' }, // The new report has to replace this picture.
  })

  await test.step('after an error, opening the report loads it again', async () => {
    await expect(getButton(page, '点击重试')).toBeVisible()
    restoreReport()
    await tap(page, '打开报告') // The user doesn't have to tap the button to retry.
    await expect.poll(() => isSoundPlaying(page)).toBe(true)
  })

  await test.step('a button and a swipe lead to the next slide', async () => {
    await tap(page, '开启回忆')
    await expect(getTopPage(page)).toContainText(STUDY_TIME_TEXT)
    await swipeUp(page)
    await expect(getTopPage(page)).not.toContainText(STUDY_TIME_TEXT)
    // One text of each following slide.
    for (const text of [`${LESSON_COUNT}堂课程`, '一同见证了', '枚勋章', '并肩同行']) {
      await tap(page, '下一页')
      await expect(getTopPage(page)).toContainText(text)
    }
  })

  await test.step('the page for sharing stores the new picture, and the music pauses', async () => {
    await tap(page, '生成分享图')
    // The server puts the number of lessons into the name of the picture.
    await expect.poll(() => readLocalStorage(page, SHARED_PICTURE_KEY)).toContain(`poster-${LESSON_COUNT}`)
    await expect.poll(() => isSoundPlaying(page)).toBe(false)
  })

  await test.step('the report starts again with its cover and the music', async () => {
    await tapBack(page)
    await tap(page, '再看一次')
    await expect(getButton(page, '打开报告')).toBeVisible()
    await expect.poll(() => isSoundPlaying(page)).toBe(true)
  })
})
