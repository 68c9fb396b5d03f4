/**
 * If the response is lost after the user has added goods to the cart, the app doesn't know whether the cart contains
 * them. It must not add them twice by accident.
 */

import { beforeEach, describe, expect, test } from 'vitest'
import { feedback } from '@/platform/feedback'
import { getSeedUser } from '../../server/core/users'
import { getUserCart } from '../../server/shop/cart'
import { startMockShop, type MockShop } from './mockShop'
import { openProductPage, type ProductPage } from './productPage'
import { PLATE } from './seedData'
import { answerDialog, getToastText, waitForServer } from './shopUser'

describe('after the user has added two plates to the cart, and the response was lost', () => {
  let shop: MockShop
  let page: ProductPage

  async function addPlates(quantity: number) {
    page.skuSelection.quantity = quantity
    void page.buySheet.runAction('addToCart') // Not awaited, because the app may first ask the user in a dialog.
    await waitForServer()
  }
  function getPlateQuantityInCart() {
    const { userId } = getSeedUser(shop.db, 'main')
    return getUserCart(shop.db, userId).find(({ skuId }) => skuId === PLATE.skuId)?.quantity
  }

  beforeEach(async () => {
    shop = startMockShop()
    page = await openProductPage(PLATE.goodsId)
    await page.buySheet.open()
    await waitForServer()
    shop.dropResponses('addGoodsToCart')
    shop.dropRequests('getCartList') // So the app can't find out whether the plates are in the cart.
    await addPlates(2)
    shop.clearFaults()
  })

  test('the app asks before it adds another plate, and adds nothing if the user declines', async () => {
    await addPlates(1)
    await answerDialog('cancel')
    expect(getPlateQuantityInCart()).toBe(2)
    expect(page.buySheet.state.isOpen).toBe(true)
    expect(page.skuSelection.quantity).toBe(1)
    expect(page.cartItemCount.value, 'the four rows of the seed data, and the plates').toBe(5)
  })

  test('once the user has agreed, the app does not ask again, even if the next request does not reach the server', async () => {
    shop.dropRequests('addGoodsToCart')
    await addPlates(1)
    await answerDialog('confirm')
    expect(getPlateQuantityInCart()).toBe(2)
    expect(getToastText()).toBe('网络异常，还没有添加成功，请再试一次')

    shop.clearFaults()
    await addPlates(1)
    expect(feedback.dialogs).toEqual([])
    expect(getPlateQuantityInCart()).toBe(3)
    expect(getToastText()).toBe('添加商品成功!')
    expect(page.buySheet.state.isOpen).toBe(false)
  })
})
