/*
 * Plays through buying, the address row and the search of the shop by calling what the pages'
 * composables return. Each test starts with `newShopper`, which supplies the server's database,
 * the requests sent and the means to disturb the network, and then opens its page. Calls that wait
 * for a dialog or a new page are not awaited; `pass` lets time run for them instead. Faults are
 * set before the action they should hit and cleared before the next attempt. The outcome is read
 * from the page's state, the storage, the requests and the server's cart.
 */
import { expect, test } from 'vitest'
import { splitAmount } from '@/features/shop/amounts'
import { back, topPage } from '@/navigation'
import { useGoodsPage } from '@/pages/shoping/shopDetail/useGoodsPage'
import { useGoodsSearch } from '@/pages/shoping/shopSearch/useGoodsSearch'
import { useHistory } from '@/pages/shoping/shopSearch/useHistory'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { getCart } from '../../server/shop/cart'
import { lastToast, newShopper, open, pass } from './shopper'

const GOODS = 'pages/shoping/shopDetail/ShopDetail'
const openGoods = (id: number) => open(GOODS, () => useGoodsPage(String(id)), { id })

test('the lodging keeps its first entry, sums up the chosen ones and goes only into the cart', async () => {
  const { db, sent } = newShopper(1)
  const { choice, buying } = await openGoods(105)
  expect(buying.buyOptions).toEqual(['cart'])
  await buying.openSheet()
  const [fee, room, meals, soldOut] = choice.skus
  // Two of these calls have no effect: the fee is already included and can't be removed, and the
  // last entry is sold out. The stock of 40 below is that of the room, the scarcest of the chosen
  // entries.
  for (const sku of [meals, room, fee, soldOut]) choice.choose(sku)
  expect(choice).toMatchObject({ text: '会务费+双人间 两晚+营养餐 六顿', price: '640.50', stock: 40 })
  await buying.confirm('cart')
  // The ids follow the order of choosing after the mandatory fee, so the meals (1053) come before
  // the room (1052). The text above follows the order of the list instead.
  expect(sent('addGoodsToCart')).toMatchObject([{ skuIds: '1051,1053,1052', goodsNum: '1' }])
  expect(getCart(db, 1002)).toHaveLength(3)
  await buying.openSheet()
  expect(choice.text).toBe('会务费')
})

test('before the choice goods cost what their prices reach from and to', async () => {
  newShopper()
  const { choice } = await openGoods(101)
  expect(splitAmount(choice.price)).toEqual({ whole: '39-89', fraction: '' })
})

test('buying at once needs a specification, and forgets the order of an earlier live room', async () => {
  newShopper()
  const { choice, buying } = await openGoods(101)
  storage.set('LiveTradeOrderContext', { goodsId: '101' })
  await buying.openSheet()
  // Can be awaited, because without a specification it ends at once with a toast and leaves the
  // sheet open.
  await buying.confirm('buy')
  expect([lastToast(), buying.sheet.shown]).toEqual(['请选择商品规格', true])
  choice.choose(choice.skus[1])
  choice.count = 2
  void buying.confirm('buy')
  await pass(500)
  expect(storage.get('GoodsOrderInfos')).toEqual({ type: 1, skuIds: '1012', goodsNums: 2 })
  expect(storage.get('LiveTradeOrderContext')).toBeUndefined()
  expect(topPage.value!.query).toEqual({ newAddressId: '1' })
})

