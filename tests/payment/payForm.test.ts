import { beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import PayForm from '@/components/pay/PayForm.vue'
import { feedback } from '@/platform/feedback'
import { PAY_METHOD, QUERY_TYPE, type PayMethod, type Offer } from '@/services/purchase'

const server = vi.hoisted(() => ({
  /** The payment methods that the server accepts. */
  methods: [] as number[],
  /** The fields of the last request for these methods. */
  lastFields: {},
}))
vi.mock('@/apis/payment', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  getPayType: async (fields: object) => {
    server.lastFields = fields
    return server.methods
  },
}))

const phone = vi.hoisted(() => ({ isIos: false }))
vi.mock('@/platform/system', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  isIos: () => phone.isIos,
}))

const onPay = vi.fn()
beforeEach(() => {
  onPay.mockClear()
  phone.isIos = false
  feedback.toast = undefined
})

function mountPayForm(offer: Offer, methods: PayMethod[]) {
  server.methods = methods
  const container = document.createElement('div')
  createApp(PayForm, { offer, onPay }).mount(container)
  return {
    tapButton(text: string) {
      const buttons = [...container.querySelectorAll('button')]
      buttons.find((button) => button.textContent?.includes(text))!.click()
    },
    getMethods: () => [...container.querySelectorAll('[role=radio] span')].map((label) => label.textContent),
    getText: () => container.textContent,
  }
}
/** Mounts the form, and waits until the payment methods are loaded. */
async function openPayForm(offer: Offer, methods: PayMethod[]) {
  const form = mountPayForm(offer, methods)
  await new Promise((resolve) => setTimeout(resolve))
  return form
}

const PRICE_INFO = { price: '12.50', countIntegral: 2 }

test('the payment methods always have the same order', async () => {
  const { getMethods } = await openPayForm({ priceInfo: PRICE_INFO }, [
    PAY_METHOD.CARD,
    PAY_METHOD.ALIPAY,
    PAY_METHOD.WECHAT,
  ])
  expect(getMethods()).toEqual(['微信支付', '支付宝支付', '快捷支付'])
})

test('a tap does nothing until the payment methods are loaded', async () => {
  const { tapButton } = mountPayForm({ priceInfo: PRICE_INFO }, [PAY_METHOD.WECHAT])
  tapButton('立即支付')
  await new Promise((resolve) => setTimeout(resolve))
  expect(onPay).not.toHaveBeenCalled()
})

test('beans are used unless the user deselects them', async () => {
  const { tapButton, getText } = await openPayForm({ priceInfo: PRICE_INFO }, [PAY_METHOD.ALIPAY, PAY_METHOD.WECHAT])
  tapButton('立即支付')
  expect(onPay).toHaveBeenLastCalledWith({ amount: '10.50', beans: '2', method: PAY_METHOD.WECHAT })

  tapButton('健康豆')
  tapButton('支付宝')
  await Promise.resolve()
  expect(getText()).toContain('¥12.50')
  tapButton('立即支付')
  expect(onPay).toHaveBeenLastCalledWith({ amount: '12.50', beans: '0', method: PAY_METHOD.ALIPAY })
})

test.each<{ offer: Omit<Offer, 'priceInfo'>; fields: object }>([
  { offer: { queryType: QUERY_TYPE.COURSE }, fields: { queryType: QUERY_TYPE.COURSE, businessId: 0 } },
  { offer: { variant: 'column' }, fields: { queryType: QUERY_TYPE.CONTENT, businessId: '' } },
  {
    offer: { variant: 'plain', queryType: QUERY_TYPE.CLASS, businessId: 35 },
    fields: { queryType: QUERY_TYPE.CLASS, businessId: 35 },
  },
])('for the offer $offer the server is asked for its payment methods with $fields', async ({ offer, fields }) => {
  await openPayForm({ ...offer, priceInfo: PRICE_INFO }, [PAY_METHOD.WECHAT])
  expect(server.lastFields).toEqual(fields)
})

test('the cashier is not offered on iOS', async () => {
  phone.isIos = true
  const { getMethods } = await openPayForm({ priceInfo: PRICE_INFO }, [PAY_METHOD.CASHIER, PAY_METHOD.ALIPAY])
  expect(getMethods()).toEqual(['支付宝支付'])
})

test('the user cannot pay money if no method is offered', async () => {
  phone.isIos = true
  const { tapButton } = await openPayForm({ priceInfo: PRICE_INFO }, [PAY_METHOD.CASHIER])
  tapButton('立即支付')
  expect(onPay).not.toHaveBeenCalled()
  expect(feedback.toast?.text).toBe('当前未配置支付方式')
})

test('a team column is always paid with WeChat', async () => {
  const offer: Offer = { variant: 'team', priceInfo: { ...PRICE_INFO, validityDay: 365 } }
  const { tapButton, getText } = await openPayForm(offer, [])
  expect(getText()).toContain('有效期365天')
  tapButton('立即支付')
  expect(onPay).toHaveBeenCalledExactlyOnceWith({ amount: '10.50', beans: '2', method: PAY_METHOD.WECHAT })
})

test('what beans cover needs no payment method', async () => {
  const { tapButton } = await openPayForm({ priceInfo: { price: '1.00', countIntegral: 5 } }, [])
  tapButton('立即支付')
  expect(onPay).toHaveBeenCalledExactlyOnceWith({ amount: '0.00', beans: '1.00' })
})
