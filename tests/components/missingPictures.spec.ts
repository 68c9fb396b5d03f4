import { expect, test } from '../support/app.ts'
import { leaveAndReturn, getTopPage } from '../support/pageActions.ts'

for (const [where, path, picture] of [
  ['a post', '/pages/circle/Circle', '.pictures img'],
  ['a text of the server', '/pages/shoping/shopDetail/ShopDetail?id=101', '.rich img'],
]) {
  test(`a picture in ${where} shows a leaf until it has come, at the latest when the member is back`, async ({
    page,
    startApp,
  }) => {
    await page.route(/\.png$/, (route) => route.abort())
    await startApp({ path, user: 'main' })
    const image = getTopPage(page).locator(picture).first()
    await image.scrollIntoViewIfNeeded()
    await expect(image).toHaveCSS('background-image', /svg/)
    await expect(image).toHaveCSS('content', /svg/)

    await page.unroute(/\.png$/)
    await leaveAndReturn(page)
    await expect(image).toHaveCSS('content', 'normal')
  })
}

test('a face that didn’t come shows once the network is back', async ({ page, startApp }) => {
  await page.route(/avatar/, (route) => route.abort())
  await startApp({ path: '/pages/circle/Circle', user: 'main' })
  const face = getTopPage(page).locator('.avatar').first()
  await expect(face.locator('.icon')).toBeVisible()
  await page.unroute(/avatar/)
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await expect(face.locator('img')).toBeVisible()
  await expect(face.locator('.icon')).toBeHidden()
})
