import { getRewardAccount } from '../../server/database/wallet/withdrawals.ts'
import type { Database } from '../../server/core/database.ts'
import { submissionList } from '../support/submissionList.ts'
import { onTop, tap } from '../support/onScreen.ts'

const withdrawals = (db: Database) => getRewardAccount(db, 1001).withdrawals.length

export default submissionList([
  {
    what: 'a withdrawal to WeChat',
    address: '/pages/profile/withdrawals/Withdrawals?minimum=100',
    fill: (on) => onTop(on).getByRole('radio', { name: '提现至微信' }).check(),
    send: (on) => tap(on, '确认提现'),
    call: 'applyWithdrawal',
    count: withdrawals,
    typed: null,
  },
  {
    what: 'a withdrawal to Alipay',
    address: '/pages/profile/zybWithdrawals/ZybWithdrawals',
    async fill(on) {
      await onTop(on).getByLabel('姓名').fill('陆晓雯')
      await onTop(on).getByLabel('账户').fill('lu@example.com')
    },
    send: (on) => tap(on, '确认提现'),
    call: 'applyWithdrawal',
    count: withdrawals,
  },
])
