/** The user's shopping cart. Its rows are SKUs, which are the variants of a product, such as sizes. */

import { LODGING_GOODS_ID } from '../../src/apis/records/shop'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { getProduct, getSku } from '../database/shop/products'
import { getAllCartRows, getRequestedCartRows, getUserCart, removeFromCart } from './cart'
import { parseQuantity, toCheckoutItem } from './checkoutItem'

export default defineEndpoints({
  getCartList: ({ db, requireUser }) =>
    getUserCart(db, requireUser().userId).map(({ id, skuId, quantity }) => ({
      id,
      ...toCheckoutItem(db, getSku(db, skuId), quantity),
    })),

  addGoodsToCart: ({ db, requireUser, fields }) => {
    const { userId } = requireUser()
    const product = getProduct(db, fields.goodsId)
    if (product.isWithdrawn) rejectRequest('商品已下架')
    const addedQuantity = parseQuantity(fields.goodsNum)
    const isLodging = product.id === LODGING_GOODS_ID
    const cart = getUserCart(db, userId)

    // All SKUs are checked before the cart changes. So if one of them can't be added, none is.
    const changes = parseSkuIds(fields, isLodging).map((skuId) => {
      const sku = product.skus.find(({ id }) => id === skuId) ?? rejectRequest('商品规格不存在')
      const existingRow = cart.find((row) => row.skuId === skuId)
      const previousQuantity = existingRow?.quantity ?? 0
      // The cart contains each part of the lodging, such as the room, only once.
      const quantity = isLodging ? 1 : previousQuantity + addedQuantity
      if (quantity > sku.stock) rejectRequest('商品库存不足')
      return { existingRow, skuId, quantity }
    })
    for (const { existingRow, skuId, quantity } of changes) {
      if (existingRow) existingRow.quantity = quantity
      else getAllCartRows(db).push({ id: db.createId(), userId, skuId, quantity })
    }
    return true
  },

  /** Accepts more than there is in stock, and more than one of the lodging. Only orders are checked for that. */
  updateCartGoods: (call) => {
    const rows = getRequestedCartRows(call, call.fields.ids)
    const sentQuantities = (call.fields.goodsNums ?? '').split(',')
    // All quantities are checked before the cart changes.
    const changes = rows.map((row, index) => ({ row, quantity: parseQuantity(sentQuantities[index]) }))
    for (const { row, quantity } of changes) row.quantity = quantity
    return true
  },

  delCartGoods: (call) => {
    removeFromCart(call.db, getRequestedCartRows(call, call.fields.ids))
    return true
  },
})

/**
 * Returns the ids of the SKUs to add, each of them once. Only for the lodging at a training, the app can send several,
 * such as a room and meals.
 */
function parseSkuIds({ skuId, skuIds = '' }: Call['fields'], isLodging: boolean): number[] {
  const sentIds = isLodging ? skuIds.split(',') : [skuId]
  return [...new Set(sentIds.map(Number))]
}
