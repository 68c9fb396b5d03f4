import { describe, expect, test } from 'vitest'
import { CHECKOUT_SOURCE } from '@/apis/records/shop'
import { splitAmount } from '@/features/shop/amounts'
import { topPage } from '@/navigation'
import { storage } from '@/platform/storage'
import { getSeedUser } from '../../server/core/users'
import { getUserCart } from '../../server/shop/cart'
import { startMockShop } from './mockShop'
import { openProductPage } from './productPage'
import { HANGZHOU, LODGING, TEDDY_BEAR } from './seedData'
import { getToastText, waitForNavigation } from './shopUser'

// The room and the meals at a training. Its SKUs are: the fee, which is mandatory, two rooms, and meals.
describe('the lodging', () => {
  test('can only be bought through the cart', async () => {
    startMockShop()
    const { buySheet } = await openProductPage(LODGING.goodsId)
    expect(buySheet.pageActions).toEqual(['addToCart'])
  })

  test('combines the selected SKUs, always includes the first one, and skips those that are sold out', async () => {
    startMockShop()
    const { skuSelection, buySheet } = await openProductPage(LODGING.goodsId)
    await buySheet.open()
    const [fee, doubleRoom, meals, soldOutRoom] = skuSelection.skus
    // The last two taps change nothing: the fee is mandatory, and the room is sold out.
    for (const sku of [meals, doubleRoom, fee, soldOutRoom]) skuSelection.selectSku(sku)
    expect(skuSelection).toMatchObject({ name: '会务费+双人间 两晚+营养餐 六顿', price: '640.50', stock: 40 })
  })

  test('goes into the cart with one row for each SKU, and the sheet then starts with the first one again', async () => {
    const { db, getSentFields } = startMockShop('teamLeader') // This user's cart is empty.
    const { skuSelection, buySheet } = await openProductPage(LODGING.goodsId)
    await buySheet.open()
    const [, doubleRoom, meals] = skuSelection.skus
    skuSelection.selectSku(meals)
    skuSelection.selectSku(doubleRoom)
    await buySheet.runAction('addToCart')
    // In the order in which the user has selected them.
    const skuIds = [LODGING.feeSkuId, LODGING.mealsSkuId, LODGING.doubleRoomSkuId].join()
    expect(getSentFields('addGoodsToCart')).toMatchObject([{ skuIds, goodsNum: '1' }])
    expect(getUserCart(db, getSeedUser(db, 'teamLeader').userId)).toHaveLength(3)

    await buySheet.open()
    expect(skuSelection.name).toBe('会务费')
  })
})

test('goods with several SKUs show the range of their prices before the user selects one', async () => {
  startMockShop()
  const { skuSelection } = await openProductPage(TEDDY_BEAR.goodsId)
  // The page shows an amount in two parts, but doesn't split a range.
  expect(splitAmount(skuSelection.price)).toEqual({ whole: '39-89', fraction: '' })
})

describe('"buy now"', () => {
  test('needs a selected SKU', async () => {
    startMockShop()
    const { buySheet } = await openProductPage(TEDDY_BEAR.goodsId)
    await buySheet.open()
    await buySheet.runAction('buyNow')
    expect(getToastText()).toBe('请选择商品规格')
    expect(buySheet.state.isOpen).toBe(true)
  })

  test('passes the SKU, the quantity and the address to the order page', async () => {
    startMockShop()
    const { skuSelection, buySheet } = await openProductPage(TEDDY_BEAR.goodsId)
    await buySheet.open()
    const [, mediumBear] = skuSelection.skus
    skuSelection.selectSku(mediumBear)
    skuSelection.quantity = 2
    void buySheet.runAction('buyNow')
    await waitForNavigation()
    expect(storage.get('GoodsOrderInfos')).toEqual({
      type: CHECKOUT_SOURCE.GOODS_PAGE,
      skuIds: String(TEDDY_BEAR.mediumSkuId),
      goodsNums: 2,
    })
    expect(topPage.value!.query, 'the default address').toEqual({ newAddressId: String(HANGZHOU.addressId) })
  })

  test('forgets an earlier order from a live room', async () => {
    startMockShop()
    const { skuSelection, buySheet } = await openProductPage(TEDDY_BEAR.goodsId)
    storage.set('LiveTradeOrderContext', { goodsId: String(TEDDY_BEAR.goodsId) })
    await buySheet.open()
    skuSelection.selectSku(skuSelection.skus[0])
    void buySheet.runAction('buyNow')
    await waitForNavigation()
    expect(storage.get('LiveTradeOrderContext')).toBeUndefined()
  })
})
