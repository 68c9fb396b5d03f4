import { LODGING_GOODS_ID } from '../../src/apis/records/shop'
import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { getGoods, getSku, parseQuantity, toGoodsToBuy } from '../database/shop/goods'
import { getCartRows, getCart, getOwnCartRows, removeFromCart } from './cart'

/** The user's shopping cart. Its rows are SKUs, which are the variants of a product, such as sizes. */

export default defineEndpoints({
  getCartList: ({ db, requireUser }) =>
    getCart(db, requireUser().userId).map(({ id, skuId, quantity }) => ({
      id,
      ...toGoodsToBuy(db, getSku(db, skuId), quantity),
    })),

  addGoodsToCart: ({ db, requireUser, fields }) => {
    const { userId } = requireUser()
    const goods = getGoods(db, fields.goodsId)
    if (goods.isWithdrawn) rejectRequest('商品已下架')
    const addedQuantity = parseQuantity(fields.goodsNum)
    // The shop also sells the lodging at trainings. Only for this product, the app can send several SKUs, such as a
    // room and meals. The cart contains each of them at most once.
    const isLodging = goods.id === LODGING_GOODS_ID
    const skuIds = isLodging ? (fields.skuIds ?? '').split(',') : [fields.skuId]

    // Nothing is added unless everything can be added.
    const additions = [...new Set(skuIds)].map((id) => {
      const sku = goods.skus.find((candidate) => candidate.id === Number(id)) ?? rejectRequest('商品规格不存在')
      const existingRow = getCart(db, userId).find(({ skuId }) => skuId === sku.id)
      const quantity = isLodging ? 1 : (existingRow?.quantity ?? 0) + addedQuantity
      if (quantity > sku.stock) rejectRequest('商品库存不足')
      return { existingRow, skuId: sku.id, quantity }
    })
    for (const { existingRow, skuId, quantity } of additions) {
      if (existingRow) existingRow.quantity = quantity
      else getCartRows(db).push({ id: db.createId(), userId, skuId, quantity })
    }
    return true
  },

  // Quantities aren't limited to the stock here. The server checks the stock when the user places the order.
  updateCartGoods: (call) => {
    const rows = getOwnCartRows(call, call.fields.ids)
    const sentQuantities = (call.fields.goodsNums ?? '').split(',')
    const quantities = rows.map((_, index) => parseQuantity(sentQuantities[index]))
    rows.forEach((row, index) => {
      row.quantity = quantities[index]
    })
    return true
  },

  delCartGoods: (call) => {
    removeFromCart(call.db, getOwnCartRows(call, call.fields.ids))
    return true
  },
})
