/** The free upgrade to the membership, for the tests in `tests/submissions`. */

import type { Locator, Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { expectText, getButtonOnScreen, tap } from '../support/pageActions.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'
import { addPlatformColumns } from './platformColumns.ts'

const BUYER = 'customer'
const UPGRADE_BUTTON = '免费升级vip会员'

/** After this time, the test assumes that the agreement doesn't open. */
const AGREEMENT_TIMEOUT_MS = 1500

/** The button of the agreement is disabled for the first five seconds. */
const ACCEPT_BUTTON_TIMEOUT_MS = 8000

/**
 * Taps the upgrade button, and accepts the agreement if it opens. The agreement doesn't open if the user has accepted
 * it before. It may still be open from an earlier tap, which was interrupted by a login.
 */
async function upgrade(page: Page) {
  const acceptButton = getButtonOnScreen(page, /我已阅读并同意/)
  if (!(await acceptButton.isVisible())) await tap(page, UPGRADE_BUTTON)
  if (await appearsSoon(acceptButton)) await acceptButton.click({ timeout: ACCEPT_BUTTON_TIMEOUT_MS })
}

async function appearsSoon(element: Locator): Promise<boolean> {
  try {
    await element.waitFor({ timeout: AGREEMENT_TIMEOUT_MS })
    return true
  } catch {
    return false
  }
}

export default defineSubmissions([
  {
    title: 'a free upgrade to the membership',
    path: '/pages/profile/vipAndColumnPage/VipAndColumnPage?type=VIP',
    user: BUYER,
    prepareDatabase: (db) => addPlatformColumns(db, BUYER),
    fillForm: (page) => expectText(page, UPGRADE_BUTTON), // There is no form. This waits until the page has loaded.
    submit: upgrade,
    endpoint: 'buyFreeVip',
    countSubmissions: (db) => (getSeedUser(db, BUYER).isVip ? 1 : 0), // The server rejects a second upgrade.
    hasNoInput: true,
  },
])
