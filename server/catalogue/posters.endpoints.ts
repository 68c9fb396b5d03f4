import { defineEndpoints } from '../core/endpoints'
import { formatYuan } from '../database/payment/orders'
import { getEarlyPrices, getPosterOffer } from '../database/catalogue/posters'

/** The posters with which salespeople sell the membership, a column or a team column. */
export default defineEndpoints({
  /** What a poster sells. `teacId` is the id of the column. */
  columnProfile: (call) => {
    const { teacType: posterType, teacId: columnId } = call.fields
    const { product, posterPath, isOwned, isOnSale } = getPosterOffer(call, posterType, columnId)
    // A lower price ends now. The app has to notice this when the user buys the column for the price that it has
    // received.
    getEarlyPrices(call.db).delete(Number(columnId))
    return {
      buyState: isOwned,
      posterState: isOnSale,
      columnPrice: formatYuan(product.price),
      recommendImage: call.origin + posterPath,
    }
  },
})
