/** How short videos play and pause. */

import { expect, test } from '../support/app.ts'
import { createDeferred } from '../support/deferred.ts'
import { getSentFields, tapOnScreen } from '../support/pageActions.ts'
import {
  expectCurrentVideo,
  expectVideoPaused,
  expectVideoPlays,
  startWithVideo,
  VIDEO_TAB_PATH,
  VIDEOS,
} from './feedActions.ts'

test('each loop of a video counts as a play, but resuming it after a pause does not', async ({
  page,
  startApp,
  server,
}) => {
  test.slow() // Plays a real video until its end.
  // The stream can't be loaded, so the video file has to play. The route has to be set before the app starts.
  await page.route(/\.m3u8\?/, (route) => route.abort())
  await startApp({ path: VIDEO_TAB_PATH, user: 'main', localStorage: startWithVideo(VIDEOS.breakfast) })
  await expectVideoPlays(page)
  await tapOnScreen(page, '暂停')
  await tapOnScreen(page, '播放')
  await expectVideoPlays(page)
  expect(getSentFields(server, 'addPlayCounts')).toHaveLength(1)

  // The app reports when the video has reached its end. Then the next loop begins.
  const getCompletedLoops = () => getSentFields(server, 'complete')
  await expect
    .poll(getCompletedLoops, { timeout: 30_000 })
    .toMatchObject([{ pkId: String(VIDEOS.breakfast.id), type: 'video' }])
  await expect.poll(() => getSentFields(server, 'addPlayCounts')).toHaveLength(2)
})

test('a paused video stays paused when the next page of the list arrives', async ({ page, startApp }) => {
  test.slow() // Plays real videos.
  await startApp({ path: VIDEO_TAB_PATH, user: 'main', localStorage: startWithVideo(VIDEOS.breakfast) })
  await expectVideoPlays(page)

  // Holds back the next request for videos until the video is paused.
  const heldRequest = createDeferred()
  await page.route(
    '**/getVideoRecommendList',
    async (route) => {
      await heldRequest.promise
      await route.continue()
    },
    { times: 1 },
  )
  await page.getByRole('region', { name: '短视频' }).focus()
  // The first page has five videos: `breakfast`, `bedtime`, `cryingChild` and two others. At the third one, the app
  // requests the next page.
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('ArrowDown')
  await expectCurrentVideo(page, VIDEOS.cryingChild)
  await expectVideoPlays(page)
  await tapOnScreen(page, '暂停')
  const response = page.waitForResponse('**/getVideoRecommendList')
  heldRequest.resolve()
  await response
  // The app requests the categories of the filter only now. So once they are visible, it has also processed the
  // response with the videos.
  await tapOnScreen(page, '筛选')
  await expect(page.getByRole('button', { name: '全部' })).toBeVisible()
  await expectVideoPaused(page)
})
