import type { Page } from '@playwright/test'
import { getTopPage } from '../support/pageActions.ts'

/** Fill in forms of the class programme in browser tests. */

export async function fillAllInputs(page: Page, text: string) {
  const inputs = getTopPage(page).getByRole('textbox')
  await inputs.last().waitFor()
  for (const input of await inputs.all()) await input.fill(text)
}

/** Enters the name and, in all other inputs of the enrollment profile, a number that is valid everywhere. */
export async function fillProfile(page: Page, name: string) {
  const inputs = getTopPage(page).locator('[aria-required]')
  await inputs.last().waitFor()
  for (const input of await inputs.all()) await input.fill('12')
  await page.getByPlaceholder('请输入姓名').first().fill(name)
}
