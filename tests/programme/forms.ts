/** What browser tests need to fill in the forms of the class programme. */

import { expect, type Page } from '@playwright/test'
import { getTopPage, tap } from '../support/pageActions.ts'

/** Homework needs at least 100 characters. */
export const HOMEWORK_TEXT = '我先蹲下来，听他把话说完。'.repeat(9)

/** What `fillOfficerForm` selects. The role is the first one in the list. */
export const NEW_OFFICER = { name: '星星妈妈', role: '班长' }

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

/** Fills in the form with which the class monitor appoints class officers. */
export async function fillOfficerForm(page: Page) {
  await tap(page, /^职位/)
  await tap(page, '确定')
  await tap(page, /^姓名/)
  // Searches for the student.
  await page.getByPlaceholder('请输入姓名').fill(NEW_OFFICER.name)
  await page.getByRole('checkbox', { name: NEW_OFFICER.name }).click()
  await tap(page, '确定(1)')
}

/** Expects that the phone has no drafts any more, and no submissions whose result is unknown. */
export const expectNoDrafts = (page: Page) =>
  expect
    .poll(() => page.evaluate(() => Object.keys(localStorage).filter((key) => /^(unsent|attempt):/.test(key))))
    .toEqual([])
