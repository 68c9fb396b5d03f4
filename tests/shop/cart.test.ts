/** The page with the shop's cart: the quantities, the selection, and the deletion of goods. */

import { beforeEach, describe, expect, test } from 'vitest'
import { CHECKOUT_SOURCE, type CartItem } from '@/apis/records/shop'
import { topPage } from '@/navigation'
import { useCartPage } from '@/pages/shoping/shopCart/useCartPage'
import { storage } from '@/platform/storage'
import { getAllCartRows } from '../../server/shop/cart'
import { advanceTime } from '../support/clock'
import { startMockShop, type MockShop } from './mockShop'
import { getToastText, leaveApp, openPage, returnToApp, waitForNavigation } from './shopUser'

/** How many toothbrushes the cart contains at the start of each test. */
const INITIAL_QUANTITY = 2
/**
 * `checkOut` stores the order under this key for the order page. As long as nothing is stored
 * here, the checkout has stopped before handing anything over.
 */
const CHECKOUT_KEY = 'GoodsOrderInfos'

let shop: MockShop
let cart: ReturnType<typeof useCartPage>
// The cart has four rows. These two can be bought, but the other two contain goods that are sold out or withdrawn.
let brushes: CartItem
let bear: CartItem
beforeEach(async () => {
  shop = startMockShop()
  cart = await openPage('pages/shoping/shopCart/ShopCart', useCartPage)
  brushes = cart.items.value[0]
  bear = cart.items.value[1]
})

// The page sends changed quantities when the user leaves it.
describe('changed quantities', () => {
  // Returns the row that the mock server itself works with, not a copy. One test depends on this,
  // because it changes the quantity on the server by assigning to this row.
  const getRowOnServer = () => getAllCartRows(shop.db).find(({ id }) => id === brushes.id)!
  const getQuantityOnServer = () => getRowOnServer().quantity
  // Looks the row up by its id in the current list each time, so the result stays right even if
  // the page replaces its items when it loads the cart again.
  const getQuantityOnPage = () => cart.items.value.find(({ id }) => id === brushes.id)!.buyNum

  test('a changed quantity is sent again the next time the user leaves, if the server has not received it', async () => {
    cart.setQuantity(brushes.id, 5)
    shop.dropRequests('updateCartGoods')
    await leaveApp()
    await returnToApp()
    expect(getQuantityOnServer()).toBe(INITIAL_QUANTITY)
    // The server still has 2 at this point. If the page took over the server's value on return,
    // the user's 5 would be lost, and there would be nothing left to send the next time.
    expect(getQuantityOnPage()).toBe(5)

    shop.clearFaults()
    await leaveApp()
    expect(getQuantityOnServer()).toBe(5)
  })

  test('a changed quantity stays on the page while a slow server is storing it', async () => {
    cart.setQuantity(brushes.id, 5)
    // The delay has to outlast leaving and returning, so that the page is shown again while the
    // server still has the old quantity. The 200 ms below then cover the remaining time.
    shop.delayRequests('updateCartGoods', 100)
    await leaveApp()
    await returnToApp()
    expect(getQuantityOnServer()).toBe(INITIAL_QUANTITY)
    expect(getQuantityOnPage()).toBe(5)

    await advanceTime(200)
    expect(getQuantityOnServer()).toBe(5)
    expect(getQuantityOnPage()).toBe(5)
  })

  test('a changed quantity is sent only once, so that it does not replace a later change on another page', async () => {
    cart.setQuantity(brushes.id, 5)
    await leaveApp()
    // Stands for the later change on another page. If the app sent its 5 again when the user
    // leaves for the second time, it would overwrite this 6.
    getRowOnServer().quantity = 6
    await returnToApp()
    await leaveApp()
    expect(getQuantityOnServer()).toBe(6)
    expect(getQuantityOnPage()).toBe(6)
    expect(shop.getSentFields('updateCartGoods')).toHaveLength(1)
  })
})

