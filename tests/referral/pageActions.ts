import { expect, type Page } from '@playwright/test'
import { tapAnywhere, tapContaining } from '../support/pageActions.ts'

/** Opens the picker with this label, selects an option, and waits until the picker has closed. */
export async function selectOption(page: Page, pickerLabel: RegExp, option: string) {
  await tapContaining(page, pickerLabel)
  const picker = page.getByRole('dialog')
  await picker.getByText(option).click()
  await tapAnywhere(page, '确定')
  await expect(picker).toHaveCount(0)
}
