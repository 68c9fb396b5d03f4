import { formatRoute } from '../../src/navigation/route.ts'
import { getRewardAccount } from '../../server/database/wallet/withdrawals.ts'
import { pageList } from '../support/pageList.ts'

const INCOME = '/pages/profile/incomeDetails/IncomeDetails'

export default pageList([
  { address: '/pages/profile/recharge/recharge', shows: '200.00' },
  { address: `${INCOME}?rewardType=1`, shows: '不可提现' },
  { address: INCOME, user: 7, shows: '育儿日常感恩' },
  {
    address(db) {
      const { orderNo } = getRewardAccount(db, 1001).rewards.find(({ title }) => title === '生病了，先别慌')!
      const data = JSON.stringify({ orderCode: orderNo, payType: 0 })
      return formatRoute({ path: 'pages/grow/shareDetails/ShareDetails', query: { data } })
    },
    shows: '+36.30',
  },
  { address: '/pages/grow/shareManage/ShareManage', shows: '2条' },
  { address: '/pages/profile/totalReward/TotalReward', shows: '累计奖励(元)' },
  { address: '/pages/profile/withdrawals/Withdrawals?minimum=100', shows: '小于100元，不能提现' },
  { address: '/pages/profile/zybWithdrawals/ZybWithdrawals', shows: '确认提现' },
  { address: '/pages/shoping/withdrawalsResult/WithdrawalsResult', shows: '提现申请已提交' },
  { address: '/pages/profile/withdrawalRecords/WithdrawalRecords', shows: '提现成功' },
  { address: '/pages/profile/cashRecords/CashRecords?companyPosition=1', shows: '推荐金额(￥)' },
  { address: '/pages/integrationCenter/IntegrationCenter', shows: '交易记录' },
  { address: '/pages/shareProfit/ShareProfit', shows: '结转积分' },
  { address: '/pages/recordsHistory/RecordsHistory', shows: '-12.00' },
  { address: '/pages/profile/purchaseRecords/PurchaseRecords', shows: '商品抵扣' },
  { address: '/pages/intergralRule/IntergralRule', shows: '2. 如何获取健康豆' },
  { address: '/pages/profile/buyLog/BuyLog', shows: '安心入睡' },
  { address: '/pages/profile/credit/credit', shows: '学习课程' },
  { address: '/pages/profile/creditRule/CreditRule?score=60', shows: '怎样获得学分' },
  { address: '/pages/profile/studyTime/StudyTime?source=学习课程&integral=36&type=1&typeCode=1', shows: '学完一节课' },
])
