import { getRewardAccount } from '../../server/database/wallet/withdrawals.ts'
import type { Database } from '../../server/core/database.ts'
import { submissionList } from '../support/submissionList.ts'
import { getTopPage, tap } from '../support/pageActions.ts'

const withdrawals = (db: Database) => getRewardAccount(db, 1001).withdrawals.length

export default submissionList([
  {
    title: 'a withdrawal to WeChat',
    path: '/pages/profile/withdrawals/Withdrawals?minimum=100',
    fillForm: (on) => getTopPage(on).getByRole('radio', { name: '提现至微信' }).check(),
    submit: (on) => tap(on, '确认提现'),
    endpoint: 'applyWithdrawal',
    countReceived: withdrawals,
    hasNoInput: true,
  },
  {
    title: 'a withdrawal to Alipay',
    path: '/pages/profile/zybWithdrawals/ZybWithdrawals',
    async fillForm(on) {
      await getTopPage(on).getByLabel('姓名').fill('陆晓雯')
      await getTopPage(on).getByLabel('账户').fill('lu@example.com')
    },
    submit: (on) => tap(on, '确认提现'),
    endpoint: 'applyWithdrawal',
    countReceived: withdrawals,
  },
])
