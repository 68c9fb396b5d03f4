/** How lessons load, and how students complete them by reading. `lessonMedia.spec.ts` plays recordings and videos. */

import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { createDeferred } from '../support/deferred.ts'
import { getButton, getTopPage, tap } from '../support/pageActions.ts'
import { getLessonPath } from './pagePaths.ts'
import { CONTENT } from './seedData.ts'

test.use(WITHOUT_ANIMATIONS)

/** The text below the content of a lesson. */
const END_OF_LESSON = '本节内容到这里'

test('a lesson made of pictures has to be scrolled to its end after the pictures have loaded', async ({
  startApp,
  server,
  page,
}) => {
  // The `?delayed` in the address marks these three pictures, so that the route below holds back
  // only them and nothing else that the app loads.
  const pictures = ['talk', 'family', 'nature'].map((topic) => `<img src="/static/cover/${topic}-2.png?delayed">`)
  server.overrideNextResponse('practiceCourseDetail', { data: { title: '三张图', content: pictures.join('') } })
  const { promise: picturesReleased, resolve: releasePictures } = createDeferred()
  // All three requests wait for the same promise, so a single call of `releasePictures` lets them
  // go on together. The route has to exist before the app starts, or the pictures could load at
  // once.
  await page.route('**/*?delayed', async (route) => {
    await picturesReleased
    await route.continue()
  })

  // Any lesson will do, because its content is replaced. Without the pictures, its end is on screen immediately.
  await startApp({ path: getLessonPath(CONTENT.audioLessonOfDay8), user: 'main' })
  const end = page.getByText(END_OF_LESSON)
  await expect(end).toBeInViewport()
  await expect(getButton(page, '阅读到末尾后可完成')).toBeDisabled()

  releasePictures()
  // The loaded pictures push the end of the lesson off the screen. Waiting for that first makes
  // sure that the next line checks the button after the layout has changed, not before.
  await expect(end).not.toBeInViewport()
  await expect(getButton(page, '阅读到末尾后可完成')).toBeDisabled()
  await end.evaluate((element) => element.scrollIntoView({ block: 'center' }))
  await expect(getButton(page, '完成本节学习')).toBeEnabled()
})

const MEDIA = [
  { media: 'audio', lesson: CONTENT.audioLessonOfDay8, files: /\.(webm|mp3)/, retryButton: '重新加载' },
  { media: 'video', lesson: CONTENT.videoOfDay8, files: /\.(webm|mp4|m3u8)/, retryButton: '重新播放' },
]
// Audio and video go through the same steps and differ only in the lesson, the blocked file types
// and the name of the retry button.
for (const { media, lesson, files, retryButton } of MEDIA) {
  test(`if the ${media} can't be loaded, the text is still shown, and the ${media} can be loaded again`, async ({
    startApp,
    page,
  }) => {
    const SOME_TEXT = /\S{10}/
    await page.route(files, (route) => route.abort())
    await startApp({ path: getLessonPath(lesson), user: 'main' })
    await expect(getButton(page, retryButton)).toBeVisible()
    await expect(getTopPage(page).locator('.rich')).toContainText(SOME_TEXT)
    // The route has to go before the tap, otherwise the second attempt would be aborted like the
    // first.
    await page.unroute(files)
    await tap(page, retryButton)
    await expect(getButton(page, retryButton)).toBeHidden()
  })
}
