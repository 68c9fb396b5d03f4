import { expect, test } from '../support/app.ts'

test('the buttons of the title bar have the sizes in the page table, and the first button is at the edge', async ({
  startApp,
}) => {
  const page = await startApp({ path: '/pages/home/scanQRcode/ScanQRcode', user: 'main' })
  const albumButton = page.locator('header button', { hasText: '相册' })
  await expect(albumButton).toHaveCSS('font-size', '17px')
  /** The first button of this page is empty, and only leaves a gap at the edge. */
  const gap = (await page.locator('header button[inert]').boundingBox())!
  expect(gap.width).toBe(8)
  expect(gap.x).toBeGreaterThan((await albumButton.boundingBox())!.x)
})
