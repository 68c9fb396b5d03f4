/** Pictures that open in full screen. The first time, the code for this has to load. */

import { getPost } from '../../server/database/circle/posts.ts'
import { SLEEP_POST_ID } from '../circle/seedPosts.ts'
import { expect, test } from '../support/app.ts'
import { createDeferred } from '../support/deferred.ts'
import { getArticle, getButton } from '../support/pageActions.ts'

/** How long a finger touches the screen, and the pause before it does so again. */
const TAP_MS = 50

test('after impatient taps, a picture opens once, and then the back key leaves the page', async ({
  server,
  startApp,
}) => {
  getPost(server.db, SLEEP_POST_ID).images = ['/static/a.png', '/static/b.png']
  const page = await startApp({ path: '/pages/circle/Circle', user: 'main' })
  const { promise: isNetworkFast, resolve: endDelay } = createDeferred()
  await page.route(/assets\/imagePreview.*\.js/, async (route) => {
    await isNetworkFast
    await route.continue()
  })
  const pressBack = () => page.evaluate(() => history.back())
  const preview = page.locator('.van-image-preview')

  await getArticle(page, '坚持第21天').getByText('坚持第21天').click()
  await getButton(page, '查看图片2').dblclick({ delay: TAP_MS })
  endDelay()
  await expect(preview).toContainText('2 / 2')
  await pressBack()
  await expect(preview).toBeHidden()

  // The code is already there, so the preview opens under the second tap.
  await getButton(page, '查看图片1').dblclick({ delay: TAP_MS })
  await page.waitForTimeout(600) // A tap on the preview closes it only after a moment.
  await expect(preview).toContainText('1 / 2')
  await pressBack()
  await expect(preview).toBeHidden()

  await pressBack()
  await expect(page).toHaveURL(/pages\/circle\/Circle/)
})
