import type { Page } from '@playwright/test'
import type { StandIn } from '../../server/core/standIn.ts'
import { withCheckCharacter } from '../../server/training/identities.ts'

/** A woman and a man whom the stand-in doesn't know yet. */
export const HER = { name: '苏小满', idCard: withCheckCharacter('11010119900307102') }
export const HIM = { name: '顾远山', idCard: withCheckCharacter('11010119880521203') }

export const at = (page: string) => `/pages/profile/${page}`
export const top = (page: Page) => page.locator('.frame:not(.off)').last()
/** The page that gives way still stands for a moment, and a sheet lies after its page. */
export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last()
export const tap = (page: Page, name: string) => button(page, name).click()

export async function payInSheet(page: Page, opener: string, outcome: '确认支付' | '取消支付' = '确认支付') {
  await tap(page, opener)
  await page.getByRole('dialog', { name: '确认支付' }).getByRole('button', { name: '立即支付' }).click()
  await tap(page, outcome)
}

export const sent = ({ requests }: StandIn, path: string) =>
  requests.filter((one) => one.path.endsWith(path)).map(({ fields }) => fields)
