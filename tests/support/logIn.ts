import type { Page } from '@playwright/test'
import { users } from '../../server/core/users.ts'
import type { MockServer } from '../../server/core/mockServer.ts'
import { expect } from './app.ts'
import { onTop, tap } from './onScreen.ts'

/** Fills in the login page that is on top. */
export async function enterPhone(page: Page, { db }: MockServer, phone: string) {
  await onTop(page).getByPlaceholder('请输入手机号码').fill(phone)
  await tap(page, '获取验证码')
  await expect(onTop(page).getByText('后重新获取')).toBeVisible()
  await onTop(page).getByPlaceholder('请输入验证码').fill(users(db).smsCodes.get(phone)!.code)
  await page.getByText('我已阅读并同意').click()
}

/** Logs in by phone on the login page that is on top, and waits until it has stepped aside. */
export async function logIn(page: Page, server: MockServer, phone: string) {
  await enterPhone(page, server, phone)
  await tap(page, '登录')
  await expect(page).not.toHaveURL(/AppLogin/)
}
