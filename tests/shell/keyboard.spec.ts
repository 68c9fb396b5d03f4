/** The keyboard of the phone must not cover what the user types. */

import type { Locator, Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'

// Heights are in px.
const KEYBOARD_HEIGHT = 300

/** At least the first line of a long text field has to be visible. */
const MIN_VISIBLE_HEIGHT = 24

const getHeight = async (element: Locator) => (await element.boundingBox())?.height

test.describe('on iOS', () => {
  test.use({ os: 'ios' })

  /**
   * Simulates a keyboard of this height, or none if it is 0. On iOS, a keyboard makes only the visual viewport smaller.
   */
  async function setKeyboardHeight(page: Page, keyboardHeight: number) {
    const visibleHeight = page.viewportSize()!.height - keyboardHeight
    await page.evaluate((height) => {
      Object.defineProperty(visualViewport, 'height', { value: height, configurable: true })
      visualViewport!.dispatchEvent(new Event('resize'))
    }, visibleHeight)
  }

  test('a page with the option `shrinksForKeyboard` ends above the keyboard', async ({ startApp }) => {
    const page = await startApp({ path: '/pages/practicalUser/homeworkFullText/HomeworkFullText', user: 'main' })
    const frame = page.locator('.frame')
    const fullHeight = page.viewportSize()!.height
    // Repeated, because the app listens for the keyboard only some time after its start.
    await expect(async () => {
      await setKeyboardHeight(page, KEYBOARD_HEIGHT)
      expect(await getHeight(frame)).toBe(fullHeight - KEYBOARD_HEIGHT)
    }).toPass()
    await setKeyboardHeight(page, 0)
    await expect.poll(() => getHeight(frame)).toBe(fullHeight)
  })
})

/** Scrolls until the field is at the lower edge of the scroll area, where the bar is most likely to cover it. */
const scrollToLowerEdgeAndFocus = (field: Locator) =>
  field.evaluate((element) => {
    const scroller = element.closest('.scroller')!
    scroller.scrollTop += element.getBoundingClientRect().bottom - scroller.getBoundingClientRect().bottom
    element.focus()
  })

const FORMS = [
  {
    form: 'registration for an exam',
    path: '/pages/profile/examRegistration/practicalClass/addRegInfo?certExamId=1',
    buttonText: '立即支付',
  },
  { form: 'profile of a student', path: '/pages/zarvic/profile/Index?activityId=402', buttonText: '提交' },
]
for (const { form, path, buttonText } of FORMS) {
  test(`the bottom bar doesn’t cover the focused text field: ${form}`, async ({ startApp }) => {
    const page = await startApp({ path, user: 'main' })
    // On some phones, the keyboard makes the whole window smaller.
    await page.setViewportSize({ width: 375, height: 400 })
    const bottomBar = page.locator('footer').filter({ hasText: buttonText })
    await bottomBar.waitFor()
    await page.getByRole('textbox').nth(5).waitFor() // The form has loaded once it has so many text fields.
    for (const field of await page.getByRole('textbox').all()) {
      await scrollToLowerEdgeAndFocus(field)
      const fieldTop = (await field.boundingBox())!.y
      const barTop = (await bottomBar.boundingBox())!.y
      expect(fieldTop + MIN_VISIBLE_HEIGHT).toBeLessThan(barTop)
    }
  })
}
