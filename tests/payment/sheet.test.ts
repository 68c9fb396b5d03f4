/*
 * Mounts the payment form on its own and checks which methods it lists, what it asks the server
 * for and what it hands to `onPay`. The mocks read the shared `server` object, which `open` fills
 * before mounting. The tests then click buttons in the rendered form and inspect the shared `pay`
 * spy.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import PayForm from '@/components/pay/PayForm.vue'
import { feedback } from '@/platform/feedback'
import type { Offer } from '@/services/purchase'

/**
 * Vitest moves `vi.mock` above the imports, so the object its factories use has to be hoisted too.
 */
const server = vi.hoisted(() => ({ methods: [] as number[], ios: false, asked: {} }))
vi.mock('@/apis/payment', async (original) => ({
  ...(await original<object>()),
  getPayType: async (fields: object) => {
    server.asked = fields
    return server.methods
  },
}))
vi.mock('@/platform/system', async (original) => ({ ...(await original<object>()), isIos: () => server.ios }))

const pay = vi.fn()
async function open(offer: Offer, methods: number[], ios = false) {
  Object.assign(server, { methods, ios })
  const box = document.createElement('div')
  createApp(PayForm, { offer, onPay: pay }).mount(box)
  const button = (words: string) => [...box.querySelectorAll('button')].find((one) => one.textContent?.includes(words))!
  button('立即支付').click() // too early: nothing may come of it
  // A timer fires after the pending promise callbacks, so the methods have arrived and been
  // rendered by then.
  await new Promise((done) => setTimeout(done))
  return {
    button,
    methods: [...box.querySelectorAll('[role=radio] span')].map((one) => one.textContent),
    text: () => box.textContent,
  }
}
beforeEach(() => {
  pay.mockClear()
  feedback.toast = undefined
})

const info = { price: '12.50', countIntegral: 2 }

test('offers the methods in their own order and pays with the chosen one, with beans or without', async () => {
  const { button, methods, text } = await open({ priceInfo: info }, [7, 2, 1])
  // The empty list shows that the early click in `open` paid nothing.
  expect([methods, pay.mock.calls]).toEqual([['微信支付', '支付宝支付', '快捷支付'], []])
  // Method 1 and the beans are preselected: 12.50 - 2 = 10.50. The next two clicks deselect the
  // beans and choose method 2, so the full 12.50 is due.
  button('立即支付').click()
  button('健康豆').click()
  button('支付宝').click()
  // Vue updates the DOM in a microtask, so the new amount isn't in the text before this.
  await Promise.resolve()
  expect(text()).toContain('¥12.50')
  button('立即支付').click()
  expect(pay.mock.calls).toEqual([
    [{ amount: '10.50', integral: '2', method: 1 }],
    [{ amount: '12.50', integral: '0', method: 2 }],
  ])
})

test.each<[Omit<Offer, 'priceInfo'>, object]>([
  [{ queryType: 14 }, { queryType: 14, businessId: 0 }],
  [{ variant: 'column' }, { queryType: 1, businessId: '' }],
  [
    { variant: 'plain', queryType: 7, businessId: 35 },
    { queryType: 7, businessId: 35 },
  ],
])('the methods for %o are asked for with %o', async (offer, asked) => {
  await open({ ...offer, priceInfo: info }, [1])
  expect(server.asked).toEqual(asked)
})

test('iOS has no cashier mini program; what costs money needs a method', async () => {
  expect((await open({ priceInfo: info }, [6, 2], true)).methods).toEqual(['支付宝支付'])
  // Without method 6 the list is empty while 10.50 is still due, so a toast replaces the payment.
  const { button } = await open({ priceInfo: info }, [6], true)
  button('立即支付').click()
  expect([pay.mock.calls, feedback.toast?.text]).toEqual([[], '当前未配置支付方式'])
})

test('a team column is paid by WeChat, and what beans cover needs no method', async () => {
  const team = await open({ variant: 'team', priceInfo: { ...info, validityDay: 365 } }, [])
  expect(team.text()).toContain('有效期365天')
  // The 5 beans exceed the price, so only 1.00 of them is used and 0.00 remains.
  const covered = await open({ priceInfo: { price: '1.00', countIntegral: 5 } }, [])
  // Discards anything that the early clicks in `open` recorded, so only the two clicks below
  // count.
  pay.mockClear()
  team.button('立即支付').click()
  covered.button('立即支付').click()
  expect(pay.mock.calls).toEqual([
    [{ amount: '10.50', integral: '2', method: 1 }],
    [{ amount: '0.00', integral: '1.00' }],
  ])
})
