import { expect, type Page } from '@playwright/test'
import { getTopPage, tapContaining } from '../support/pageActions.ts'

/** Fills in whom a record is about, all but the phone. */
export async function fillPerson(page: Page, name: string) {
  await getTopPage(page).getByLabel('姓名').fill(name)
  for (const picker of [/请选择性别/, /请选择出生日期/, /请选择地区/]) {
    await tapContaining(page, picker)
    await tapContaining(page, '确定')
    await expect(page.getByRole('dialog')).toHaveCount(0)
  }
  await getTopPage(page).getByLabel('详细地址').fill('幸福路1号')
}
