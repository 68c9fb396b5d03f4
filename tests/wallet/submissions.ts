/** The forms of the wallet. `tests/submissions` fills in and submits each of them. */

import { getSeedUser } from '../../server/core/users.ts'
import type { Database } from '../../server/core/database.ts'
import { getRewardAccount } from '../../server/database/wallet/withdrawals.ts'
import { getTopPage, tap } from '../support/pageActions.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'

/**
 * Counts what has arrived in the server's data, whatever the page shows. It is the total of the
 * account, so only the difference between two counts tells how many were added.
 */
const countWithdrawals = (db: Database) => getRewardAccount(db, getSeedUser(db, 'main').userId).withdrawals.length

export default defineSubmissions([
  {
    title: 'a withdrawal to WeChat',
    path: '/pages/profile/withdrawals/Withdrawals?minimum=100',
    fillForm: (page) => getTopPage(page).getByRole('radio', { name: '提现至微信' }).check(),
    submit: (page) => tap(page, '确认提现'),
    endpoint: 'applyWithdrawal',
    countSubmissions: countWithdrawals,
    skippedTests: { leavingPage: 'The app needn’t keep the choice between WeChat and Alipay.' },
  },
  {
    title: 'a withdrawal to Alipay',
    path: '/pages/profile/zybWithdrawals/ZybWithdrawals',
    // Both fields are needed: the server refuses a withdrawal to Alipay that has no account.
    async fillForm(page) {
      await getTopPage(page).getByLabel('姓名').fill('陆晓雯')
      await getTopPage(page).getByLabel('账户').fill('lu@example.com')
    },
    // Both forms use the same button text and the same endpoint. Only the fields that they send
    // tell the server where the money goes.
    submit: (page) => tap(page, '确认提现'),
    endpoint: 'applyWithdrawal',
    countSubmissions: countWithdrawals,
  },
])
