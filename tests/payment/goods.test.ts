import { beforeEach, expect, test } from 'vitest'
import { ORDER_STATE } from '@/apis/records/shop'
import { relaunch, topPage } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { resumePayments, payingPages } from '@/services/purchase/paymentResults'
import { METHOD } from '@/services/payCodes'
import { payments } from '@/services/purchase/payments'
import { completeLogin } from '@/services/login'
import { endSession } from '@/store/session'
import {
  coursePage,
  goodsPage,
  HOME,
  newBuyer,
  openCourse,
  openGoods,
  openOrders,
  ordersPage,
  pass,
  tap,
  told,
  type Buyer,
} from './buyer'

/** The same goods can be bought again and again, and several orders may wait for their money at once. */

const COURSE = 2043
const PLATES = { id: 103, sku: 1031 }
const BRUSHES = { id: 102, sku: 1021 }

let buyer: Buyer
beforeEach(async () => {
  buyer = await newBuyer('WECHAT')
})

/** Comes back from WeChat by hand and puts the question off. Answers how the server hears of the money. */
async function payUnheard(id?: number) {
  const hear = buyer.giveLate(id)
  await buyer.putOff()
  return hear
}
async function orderPlates() {
  await openGoods(PLATES.sku)
  await buyer.orderGoods()
}
async function payInList(id: number) {
  void ordersPage().operate('pay', rowOf(id))
  await pass()
  await buyer.confirm()
}
const rowOf = (id: number) => ordersPage().list.rows.value.find(({ orderNo }) => orderNo === buyer.orderOf(id).orderNo)!
const isAsking = () => feedback.loadingOverlays.at(-1)?.text === '支付结果确认中'

test.each([
  ['the first return from WeChat', false],
  ['a later one', true],
])('the same order is not paid twice from its page, at once after %s', async (_, later) => {
  await orderPlates()
  const hear = await payUnheard()
  if (later) {
    await pass(12_000)
    await buyer.comeBack()
  }
  await buyer.orderGoods()
  expect([isAsking(), buyer.bills()]).toEqual([true, 1])
  hear()
  await pass(2000)
  expect([feedback.toast?.text, buyer.ledger(), buyer.bills()]).toEqual(['购买成功', [`${PLATES.id} paid`], 1])
})

test('money that comes by the way tried first is found after another way was opened', async () => {
  await orderPlates()
  const hear = await payUnheard()
  await pass(12_000)
  void goodsPage().pay()
  await pass()
  void goodsPage().purchase.pay({ method: METHOD.ALIPAY, amount: '19.90' })
  await pass()
  hear()
  await buyer.comeBack()
  await pass(5000)
  expect([buyer.bills(), payments().map(({ state }) => state)]).toEqual([2, ['confirmed']])
})

test('goods whose money is heard of late: others are ordered meanwhile, and they are not paid twice', async () => {
  await orderPlates()
  const hear = await payUnheard()
  await openGoods(BRUSHES.sku)
  await buyer.orderGoods()
  expect([buyer.ledger(), buyer.bills()]).toEqual([[`${PLATES.id} unpaid`, `${BRUSHES.id} unpaid`], 2])
  await openOrders()
  await payInList(PLATES.id)
  expect([isAsking(), buyer.bills()]).toEqual([true, 2])
  hear()
  await pass(2000)
  expect([told(), buyer.bills()]).toEqual([`paid ${buyer.titles()[0]}`, 2])
})

test('the list still sells after the server has heard of a payment just as its order was to be paid again', async () => {
  await orderPlates()
  const hear = await payUnheard()
  await pass(12_000)
  await openOrders()
  hear()
  const arrive = buyer.delay('orderPayQuery')
  await payInList(PLATES.id)
  await pass(9000)
  expect([payments()[0].state, ordersPage().purchase.isLocked]).toEqual(['confirmed', true])
  await arrive()
  expect([buyer.bills(), ordersPage().purchase.isLocked]).toEqual([1, false])
})

test('money that is heard of late leads nobody away from the page on which they buy something else by then', async () => {
  for (const { sku } of [PLATES, BRUSHES]) {
    await openGoods(sku)
    await buyer.orderGoods()
    await payUnheard()
    await pass(12_000)
  }
  await openOrders()
  const list = topPage.value
  await payInList(PLATES.id)
  const hear = await payUnheard(PLATES.id)
  await payInList(BRUSHES.id)
  hear()
  await pass(60_000)
  expect([told(), topPage.value === list, buyer.bills()]).toEqual([`paid ${buyer.titles()[0]}`, true, 4])
})

