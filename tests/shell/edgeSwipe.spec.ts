import { expect, test } from '../support/app.ts'

const COURSE_TITLE = '睡前一小时，先让家慢下来'

/** Distances in px. A short swipe changes nothing. */
const SHORT_SWIPE = 30
const LONG_SWIPE = 250

test.use({ os: 'ios' })

test('a swipe from the left edge goes back, unless it is short or a dialog is open', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/home/curriculum/Curriculum?columnId=11', user: 'main' })
  await page.getByText(COURSE_TITLE).click()
  await expect(page.getByRole('heading', { name: COURSE_TITLE })).toBeVisible()
  const coursePage = page.locator('.frame').last()
  const visiblePages = page.locator('.frame:not(.off)')

  /** Swipes by this many px, and expects that the page follows the finger and uncovers the page below. */
  async function swipe(distance: number) {
    await expect(visiblePages).toHaveCount(1)
    await page.locator('#app > .edge').hover({ position: { x: 5, y: 300 } })
    await page.mouse.down()
    await page.mouse.move(5 + distance, 350, { steps: 3 })
    expect((await coursePage.boundingBox())?.x).toBe(distance)
    await expect(visiblePages).toHaveCount(2)
    await page.mouse.up()
  }

  await swipe(SHORT_SWIPE)
  await expect.poll(async () => (await coursePage.boundingBox())?.x).toBe(0)

  await coursePage.getByRole('button', { name: '分享' }).first().click()
  await expect(page.getByRole('dialog')).toBeVisible()
  await swipe(LONG_SWIPE)
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(page).toHaveURL(/CourseDetail/)

  await swipe(LONG_SWIPE)
  await expect(page).toHaveURL(/Curriculum/)
  await expect(page.locator('#app > .edge')).toBeHidden()
})
