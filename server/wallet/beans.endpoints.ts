/**
 * The endpoints for the health beans that the user has earned and spent. The server calls them "integral". They are
 * stored in hundredths, like yuan, so `formatYuan` and `toYuan` fit both.
 */

import { WALLET_ENTRY_TYPE } from '../../src/apis/records/wallet'
import { defineEndpoints } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getPerson } from '../database/circle/people'
import { formatYuan, toYuan } from '../database/payment/orders'
import { getBeanLedger } from '../database/wallet/beans'
import { entryTypeByOrderKind } from '../database/wallet/rewardRates'

export default defineEndpoints({
  /** The totals. Unlike in the lists, the spent beans have a minus sign here. */
  getIntegralInfo: ({ db, requireUser }) => {
    const { balance, earnedTotal, spentTotal } = getBeanLedger(db, requireUser())
    return {
      integralSum: toYuan(balance),
      integralIncome: toYuan(earnedTotal),
      integralConsume: toYuan(-spentTotal),
    }
  },

  /** The beans that the user has earned. */
  getIncomeIntegralList: ({ db, fields, requireUser }) => {
    const { earnings, earnedTotal } = getBeanLedger(db, requireUser())
    const incomeIntegralList = paginate(earnings, fields.pageNumber, fields.pageSize).map((reward) => {
      const buyer = getPerson(db, reward.buyerId)
      return {
        headimgurl: buyer.headImgUrl,
        nickname: buyer.nickName,
        type: reward.type,
        produceId: reward.buyerId, // Despite its name, this isn't the id of a product.
        integral: formatYuan(reward.cents),
        amountPrice: formatYuan(reward.paidCents),
      }
    })
    return { incomeSum: formatYuan(earnedTotal), total: earnings.length, incomeIntegralList }
  },

  /** The beans that the user has spent. */
  getIntegralConsume: ({ db, fields, requireUser }) => {
    const { ordersWithBeans, spentTotal } = getBeanLedger(db, requireUser())
    const integralList = paginate(ordersWithBeans, fields.pageNumber, fields.pageSize).map((order) => ({
      // Orders for which nobody gets a reward have no type of their own. The list shows them as courses.
      type: entryTypeByOrderKind.get(order.kind) ?? WALLET_ENTRY_TYPE.COURSE,
      payTime: order.createdAt, // Beans are spent when the order is placed.
      integral: formatYuan(order.beans),
    }))
    return { totalConsume: formatYuan(spentTotal), total: ordersWithBeans.length, integralList }
  },
})
