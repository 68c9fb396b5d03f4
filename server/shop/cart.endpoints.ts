import { LODGING_GOODS } from '../../src/apis/records/shop'
import { family, refuse } from '../core/family'
import { cartOf, carts, myCartRows, removeFromCart } from './cart'
import { goodsOf, goodsToBuy, quantity, skuOf } from '../world/shop/goods'

export default family({
  getCartList: ({ world, me }) =>
    cartOf(world, me().userId).map(({ id, skuId, count }) => ({
      id,
      ...goodsToBuy(world, skuOf(world, skuId), count),
    })),

  addGoodsToCart: ({ world, me, fields }) => {
    const { userId } = me()
    const goods = goodsOf(world, fields.goodsId)
    if (goods.withdrawn) refuse(1, '商品已下架')
    const isLodging = goods.id === LODGING_GOODS
    const added = quantity(fields.goodsNum)
    const skuIds = isLodging ? (fields.skuIds ?? '').split(',') : [fields.skuId]

    const wishes = [...new Set(skuIds)].map((id) => {
      const sku = goods.skus.find((one) => one.id === Number(id)) ?? refuse(1, '商品规格不存在')
      const row = cartOf(world, userId).find(({ skuId }) => skuId === sku.id)
      const count = isLodging ? 1 : (row?.count ?? 0) + added
      if (count > sku.stock) refuse(1, '商品库存不足')
      return { row, skuId: sku.id, count }
    })
    for (const { row, skuId, count } of wishes) {
      if (row) row.count = count
      else carts(world).push({ id: world.id(), userId, skuId, count })
    }
    return true
  },

  // The stock has its say when the order is confirmed.
  updateCartGoods: (call) => {
    const rows = myCartRows(call, call.fields.ids)
    const sent = (call.fields.goodsNums ?? '').split(',')
    const counts = rows.map((_, i) => quantity(sent[i]))
    for (const [i, row] of rows.entries()) row.count = counts[i]
    return true
  },

  delCartGoods: (call) => {
    removeFromCart(call.world, myCartRows(call, call.fields.ids))
    return true
  },
})
