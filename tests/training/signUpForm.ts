import type { Page } from '@playwright/test'
import { NEW_BUYER, NEW_COMPANION } from './newPeople.ts'

/** Fills in the sign-up form of a training. The phone number is there already. */
export async function fillBuyer(page: Page) {
  await page.getByPlaceholder('本人真实姓名').fill(NEW_BUYER.name)
  await page.getByPlaceholder('本人身份证号').fill(NEW_BUYER.idCard)
}

export async function fillCompanion(page: Page, phone: string) {
  await page.getByPlaceholder('同行人手机号').fill(phone)
  await page.getByPlaceholder('同行人真实姓名').fill(NEW_COMPANION.name)
  await page.getByPlaceholder('同行人身份证号').fill(NEW_COMPANION.idCard)
}
