/** Functions that the endpoints of the cart and of the checkout share. */

import { ON_SALE } from '../../src/apis/records/shop'
import type { Database } from '../core/database'
import { throwRejection } from '../core/endpoints'
import { getProduct, type Sku } from '../database/shop/products'

/** Reads a quantity that the app has sent. Rejects the request if it isn't a whole number above 0. */
export function parseQuantity(sentQuantity: string | undefined): number {
  const quantity = Number(sentQuantity)
  const isValid = Number.isInteger(quantity) && quantity > 0
  return isValid ? quantity : throwRejection('商品数量有误')
}

/** Returns the fields that are the same for a row of the cart and for a row of an order confirmation. */
export function toCheckoutItem(db: Database, sku: Sku, quantity: number) {
  const product = getProduct(db, sku.productId)
  return {
    goodsId: product.id,
    goodsName: product.name,
    goodsSku: sku.name,
    imageUrl: sku.picture,
    price: sku.priceCents / 100,
    buyNum: quantity,
    stock: sku.stock,
    upShelf: product.isWithdrawn ? 0 : ON_SALE,
  }
}
