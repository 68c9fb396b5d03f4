import { beforeEach, describe, expect, test } from 'vitest'
import { useGoodsPage } from '@/pages/shoping/shopDetail/useGoodsPage'
import { feedback } from '@/platform/feedback'
import { getSeedUser } from '../../server/core/users'
import { getCart } from '../../server/shop/cart'
import { PLATE } from './seedData'
import { answerDialog, connectToShop, getToastText, openPage, waitForNavigation, waitForServer } from './shopUser'

/** The user adds two plates to the cart. The response is lost, and the cart can't be loaded either. */

let shop: ReturnType<typeof connectToShop>
let page: ReturnType<typeof useGoodsPage>

async function addPlates(quantity: number) {
  page.skuSelection.quantity = quantity
  void page.buySheet.runAction('addToCart')
  await waitForNavigation()
}
function getPlatesInCart() {
  const { userId } = getSeedUser(shop.db, 'main')
  return getCart(shop.db, userId).find(({ skuId }) => skuId === PLATE.skuId)?.quantity
}

beforeEach(async () => {
  shop = connectToShop()
  const openGoods = () => useGoodsPage(String(PLATE.goodsId))
  page = await openPage('pages/shoping/shopDetail/ShopDetail', openGoods, { id: PLATE.goodsId })
  await page.buySheet.open()
  await waitForServer()
  shop.loseResponses('addGoodsToCart')
  shop.loseRequests('getCartList')
  await addPlates(2)
  shop.endProblems()
})

describe('if the user then adds another plate', () => {
  test('the app asks first, and adds nothing if the user declines', async () => {
    await addPlates(1)
    await answerDialog('cancel')
    await waitForNavigation()
    expect(getPlatesInCart()).toBe(2)
    expect(page.buySheet.state.isOpen).toBe(true)
    expect(page.skuSelection.quantity).toBe(1)
    expect(page.cartItemCount.value, 'four other rows, and the plates').toBe(5)
  })

  test('the app does not ask again after a request that has certainly not arrived', async () => {
    shop.loseRequests('addGoodsToCart')
    await addPlates(1)
    await answerDialog('confirm')
    await waitForNavigation()
    expect(getPlatesInCart()).toBe(2)
    expect(getToastText()).toBe('网络异常，还没有添加成功，请再试一次')

    shop.endProblems()
    await addPlates(1)
    expect(feedback.dialogs).toEqual([])
    expect(getPlatesInCart()).toBe(3)
    expect(getToastText()).toBe('添加商品成功!')
    expect(page.buySheet.state.isOpen).toBe(false)
  })
})
