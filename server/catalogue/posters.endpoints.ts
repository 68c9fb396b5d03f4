/**
 * The endpoint for posters, with which salespeople sell the membership, a column or a team column. The order for them
 * is created in `database/catalogue/posters.ts`.
 */

import { defineEndpoints } from '../core/endpoints'
import { formatYuan } from '../database/payment/orders'
import { getReducedPrices, getPosterOffer } from '../database/catalogue/posters'

export default defineEndpoints({
  /** Returns what a poster sells. */
  columnProfile: (call) => {
    const { teacType: posterType, teacId: columnId } = call.fields
    const { product, posterPath, isOwned, isOnSale } = getPosterOffer(call, posterType, columnId)
    // From now on, the column has its normal price. So the user will try to buy it for a price that is outdated, which
    // the app has to handle.
    getReducedPrices(call.db).delete(Number(columnId))
    return {
      buyState: isOwned,
      posterState: isOnSale,
      columnPrice: formatYuan(product.price),
      recommendImage: call.origin + posterPath,
    }
  },
})
