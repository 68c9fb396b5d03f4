/** What users do in a self-check, for browser tests. */

import { expect, type Page } from '@playwright/test'
import { getButton, getTopPage, tap } from '../support/pageActions.ts'

/** Finds the checkbox of a symptom, habit or disease by its name. */
export const getTag = (page: Page, name: string) => getTopPage(page).getByRole('checkbox', { name, exact: true })

/** Selects tags in a step of the check, and goes to the next step. */
export async function completeStep(page: Page, ...tags: string[]) {
  for (const tag of tags) await getTag(page, tag).check()
  await tap(page, '下一步')
}

/** Opens the picker of each field with one of these labels, and confirms the value with which the picker opens. */
export async function confirmPickers(page: Page, ...labels: string[]) {
  for (const label of labels) {
    await tap(page, new RegExp(`^${label}`))
    await tap(page, '确定')
    await expect(getButton(page, '确定')).toBeHidden()
  }
}
