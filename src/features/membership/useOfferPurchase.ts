import { getColumnPayInfo, getUserIntegralPayInfo, buyRightnow, generateOrderNO } from '@/apis/membership'
import type { PriceInfo } from '@/apis/records/payment'
import type { RequestState } from '@/composables'
import { COIN_BUY_TYPE, usePurchase, type Offer, type Product, type QueryType } from '@/services/purchase'
import type { ItemId } from '@/store/player'
import { toCents } from '@/utils/prices'
import { columnProduct, VIP_PRODUCT } from './products'

/** What the page sells: a column, or the membership. */
export type PaidOption = 'column' | 'vip'

export interface OfferPurchaseOptions<R> {
  columnId: () => ItemId
  columnName: () => string | undefined
  /** The route that opens after the payment. */
  target: () => string
  /** The id of the user who has recommended the offer. Empty if there is none. */
  promoterId: () => ItemId
  /** Loads the page's record, which says what the user has already bought. */
  request: Pick<RequestState<R>, 'data' | 'reload'>
  isOwned: (record: R, product: Product) => boolean | undefined
  /** The type by which the server finds the payment. */
  queryTypes: Record<PaidOption, QueryType>
  /** Users of the iOS app can pay from their coin balance. */
  acceptsCoins?: boolean
}

/** The `buyType` of an order, and of a purchase from the coin balance. */
const BUY_TYPES: Record<PaidOption, string> = { column: 'COLUMN', vip: 'VIP' }
const COIN_BUY_TYPES = { column: COIN_BUY_TYPE.COLUMN, vip: COIN_BUY_TYPE.VIP }
/** The `buyType` in the request for the price of the membership. */
const MEMBERSHIP_PRICE = 1

/** The payment for a column or for the membership. `onOrderCreated` runs when the server has created the order. */
export function useOfferPurchase<R>(options: OfferPurchaseOptions<R>, onOrderCreated: () => void) {
  const { columnId, columnName, target, promoterId, request, isOwned, queryTypes } = options
  /** What the user has chosen last. */
  let selectedOption: PaidOption = 'column'
  /** The price that the pay sheet shows. */
  let priceInfo: PriceInfo | undefined

  const purchase = usePurchase('course', {
    getProduct: () => (selectedOption === 'vip' ? VIP_PRODUCT : columnProduct(columnId(), columnName())),
    getTarget: target,
    payWithCoins: options.acceptsCoins ? payWithCoins : undefined,
    async refreshOwnership(product) {
      const record = await request.reload()
      return record && isOwned(record, product)
    },
    async createOrder({ beans: integral }) {
      const promoteId = promoterId()
      const payFields = promoteId ? { promoteId } : {}
      const order = await generateOrderNO({
        ...payFields,
        ...getDiscountFields(),
        columnId: columnId(),
        buyType: BUY_TYPES[selectedOption],
        integral,
        payWay: 'MONEY',
      })
      if (order?.orderId) onOrderCreated()
      return order && { ...order, payFields, queryType: queryTypes[selectedOption] }
    },
  })

  function payWithCoins() {
    return buyRightnow({
      teacId: columnId(),
      buyType: COIN_BUY_TYPES[selectedOption],
      integral: 0,
      ...getDiscountFields(),
    })
  }

  /** Some users get a column at a discount. Then the order has to contain the price that they have seen. */
  function getDiscountFields() {
    const discountPrice = priceInfo?.columnDiscountsPrice
    const hasDiscount = selectedOption === 'column' && toCents(discountPrice) > 0
    return hasDiscount ? { columnDiscountsPrice: String(discountPrice) } : {}
  }

  async function loadOffer(): Promise<Offer> {
    const queryType = queryTypes[selectedOption]
    if (selectedOption === 'column') {
      priceInfo = await getColumnPayInfo({ columnId: columnId() })
      return { variant: 'column', queryType, priceInfo }
    }
    priceInfo = await getUserIntegralPayInfo({ buyType: MEMBERSHIP_PRICE, columnId: columnId() })
    return { variant: 'general', queryType, priceInfo }
  }

  /** Loads the price, and opens the pay sheet. */
  function startPurchase(option: PaidOption) {
    selectedOption = option
    void purchase.start(loadOffer)
  }

  return { purchase, startPurchase }
}
