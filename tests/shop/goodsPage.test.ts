/** The page of a product, with the sheet in which the user selects SKUs and buys them. */

import { beforeEach, describe, expect, test } from 'vitest'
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

beforeEach(() => {
  startMockShop()
})

/** Opens the page of a product, and the sheet in which the user selects SKUs and buys them. */
async function openBuySheet(goodsId: number) {
  const page = await openProductPage(goodsId)
  await page.buySheet.open()
  return page
}

// A product with the room and the meals at a training. Its SKUs are a fee that everybody has to pay, a double room, the
// meals, and another room, which is sold out. Users can select several of them.
describe('the lodging at a training', () => {
  test('lodging can only be bought through the cart', async () => {
    const { buySheet } = await openProductPage(LODGING.goodsId)
    expect(buySheet.pageButtons).toEqual(['addToCart'])
  })

  test('the page combines the selected SKUs, always includes the first one, and skips those that are sold out', async () => {
    const { skuSelection } = await openBuySheet(LODGING.goodsId)
    const [fee, doubleRoom, meals, soldOutRoom] = skuSelection.skus
    // The last two taps change nothing: the fee is mandatory, and the room is sold out.
    for (const tappedSku of [meals, doubleRoom, fee, soldOutRoom]) skuSelection.selectSku(tappedSku)
    expect(skuSelection.currentSku).toMatchObject({
      name: '会务费+双人间 两晚+营养餐 六顿',
      price: '640.50',
      stock: 40, // There are 40 double rooms, and more of the others.
    })
  })

  test('the cart gets one row for each selected SKU, and the selection is reset', async () => {
    const { db, getSentFields } = startMockShop('teamLeader') // This user's cart is empty.
    const { skuSelection, buySheet } = await openBuySheet(LODGING.goodsId)
    const [, doubleRoom, meals] = skuSelection.skus
    skuSelection.selectSku(meals)
    skuSelection.selectSku(doubleRoom)
    await buySheet.runAction('addToCart')
    // The request lists the SKUs in the order in which the user has selected them.
    const skuIds = [LODGING.feeSkuId, LODGING.mealsSkuId, LODGING.doubleRoomSkuId].join()
    expect(getSentFields('addGoodsToCart')).toMatchObject([{ skuIds, goodsNum: '1' }])
    expect(getUserCart(db, getSeedUser(db, 'teamLeader').userId)).toHaveLength(3)

    await buySheet.open()
    expect(skuSelection.currentSku.name).toBe('会务费')
  })
})

test('goods with several SKUs show the range of their prices before the user selects one', async () => {
  const { skuSelection } = await openProductPage(TEDDY_BEAR.goodsId)
  expect(skuSelection.currentSku.price).toBe('39-89')
  // In a single amount, the page shows the cents in smaller digits than the yuan. It doesn't split a range.
  expect(splitAmount(skuSelection.currentSku.price)).toEqual({ whole: '39-89', fraction: '' })
})

// "Buy now" only ends after the order page has opened. So tests in which it opens don't await it: see `shopUser.ts`.
describe('the button "buy now"', () => {
  test('the button "buy now" needs a selected SKU', async () => {
    const { buySheet } = await openBuySheet(TEDDY_BEAR.goodsId)
    await buySheet.runAction('buyNow')
    expect(getToastText()).toBe('请选择商品规格')
    expect(buySheet.state.isOpen).toBe(true)
  })

  test('the button "buy now" passes the SKU, the quantity and the address to the order page', async () => {
    const { skuSelection, buySheet } = await openBuySheet(TEDDY_BEAR.goodsId)
    const [, mediumBear] = skuSelection.skus
    skuSelection.selectSku(mediumBear)
    skuSelection.quantity = 2
    void buySheet.runAction('buyNow')
    await waitForNavigation()
    // The order page reads this.
    expect(storage.get('GoodsOrderInfos')).toEqual({
      type: CHECKOUT_SOURCE.GOODS_PAGE,
      skuIds: String(TEDDY_BEAR.mediumSkuId),
      goodsNums: 2,
    })
    expect(topPage.value!.query, 'the default address').toEqual({ newAddressId: String(HANGZHOU.addressId) })
  })

  test('an ordinary order removes what an earlier order from a live room has stored', async () => {
    const { skuSelection, buySheet } = await openBuySheet(TEDDY_BEAR.goodsId)
    storage.set('LiveTradeOrderContext', { goodsId: String(TEDDY_BEAR.goodsId) })
    skuSelection.selectSku(skuSelection.skus[0])
    void buySheet.runAction('buyNow')
    await waitForNavigation()
    expect(storage.get('LiveTradeOrderContext')).toBeUndefined()
  })
})
