/** How browser tests use the filters and forms of this subject. */

import { expect, type Page } from '@playwright/test'
import { tapOnScreen, tapContaining } from '../support/pageActions.ts'

/** The activity whose performance sheet a company sees first. */
export const INITIAL_ACTIVITY_ID = 301

/** The button with which a company confirms a period. Its label contains the time left for it: "确认（09天12:30:00)". */
export const CONFIRM_BUTTON = /^确认（\d\d天/

/** Opens the picker with this label, selects an option, and waits until the picker has closed. */
export async function selectOption(page: Page, pickerLabel: RegExp, option: string) {
  await tapContaining(page, pickerLabel)
  const picker = page.getByRole('dialog')
  await picker.getByText(option).click()
  await tapOnScreen(page, '确定')
  await expect(picker).toHaveCount(0)
}

export async function searchFor(page: Page, text: string) {
  const searchBox = page.getByRole('searchbox')
  await searchBox.fill(text)
  await searchBox.press('Enter')
}
