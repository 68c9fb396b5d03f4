import { expect, test } from '../support/app.ts'

test('while a page slides in, a second tap at the edge of the screen does not reach the page below', async ({
  startApp,
}) => {
  const page = await startApp({ path: '/pages/circle/Circle', user: 'main' })
  const isPageBelowTapped = await page.getByText('坚持第21天').evaluate(async (post: HTMLElement) => {
    const pageBelow = post.closest('.frame')!
    post.click()
    await new Promise(requestAnimationFrame) // The new page doesn't cover the left edge of the screen yet.
    return pageBelow.contains(document.elementFromPoint(5, 400))
  })
  expect(isPageBelowTapped).toBe(false)
  await expect(page).toHaveURL(/TrendDetail/)
})
