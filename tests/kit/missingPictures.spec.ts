/*
 * Checks that a picture which fails to load shows a drawn replacement, and that the replacement
 * goes once the picture loads.
 */
import { expect, test } from '../support/app.ts'
import { onTop } from '../support/onScreen.ts'

for (const [where, path, picture] of [
  ['a post', '/pages/circle/Circle', '.pictures img'],
  ['a text of the server', '/pages/shoping/shopDetail/ShopDetail?id=101', '.rich img'],
]) {
  test(`a picture in ${where} shows a leaf until it has come`, async ({ page, start }) => {
    await page.route(/\.png$/, (route) => route.abort())
    await start({ path, member: 0 })
    const image = onTop(page).locator(picture).first()
    await image.scrollIntoViewIfNeeded()
    await expect(image).toHaveCSS('background-image', /svg/)
    await expect(image).toHaveCSS('content', /svg/)

    await page.unroute(/\.png$/)
    // The browser doesn't retry a failed picture by itself. Setting `src` again, even to the same
    // address, starts a new request.
    await image.evaluate((one: HTMLImageElement) => one.setAttribute('src', one.src))
    await expect(image).toHaveCSS('content', 'normal')
  })
}
