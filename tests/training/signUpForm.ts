/** How browser tests sign up for a training. */

import type { Page } from '@playwright/test'
import { NEW_BUYER, NEW_COMPANION } from './newPeople.ts'

/**
 * After a payment, the next page opens once the server has confirmed the payment. This takes longer than the tests
 * usually wait.
 */
export const CONFIRMATION_TIMEOUT_MS = 20_000

/** Fills in the buyer's name and identity number. The form already contains their phone number. */
export async function fillBuyer(page: Page) {
  await page.getByPlaceholder('本人真实姓名').fill(NEW_BUYER.name)
  await page.getByPlaceholder('本人身份证号').fill(NEW_BUYER.idCard)
}

export async function fillCompanion(page: Page, phone: string) {
  await page.getByPlaceholder('同行人手机号').fill(phone)
  await page.getByPlaceholder('同行人真实姓名').fill(NEW_COMPANION.name)
  await page.getByPlaceholder('同行人身份证号').fill(NEW_COMPANION.idCard)
}
