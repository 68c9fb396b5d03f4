/** What the checkout page orders, and when it orders nothing. The tests for its address are in a file of their own. */

import { describe, expect, test } from 'vitest'
import { back, formatRoute, push, topPage } from '@/navigation'
import { useOrderPreview } from '@/pages/shoping/placeOrders/useOrderPreview'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { PAY_METHOD } from '@/services/purchase'
import { getProduct, getSku } from '../../server/database/shop/products'
import { openCheckoutPage, payWithBeans } from './checkoutPage'
import { startMockShop } from './mockShop'
import { EBOOK, HANGZHOU, PLATE, REMOTE_SURCHARGE, URUMQI } from './seedData'
import { answerDialog, openPage, waitForNavigation, waitForServer } from './shopUser'

describe('when the user pays', () => {
  test('if the freight has changed since the page was opened, the new one is shown, and nothing is ordered', async () => {
    const { db } = startMockShop()
    const page = await openCheckoutPage(PLATE.skuId, { newAddressId: URUMQI.addressId })
    // The server calculates in cents and the page shows yuan, so these 500 become the 5 in the
    // expected freight. The change comes after the page has loaded its preview, which therefore
    // still holds the old freight when the user pays.
    getProduct(db, PLATE.goodsId).freightCents = 500
    await page.purchase.pay({ method: PAY_METHOD.CARD })
    // `pay` has already ended here, but the page may still be loading the new freight.
    await waitForServer()
    expect(page.getDelivery()).toEqual({ addressId: URUMQI.addressId, freight: 5 + REMOTE_SURCHARGE })
    expect(page.isOrderPlaced.value).toBe(false)
  })

  test('a higher price stops each attempt, and the user is only told while the page is on top', async () => {
    const { db, getSentFields } = startMockShop()
    const page = await openCheckoutPage(PLATE.skuId, { newAddressId: HANGZHOU.addressId })
    // Adds 10 yuan, so the 28.5 passed to `pay` below is the amount from before the increase: 50
    // for the plate plus 8.50 freight, minus 30 paid with beans.
    getSku(db, PLATE.skuId).priceCents += 1000
    // Not awaited, so that the next page is opened while the attempt is still running. The result
    // then arrives when the checkout page is no longer on top, and no dialog may appear over the
    // other page.
    void page.purchase.pay({ method: PAY_METHOD.WECHAT, amount: '28.5' })
    void push('pages/shop/Shop')
    await waitForNavigation()
    expect(feedback.dialogs).toEqual([])

    void back()
    await waitForNavigation()
    // Still passes the old amount, so this attempt must be stopped like the first one. This time
    // the page is on top, and the user is told the new amount.
    void page.purchase.pay({ method: PAY_METHOD.WECHAT, amount: '28.5' })
    await waitForServer()
    // The plate costs 60 yuan now, and the freight 8.50. The user's beans pay 30 yuan.
    expect(feedback.dialogs[0].text).toBe('订单金额为¥38.5，请核对后再支付')
    // The two attempts together cause a single order request, and neither of them gets as far as a
    // payment request.
    expect(getSentFields('generateGoodsOrder')).toHaveLength(1)
    expect(getSentFields('shopOrderPay')).toEqual([])
  })

  test('goods that the shop no longer sends to the address are marked, and nothing is ordered', async () => {
    const { db, getSentFields } = startMockShop()
    const page = await openCheckoutPage(PLATE.skuId, { newAddressId: URUMQI.addressId })
    // Set only after the page has opened, so the preview was loaded while the plate could still be
    // sent to Ürümqi. The restriction first shows up when the user pays.
    getProduct(db, PLATE.goodsId).excludesRemoteProvinces = true
    await page.purchase.pay({ method: PAY_METHOD.CARD })
    expect(feedback.dialogs[0].text).toContain('不支持配送')

    await answerDialog('confirm')
    expect(page.preview.value!.goods[0].isDelivery).toBe(false)
    expect(page.isOrderPlaced.value).toBe(false)
    expect(getSentFields('generateGoodsOrder'), 'only the order that the server has not accepted').toHaveLength(1)
  })
})

test('virtual goods are ordered without an address', async () => {
  const { getSentFields } = startMockShop()
  // Not awaited, because a successful payment only ends after the result page has opened.
  void payWithBeans(await openCheckoutPage(EBOOK.skuId))
  await waitForNavigation()
  const [order] = getSentFields('generateGoodsOrder')
  // The beans are sent as a string and cover the whole price, which is why `payWithBeans` passes
  // an amount of 0.
  expect(order.integral).toBe(String(EBOOK.price))
  expect(order).not.toHaveProperty('addressId')
  expect(getSentFields('getAddressList')).toEqual([])
  expect(formatRoute(topPage.value!)).toContain('CallResult?state=true&orderId=')
})

test('an ordinary order does not contain the trace id of an earlier visit to a live room', async () => {
  const { getSentFields } = startMockShop()
  // Has to be stored before the order is placed, as a leftover that the app could pick up by
  // mistake.
  storage.set('LiveTradeOrderContext', { traceId: 'of an earlier visit' })
  void payWithBeans(await openCheckoutPage(EBOOK.skuId))
  await waitForNavigation()
  const [order] = getSentFields('generateGoodsOrder')
  expect(order).not.toHaveProperty('traceId')
})

test('if the stored order cannot be read, the page says so and requests nothing', async () => {
  const { getSentFields } = startMockShop()
  // Written directly to `localStorage`, because the text must not be valid JSON: the object breaks
  // off after its first property.
  localStorage.setItem('GoodsOrderInfos', '{"type":1,')
  // Opens the page without `openCheckoutPage`, which would replace the broken entry with a valid
  // order under the same key.
  const { previewRequest } = await openPage('pages/shoping/placeOrders/PlaceOrders', useOrderPreview)
  expect(previewRequest.errorMessage.value).toBe('订单信息获取失败，请刷新重试')
  expect(getSentFields('confirmGoodsOrderAnywhere')).toEqual([])
})
