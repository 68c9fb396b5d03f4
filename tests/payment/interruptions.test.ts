import { describe, expect, test } from 'vitest'
import { back, relaunch } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { resumePayments, payingPages } from '@/services/purchase/paymentResults'
import { hasOpenPayments, payments } from '@/services/purchase/payments'
import { completeLogin } from '@/services/login'
import { endSession } from '@/store/session'
import { player, playRecording } from '@/store/player'
import {
  coursePage,
  HOME,
  newBuyer,
  onIos,
  openCourse,
  openPayment,
  pass,
  tap,
  told as news,
  WAYS,
  type Buyer,
  type Way,
} from './buyer'

/** Whatever comes between the tap and the answer: the app says what the server's orders say, about the right product. */

const A = 2043
const B = 2044
const COLUMN = 21
const WITH_MONEY = WAYS.filter((way) => way !== 'COINS')
/** The requests whose answer tells that money was taken. */
const TAKING = ['payConfirm', 'buyRightnow']

/** By then it would have heard of any money. */
const serverKnows = () => pass(12_000)

const status = () => coursePage().record.data.value?.userBuyStatus
async function greeted() {
  await pass(1600)
  return Boolean(coursePage().greeting.card.value)
}
async function onCourse(way: Way) {
  const buyer = await newBuyer(way)
  await openCourse(A)
  return buyer
}

/** Pays for A, hears nothing of it from anywhere, and puts the question off. The network is back afterwards. */
async function payUnheard(buyer: Buyer, way: Way) {
  const mend = buyer.lose(...TAKING, 'orderPayQuery', 'getCourseDetail')
  await buyer.order()
  await buyer.giveMoney()
  if (way !== 'COINS') {
    if (way !== 'CARD') await buyer.comeBack()
    await pass(3000)
    expect(news()).toBe(`unknown ${buyer.titles()[0]}`)
    await tap('稍后再说')
  }
  expect(status()).toBe('MEMBER')
  mend()
}

describe.each(WAYS)('%s', (way) => {
  test('double taps: one order, and the sample leaves the player', async () => {
    const buyer = await onCourse(way)
    playRecording({ id: A, type: 1, src: 'sample.mp3' })
    expect(player.item?.id).toBe(A)
    await buyer.order({ taps: 2 })
    await (
      await buyer.giveMoney()
    )()
    expect([await greeted(), status(), buyer.ledger(), player.item]).toEqual([true, 'SINGLE', [`${A} paid`], undefined])
  })

  test('going back at once: the greeting waits for its own course', async () => {
    const buyer = await onCourse(way)
    await buyer.order()
    await (
      await buyer.giveMoney()
    )()
    await back()
    await openCourse(B)
    expect([await greeted(), status()]).toEqual([false, 'MEMBER'])
    await openCourse(A)
    expect(await greeted()).toBe(true)
  })

  test('lost answer: the same course is not sold again', async () => {
    const buyer = await onCourse(way)
    await payUnheard(buyer, way)
    await buyer.order()
    expect([await greeted(), status(), buyer.ledger()]).toEqual([true, 'SINGLE', [`${A} paid`]])
  })

  test('lost answer: nothing is sold while the record stays out of reach', async () => {
    const buyer = await onCourse(way)
    await payUnheard(buyer, way)
    buyer.lose('getCourseDetail')
    await buyer.order({ column: true })
    expect([feedback.toast?.text, buyer.ledger()]).toEqual(['暂时无法确认上一笔订单，请稍后再试', [`${A} paid`]])
  })

  test('lost answer: the column on the same page hears of the course, and goes on', async () => {
    const buyer = await onCourse(way)
    await payUnheard(buyer, way)
    await buyer.order({ column: true })
    expect(feedback.dialogs[0].text).toContain(buyer.titles()[0])
    await tap('继续购买')
    await buyer.confirm()
    await (
      await buyer.giveMoney()
    )()
    expect([await greeted(), status(), buyer.ledger()]).toEqual([true, 'COLUMN', [`${A} paid`, `${COLUMN} paid`]])
  })
})

