/** What browser tests do on the pages for logging in and for binding a phone number. */

import { expect, type Page } from '@playwright/test'
import type { MockServer } from '../../server/core/mockServer.ts'
import { getSmsCodes } from '../../server/core/users.ts'
import { getTopPage, tapContaining } from '../support/pageActions.ts'

export const HOME_URL = /pages\/index\/Index/
export const LOGIN_URL = /appLogin\/AppLogin/

/** The phone number of the user `main`. */
export const MAIN_USER_PHONE = '13800001000'

/** Fills a field of the top page. */
export const fillField = (page: Page, placeholder: string, text: string) =>
  getTopPage(page).getByPlaceholder(placeholder).fill(text)

/** Returns the code in the last SMS to a phone number. */
export const readSmsCode = ({ db }: MockServer, phone: string) => getSmsCodes(db).get(phone)!.code

/** Requests an SMS for the phone number that is in the form, and enters the code from the SMS. */
export async function enterSmsCode(page: Page, server: MockServer, phone: string) {
  await tapContaining(page, '获取验证码')
  await expect(getTopPage(page).getByText('后重新获取')).toBeVisible()
  await fillField(page, '请输入验证码', readSmsCode(server, phone))
}

/** Ticks the box next to the legal texts. */
export const acceptTerms = (page: Page) => page.getByText('我已阅读并同意').click()

/** Simulates a phone on which WeChat isn't installed. */
export const uninstallWechat = (page: Page) =>
  page.evaluate(() => {
    type PhoneWindow = Window & { phone: { setInstalled(app: string, isInstalled: boolean): void } }
    ;(window as unknown as PhoneWindow).phone.setInstalled('wechat', false)
  })
