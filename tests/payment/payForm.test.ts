/**
 * The form in the pay sheet: the amount, the beans and the payment methods. A column (专栏) is a series of courses that
 * is sold as a whole.
 */

import { beforeEach, expect, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import PayForm from '@/components/pay/PayForm.vue'
import { feedback } from '@/platform/feedback'
import { PAY_METHOD, QUERY_TYPE, type PayMethod, type Offer } from '@/services/purchase'
import { waitForPromises } from '../support/clock'

/**
 * Vitest moves `vi.mock` above the imports, so its factories can run before ordinary constants are
 * initialised. `vi.hoisted` creates this object early enough for them.
 */
const server = vi.hoisted(() => ({
  /** The payment methods that the server accepts. */
  methods: [] as number[],
  lastRequestFields: {},
}))
vi.mock('@/apis/payment', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  // Only this request is replaced; the rest of the module stays real. Being async, it delivers the
  // methods after mounting, which leaves a short time in which the form has none.
  getPayType: async (fields: object) => {
    server.lastRequestFields = fields
    return server.methods
  },
}))

const phone = vi.hoisted(() => ({ isIos: false }))
vi.mock('@/platform/system', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  // The flag is read at each call, so a test can change it before it mounts the form.
  isIos: () => phone.isIos,
}))

const onPay = vi.fn()
beforeEach(() => {
  // Tests that expect exactly one call would otherwise also count those of earlier tests.
  onPay.mockClear()
  phone.isIos = false
  feedback.toast = undefined
})

function mountPayForm(offer: Offer, methods: PayMethod[]) {
  server.methods = methods
  const container = document.createElement('div')
  // Vue treats `onPay` as the listener for the form's `pay` event, so the mock receives what the
  // form would pass to its parent.
  createApp(PayForm, { offer, onPay }).mount(container)
  return {
    tapButton(text: string) {
      const buttons = [...container.querySelectorAll('button')]
      // Part of the label is enough, and the first match wins: '支付宝' finds '支付宝支付'. A button that
      // does not exist makes the test fail here.
      buttons.find((button) => button.textContent?.includes(text))!.click()
    },
    getMethodLabels: () => [...container.querySelectorAll('[role=radio] span')].map((label) => label.textContent),
    getText: () => container.textContent,
  }
}

/** Mounts the form, and waits until the payment methods are loaded. */
async function openPayForm(offer: Offer, methods: PayMethod[]) {
  const form = mountPayForm(offer, methods)
  await waitForPromises()
  return form
}

/** The price in yuan, and the value in yuan of the beans that the user can spend. The server calls beans `integral`. */
const PRICE_INFO = { price: '12.50', countIntegral: 2 }

test('the payment methods always have the same order', async () => {
  const { getMethodLabels } = await openPayForm({ priceInfo: PRICE_INFO }, [
    PAY_METHOD.CARD,
    PAY_METHOD.ALIPAY,
    PAY_METHOD.WECHAT,
  ])
  expect(getMethodLabels()).toEqual(['微信支付', '支付宝支付', '快捷支付'])
})

test('a tap does nothing until the payment methods are loaded', async () => {
  // Uses `mountPayForm` directly, because `openPayForm` would already have waited for the methods.
  // The missing toast shows that loading is not mistaken for having no method at all.
  const { tapButton } = mountPayForm({ priceInfo: PRICE_INFO }, [PAY_METHOD.WECHAT])
  tapButton('立即支付')
  await waitForPromises()
  expect(onPay).not.toHaveBeenCalled()
  expect(feedback.toast).toBeUndefined()
})

test('beans are used unless the user deselects them', async () => {
  const { tapButton, getText } = await openPayForm({ priceInfo: PRICE_INFO }, [PAY_METHOD.ALIPAY, PAY_METHOD.WECHAT])
  tapButton('立即支付')
  // 12.50 minus beans worth 2 leaves 10.50. WeChat is preselected although the server names Alipay
  // first.
  expect(onPay).toHaveBeenLastCalledWith({ amount: '10.50', beans: '2', method: PAY_METHOD.WECHAT })

  tapButton('健康豆')
  tapButton('支付宝')
  // Vue updates the page asynchronously, so the full price is visible only after the next tick.
  await nextTick()
  expect(getText()).toContain('¥12.50')
  tapButton('立即支付')
  expect(onPay).toHaveBeenLastCalledWith({ amount: '12.50', beans: '0', method: PAY_METHOD.ALIPAY })
})

// The three offers cover how missing fields are filled in: a course gets the business id 0, while
// a column gets the content query type and an empty id. Values that the class brings along are
// sent unchanged.
test.each<{ product: string; offer: Omit<Offer, 'priceInfo'>; fields: object }>([
  {
    product: 'a course (with the business id 0)',
    offer: { queryType: QUERY_TYPE.COURSE },
    fields: { queryType: QUERY_TYPE.COURSE, businessId: 0 },
  },
  {
    product: 'a column (with an empty business id)',
    offer: { variant: 'column' },
    fields: { queryType: QUERY_TYPE.CONTENT, businessId: '' },
  },
  {
    product: 'a class (with its own business id)',
    offer: { variant: 'plain', queryType: QUERY_TYPE.CLASS, businessId: 35 },
    fields: { queryType: QUERY_TYPE.CLASS, businessId: 35 },
  },
])('the form requests the payment methods for $product', async ({ offer, fields }) => {
  await openPayForm({ ...offer, priceInfo: PRICE_INFO }, [PAY_METHOD.WECHAT])
  expect(server.lastRequestFields).toEqual(fields)
})

test('the cashier is not offered on iOS', async () => {
  phone.isIos = true
  const { getMethodLabels } = await openPayForm({ priceInfo: PRICE_INFO }, [PAY_METHOD.CASHIER, PAY_METHOD.ALIPAY])
  expect(getMethodLabels()).toEqual(['支付宝支付'])
})

test('a message appears if no payment method is available', async () => {
  phone.isIos = true
  // The filter for iOS removes the only method, so the list is empty although the server accepts
  // one.
  const { tapButton } = await openPayForm({ priceInfo: PRICE_INFO }, [PAY_METHOD.CASHIER]) // Not available on iOS.
  tapButton('立即支付')
  expect(onPay).not.toHaveBeenCalled()
  expect(feedback.toast?.text).toBe('当前未配置支付方式')
})

test('a team column is always paid with WeChat', async () => {
  const offer: Offer = { variant: 'team', priceInfo: { ...PRICE_INFO, validityDay: 365 } }
  // The server offers no methods here, yet the payment goes ahead with WeChat, so this variant
  // does not depend on the loaded list.
  const { tapButton, getText } = await openPayForm(offer, [])
  expect(getText()).toContain('有效期365天')
  tapButton('立即支付')
  expect(onPay).toHaveBeenCalledExactlyOnceWith({ amount: '10.50', beans: '2', method: PAY_METHOD.WECHAT })
})

test('no payment method is needed if beans cover the whole price', async () => {
  const { tapButton } = await openPayForm({ priceInfo: { price: '1.00', countIntegral: 5 } }, [])
  tapButton('立即支付')
  // Beans worth 5 are available, but only 1.00 is spent, since beans never exceed the price here.
  // The remaining amount is 0.00, and no method is passed on.
  expect(onPay).toHaveBeenCalledExactlyOnceWith({ amount: '0.00', beans: '1.00' })
})