describe.each(WITH_MONEY)('%s', (way) => {
  test('lost answer: another course is told whose news it is, and is then ordered itself', async () => {
    const buyer = await onCourse(way)
    await payUnheard(buyer, way)
    await openCourse(B)
    await buyer.order()
    expect([feedback.dialogs[0].text, feedback.toast]).toEqual([expect.stringContaining(buyer.titles()[0]), undefined])
    await tap('继续购买')
    await buyer.confirm()
    expect([buyer.ledger(), feedback.toast]).toEqual([[`${A} paid`, `${B} unpaid`], undefined])
  })

  test('lost answer: coins do not pay for it a second time', async () => {
    const buyer = await onCourse(way)
    const { coins } = buyer.user
    await payUnheard(buyer, way)
    onIos(true)
    await buyer.order()
    expect([await greeted(), buyer.ledger(), buyer.user.coins]).toEqual([true, [`${A} paid`], coins])
  })

  test('killed app: the next start finds the money, and names the course', async () => {
    const buyer = await onCourse(way)
    buyer.delay('payConfirm')
    await buyer.order()
    await buyer.giveMoney()
    const left = localStorage.getItem('money:payments')!
    localStorage.removeItem('money:payments') // a killed app's pages see nothing of their end
    await relaunch(HOME)
    payingPages.clear()
    localStorage.setItem('money:payments', left)
    await resumePayments()
    expect([news(), openPayment(), buyer.ledger()]).toEqual([`paid ${buyer.titles()[0]}`, undefined, [`${A} paid`]])
  })
})

test.each(['WECHAT', 'ALIPAY', 'CASHIER'] as const)('%s, left unpaid: coins close that order', async (way) => {
  const buyer = await onCourse(way)
  await buyer.order()
  await buyer.putOff()
  await serverKnows()
  onIos(true)
  await buyer.order()
  expect([await greeted(), buyer.ledger(), openPayment()]).toEqual([true, [`${A} closed`, `${A} paid`], undefined])
})

test('no word from the channel, and the server hears late: an impatient finger buys nothing twice', async () => {
  const buyer = await onCourse('WECHAT')
  await buyer.order()
  await buyer.giveMoney()
  const hear = buyer.lag()
  await buyer.putOff()
  await buyer.order()
  expect([feedback.loadingOverlays.at(-1)?.text, buyer.ledger()]).toEqual(['支付结果确认中', [`${A} paid`]])
  hear()
  await pass(2000)
  expect([await greeted(), status(), buyer.ledger()]).toEqual([true, 'SINGLE', [`${A} paid`]])
})

test('only the first return after a payment makes the next course wait: no later one does, nor a new start', async () => {
  const buyer = await onCourse('WECHAT')
  await buyer.order()
  await buyer.putOff()
  await openCourse(B)
  void buyer.order()
  await pass(1000)
  expect([feedback.loadingOverlays.at(-1)?.text, buyer.ledger()]).toEqual(['支付结果确认中', [`${A} unpaid`]])

  await relaunch(HOME)
  await serverKnows()
  payingPages.clear()
  await resumePayments()
  await buyer.comeBack()
  await openCourse(B)
  await buyer.order()
  expect(buyer.ledger()).toEqual([`${A} closed`, `${B} unpaid`])
})

test('whoever pays on a later visit to WeChat, and at once buys the same again, is not asked for money twice', async () => {
  const buyer = await onCourse('WECHAT')
  await buyer.order()
  await buyer.putOff()
  await serverKnows()
  const hear = buyer.giveLate()
  await buyer.comeBack()
  await buyer.order()
  expect([feedback.loadingOverlays.at(-1)?.text, buyer.bills()]).toEqual(['支付结果确认中', 1])
  hear()
  await pass(2000)
  expect([await greeted(), buyer.ledger(), buyer.bills()]).toEqual([true, [`${A} paid`], 1])
})

/** Buys A in WeChat, whose word comes at once. */
async function payHeard(buyer: Buyer) {
  await buyer.order()
  await (
    await buyer.giveMoney()
  )()
  await pass(1600)
}

test("the server never says that the order is paid: the course's own record does, and the column is sold", async () => {
  const buyer = await onCourse('WECHAT')
  buyer.lose('orderPayQuery')
  await payHeard(buyer)
  expect([status(), coursePage().isConfirming.value]).toEqual(['SINGLE', false])
  await buyer.order({ column: true })
  expect(buyer.ledger()).toEqual([`${A} paid`, `${COLUMN} unpaid`])
})

