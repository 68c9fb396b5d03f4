import { expect, test } from '../support/app.ts'

const COURSE_TITLE = '睡前一小时，先让家慢下来'

const SHORT_SWIPE_PX = 30
const LONG_SWIPE_PX = 250

test.use({ os: 'ios' })

test('a swipe from the left edge goes back, unless it is short or a dialog is open', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/home/curriculum/Curriculum?columnId=11', user: 'main' })
  await page.getByText(COURSE_TITLE).click()
  await expect(page.getByRole('heading', { name: COURSE_TITLE })).toBeVisible()
  // Each open page has a frame. Frames that the user can't see have the class `off`.
  const coursePage = page.locator('.frame').last()
  const visiblePages = page.locator('.frame:not(.off)')
  const edge = page.locator('#app > .edge')

  /** Swipes to the right, and expects that the page follows the finger and uncovers the page below. */
  async function swipeRight(distance: number) {
    await expect(visiblePages, 'the previous swipe has ended').toHaveCount(1)
    const startX = 5
    await edge.hover({ position: { x: startX, y: 300 } })
    await page.mouse.down()
    await page.mouse.move(startX + distance, 350, { steps: 3 })
    // A second finger that is lifted from the edge must not end the swipe.
    await edge.evaluate((element) => {
      element.dispatchEvent(new PointerEvent('lostpointercapture', { pointerId: 99 }))
    })
    expect((await coursePage.boundingBox())?.x).toBe(distance)
    await expect(visiblePages).toHaveCount(2)
    await page.mouse.up()
  }

  await test.step('after a short swipe, the page slides back', async () => {
    await swipeRight(SHORT_SWIPE_PX)
    await expect.poll(async () => (await coursePage.boundingBox())?.x).toBe(0)
  })

  await test.step('a long swipe closes only the dialog', async () => {
    await coursePage.getByRole('button', { name: '分享' }).first().click()
    await expect(page.getByRole('dialog')).toBeVisible()
    await swipeRight(LONG_SWIPE_PX)
    await expect(page.getByRole('dialog')).toBeHidden()
    await expect(page).toHaveURL(/CourseDetail/)
  })

  await test.step('the next long swipe goes back to the first page, which can’t be swiped away', async () => {
    await swipeRight(LONG_SWIPE_PX)
    await expect(page).toHaveURL(/Curriculum/)
    await expect(edge).toBeHidden()
  })
})
