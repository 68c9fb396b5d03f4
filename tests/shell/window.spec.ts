import { expect, test } from '../support/app.ts'

test.use({ os: 'ios' })

test('a swipe from the left edge goes back, unless it is short or something holds the page', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/home/curriculum/Curriculum?columnId=11', user: 'main' })
  await page.getByText('睡前一小时，先让家慢下来').click()
  await expect(page.getByRole('heading', { name: '睡前一小时，先让家慢下来' })).toBeVisible()
  const course = page.locator('.frame').last()
  const drawn = page.locator('.frame:not(.off)')
  async function swipe(way: number) {
    await expect(drawn).toHaveCount(1)
    await page.locator('#app > .edge').hover({ position: { x: 5, y: 300 } })
    await page.mouse.down()
    await page.mouse.move(5 + way, 350, { steps: 3 })
    expect((await course.boundingBox())?.x).toBe(way)
    await expect(drawn).toHaveCount(2)
    await page.mouse.up()
  }

  await swipe(30)
  await expect.poll(async () => (await course.boundingBox())?.x).toBe(0)
  await course.getByRole('button', { name: '分享' }).first().click()
  await expect(page.getByRole('dialog')).toBeVisible()
  await swipe(250)
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(page).toHaveURL(/CourseDetail/)
  await swipe(250)
  await expect(page).toHaveURL(/Curriculum/)
  await expect(page.locator('#app > .edge')).toBeHidden()
})

test('a page that asks for it ends above the keyboard', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/practicalUser/homeworkFullText/HomeworkFullText', user: 'main' })
  const { height } = page.viewportSize()!
  async function heightWith(keyboard: number) {
    await page.evaluate((left) => {
      Object.defineProperty(visualViewport, 'height', { value: left, configurable: true })
      visualViewport!.dispatchEvent(new Event('resize'))
    }, height - keyboard)
    return (await page.locator('.frame').boundingBox())?.height
  }
  await expect.poll(() => heightWith(300)).toBe(height - 300)
  await expect.poll(() => heightWith(0)).toBe(height)
})

test("the bar's buttons have the table's sizes, the first at the edge", async ({ startApp }) => {
  const page = await startApp({ path: '/pages/home/scanQRcode/ScanQRcode', user: 'main' })
  const album = page.locator('header button', { hasText: '相册' })
  await expect(album).toHaveCSS('font-size', '17px')
  const gap = (await page.locator('header button[inert]').boundingBox())!
  expect(gap.width).toBe(8)
  expect(gap.x).toBeGreaterThan((await album.boundingBox())!.x)
})

for (const [form, path, bar] of [
  ['an exam', '/pages/profile/examRegistration/practicalClass/addRegInfo?certExamId=1', '立即支付'],
  ['the programme', '/pages/zarvic/profile/Index?activityId=402', '提交'],
])
  test(`above a keyboard, the bar of ${form} covers no field that is typed in`, async ({ startApp }) => {
    const page = await startApp({ path, user: 'main' })
    await page.setViewportSize({ width: 375, height: 400 })
    const foot = page.locator('footer').filter({ hasText: bar })
    await foot.waitFor()
    await page.getByRole('textbox').nth(5).waitFor()
    for (const field of await page.getByRole('textbox').all()) {
      await field.evaluate((box) => {
        const scroller = box.closest('.scroller')!
        scroller.scrollTop += box.getBoundingClientRect().bottom - scroller.getBoundingClientRect().bottom
        box.focus()
      })
      const line = (await field.boundingBox())!.y + 24
      expect(line).toBeLessThan((await foot.boundingBox())!.y)
    }
  })
