import type { Page } from '@playwright/test'

interface Point {
  x: number
  y: number
}

/**
 * Moves a finger over the screen in several steps, because the app only recognizes gestures from several touch events.
 */
export async function swipe(page: Page, from: Point, to: Point) {
  const STEPS = 8
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [from] })
  for (let step = 1; step <= STEPS; step++) {
    const x = from.x + ((to.x - from.x) * step) / STEPS
    const y = from.y + ((to.y - from.y) * step) / STEPS
    await devtools.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: [{ x, y }] })
  }
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
