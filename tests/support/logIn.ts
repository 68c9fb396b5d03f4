import type { Page } from '@playwright/test'
import { getLoginTokens, getSmsCodes } from '../../server/core/users.ts'
import type { MockServer } from '../../server/core/mockServer.ts'
import { expect } from './app.ts'
import { getTopPage, tap } from './pageActions.ts'

/**
 * Fills in the login page, which has to be the top page: phone number, SMS code and agreement. Doesn't tap the button
 * "登录". To do that as well, use `logIn`.
 */
export async function fillLoginForm(page: Page, { db }: MockServer, phone: string) {
  await getTopPage(page).getByPlaceholder('请输入手机号码').fill(phone)
  await tap(page, '获取验证码')
  await expect(getTopPage(page).getByText('后重新获取')).toBeVisible()
  await getTopPage(page).getByPlaceholder('请输入验证码').fill(getSmsCodes(db).get(phone)!.code)
  await page.getByText('我已阅读并同意').click()
}

/** Logs in on the login page, which has to be the top page, and waits until that page has closed. */
export async function logIn(page: Page, server: MockServer, phone: string) {
  await fillLoginForm(page, server, phone)
  await tap(page, '登录')
  await expect(page).not.toHaveURL(/AppLogin/)
}

/** Ends all current logins on the server, as if they had expired. */
export const expireLogins = ({ db }: MockServer) => getLoginTokens(db).clear()
