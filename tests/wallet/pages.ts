/** The pages of the wallet. `tests/everyPage` opens each of them, as the user `main` unless `user` is set. */

import { WALLET_ENTRY_TYPE } from '../../src/apis/records/wallet.ts'
import { formatRoute } from '../../src/navigation/route.ts'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { getRewardAccount } from '../../server/database/wallet/withdrawals.ts'
import { definePages } from '../support/definePages.ts'

const INCOME_PAGE = '/pages/profile/incomeDetails/IncomeDetails'

/** Returns the path of the page with a single reward, for an order of the column "生病了，先别慌". */
function getRewardPath(db: Database): string {
  const { rewards } = getRewardAccount(db, getSeedUser(db, 'main').userId)
  const { orderNo } = rewards.find(({ title }) => title === '生病了，先别慌')!
  const data = JSON.stringify({ orderCode: orderNo, payType: WALLET_ENTRY_TYPE.COLUMN })
  return formatRoute({ path: 'pages/grow/shareDetails/ShareDetails', query: { data } })
}

export default definePages([
  // Coins and purchases
  { path: '/pages/profile/recharge/recharge', expectedText: '200.00' },
  { path: '/pages/profile/buyLog/BuyLog', expectedText: '安心入睡' },

  // Rewards in money, and their withdrawal
  { path: `${INCOME_PAGE}?rewardType=1`, expectedText: '不可提现' },
  { path: getRewardPath, expectedText: '+36.30' }, // 30 percent of 129 yuan, after a donation of 8.
  { path: '/pages/grow/shareManage/ShareManage', expectedText: '2条' }, // The user has withdrawn money twice.
  { path: '/pages/profile/totalReward/TotalReward', expectedText: '累计奖励(元)' },
  { path: '/pages/profile/withdrawals/Withdrawals?minimum=100', expectedText: '小于100元，不能提现' },
  // This page only offers withdrawals to Alipay.
  { path: '/pages/profile/zybWithdrawals/ZybWithdrawals', expectedText: '确认提现' },
  { path: '/pages/shoping/withdrawalsResult/WithdrawalsResult', expectedText: '提现申请已提交' },
  { path: '/pages/profile/withdrawalRecords/WithdrawalRecords', expectedText: '提现成功' },
  { path: '/pages/profile/cashRecords/CashRecords?companyPosition=1', expectedText: '推荐金额(￥)' },

  // Health beans
  { path: INCOME_PAGE, user: 'teacher', expectedText: '育儿日常感恩' },
  { path: '/pages/integrationCenter/IntegrationCenter', expectedText: '交易记录' },
  { path: '/pages/shareProfit/ShareProfit', expectedText: '结转积分' },
  { path: '/pages/recordsHistory/RecordsHistory', expectedText: '-12.00' }, // The beans that were spent on a column.
  { path: '/pages/profile/purchaseRecords/PurchaseRecords', expectedText: '商品抵扣' },
  { path: '/pages/intergralRule/IntergralRule', expectedText: '2. 如何获取健康豆' },

  // Study credits
  { path: '/pages/profile/credit/credit', expectedText: '学习课程' },
  { path: '/pages/profile/creditRule/CreditRule?score=60', expectedText: '怎样获得学分' },
  {
    path: '/pages/profile/studyTime/StudyTime?source=学习课程&integral=36&type=1&typeCode=1',
    expectedText: '学完一节课',
  },
])
