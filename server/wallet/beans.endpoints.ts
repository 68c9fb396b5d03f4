/**
 * The health beans that the user has earned and spent. The server calls them "integral". They are stored in hundredths,
 * like yuan, so `formatYuan` fits both.
 */

import { WALLET_ENTRY_TYPE } from '../../src/apis/records/wallet'
import { defineEndpoints } from '../core/endpoints'
import { formatYuan } from '../database/payment/orders'
import { getBeanLedger } from '../database/wallet/beans'
import { entryTypeByOrderKind } from '../database/wallet/rewardRates'
import { getRequestedPage, toEntryRow } from './rewardRows'

export default defineEndpoints({
  /** The totals. */
  getIntegralInfo: ({ db, requireUser }) => {
    const { balance, earnedTotal, spentTotal } = getBeanLedger(db, requireUser())
    return { integralSum: balance / 100, integralIncome: earnedTotal / 100, integralConsume: -spentTotal / 100 }
  },

  /** The beans that the user has earned. */
  getIncomeIntegralList: (call) => {
    const { earnings, earnedTotal } = getBeanLedger(call.db, call.requireUser())
    const incomeIntegralList = getRequestedPage(call, earnings).map((reward) => {
      const { headImg, nickname, type, price, dealPrice } = toEntryRow(call.db, reward)
      return { headimgurl: headImg, nickname, type, produceId: reward.buyerId, integral: price, amountPrice: dealPrice }
    })
    return { incomeSum: formatYuan(earnedTotal), total: earnings.length, incomeIntegralList }
  },

  /** The beans that the user has spent. */
  getIntegralConsume: (call) => {
    const { ordersWithBeans, spentTotal } = getBeanLedger(call.db, call.requireUser())
    const integralList = getRequestedPage(call, ordersWithBeans).map(({ kind, createdAt, beans }) => ({
      // Orders for which nobody gets a reward have no type of their own.
      type: entryTypeByOrderKind.get(kind) ?? WALLET_ENTRY_TYPE.COURSE,
      payTime: createdAt,
      integral: formatYuan(beans),
    }))
    return { totalConsume: formatYuan(spentTotal), total: ordersWithBeans.length, integralList }
  },
})
