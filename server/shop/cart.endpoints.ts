/**
 * The endpoints for the user's shopping cart. Its rows are SKUs, which are the variants of a product, such as sizes.
 */

import { LODGING_GOODS_ID } from '../../src/apis/records/shop'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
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
    if (product.isWithdrawn) throwRejection('商品已下架')
    const addedQuantity = parseQuantity(fields.goodsNum)
    const isLodging = product.id === LODGING_GOODS_ID
    const cart = getUserCart(db, userId)

    // All SKUs are checked before the cart changes. So if one of them can't be added, none is.
    const changes = parseSkuIds(fields, isLodging).map((skuId) => {
      const sku = product.skus.find(({ id }) => id === skuId) ?? throwRejection('商品规格不存在')
      const existingRow = cart.find((row) => row.skuId === skuId)
      const previousQuantity = existingRow?.quantity ?? 0
      // The cart contains each part of the lodging, such as the room, only once.
      const newQuantity = isLodging ? 1 : previousQuantity + addedQuantity
      if (newQuantity > sku.stock) throwRejection('商品库存不足')
      return { existingRow, skuId, newQuantity }
    })
    for (const { existingRow, skuId, newQuantity } of changes) {
      if (existingRow) existingRow.quantity = newQuantity
      else getAllCartRows(db).push({ id: db.createId(), userId, skuId, quantity: newQuantity })
    }
    return true // The app takes a response without data for a failure.
  },

  /**
   * Changes the quantities of some rows. They may exceed the stock, and the limit of one for each part of the lodging,
   * because the server only checks this when the user places an order.
   */
  updateCartGoods: (call) => {
    const rows = getRequestedCartRows(call, call.fields.ids)
    const sentQuantities = (call.fields.goodsNums ?? '').split(',') // In the order of the ids, like the rows.
    // All quantities are checked before the cart changes.
    const newQuantities = rows.map((_, index) => parseQuantity(sentQuantities[index]))
    for (const [index, row] of rows.entries()) row.quantity = newQuantities[index]
    return true
  },

  delCartGoods: (call) => {
    removeFromCart(call.db, getRequestedCartRows(call, call.fields.ids))
    return true
  },
})

/**
 * Returns the ids of the SKUs to add, each of them once. The app only sends several for the lodging at a training, such
 * as a room and meals.
 */
function parseSkuIds({ skuId, skuIds = '' }: Call['fields'], isLodging: boolean): number[] {
  const sentIds = isLodging ? skuIds.split(',') : [skuId]
  return [...new Set(sentIds.map(Number))]
}
