/** The form for the personal data of a volunteer or a consultee. */

import { expect, type Locator, type Page } from '@playwright/test'
import { getTopPage, tapContaining } from '../support/pageActions.ts'

export const getField = (page: Page, label: string): Locator => getTopPage(page).getByLabel(label)

/** Fills in everything except the phone number, which only consultees need. */
export async function fillPersonalData(page: Page, name: string) {
  await getField(page, '姓名').fill(name)
  // In each picker, this confirms the value that is selected at first.
  for (const picker of [/请选择性别/, /请选择出生日期/, /请选择地区/]) {
    await tapContaining(page, picker)
    await tapContaining(page, '确定')
    await expect(page.getByRole('dialog')).toHaveCount(0)
  }
  await getField(page, '详细地址').fill('幸福路1号')
}
