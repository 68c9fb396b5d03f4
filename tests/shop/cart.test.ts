import { beforeEach, describe, expect, test } from 'vitest'
import { CHECKOUT_SOURCE, type CartItem } from '@/apis/records/shop'
import { useCartPage } from '@/pages/shoping/shopCart/useCartPage'
import { storage } from '@/platform/storage'
import { getCartRows } from '../../server/shop/cart'
import { advanceTime } from '../support/clock'
import { connectToShop, getToastText, leaveApp, openPage, returnToApp, waitForNavigation } from './shopUser'

/** The cart has four rows. The first two can be bought. The others are sold out and withdrawn. */
const BRUSHES_ROW_ID = 4
const BRUSHES_QUANTITY = 2

let shop: ReturnType<typeof connectToShop>
let cart: ReturnType<typeof useCartPage>
let brushes: CartItem
let bear: CartItem
beforeEach(async () => {
  shop = connectToShop()
  cart = await openPage('pages/shoping/shopCart/ShopCart', useCartPage)
  ;[brushes, bear] = cart.items.value
})

describe('a changed quantity', () => {
  const getQuantityOnServer = () => getCartRows(shop.db).find(({ id }) => id === BRUSHES_ROW_ID)!.quantity
  const getQuantityOnPage = () => cart.items.value.find(({ id }) => id === BRUSHES_ROW_ID)!.buyNum

  test('is sent again when the user leaves the next time, if the server did not get it', async () => {
    cart.setQuantity(BRUSHES_ROW_ID, 5)
    shop.loseRequests('updateCartGoods')
    await leaveApp()
    await returnToApp()
    expect(getQuantityOnServer()).toBe(BRUSHES_QUANTITY)
    expect(getQuantityOnPage()).toBe(5)

    shop.endProblems()
    await leaveApp()
    expect(getQuantityOnServer()).toBe(5)
  })

  test('stays on the page while a slow server is storing it', async () => {
    cart.setQuantity(BRUSHES_ROW_ID, 5)
    shop.delayRequests('updateCartGoods', 100)
    await leaveApp()
    await returnToApp()
    await advanceTime(200)
    expect(getQuantityOnServer()).toBe(5)
    expect(getQuantityOnPage()).toBe(5)
  })

  test('is sent only once, so that it does not replace a later change on another page', async () => {
    cart.setQuantity(BRUSHES_ROW_ID, 5)
    await leaveApp()
    getCartRows(shop.db).find(({ id }) => id === BRUSHES_ROW_ID)!.quantity = 6
    await returnToApp()
    await leaveApp()
    expect(getQuantityOnServer()).toBe(6)
    expect(getQuantityOnPage()).toBe(6)
    expect(shop.getSentFields('updateCartGoods')).toHaveLength(1)
  })
})

describe('the selection', () => {
  test('contains only goods that can be bought, even if the user selects all', () => {
    cart.selection.toggleItem(brushes)
    cart.selection.toggleItem(bear)
    expect(cart.totalText.value, 'two brushes for 12.50 yuan each, and the bear for 59.90').toBe('84.9')
    expect(cart.selection.isAllChecked).toBe(false)

    cart.selection.toggleAll()
    expect(cart.selection.selectedItems).toEqual([brushes, bear])
    expect(cart.selection.isAllChecked).toBe(true)
  })

  test('is gone when the user returns from another app, like the question whether to delete it', async () => {
    cart.selection.setMode('deleting')
    cart.selection.toggleAll()
    cart.deletion.openDialog()
    await leaveApp()
    await returnToApp()
    expect(cart.selection.selectedItems).toEqual([])
    expect(cart.deletion.dialog.isOpen).toBe(false)
  })
})

describe('deleting goods', () => {
  test('needs a selection', () => {
    cart.selection.setMode('deleting')
    cart.deletion.openDialog()
    expect(getToastText()).toBe('请选择删除商品！')
    expect(cart.deletion.dialog.isOpen).toBe(false)
  })

  test('is possible for goods that cannot be bought, and leaves the selection for buying as it is', async () => {
    cart.selection.toggleItem(brushes)
    cart.selection.toggleItem(bear)
    cart.selection.setMode('deleting')
    cart.selection.toggleAll()
    cart.selection.toggleItem(brushes)
    await cart.deletion.deleteSelected()
    cart.selection.setMode('buying')
    expect(cart.items.value).toEqual([brushes])
    expect(cart.totalText.value, 'the two brushes').toBe('25')
  })

  test('drops their changed quantity, which the server would reject', async () => {
    cart.setQuantity(bear.id, 3)
    cart.selection.setMode('deleting')
    cart.selection.toggleItem(bear)
    await cart.deletion.deleteSelected()
    await leaveApp()
    expect(shop.getSentFields('updateCartGoods')).toEqual([])
  })
})

test('the order page opens only after the server has the quantities', async () => {
  const CHECKOUT_KEY = 'GoodsOrderInfos'
  cart.selection.toggleItem(brushes)
  shop.loseRequests('updateCartGoods')
  await cart.checkOut()
  expect(storage.get(CHECKOUT_KEY)).toBeUndefined()

  shop.endProblems()
  void cart.checkOut()
  await waitForNavigation()
  expect(storage.get(CHECKOUT_KEY)).toEqual({
    type: CHECKOUT_SOURCE.CART,
    skuIds: String(BRUSHES_ROW_ID), // Orders from the cart name its rows instead of SKUs.
    goodsNums: '',
  })
  const sentRowIds = shop.getSentFields('updateCartGoods').map(({ ids }) => ids)
  expect(sentRowIds, 'once for each attempt').toEqual([String(BRUSHES_ROW_ID), String(BRUSHES_ROW_ID)])
})
