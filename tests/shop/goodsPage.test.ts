import { describe, expect, test } from 'vitest'
import { splitAmount } from '@/features/shop/amounts'
import { topPage } from '@/navigation'
import { useGoodsPage } from '@/pages/shoping/shopDetail/useGoodsPage'
import { storage } from '@/platform/storage'
import { getSeedUser } from '../../server/core/users'
import { getCart } from '../../server/shop/cart'
import { HANGZHOU, LODGING, TEDDY_BEAR } from './seedData'
import { connectToShop, getToastText, openPage, waitForNavigation } from './shopUser'

const openGoods = (id: number) =>
  openPage('pages/shoping/shopDetail/ShopDetail', () => useGoodsPage(String(id)), { id })

describe('the lodging', () => {
  test('can only be bought through the cart', async () => {
    connectToShop()
    const { buySheet } = await openGoods(LODGING.goodsId)
    expect(buySheet.pageActions).toEqual(['addToCart'])
  })

  test('combines the selected SKUs, always includes the first one, and skips those that are sold out', async () => {
    connectToShop()
    const { skuSelection, buySheet } = await openGoods(LODGING.goodsId)
    await buySheet.open()
    const [fee, doubleRoom, meals, soldOutRoom] = skuSelection.skus
    for (const sku of [meals, doubleRoom, fee, soldOutRoom]) skuSelection.selectSku(sku)
    expect(skuSelection).toMatchObject({ name: '会务费+双人间 两晚+营养餐 六顿', price: '640.50', stock: 40 })
  })

  test('goes into the cart with one row for each SKU, and the sheet then starts with the first one again', async () => {
    const { db, getSentFields } = connectToShop('teamLeader')
    const { skuSelection, buySheet } = await openGoods(LODGING.goodsId)
    await buySheet.open()
    const [, doubleRoom, meals] = skuSelection.skus
    skuSelection.selectSku(meals)
    skuSelection.selectSku(doubleRoom)
    await buySheet.runAction('addToCart')
    const skuIds = [LODGING.feeSkuId, LODGING.mealsSkuId, LODGING.doubleRoomSkuId].join()
    expect(getSentFields('addGoodsToCart')).toMatchObject([{ skuIds, goodsNum: '1' }])
    expect(getCart(db, getSeedUser(db, 'teamLeader').userId)).toHaveLength(3)

    await buySheet.open()
    expect(skuSelection.name).toBe('会务费')
  })
})

test('goods with several SKUs show the range of their prices before the user selects one', async () => {
  connectToShop()
  const { skuSelection } = await openGoods(TEDDY_BEAR.goodsId)
  expect(splitAmount(skuSelection.price)).toEqual({ whole: '39-89', fraction: '' })
})

describe('buying at once', () => {
  test('needs a selected SKU', async () => {
    connectToShop()
    const { buySheet } = await openGoods(TEDDY_BEAR.goodsId)
    await buySheet.open()
    await buySheet.runAction('buyNow')
    expect(getToastText()).toBe('请选择商品规格')
    expect(buySheet.state.isOpen).toBe(true)
  })

  test('passes SKU, quantity and address to the next page, and forgets an earlier order from a live room', async () => {
    connectToShop()
    const { skuSelection, buySheet } = await openGoods(TEDDY_BEAR.goodsId)
    storage.set('LiveTradeOrderContext', { goodsId: String(TEDDY_BEAR.goodsId) })
    await buySheet.open()
    const [, mediumBear] = skuSelection.skus
    skuSelection.selectSku(mediumBear)
    skuSelection.quantity = 2
    void buySheet.runAction('buyNow')
    await waitForNavigation()
    expect(storage.get('GoodsOrderInfos')).toEqual({
      type: 1,
      skuIds: String(TEDDY_BEAR.mediumSkuId),
      goodsNums: 2,
    })
    expect(storage.get('LiveTradeOrderContext')).toBeUndefined()
    expect(topPage.value!.query).toEqual({ newAddressId: String(HANGZHOU.addressId) })
  })
})
