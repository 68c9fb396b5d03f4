import { getColumnPayInfo, getUserIntegralPayInfo, buyRightnow, generateOrderNO } from '@/apis/membership'
import type { RequestState } from '@/composables'
import {
  COIN_BUY_TYPE,
  usePurchase,
  type Offer,
  type Product,
  type PurchaseOptions,
  type QueryType,
} from '@/services/purchase'
import type { ItemId } from '@/store/player'
import { getDiscountFields, type DiscountFields } from './columnDiscount'
import { columnProduct, VIP_PRODUCT } from './products'

/** What the user can pay for: a column, or the membership. */
export type PaidChoice = 'column' | 'vip'

/** `PageRecord` is the server's response that the page shows. It says what the user has already bought. */
export interface MembershipPaymentOptions<PageRecord> {
  /** The column that the page sells. Orders for the membership contain this id, too. */
  getColumnId: () => ItemId
  getColumnName: () => string | undefined
  getRouteAfterPayment: () => string
  /** The id of the user who has recommended the column or the membership. Empty if there is none. */
  getPromoterId: () => ItemId
  request: Pick<RequestState<PageRecord>, 'data' | 'reload'>
  isOwned: (record: PageRecord, product: Product) => boolean | undefined
  /** The server's codes for the column and the membership. They decide which payment methods the pay sheet offers. */
  queryTypes: Record<PaidChoice, QueryType>
  /** Whether users of the iOS app can pay from their coin balance. */
  acceptsCoins?: boolean
}

interface MembershipPaymentEvents extends Pick<PurchaseOptions, 'onSheetCanceled'> {
  /** Called when the server has created the order, before the user pays. */
  onOrderCreated(): void
}

/** The `buyType` of a purchase: in an order, and in a request that pays from the coin balance. */
const BUY_TYPES = {
  column: { order: 'COLUMN', coins: COIN_BUY_TYPE.COLUMN },
  vip: { order: 'VIP', coins: COIN_BUY_TYPE.VIP },
}

/** The `buyType` in a request for the price of the membership. */
const MEMBERSHIP_PRICE_TYPE = 1

/**
 * Loads the price of a column or the membership, and takes the payment. Pages use `useMembershipPurchase`, which asks
 * the user to accept the agreement first.
 */
export function useMembershipPayment<PageRecord>(
  options: MembershipPaymentOptions<PageRecord>,
  { onOrderCreated, onSheetCanceled }: MembershipPaymentEvents,
) {
  const { getColumnId, getColumnName, getPromoterId, request, isOwned, queryTypes } = options
  /** What the user has chosen last. */
  let currentChoice: PaidChoice = 'column'
  /** The discount that the pay sheet shows. */
  let discountFields: DiscountFields = {}

  // The purpose `course` also stands for columns and the membership.
  const purchase = usePurchase('course', {
    getProduct: () => (currentChoice === 'vip' ? VIP_PRODUCT : columnProduct(getColumnId(), getColumnName())),
    getPageAfterPayment: options.getRouteAfterPayment,
    payWithCoins: options.acceptsCoins ? payWithCoins : undefined,
    onSheetCanceled,
    async refreshOwnership(product) {
      const record = await request.reload()
      if (!record) return undefined // The request has failed, so it isn't known whether the user owns the product.
      return isOwned(record, product)
    },
    async getOrderToPay({ beans }) {
      const promoteId = getPromoterId()
      const promoterFields = promoteId ? { promoteId } : {}
      const order = await generateOrderNO({
        ...promoterFields,
        ...discountFields,
        columnId: getColumnId(),
        buyType: BUY_TYPES[currentChoice].order,
        integral: beans,
        payWay: 'MONEY',
      })
      if (order?.orderId) onOrderCreated()
      // The request that starts the payment contains the `payFields`, and needs the promoter, too.
      return order && { ...order, payFields: promoterFields, queryType: queryTypes[currentChoice] }
    },
  })

  /** Pays from the coin balance. Such purchases have no promoter. */
  function payWithCoins() {
    return buyRightnow({
      teacId: getColumnId(), // In this request, the server calls the id of the column `teacId`.
      buyType: BUY_TYPES[currentChoice].coins,
      integral: 0, // Users who pay with coins can't use beans here.
      ...discountFields,
    })
  }

  async function loadOffer(): Promise<Offer> {
    const queryType = queryTypes[currentChoice]
    if (currentChoice === 'column') {
      const priceInfo = await getColumnPayInfo({ columnId: getColumnId() })
      discountFields = getDiscountFields(priceInfo)
      return { variant: 'column', queryType, priceInfo }
    }
    const priceInfo = await getUserIntegralPayInfo({ buyType: MEMBERSHIP_PRICE_TYPE, columnId: getColumnId() })
    discountFields = {}
    return { variant: 'general', queryType, priceInfo }
  }

  /** Loads the price, and opens the pay sheet. */
  function startPayment(choice: PaidChoice) {
    if (purchase.isLocked) return // The running purchase still needs its `currentChoice`.
    currentChoice = choice
    void purchase.start(loadOffer)
  }

  return { purchase, startPayment }
}
