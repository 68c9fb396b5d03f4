/**
 * The endpoints for the coins with which users pay on iOS. They buy the coins from Apple, whose payments are only
 * simulated here. All amounts are in hundredths of a coin.
 */

import { ALREADY_CREDITED_CODE } from '../../src/apis/records/wallet'
import { defineTable } from '../core/database'
import { defineEndpoints, throwRejection, throwRejectionWithCode } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { formatYuan } from '../database/payment/orders'

const COINS_PER_YUAN = 0.8

/** The prices in yuan of the products that Apple sells. */
const APPLE_PRICES = [6, 68, 208, 698, 998, 1998]
const coinsByProductId: Record<string, number> = Object.fromEntries(
  APPLE_PRICES.map((yuan) => [`com.velmora.velmoraapp${yuan}`, Math.round(yuan * 100 * COINS_PER_YUAN)]),
)

/** The ids of Apple's payments for which users have received their coins. */
const getCreditedTransactionIds = defineTable(() => new Set<string>())

export default defineEndpoints({
  /** The user's coins. Yuan are stored in hundredths, too, so `formatYuan` fits both. */
  myBalance: ({ requireUser }) => formatYuan(requireUser().coins),

  /** Adds the coins that the user has bought from Apple. */
  finance: ({ db, fields: { productId, transactionId, verifyUrlString: receipt }, requireUser }) => {
    const user = requireUser()
    const coins = findByKey(coinsByProductId, productId) ?? throwRejection('充值商品不存在')
    // The receipt isn't from Apple: in a browser, the app simulates the payment, and creates a receipt of this form.
    if (receipt !== `receipt-${transactionId}-${productId}`) throwRejection('支付凭证校验失败')
    if (getCreditedTransactionIds(db).has(transactionId))
      throwRejectionWithCode(ALREADY_CREDITED_CODE, '该笔充值已经到账')
    getCreditedTransactionIds(db).add(transactionId)
    user.coins += coins
  },
})
