/** Functions with which browser tests fill in forms of the class programme. */

import type { Page } from '@playwright/test'
import { getTopPage, tap } from '../support/pageActions.ts'

/** Enters the same text into each input of the page. */
export async function fillAllInputs(page: Page, text: string) {
  const inputs = getTopPage(page).getByRole('textbox')
  await inputs.last().waitFor()
  for (const input of await inputs.all()) await input.fill(text)
}

/** Fills in the required fields of the enrollment profile. */
export async function fillProfile(page: Page, name: string) {
  const VALID_IN_ALL_FIELDS = '12' // Some fields only accept numbers.
  const requiredInputs = getTopPage(page).locator('[aria-required]')
  await requiredInputs.last().waitFor()
  for (const input of await requiredInputs.all()) await input.fill(VALID_IN_ALL_FIELDS)
  await getTopPage(page).getByPlaceholder('请输入姓名').fill(name)
}

/** Answers the questions of the questionnaire, except for the last one, which is optional. */
export async function answerRequiredQuestions(page: Page) {
  const SCORE = '8'
  await page.getByLabel('午休的时候').check()
  await page.getByLabel('蹲下来说话').check()
  await tap(page, SCORE)
}

/** Fills in the form that appoints a class officer, with the first role in the list and the student 星星妈妈. */
export async function fillOfficerForm(page: Page) {
  await tap(page, /^职位/)
  await tap(page, '确定')
  await tap(page, /^姓名/)
  // Search for the student.
  await page.getByPlaceholder('请输入姓名').fill('星星')
  await page.getByRole('checkbox', { name: '星星妈妈' }).click()
  await tap(page, '确定(1)')
}
