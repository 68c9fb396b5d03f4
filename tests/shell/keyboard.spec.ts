import type { Locator, Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'

test.use({ os: 'ios' })

/** Opens a keyboard of this height above the page. On iOS, that makes only the visual viewport smaller. */
async function openKeyboard(page: Page, keyboardHeight: number) {
  const visibleHeight = page.viewportSize()!.height - keyboardHeight
  await page.evaluate((height) => {
    Object.defineProperty(visualViewport, 'height', { value: height, configurable: true })
    visualViewport!.dispatchEvent(new Event('resize'))
  }, visibleHeight)
}

const getHeight = async (element: Locator) => (await element.boundingBox())?.height

test('a page with the option `shrinksForKeyboard` ends above the keyboard', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/practicalUser/homeworkFullText/HomeworkFullText', user: 'main' })
  const frame = page.locator('.frame')
  const fullHeight = page.viewportSize()!.height
  await expect(async () => {
    await openKeyboard(page, 300)
    expect(await getHeight(frame)).toBe(fullHeight - 300)
  }).toPass()
  await expect(async () => {
    await openKeyboard(page, 0)
    expect(await getHeight(frame)).toBe(fullHeight)
  }).toPass()
})

for (const { form, path, buttonText } of [
  {
    form: 'registration for an exam',
    path: '/pages/profile/examRegistration/practicalClass/addRegInfo?certExamId=1',
    buttonText: '立即支付',
  },
  { form: 'profile of the class programme', path: '/pages/zarvic/profile/Index?activityId=402', buttonText: '提交' },
]) {
  test(`the bottom bar covers no focused text field while the keyboard is open: ${form}`, async ({ startApp }) => {
    const page = await startApp({ path, user: 'main' })
    const roomAboveKeyboard = { width: 375, height: 400 }
    await page.setViewportSize(roomAboveKeyboard)
    const bottomBar = page.locator('footer').filter({ hasText: buttonText })
    await bottomBar.waitFor()
    await page.getByRole('textbox').nth(5).waitFor()
    for (const field of await page.getByRole('textbox').all()) {
      await field.evaluate((element) => {
        const scroller = element.closest('.scroller')!
        scroller.scrollTop += element.getBoundingClientRect().bottom - scroller.getBoundingClientRect().bottom
        element.focus()
      })
      const firstLineBottom = (await field.boundingBox())!.y + 24
      expect(firstLineBottom).toBeLessThan((await bottomBar.boundingBox())!.y)
    }
  })
}
