/*
 * Runs the logic of the shop pages against the mock server, from the confirmation of an order to
 * its payment, its place in the list and its details. The tests open a page's composable, make
 * chosen requests or responses fail, let time pass, and then compare what the page shows with what
 * was sent or stored. Many cases are about uncertainty: after a lost response, the app must not
 * order or save twice. Faults stay active until a test clears them, so the order of these calls
 * matters.
 */
import { expect, test, vi } from 'vitest'
import { formatRoute, topPage } from '@/navigation'
import { useAddressForm } from '@/pages/shoping/address/useAddressForm'
import { parsePlatform, useOrders } from '@/pages/shoping/order/useOrders'
import { useOrder } from '@/pages/shoping/orderDetail/useOrder'
import { calculateAmounts } from '@/pages/shoping/placeOrders/bill'
import { useConfirmation } from '@/pages/shoping/placeOrders/useConfirmation'
import { usePlacing } from '@/pages/shoping/placeOrders/usePlacing'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { METHOD } from '@/services/purchase'
import { LOGIN_PAGE } from '@/store/gate'
import { addresses } from '../../server/database/shop/addresses'
import { getGoods } from '../../server/database/shop/goods'
import { happens, lastToast, newShopper, open, pass } from './shopper'

/**
 * Stores the purchase before the page opens, because the confirmation is built from that record.
 * Both composables run in one setup, as `usePlacing` works on the state of `useConfirmation`.
 * `shown` returns the address and the freight together, so that a test notices if one changes
 * without the other.
 */
function openConfirmation(skuIds: string, query = {}) {
  storage.set('GoodsOrderInfos', { type: 1, skuIds, goodsNums: 1 })
  const setup = () => {
    const confirmation = useConfirmation()
    const shown = () => [confirmation.order.value?.address?.id, confirmation.order.value?.freight]
    return { ...confirmation, ...usePlacing(confirmation), shown }
  }
  return open('pages/shoping/placeOrders/PlaceOrders', setup, query)
}
/**
 * The first `pass` lets the dialog open, since `dialogs[0]` doesn't exist before. The second one
 * lets the confirmed operation run on.
 */
async function answerYes() {
  await pass()
  feedback.dialogs[0].close({ confirmed: true, value: '' })
  await pass()
}

// The columns are the goods, the user's beans, the freight, the values of the rows, and the cash.
// With 20 beans, 50 − 20 leaves 30.00 for the goods, and 8.5 freight makes 38.5. With 100 beans,
// only 50 are used, so the cash is the freight alone. For lodging, no beans are used.
test.each([
  ['some beans', 1, 20, 8.5, ['50.00豆', '¥8.5', '20豆', '¥30.00'], '38.5'],
  ['beans to spare', 1, 100, 8.5, ['50.00豆', '¥8.5', '50.00豆', '¥0'], '8.5'],
  ['lodging', 105, 100, 0, ['50.00豆', '免配送费', '0豆', '¥50.00'], '50'],
  ['odd cents', 1, '37.95', 0.1, ['50.00豆', '¥0.1', '37.95豆', '¥12.05'], '12.15'],
])('the bill with %s', (_, goodsId, integral, deliveryCosts, rows, cash) => {
  const goodsList = [{ goodsId, skuId: 1, price: 50, buyNum: 1, stock: 1 }]
  const bill = calculateAmounts({ goodsList, integral, deliveryCosts, payablePrice: 50 + deliveryCosts })
  expect([bill.rows.map(({ value }) => value), bill.cash]).toEqual([rows, cash])
})

// The freight depends on the address: 18.5 for address 3, and 8.5 for address 9. If a new
// confirmation fails, the page must keep the old pair, or the user would see a price for the wrong
// place.
test('an address is only ever shown with its own freight', async () => {
  const { db, lose, network } = newShopper()
  addresses(db).splice(0, 2) // leaves a far one, which isn't the default
  const page = await openConfirmation('1031', { newAddressId: -1 })
  expect(page.shown()).toEqual([3, 18.5])

  addresses(db).push({ ...addresses(db)[0], addressId: 9, provinceCode: 33 })
  lose('getConfirmAnOrderTemplate')
  await page.chooseAddress(9)
  expect([lastToast(), ...page.shown()]).toEqual(['网络异常，请稍后再试!', 3, 18.5])

  // Imitates the return from the address form with a new address. The confirmation is still being
  // lost, so `pay` must not open the payment sheet with the old freight.
  page.chooseValue({ newAddressId: 9, fromSaveAddress: true })
  await happens('show')
  await page.pay()
  expect(page.purchase.sheetOffer).toBeUndefined()
  network.clear()
  // With the network back, the new address and its freight arrive together. The price is 50 for
  // the plate, less 30 beans, plus 8.5 freight: 28.5.
  await page.confirmAgain()
  await page.pay()
  expect([...page.shown(), page.purchase.sheetOffer?.priceInfo.price]).toEqual([9, 8.5, '28.5'])
})

