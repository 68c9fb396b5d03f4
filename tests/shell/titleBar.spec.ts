import { expect, test } from '../support/app.ts'

test('the buttons of the title bar have the sizes from the page table, and the first one is at the right edge', async ({
  startApp,
}) => {
  const page = await startApp({ path: '/pages/home/scanQRcode/ScanQRcode', user: 'main' })
  const albumButton = page.locator('header button', { hasText: '相册' })
  await expect(albumButton).toHaveCSS('font-size', '17px')
  // The first button of this page is empty. It keeps the second one away from the edge.
  const emptyButton = (await page.locator('header button[inert]').boundingBox())!
  expect(emptyButton.width).toBe(8)
  expect(emptyButton.x).toBeGreaterThan((await albumButton.boundingBox())!.x)
})
