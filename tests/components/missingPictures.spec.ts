/*
 * Blocks image requests in a real browser, checks what stands in for a missing picture or avatar,
 * then lifts the block and checks that the image is loaded again. One trigger is the return to the
 * app, the other the browser's `online` event.
 */
import { expect, test } from '../support/app.ts'
import { getTopPage, leaveAndReturn } from '../support/pageActions.ts'

for (const { place, path, selector } of [
  { place: 'a post', path: '/pages/circle/Circle', selector: '.pictures img' },
  { place: 'a formatted text', path: '/pages/shoping/shopDetail/ShopDetail?id=101', selector: '.rich img' },
]) {
  test(`a missing picture in ${place} shows a leaf, and is loaded when the user returns to the app`, async ({
    page,
    startApp,
  }) => {
    // Has to be in place before the app starts, or the pictures could load at the first attempt.
    await page.route(/\.png$/, (route) => route.abort())
    await startApp({ path, user: 'main' })
    const image = getTopPage(page).locator(selector).first()
    await image.scrollIntoViewIfNeeded()
    await expect(image).toHaveCSS('background-image', /svg/)
    await expect(image).toHaveCSS('content', /svg/) // An empty picture replaces the browser's sign for a broken one.

    // Unblocked before the return, because the new attempt would otherwise fail as well.
    await page.unroute(/\.png$/)
    await leaveAndReturn(page)
    // `normal` is the initial value of `content`, so the replacement picture is gone and the image
    // shows its own source.
    await expect(image).toHaveCSS('content', 'normal')
  })
}

test('a missing avatar shows an icon, and is loaded when the phone is online again', async ({ page, startApp }) => {
  await page.route(/avatar/, (route) => route.abort())
  await startApp({ path: '/pages/circle/Circle', user: 'main' })
  const avatar = getTopPage(page).locator('.avatar').first()
  await expect(avatar.locator('.icon')).toBeVisible()

  await page.unroute(/avatar/)
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await expect(avatar.locator('img')).toBeVisible()
  await expect(avatar.locator('.icon')).toBeHidden()
})
