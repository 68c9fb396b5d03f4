import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { expectText, getButtonAnywhere, tap } from '../support/pageActions.ts'
import { submissionList } from '../support/submissionList.ts'
import { addPlatformColumns } from './platformColumns.ts'

const BUYER = 'customer'
const UPGRADE_BUTTON = '免费升级vip会员'
const MS_UNTIL_AGREEMENT_OPENS = 1500
/** The button of the agreement is disabled for five seconds. */
const MS_UNTIL_AGREEMENT_CAN_BE_ACCEPTED = 8000

/**
 * Taps the button, and accepts the agreement if it opens. It is already open after a login, and doesn't open if the
 * user has accepted it before.
 */
async function upgrade(page: Page) {
  const acceptButton = getButtonAnywhere(page, /我已阅读并同意/)
  if (!(await acceptButton.isVisible())) await tap(page, UPGRADE_BUTTON)
  const hasAgreementOpened = await acceptButton.waitFor({ timeout: MS_UNTIL_AGREEMENT_OPENS }).then(
    () => true,
    () => false,
  )
  if (hasAgreementOpened) await acceptButton.click({ timeout: MS_UNTIL_AGREEMENT_CAN_BE_ACCEPTED })
}

export default submissionList([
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
