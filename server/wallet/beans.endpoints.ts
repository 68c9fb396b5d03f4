import { WALLET_ENTRY_TYPE } from '../../src/apis/records/wallet'
import { defineEndpoints } from '../core/endpoints'
import { formatYuan } from '../database/payment/orders'
import { getBeanLedger } from '../database/wallet/beans'
import { entryTypeByOrderKind } from '../database/wallet/rewardRates'
import { paginateRequested, toEntryRow } from './rewardRows'

/** The health beans that the user has earned and spent. The platform calls them "integral". */

export default defineEndpoints({
  getIntegralInfo: ({ db, requireUser }) => {
    const { balance, earned, spent } = getBeanLedger(db, requireUser())
    return { integralSum: balance / 100, integralIncome: earned / 100, integralConsume: -spent / 100 }
  },

  getIncomeIntegralList: (call) => {
    const { earnings, earned } = getBeanLedger(call.db, call.requireUser())
    const incomeIntegralList = paginateRequested(call, earnings).map((reward) => {
      const { headImg, nickname, type, price, dealPrice } = toEntryRow(call.db, reward)
      return { headimgurl: headImg, nickname, type, produceId: reward.buyerId, integral: price, amountPrice: dealPrice }
    })
    return { incomeSum: formatYuan(earned), total: earnings.length, incomeIntegralList }
  },

  getIntegralConsume: (call) => {
    const { ordersWithBeans, spent } = getBeanLedger(call.db, call.requireUser())
    const integralList = paginateRequested(call, ordersWithBeans).map(({ kind, createdAt, beans }) => ({
      type: entryTypeByOrderKind.get(kind) ?? WALLET_ENTRY_TYPE.COURSE,
      payTime: createdAt,
      integral: formatYuan(beans),
    }))
    return { totalConsume: formatYuan(spent), total: ordersWithBeans.length, integralList }
  },
})
