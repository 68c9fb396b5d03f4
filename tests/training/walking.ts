import type { Page } from '@playwright/test'
import { withCheckCharacter } from '../../server/world/training/identities.ts'
import { press } from '../support/onScreen.ts'

/** A woman and a man whom the stand-in doesn't know yet. */
export const HER = { name: '苏小满', idCard: withCheckCharacter('11010119900307102') }
export const HIM = { name: '顾远山', idCard: withCheckCharacter('11010119880521203') }

export const at = (page: string) => `/pages/profile/${page}`

export async function payInSheet(page: Page, opener: string | RegExp, outcome: '确认支付' | '取消支付' = '确认支付') {
  await press(page, opener)
  await page.getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '立即支付' }).click()
  await press(page, outcome)
}
