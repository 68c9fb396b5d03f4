import { getColumnPayInfo, getUserIntegralPayInfo, buyRightnow, generateOrderNO } from '@/apis/membership'
import type { PriceInfo } from '@/apis/records/payment'
import type { RequestState } from '@/composables'
import { COIN_BUY_TYPE, usePurchase, type Offer, type Product, type QueryType } from '@/services/purchase'
import type { ItemId } from '@/store/player'
import { toCents } from '@/utils/prices'
import { columnProduct, VIP_PRODUCT } from './products'

/** What the user can pay for: a column, or the membership. */
export type PaidOption = 'column' | 'vip'

/** `PageRecord` is the server's response that the page shows. It says what the user has already bought. */
export interface OfferPurchaseOptions<PageRecord> {
  columnId: () => ItemId
  columnName: () => string | undefined
  routeAfterPayment: () => string
  /** The id of the user who has recommended the offer. Empty if there is none. */
  promoterId: () => ItemId
  request: Pick<RequestState<PageRecord>, 'data' | 'reload'>
  isOwned: (record: PageRecord, product: Product) => boolean | undefined
  /** The server's codes for the options. They decide which payment methods the server accepts. */
  queryTypes: Record<PaidOption, QueryType>
  /** Users of the iOS app can pay from their coin balance. */
  acceptsCoins?: boolean
}

interface OfferPurchaseEvents {
  /** Called when the server has created the order, before the user pays. */
  onOrderCreated(): void
}

/** The `buyType` of an order. */
const ORDER_BUY_TYPES: Record<PaidOption, string> = { column: 'COLUMN', vip: 'VIP' }
/** The `buyType` of a purchase from the coin balance. */
const COIN_BUY_TYPES = { column: COIN_BUY_TYPE.COLUMN, vip: COIN_BUY_TYPE.VIP }
/** The `buyType` in a request for the price of the membership. */
const MEMBERSHIP_PRICE_TYPE = 1

/** Sells a column or the membership. */
export function useOfferPurchase<PageRecord>(
  options: OfferPurchaseOptions<PageRecord>,
  { onOrderCreated }: OfferPurchaseEvents,
) {
  const { columnId, columnName, promoterId, request, isOwned, queryTypes } = options
  /** What the user has chosen last. */
  let selectedOption: PaidOption = 'column'
  /** The price that the pay sheet shows. */
  let priceInfo: PriceInfo | undefined

  const purchase = usePurchase('course', {
    getProduct: () => (selectedOption === 'vip' ? VIP_PRODUCT : columnProduct(columnId(), columnName())),
    getTarget: options.routeAfterPayment,
    payWithCoins: options.acceptsCoins ? payWithCoins : undefined,
    async refreshOwnership(product) {
      const record = await request.reload()
      if (!record) return undefined // The request has failed, so it isn't known whether the user owns the product.
      return isOwned(record, product)
    },
    async createOrder({ beans }) {
      // Both the order and the request that starts the payment name the promoter.
      const promoteId = promoterId()
      const promoterFields = promoteId ? { promoteId } : {}
      const order = await generateOrderNO({
        ...promoterFields,
        ...getDiscountFields(),
        columnId: columnId(),
        buyType: ORDER_BUY_TYPES[selectedOption],
        integral: beans,
        payWay: 'MONEY',
      })
      if (order?.orderId) onOrderCreated()
      return order && { ...order, payFields: promoterFields, queryType: queryTypes[selectedOption] }
    },
  })

  function payWithCoins() {
    return buyRightnow({
      teacId: columnId(), // In this request, the server calls the id of the column `teacId`.
      buyType: COIN_BUY_TYPES[selectedOption],
      integral: 0, // Users who pay with coins can't use beans here.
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
    priceInfo = await getUserIntegralPayInfo({ buyType: MEMBERSHIP_PRICE_TYPE, columnId: columnId() })
    return { variant: 'general', queryType, priceInfo }
  }

  /** Loads the price, and opens the pay sheet. */
  function startPurchase(option: PaidOption) {
    if (purchase.isLocked) return // The running purchase still needs its `selectedOption`.
    selectedOption = option
    void purchase.start(loadOffer)
  }

  return { purchase, startPurchase }
}
