import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { expectText, getButtonAnywhere, tap } from '../support/pageActions.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'
import { addPlatformColumns } from './platformColumns.ts'

const BUYER = 'customer'
const UPGRADE_BUTTON = '免费升级vip会员'
/** After this time, the test assumes that the agreement doesn't open. */
const AGREEMENT_TIMEOUT_MS = 1500
/** Longer than five seconds, during which the button of the agreement is disabled. */
const ACCEPT_BUTTON_TIMEOUT_MS = 8000

/**
 * Taps the button, and accepts the agreement if it opens. It is already open after a login, and doesn't open if the
 * user has accepted it before.
 */
async function upgrade(page: Page) {
  const acceptButton = getButtonAnywhere(page, /我已阅读并同意/)
  if (!(await acceptButton.isVisible())) await tap(page, UPGRADE_BUTTON)
  const hasAgreementOpened = await acceptButton.waitFor({ timeout: AGREEMENT_TIMEOUT_MS }).then(
    () => true,
    () => false,
  )
  if (hasAgreementOpened) await acceptButton.click({ timeout: ACCEPT_BUTTON_TIMEOUT_MS })
}

export default defineSubmissions([
  {
    title: 'a free upgrade to the membership',
    path: '/pages/profile/vipAndColumnPage/VipAndColumnPage?type=VIP',
    user: BUYER,
    prepareDatabase: (db) => addPlatformColumns(db, BUYER),
    fillForm: (page) => expectText(page, UPGRADE_BUTTON),
    submit: upgrade,
    endpoint: 'buyFreeVip',
    countReceived: (db) => (getSeedUser(db, BUYER).isVip ? 1 : 0),
    hasNoInput: true,
  },
])
