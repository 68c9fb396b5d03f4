import type { PriceInfo } from '@/apis/records/payment'
import { toCents } from '@/utils/prices'

export interface DiscountFields {
  columnDiscountsPrice?: string
}

/**
 * Returns the order's fields for users who get a column at a discount: the order has to contain the price that they
 * have seen.
 */
export function getDiscountFields(priceInfo: PriceInfo | undefined): DiscountFields {
  const discountPrice = priceInfo?.columnDiscountsPrice
  const hasDiscount = toCents(discountPrice) > 0
  return hasDiscount ? { columnDiscountsPrice: String(discountPrice) } : {}
}