test.each([
  ['after a restart the card tells of it, and no page where other goods are ordered', true],
  ['after a login the page that paid still gives way to it', false],
])('goods whose money is heard of late: %s', async (_, restarts) => {
  await orderPlates()
  const hear = await payUnheard()
  if (restarts) {
    await relaunch(HOME)
    payingPages.clear()
    await openGoods(BRUSHES.sku)
  } else {
    endSession('expired')
    await pass()
    completeLogin({ token: 'again', userinfo: { userId: buyer.user.userId } })
  }
  const page = topPage.value
  hear()
  await resumePayments()
  await pass(2000)
  expect([told(), topPage.value === page]).toEqual(restarts ? [`paid ${buyer.titles()[0]}`, true] : [undefined, false])
})

test('the same goods are not ordered anew by somebody who thinks that the first order has failed', async () => {
  await orderPlates()
  await payUnheard()
  await orderPlates()
  await tap('查看订单')
  expect([buyer.ledger(), buyer.bills()]).toEqual([[`${PLATES.id} unpaid`], 1])
})

test.each([
  ['was made, further down in the list than anybody looks, is not made twice', true],
  ['was never made goes out again without a question', false],
])('an order whose answer was lost and that %s', async (_, isMade) => {
  await openGoods(PLATES.sku)
  const mend = buyer.lose('generateGoodsOrder')
  await buyer.orderGoods()
  mend()
  buyer.hideOrders()
  if (!isMade) buyer.orderOf(PLATES.id).details.deleted = true
  await openGoods(BRUSHES.sku) // an order of other goods meanwhile isn't taken for it
  await buyer.orderGoods()
  const tell = await buyer.giveMoney()
  await tell()
  await openGoods(PLATES.sku)
  await buyer.orderGoods()
  expect([feedback.dialogs.length, buyer.ledger().length]).toEqual(isMade ? [1, 2] : [0, 3])
})

test('paid goods hold up no others until the server knows', async () => {
  await orderPlates()
  const tell = await buyer.giveMoney()
  buyer.lag()
  await tell()
  await openGoods(BRUSHES.sku)
  await buyer.orderGoods()
  expect([buyer.ledger().at(-1), buyer.bills()]).toEqual([`${BRUSHES.id} unpaid`, 2])
})

test("the bank's word for the second order is not taken for the first, which is still in doubt", async () => {
  buyer = await newBuyer('CARD')
  await orderPlates()
  const mend = buyer.lose('payConfirm')
  buyer.lag()
  await buyer.giveMoney()
  await pass(3000)
  await tap('稍后再说')
  mend()
  await openGoods(BRUSHES.sku)
  await buyer.orderGoods()
  await (
    await buyer.giveMoney()
  )()
  expect(payments().map(({ orderNo, state }) => [orderNo, state])).toEqual([
    [buyer.orderOf(PLATES.id).orderNo, 'inBackground'],
    [buyer.orderOf(BRUSHES.id).orderNo, 'paid'],
  ])
})

test('an order that turns out to be closed is shown as closed in the list', async () => {
  await orderPlates()
  await payUnheard()
  await pass(12_000)
  await openOrders()
  expect(rowOf(PLATES.id).orderState).toBe(ORDER_STATE.UNPAID)
  buyer.orderOf(PLATES.id).state = 'closed'
  await payInList(PLATES.id)
  expect([rowOf(PLATES.id).orderState, feedback.toast?.text]).toEqual([ORDER_STATE.CLOSED, '订单已关闭，请重新下单'])
})

test('a server that cannot say whether a course was paid for holds up that course, and no goods', async () => {
  await openCourse(COURSE)
  await buyer.order()
  const mend = buyer.breakDown('orderPayQuery')
  const hear = await payUnheard()
  await orderPlates()
  expect(buyer.ledger()).toEqual([`${COURSE} unpaid`, `${PLATES.id} unpaid`])
  await openCourse(COURSE)
  await buyer.order()
  expect([buyer.ledger(), buyer.bills()]).toEqual([[`${COURSE} unpaid`, `${PLATES.id} unpaid`], 2])

  mend()
  hear()
  await pass(60_000)
  expect([told(), coursePage().record.data.value?.userBuyStatus]).toEqual([`paid ${buyer.titles()[0]}`, 'SINGLE'])
})
