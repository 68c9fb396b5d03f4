import { expect, type Page } from '@playwright/test'
import { getButton, getTopPage, tap } from '../support/pageActions.ts'

/** What browser tests do in a self-check. */

/** A symptom, habit or disease that the user can select. */
export const getTag = (page: Page, name: string) => getTopPage(page).getByRole('checkbox', { name, exact: true })

/** Selects tags in a step of the check, and goes to the next step. */
export async function completeStep(page: Page, ...tags: string[]) {
  for (const tag of tags) await getTag(page, tag).check()
  await tap(page, '下一步')
}

/** Opens a picker for each field, and confirms the value with which the picker opens. */
export async function confirmPickers(page: Page, ...labels: string[]) {
  for (const label of labels) {
    await tap(page, new RegExp(`^${label}`))
    await tap(page, '确定')
    await expect(getButton(page, '确定')).toBeHidden()
  }
}
