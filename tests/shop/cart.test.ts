import { expect, test } from 'vitest'
import { useCart } from '@/pages/shoping/shopCart/useCart'
import { storage } from '@/platform/storage'
import { cartRows } from '../../server/shop/cart'
import { happens, lastToast, newShopper, open, pass } from './shopper'

const openCart = () => open('pages/shoping/shopCart/ShopCart', useCart)
const BRUSHES = 4

test('a quantity is sent until the server has taken it, and the cart is loaded after that', async () => {
  const { db, network, lose, sent } = newShopper()
  const row = cartRows(db).find(({ id }) => id === BRUSHES)!
  const { items, setCount } = await openCart()
  const shown = () => items.value.find(({ id }) => id === BRUSHES)!.buyNum

  setCount(BRUSHES, 5)
  lose('updateCartGoods')
  await happens('hide')
  await happens('show')
  expect([row.quantity, shown()]).toEqual([2, 5])

  network.set('updateCartGoods', () => new Promise((done) => setTimeout(done, 100)))
  await happens('hide')
  await happens('show')
  await pass(200)
  expect([row.quantity, shown()]).toEqual([5, 5])

  row.quantity++ // on the goods' page
  await happens('show')
  await happens('hide')
  await pass(200)
  expect([row.quantity, shown(), sent('updateCartGoods').length]).toEqual([6, 6, 2])
})

test('only valid rows are bought, any can be deleted, and a deleted row leaves nothing behind', async () => {
  const { sent, lose, network } = newShopper()
  const cart = await openCart()
  const [brushes, bear] = cart.items.value
  cart.switchMode()
  cart.toggleAll()
  cart.askToDelete()
  await happens('hide') // a glance at another app
  await happens('show')
  expect([cart.selectedItems.value.length, cart.deletionCount.value]).toEqual([0, 0])
  cart.switchMode()

  cart.toggle(brushes)
  cart.toggle(bear)
  expect([cart.total.value, cart.selection.value.all]).toEqual(['84.9', false])
  cart.toggleAll()
  expect([cart.selectedItems.value.length, cart.selection.value.all]).toEqual([2, true])

  cart.setCount(bear.id, 3)
  cart.switchMode()
  cart.askToDelete()
  expect(lastToast()).toBe('请选择删除商品！')
  cart.toggleAll()
  cart.toggle(brushes)
  await cart.deleteSelected()
  cart.switchMode()
  expect([cart.items.value.length, cart.total.value]).toEqual([1, '25'])

  lose('updateCartGoods')
  await cart.checkOut()
  expect(storage.get('GoodsOrderInfos')).toBeUndefined()
  network.clear()
  void cart.checkOut()
  await pass(500)
  expect(storage.get('GoodsOrderInfos')).toEqual({ type: 2, skuIds: '4', goodsNums: '' })
  expect(sent('updateCartGoods').map(({ ids }) => ids)).toEqual(['4', '4'])
})
