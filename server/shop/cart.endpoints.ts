import { LODGING_GOODS } from '../../src/apis/records/shop'
import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { getCart, carts, getOwnCartRows, removeFromCart } from './cart'
import { getGoods, toGoodsToBuy, parseQuantity, getSku } from '../database/shop/goods'

export default defineEndpoints({
  getCartList: ({ db, requireUser }) =>
    getCart(db, requireUser().userId).map(({ id, skuId, count }) => ({
      id,
      ...toGoodsToBuy(db, getSku(db, skuId), count),
    })),

  addGoodsToCart: ({ db, requireUser, fields }) => {
    const { userId } = requireUser()
    const goods = getGoods(db, fields.goodsId)
    if (goods.withdrawn) rejectRequest('商品已下架')
    const isLodging = goods.id === LODGING_GOODS
    const added = parseQuantity(fields.goodsNum)
    const skuIds = isLodging ? (fields.skuIds ?? '').split(',') : [fields.skuId]

    const additions = [...new Set(skuIds)].map((id) => {
      const sku = goods.skus.find((one) => one.id === Number(id)) ?? rejectRequest('商品规格不存在')
      const row = getCart(db, userId).find(({ skuId }) => skuId === sku.id)
      const count = isLodging ? 1 : (row?.count ?? 0) + added
      if (count > sku.stock) rejectRequest('商品库存不足')
      return { row, skuId: sku.id, count }
    })
    for (const { row, skuId, count } of additions) {
      if (row) row.count = count
      else carts(db).push({ id: db.createId(), userId, skuId, count })
    }
    return true
  },

  // Quantities aren't limited to the stock here. That is checked when the order is placed.
  updateCartGoods: (call) => {
    const rows = getOwnCartRows(call, call.fields.ids)
    const sent = (call.fields.goodsNums ?? '').split(',')
    const counts = rows.map((_, i) => parseQuantity(sent[i]))
    for (const [i, row] of rows.entries()) row.count = counts[i]
    return true
  },

  delCartGoods: (call) => {
    removeFromCart(call.db, getOwnCartRows(call, call.fields.ids))
    return true
  },
})