test('a changed freight and goods that are not sent there lead to a new confirmation', async () => {
  const { db, sent } = newShopper()
  const page = await openConfirmation('1031', { newAddressId: 3 })
  // Changed behind the page's back, so the page still offers a freight of 18.5. The order is
  // refused, and the new confirmation shows 15: 5 instead of 8.5, plus the same 10 for the
  // distance.
  getGoods(db, 103).freightCents = 500
  await page.purchase.pay({ method: METHOD.CARD })
  await pass()
  expect(page.shown()).toEqual([3, 15])

  getGoods(db, 103).excludesRemoteProvinces = true
  await page.purchase.pay({ method: METHOD.CARD })
  expect(feedback.dialogs[0].text).toContain('不支持配送')
  await answerYes()
  expect([page.order.value!.goods[0].isDelivery, page.placedOrder.value]).toEqual([false, undefined])
  // One request for each call of `pay`. The new confirmations don't send the order again by
  // themselves.
  expect(sent('generateGoodsOrder')).toHaveLength(2)
})

// Goes through the ways in which an order request can fail. `sent` also counts requests that never
// arrive, so the count is 2 after one lost request and one lost response, although the server has
// a single order.
test('an order whose answer was lost is found, and not made a second time', async () => {
  const { sent, lose, network, unheard } = newShopper(1)
  const { purchase } = await openConfirmation('1101')
  const pay = () => purchase.pay({ amount: '0' })
  lose('generateGoodsOrder')
  await pay()
  network.clear()
  unheard.add('generateGoodsOrder')
  await pay() // the first never arrived, so nothing stands in the way
  unheard.clear()
  expect(sent('generateGoodsOrder')).toHaveLength(2)

  // Without the list, the app can't tell whether the earlier order exists, so it must not send
  // another one.
  lose('getOrderList')
  await pay()
  network.clear()
  // Not awaited, because it waits for the dialog about the order that was found. Declining a
  // second order leads to the details of the existing one.
  void pay()
  await pass()
  feedback.dialogs[0].close({ confirmed: false, value: '' })
  await pass(500)
  expect(sent('generateGoodsOrder')).toHaveLength(2)
  expect(formatRoute(topPage.value!)).toMatch(/OrderDetail\?orderId=\d+/)

  // The uncertainty outlasts the page: a newly opened confirmation asks too, and sends a third
  // request only after the user agrees.
  const anew = await openConfirmation('1101')
  void anew.purchase.pay({ amount: '0' })
  await pass()
  expect(sent('generateGoodsOrder')).toHaveLength(2)
  await answerYes()
  expect(sent('generateGoodsOrder')).toHaveLength(3)
})

test('an order for which a login was missing was never made, and nobody is asked about it', async () => {
  const { sent, lose, network } = newShopper(1)
  lose('getOrderList')
  const { purchase } = await openConfirmation('1101')
  network.clear()
  const online = fetch
  const missing = vi.fn(async () => Response.json({ code: 9, msg: '无token信息' }))
  // Intercepts the order request alone, and passes everything else to the mock server. An
  // intercepted request doesn't appear in `sent`, which is why the final count is 1 and not 2.
  vi.stubGlobal('fetch', (url: string, sent: RequestInit) =>
    url.endsWith('generateGoodsOrder') ? missing() : online(url, sent),
  )
  await purchase.pay({ amount: '0' })
  expect([missing.mock.calls.length, lastToast(), topPage.value?.path]).toEqual([1, '请先登录', LOGIN_PAGE])

  vi.stubGlobal('fetch', online)
  void purchase.pay({ amount: '0' })
  await pass(500)
  // The refusal was a clear answer, so the second attempt orders at once, without a dialog.
  expect([feedback.dialogs, sent('generateGoodsOrder').length]).toEqual([[], 1])
})

test('virtual goods need no address, and an ordinary order names no live room', async () => {
  const { sent } = newShopper(1)
  // Left over from an earlier visit to a live room. This page wasn't opened from one, so the order
  // must not carry its `traceId`.
  storage.set('LiveTradeContext', { traceId: 'stale' })
  const { purchase } = await openConfirmation('1101')
  void purchase.pay({ amount: '0' })
  await pass(500)
  const [order] = sent('generateGoodsOrder')
  expect([order.integral, order.addressId, order.traceId]).toEqual(['6', undefined, undefined])
  expect(sent('getAddressList')).toEqual([])
  expect(formatRoute(topPage.value!)).toContain('CallResult?state=true&orderId=')
})

test('a broken record counts as none', async () => {
  const { sent } = newShopper()
  // Written directly to `localStorage`, so that the JSON stays cut off. The page must show an
  // error, and not request a confirmation without goods.
  localStorage.setItem('GoodsOrderInfos', '{"type":1,')
  const { confirmationRequest } = await open('pages/shoping/placeOrders/PlaceOrders', useConfirmation)
  expect([confirmationRequest.errorMessage.value, sent('confirmGoodsOrder')]).toEqual([
    '订单信息获取失败，请刷新重试',
    [],
  ])
})

