import type { Page } from '@playwright/test'
import { getTopPage } from '../support/pageActions.ts'

/** Finds the ruler with which the user chooses the weight of a food. */
const getRuler = (page: Page) => getTopPage(page).getByRole('slider')

/**
 * Drags the ruler to the left with the mouse, which increases the weight. The mouse rests at the end, so the ruler
 * stops there.
 */
export async function dragRulerLeft(page: Page, distance: number) {
  await getRuler(page).hover()
  const { x, y, width, height } = (await getRuler(page).boundingBox())!
  const endX = x + width / 2 - distance
  const centerY = y + height / 2
  await page.mouse.down()
  await page.mouse.move(endX, centerY, { steps: 4 })
  await page.mouse.move(endX, centerY + 2)
  await page.mouse.up()
}

/** Swipes the ruler to the right with a finger, past its beginning. */
export async function swipeRulerToStart(page: Page) {
  await getRuler(page).hover()
  const { x, y } = (await getRuler(page).boundingBox())!
  const screen = await page.context().newCDPSession(page)
  const touchAt = (distance: number) => [{ x: x + distance, y: y + 20 }]
  await screen.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: touchAt(80) })
  for (const distance of [130, 200, 280]) {
    await screen.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: touchAt(distance) })
  }
  await screen.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