describe('the selection', () => {
  test('the selection contains only goods that can be bought, even if the user selects all', () => {
    cart.selection.toggleItem(brushes)
    cart.selection.toggleItem(bear)
    // 2 × 12.50 + 59.90 = 84.90, which the page shows without the trailing zero.
    expect(cart.totalText.value, 'two brushes for 12.50 yuan each, and the bear for 59.90').toBe('84.9')
    // Ticking both available rows one by one does not count as selecting all. `toggleAll` below
    // ends with the same two items but sets the flag, so `isAllChecked` can't be derived from
    // `selectedItems` alone.
    expect(cart.selection.isAllChecked).toBe(false)

    cart.selection.toggleAll()
    expect(cart.selection.selectedItems).toEqual([brushes, bear])
    expect(cart.selection.isAllChecked).toBe(true)
  })

  test('the selection is cleared when the user returns from another app, which also closes the dialog for a deletion', async () => {
    cart.selection.setMode('deleting')
    // The dialog refuses to open without a selection, so something has to be selected before
    // `openDialog`.
    cart.selection.toggleAll()
    cart.deletion.openDialog()
    await leaveApp()
    await returnToApp()
    expect(cart.selection.selectedItems).toEqual([])
    expect(cart.deletion.dialog.isOpen).toBe(false)
  })
})

describe('deleting goods', () => {
  test('the user has to select the goods first', () => {
    cart.selection.setMode('deleting')
    cart.deletion.openDialog()
    expect(getToastText()).toBe('请选择删除商品！')
    expect(cart.deletion.dialog.isOpen).toBe(false)
  })

  test('goods that cannot be bought can be deleted, and the others stay selected for buying', async () => {
    cart.selection.toggleItem(brushes)
    cart.selection.toggleItem(bear)
    cart.selection.setMode('deleting') // Each mode has its own selection, so nothing is selected now.
    cart.selection.toggleAll()
    cart.selection.toggleItem(brushes) // So everything but the brushes is selected.
    await cart.deletion.deleteSelected()
    cart.selection.setMode('buying')
    // The selection for buying still held the brushes and the bear from before the change of mode.
    // The bear has been deleted, so it must leave that selection too, and the total falls from
    // 84.9 to 25.
    expect(cart.items.value).toEqual([brushes])
    expect(cart.totalText.value, 'the two brushes').toBe('25')
  })

  test('the changed quantity of deleted goods is not sent, because the server would reject it', async () => {
    // Changed before the deletion, so that a quantity is waiting to be sent when the bear
    // disappears from the cart.
    cart.setQuantity(bear.id, 3)
    cart.selection.setMode('deleting')
    cart.selection.toggleItem(bear)
    await cart.deletion.deleteSelected()
    await leaveApp()
    expect(shop.getSentFields('updateCartGoods')).toEqual([])
  })
})

test('the order page opens only after the server has the quantities', async () => {
  const cartPage = topPage.value
  cart.selection.toggleItem(brushes)
  shop.dropRequests('updateCartGoods')
  // Can be awaited, because an attempt that fails ends without opening a page.
  await cart.checkOut()
  expect(topPage.value).toBe(cartPage)
  expect(storage.get(CHECKOUT_KEY)).toBeUndefined()

  shop.clearFaults()
  void cart.checkOut() // Not awaited, because this time it only ends after the order page has opened.
  await waitForNavigation()
  expect(topPage.value?.path).toBe('pages/shoping/placeOrders/PlaceOrders')
  expect(storage.get(CHECKOUT_KEY)).toEqual({
    type: CHECKOUT_SOURCE.CART,
    skuIds: String(brushes.id), // For an order from the cart, these are the ids of its rows.
    goodsNums: '',
  })
  // Dropped requests are recorded as well, so both attempts appear here. The row is sent although
  // its quantity was not changed, and the bear, which is not selected, is left out.
  const sentRowIds = shop.getSentFields('updateCartGoods').map(({ ids }) => ids)
  expect(sentRowIds, 'once for each attempt').toEqual([String(brushes.id), String(brushes.id)])
})