test('what lies in the cart unheard is counted, and other goods go beside it only after a question', async () => {
  const { db, unheard, lose, network } = newShopper()
  const { choice, buying, cartCount } = await openGoods(103)
  const inCart = () => getCart(db, 1001).find(({ skuId }) => skuId === 1031)?.quantity
  // Pass `confirmed` only if a question is expected: it answers the first open dialog, and throws
  // if there is none. Without it, a question would stay unanswered and the goods would not be
  // added.
  async function add(count: number, confirmed?: boolean) {
    choice.count = count
    void buying.confirm('cart')
    await pass(500)
    if (confirmed !== undefined) feedback.dialogs[0].close({ confirmed, value: '' })
    await pass(500)
  }
  await buying.openSheet()
  await pass()
  // The server carries out this request, but the app gets no answer. As the cart can't be loaded
  // either, the app has no way to learn that the two pieces are in it.
  unheard.add('addGoodsToCart')
  lose('getCartList')
  await add(2)
  unheard.clear()
  network.clear()

  await add(1, false)
  // Declining leaves the 2 pieces, the open sheet and the chosen count as they were. The 5 counts
  // rows, not pieces: four from the seed data and the new one.
  expect([inCart(), buying.sheet.shown, choice.count, cartCount.value]).toEqual([2, true, 1, 5])
  lose('addGoodsToCart')
  await add(1, true)
  expect([inCart(), lastToast()]).toEqual([2, '网络异常，还没有添加成功，请再试一次'])
  network.clear()
  // No answer is passed, because the user's earlier consent still holds. The server had 2 pieces
  // and the lost request added none, so this one makes 3.
  await add(1)
  expect([inCart(), lastToast(), buying.sheet.shown]).toEqual([3, '添加商品成功!', false])
})

test('the address row names the address in use, with no freight but its own', async () => {
  const { lose, network } = newShopper()
  const { goods, chooser, chooseValue, editAddress } = await openGoods(103)
  const row = () => [goods.destination.value?.region, goods.freight.value]
  async function comeBack() {
    void editAddress()
    await pass(500)
    void back()
    await pass(500)
  }
  await chooser.open()
  goods.chooseAddress(3, chooser.findAddress(3))
  await pass()
  expect(row()).toEqual(['新疆维吾尔自治区乌鲁木齐市天山区', '¥18.5'])
  await comeBack()
  // The choice made on the page does not outlast a visit to the address page, so the default
  // address is back.
  expect(row()).toEqual(['浙江省杭州市西湖区', '¥8.5'])

  // Once an address has been saved, the page keeps it, or a later choice, across visits. That is
  // why the address chosen next survives `comeBack`, unlike the first time.
  chooseValue({ newAddressId: 2, fromSaveAddress: true, province: '四川省', city: '成都市', county: '武侯区' })
  await pass()
  lose('getGoodsExpressTemplate')
  goods.chooseAddress(3, chooser.findAddress(3))
  await pass()
  // The freight must be empty here; showing the amount of the previous address would be wrong for
  // this one.
  expect(row()).toEqual(['新疆维吾尔自治区乌鲁木齐市天山区', ''])
  network.clear()
  await comeBack()
  expect(row()).toEqual(['新疆维吾尔自治区乌鲁木齐市天山区', '¥18.5'])

  chooseValue({ newAddressId: -1 })
  await pass()
  expect(row()).toEqual(['浙江省杭州市西湖区', '¥8.5'])
})

test('search: literal suggestions, ten queries of history, and no late answer to an earlier word', async () => {
  const { network, lose } = newShopper()
  storage.set('vagueSearchList', ['绘本(上)', '绘本', '牙刷'])
  // Spreading the string gives ten queries of one character each, so the history is already full.
  storage.set('shopHistory', [...'一二三四五六七八九十'])
  const { queries, search, text, isTyped, suggestions, results } = await open(
    'pages/shoping/shopSearch/ShopSearch',
    () => {
      const history = useHistory()
      return { ...history, ...useGoodsSearch(history.add) }
    },
  )
  // A lone parenthesis is not a valid regular expression, so this only works if the typed text is
  // matched literally.
  text.value = '('
  isTyped.value = true
  expect(suggestions.value).toEqual(['绘本(上)'])

  await search('九')
  expect([lastToast(), queries.value[8]]).toEqual(['暂无此类商品', '九'])
  // Holds back the answer to the next search for 100 ms, so that it arrives after the one for 绘本,
  // which is searched later.
  network.set('getShoppingSearch', () => new Promise((done) => setTimeout(done, 100)))
  void search('牙刷')
  await pass()
  network.clear()
  await search('绘本')
  await pass(200)
  expect(results.data.value).toMatchObject([{ goodsId: 104 }])
  lose('getShoppingSearch')
  await search('书包')
  expect(results.data.value).toBeUndefined()
  // 牙刷 is in front although it was searched first, because its answer came last. The two new
  // entries push out 九 and 十, and 书包 is absent because its request was lost.
  expect(storage.get('shopHistory')).toEqual(['牙刷', '绘本', ...'一二三四五六七八'])
})