test('a paid course that the server knows nothing of holds up another one only for as long as money takes', async () => {
  const buyer = await onCourse('WECHAT')
  await buyer.order()
  const tell = await buyer.giveMoney()
  buyer.lag()
  await tell()
  await openCourse(B)
  void buyer.order()
  await pass(6000)
  expect([feedback.loadingOverlays.at(-1)?.text, buyer.ledger()]).toEqual(['支付结果确认中', [`${A} paid`]])
  await serverKnows()
  await buyer.confirm()
  expect(buyer.ledger()).toEqual([`${A} paid`, `${B} unpaid`])
  await relaunch(HOME)
  await openCourse(A)
  expect(coursePage().isConfirming.value).toBe(true)
})

test('a login that ended before the server heard of the money: it is asked after the next one', async () => {
  const buyer = await onCourse('WECHAT')
  await buyer.order()
  const tell = await buyer.giveMoney()
  const hear = buyer.lag()
  await tell()
  endSession('expired')
  await relaunch(HOME)
  await pass(5000)
  hear()
  completeLogin({ token: 'again', userinfo: { userId: buyer.user.userId } })
  await pass()
  expect(payments().map(({ state }) => state)).toEqual(['confirmed'])
})

test('"稍后再说" on an order that was paid: the page stops selling', async () => {
  const buyer = await onCourse('WECHAT')
  buyer.lose('orderPayQuery')
  await buyer.order()
  await buyer.giveMoney()
  await buyer.putOff()
  expect([status(), await greeted(), openPayment()]).toEqual(['SINGLE', true, undefined])
})

test("slow answer: the bank's word for a course never pays for the column", async () => {
  const buyer = await onCourse('CARD')
  const arrive = buyer.delay('payConfirm')
  await buyer.order()
  await buyer.giveMoney()
  buyer.lag()
  await back()
  await tap('稍后再说')
  await serverKnows()
  await buyer.order({ column: true })
  await arrive()
  expect([news(), feedback.toast]).toEqual([`paid ${buyer.titles()[0]}`, undefined])
  await back()
  await pass()
  expect([feedback.toast, openPayment(), buyer.ledger().at(-1)]).toEqual([undefined, undefined, `${COLUMN} unpaid`])
})

test.each(['CARD', 'COINS'] as const)('%s, slow answer: it finds the member on another course', async (way) => {
  const buyer = await onCourse(way)
  const arrive = buyer.delay(...TAKING)
  buyer.lose('orderPayQuery')
  await buyer.order()
  await buyer.giveMoney()
  await relaunch(HOME)
  await openCourse(B)
  await arrive()
  expect([news(), feedback.toast, await greeted()]).toEqual([`paid ${buyer.titles()[0]}`, undefined, false])
})

test('going back from the card page without asking the bank holds nothing up', async () => {
  const buyer = await onCourse('CARD')
  buyer.lose('orderPayQuery')
  await buyer.order()
  await back()
  await pass()
  expect([news(), openPayment()]).toEqual([undefined, undefined])
  await buyer.order()
  expect(buyer.ledger()).toEqual([`${A} closed`, `${A} unpaid`])
})

test('coins whose answer was lost are found in the record at once', async () => {
  const buyer = await onCourse('COINS')
  buyer.lose('buyRightnow')
  await buyer.order()
  expect([feedback.toast?.text, await greeted(), buyer.ledger()]).toEqual(['购买成功', true, [`${A} paid`]])
})

test.each(['VIP', 'UNION'])(
  "left unpaid by a %s: the membership doesn't pass for a teacher's column",
  async (stands) => {
    const buyer = await newBuyer('WECHAT')
    buyer.stands(stands)
    await openCourse(A)
    await buyer.order({ column: true })
    await buyer.putOff()
    expect([feedback.toast, await greeted()]).toEqual([undefined, false])
    await serverKnows()
    await buyer.order({ column: true })
    expect(buyer.ledger()).toEqual([`${COLUMN} closed`, `${COLUMN} unpaid`])
  },
)

test.each(['logout', 'expired'] as const)(
  'a payment in doubt waits for its payer over "%s" and another member',
  async (ending) => {
    const buyer = await onCourse('WECHAT')
    await payUnheard(buyer, 'WECHAT')
    const [title] = buyer.titles()
    endSession(ending)
    await relaunch(HOME)
    completeLogin({ token: 'other', userinfo: { userId: -1 } })
    await pass()
    expect([news(), hasOpenPayments()]).toEqual([undefined, false])
    endSession('logout')
    completeLogin({ token: 'again', userinfo: { userId: buyer.user.userId } })
    await pass()
    expect([news(), openPayment()]).toEqual([`paid ${title}`, undefined])
  },
)
