import { describe, expect, test } from 'vitest'
import { NO_ADDRESS_ID } from '@/apis/records/shopAddresses'
import { back, formatRoute, push, topPage } from '@/navigation'
import { setPageLoader } from '@/navigation/pageCode'
import { useOrderPreview } from '@/pages/shoping/placeOrders/useOrderPreview'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { PAY_METHOD } from '@/services/purchase'
import { getAllAddresses } from '../../server/database/shop/addresses'
import { getProduct, getSku } from '../../server/database/shop/products'
import { advanceTime } from '../support/clock'
import { openCheckoutPage, payWithBeans } from './checkoutPage'
import { startMockShop } from './mockShop'
import { EBOOK, HANGZHOU, PLATE, URUMQI } from './seedData'
import { answerDialog, getToastText, openPage, returnToApp, waitForNavigation, waitForServer } from './shopUser'

describe('the address of an order', () => {
  /** The address page passes this to `chooseValue` after the user has saved the address there. */
  const RESULT_OF_SAVING = { newAddressId: HANGZHOU.addressId, fromSaveAddress: true } as const
  const REMOTE_DELIVERY = { addressId: URUMQI.addressId, freight: 18.5 }

  /** Opens the checkout for a user whose only address is in a remote province, and isn't the default one. */
  async function openWithRemoteAddress() {
    const shop = startMockShop()
    const addresses = getAllAddresses(shop.db)
    const remoteAddress = addresses.find(({ addressId }) => addressId === URUMQI.addressId)!
    const nearbyAddress = addresses.find(({ addressId }) => addressId === HANGZHOU.addressId)!
    addresses.splice(0, addresses.length, remoteAddress)
    const page = await openCheckoutPage(PLATE.skuId, { newAddressId: NO_ADDRESS_ID })
    /** The user adds an address near the shop, on another phone. */
    function addNearbyAddress() {
      addresses.push({ ...nearbyAddress, isDefault: false })
    }
    return { shop, page, addNearbyAddress }
  }

  test('is another address of the user, if none is the default', async () => {
    const { page } = await openWithRemoteAddress()
    expect(page.getDelivery()).toEqual(REMOTE_DELIVERY)
  })

  test('stays the same if the freight for another one cannot be loaded', async () => {
    const { shop, page, addNearbyAddress } = await openWithRemoteAddress()
    addNearbyAddress()
    shop.dropRequests('getConfirmAnOrderTemplate')
    await page.chooseAddress(HANGZHOU.addressId)
    expect(getToastText()).toBe('网络异常，请稍后再试!')
    expect(page.getDelivery()).toEqual(REMOTE_DELIVERY)
  })

  test('is the one that the user has just saved, even if the amounts for the previous one arrive late', async () => {
    const shop = startMockShop()
    const page = await openCheckoutPage(PLATE.skuId, { newAddressId: URUMQI.addressId })
    shop.delayRequests('getConfirmAnOrderTemplate', 1000)
    void page.reloadPreview()
    void push('pages/shoping/address/Address')
    await waitForNavigation()
    page.chooseValue(RESULT_OF_SAVING)
    await advanceTime(1000)
    shop.clearFaults()
    void back()
    await waitForNavigation()
    expect(page.getDelivery()).toEqual({ addressId: HANGZHOU.addressId, freight: PLATE.freight })
  })

  test('cannot be used for a payment until its freight has loaded', async () => {
    const { shop, page, addNearbyAddress } = await openWithRemoteAddress()
    addNearbyAddress()
    shop.dropRequests('getConfirmAnOrderTemplate')
    page.chooseValue(RESULT_OF_SAVING)
    await returnToApp()
    await page.pay()
    expect(page.purchase.sheetOffer).toBeUndefined()

    shop.clearFaults()
    await page.reloadPreview()
    await page.pay()
    expect(page.getDelivery()).toEqual({ addressId: HANGZHOU.addressId, freight: PLATE.freight })
    // 50 yuan for the plate and 8.50 for the freight, minus the 30 yuan that the user's beans pay.
    expect(page.purchase.sheetOffer?.priceInfo.price).toBe('28.5')
  })
})

describe('when the user pays', () => {
  test('a freight that has changed meanwhile is shown, and nothing is ordered', async () => {
    const { db } = startMockShop()
    const page = await openCheckoutPage(PLATE.skuId, { newAddressId: URUMQI.addressId })
    getProduct(db, PLATE.goodsId).freightCents = 500 // The delivery to Ürümqi costs 10 yuan more.
    await page.purchase.pay({ method: PAY_METHOD.CARD })
    await waitForServer()
    expect(page.getDelivery()).toEqual({ addressId: URUMQI.addressId, freight: 15 })
    expect(page.isOrderPlaced.value).toBe(false)
  })

  test('a higher price stops each attempt, even if the page of the order could not be opened', async () => {
    const { db, getSentFields } = startMockShop()
    const page = await openCheckoutPage(PLATE.skuId, { newAddressId: HANGZHOU.addressId })
    getSku(db, PLATE.skuId).priceCents += 1000
    // The plate costs 60 yuan now, and the freight 8.50. The user's beans pay 30 yuan.
    const warning = '订单金额为¥38.5，请核对后再支付'
    setPageLoader(async () => Promise.reject(new Error('offline')))
    void page.purchase.pay({ method: PAY_METHOD.WECHAT, amount: '28.5' })
    await waitForServer()
    expect(feedback.dialogs[0].text).toBe(warning)
    await answerDialog('confirm')
    await waitForNavigation()

    void page.purchase.pay({ method: PAY_METHOD.WECHAT, amount: '28.5' })
    await waitForServer()
    expect(feedback.dialogs[0].text).toBe(warning)
    expect(getSentFields('generateGoodsOrder')).toHaveLength(1)
    expect(getSentFields('shopOrderPay')).toEqual([])
  })

  test('goods that the shop no longer sends to the address are marked, and nothing is ordered', async () => {
    const { db, getSentFields } = startMockShop()
    const page = await openCheckoutPage(PLATE.skuId, { newAddressId: URUMQI.addressId })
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
  void payWithBeans(await openCheckoutPage(EBOOK.skuId))
  await waitForNavigation()
  const [order] = getSentFields('generateGoodsOrder')
  expect(order.integral).toBe(String(EBOOK.price))
  expect(order).not.toHaveProperty('addressId')
  expect(getSentFields('getAddressList')).toEqual([])
  expect(formatRoute(topPage.value!)).toContain('CallResult?state=true&orderId=')
})

test('an ordinary order does not contain the trace id of an earlier visit to a live room', async () => {
  const { getSentFields } = startMockShop()
  storage.set('LiveTradeContext', { traceId: 'of an earlier visit' })
  void payWithBeans(await openCheckoutPage(EBOOK.skuId))
  await waitForNavigation()
  const [order] = getSentFields('generateGoodsOrder')
  expect(order).not.toHaveProperty('traceId')
})

test('if the stored order cannot be read, the page says so and requests nothing', async () => {
  const { getSentFields } = startMockShop()
  localStorage.setItem('GoodsOrderInfos', '{"type":1,')
  const { previewRequest } = await openPage('pages/shoping/placeOrders/PlaceOrders', useOrderPreview)
  expect(previewRequest.errorMessage.value).toBe('订单信息获取失败，请刷新重试')
  expect(getSentFields('confirmGoodsOrder')).toEqual([])
})