test('a changed order stays under "全部" and leaves the tab of its state', async () => {
  const { answers, sent } = newShopper()
  const { list, tab, operate } = await open('pages/shoping/order/Order', useOrders)
  const row = (id: number) => list.rows.value.find(({ orderId }) => orderId === id)!
  // Not awaited, because the operation waits for the answer to its dialog.
  void operate('cancel', row(7002))
  await answerYes()
  expect([row(7002).orderState, sent('getOrderList').length]).toEqual([1, 1])

  answers.set('deleteOrder', false)
  void operate('delete', row(7002))
  await answerYes()
  expect([list.rows.value.length, lastToast()]).toEqual([6, '删除失败，请稍后再试'])

  // The tab must be set before the reload, which requests the orders of the selected tab. The
  // request count below runs from the opening of the page, so it includes this reload.
  tab.value = 4
  await list.reload()
  void operate('receive', row(7004))
  await answerYes()
  expect([list.isEmpty.value, sent('getOrderList').length]).toEqual([true, 4])
})

test('a refusal shows what another phone has done to the order', async () => {
  newShopper()
  const { list, operate } = await open('pages/shoping/order/Order', useOrders)
  const row = () => list.rows.value.find(({ orderId }) => orderId === 7002)!
  // Plays the other phone: the request bypasses the page, whose row still says that the order is
  // unpaid. `row` searches the list anew each time, as a reload can replace the rows.
  await fetch('/cancelOrder', { method: 'POST', body: 'orderId=7002&orderState=2' })
  void operate('cancel', row())
  await answerYes()
  expect([row().orderState, lastToast()]).toEqual([1, '订单状态已变化，请刷新'])
})

test('a new address that arrived unheard is corrected, and no second one is made', async () => {
  const { db, unheard, lose, network } = newShopper()
  const { form, setRegion, save } = await open('pages/shoping/address/Address', () => useAddressForm())
  const before = addresses(db).length
  Object.assign(form.value, { name: '晨晨爸爸', phone: '13800001001', address: '桂花苑一号院' })
  setRegion({ names: ['北京市', '北京市', '东城区'], provinceCode: '11', cityCode: '1101', countyCode: '110101' })
  // The address is stored, but the response is lost, and so is the list that could show it. The
  // form can't know the outcome, and says so.
  unheard.add('saveAddress')
  lose('getAddressList')
  void save()
  await pass(500)
  expect(lastToast()).toBe('网络异常，暂时不知道是否保存成功，请稍后再试')

  unheard.clear()
  network.clear()
  form.value.address = '桂花苑二号院'
  void save()
  await pass(500)
  // `toMatchObject` also compares the length of arrays, so this proves that the second save
  // changed the first address instead of adding another.
  expect(addresses(db).slice(before)).toMatchObject([{ address: '桂花苑二号院' }])
})

test('a cancelled order asks for no money, also when it cannot be loaded again', async () => {
  const { lose } = newShopper()
  const {
    orderRequest: confirmationRequest,
    countdown,
    operate,
  } = await open('pages/shoping/orderDetail/OrderDetail', useOrder, {
    orderId: 7002,
  })
  // Lost only after the page has opened, so the canceled state and the empty countdown must come
  // from the page itself.
  lose('getOrderDetail')
  void operate('cancel')
  await answerYes()
  expect([confirmationRequest.data.value!.info.orderState, countdown.value]).toEqual([1, ''])
})

test('only a number above 0 is a platform', () => {
  // `filter` drops the ignored values, which are undefined. If -1 or Infinity were accepted, it
  // would remain in the list and fail the comparison.
  const asked = ['2', ' ', 'x', '0', '-1', 'Infinity'].map((orderPlatform) => parsePlatform({ orderPlatform }))
  expect([...asked.filter(Boolean), parsePlatform({ order_platform: '3' })]).toEqual([2, 3])
})

test('when the time to pay is up, the order is asked for every five seconds until it is closed', async () => {
  const { answers, sent } = newShopper()
  // `expireTime` holds minutes and seconds, so "1&5" means 65 seconds. This fixed response hides
  // the real order until `answers.clear`.
  const unpaid = (expireTime: string) => answers.set('getOrderDetail', { orderInfo: { orderState: 2 }, expireTime })
  unpaid('1&5')
  const { countdown, orderRequest: confirmationRequest } = await open(
    'pages/shoping/orderDetail/OrderDetail',
    useOrder,
    { orderId: 7006 },
  )
  expect(countdown.value).toBe('01分05秒后自动关闭')
  unpaid('0&0')
  await pass(66_000)
  const asked = sent('getOrderDetail').length
  await pass(10_000)
  expect([countdown.value, sent('getOrderDetail').length - asked]).toEqual(['00分00秒后自动关闭', 2])
  answers.clear()
  await pass(20_000)
  // The count still starts at `asked`: two requests while the order was unpaid, and one that finds
  // it closed. After that, the requests stop, although 20 seconds would have room for more.
  expect([confirmationRequest.data.value!.info.orderState, sent('getOrderDetail').length - asked]).toEqual([6, 3])
})
