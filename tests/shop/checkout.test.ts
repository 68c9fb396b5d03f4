import { describe, expect, test } from 'vitest'
import { NO_ADDRESS_ID } from '@/apis/records/shop'
import { back, formatRoute, push, topPage } from '@/navigation'
import { useOrderPreview } from '@/pages/shoping/placeOrders/useOrderPreview'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { PAY_METHOD } from '@/services/purchase'
import { getAllAddresses } from '../../server/database/shop/addresses'
import { getGoods } from '../../server/database/shop/goods'
import { advanceTime } from '../support/clock'
import { openCheckoutPage } from './checkoutPage'
import { EBOOK, HANGZHOU, PLATE, URUMQI } from './seedData'
import {
  answerDialog,
  connectToShop,
  getToastText,
  openPage,
  returnToApp,
  waitForNavigation,
  waitForServer,
} from './shopUser'

describe('the address of an order', () => {
  /** The user has only the remote address, which isn't the default. */
  async function openWithRemoteAddress() {
    const shop = connectToShop()
    const remoteAddress = getAllAddresses(shop.db).find(({ addressId }) => addressId === URUMQI.addressId)!
    getAllAddresses(shop.db).splice(0, Infinity, remoteAddress)
    const page = await openCheckoutPage(PLATE.skuId, { newAddressId: NO_ADDRESS_ID })
    /** The user adds an address near the shop, on another phone. */
    function addNearAddress() {
      getAllAddresses(shop.db).push({ ...remoteAddress, addressId: HANGZHOU.addressId, provinceCode: 33 })
    }
    return { shop, page, addNearAddress }
  }
  const REMOTE_DELIVERY = { addressId: URUMQI.addressId, freight: 18.5 }

  test('is any address of the user, if there is no default one', async () => {
    const { page } = await openWithRemoteAddress()
    expect(page.getDelivery()).toEqual(REMOTE_DELIVERY)
  })

  test('stays the same if the freight for another one cannot be loaded', async () => {
    const { shop, page, addNearAddress } = await openWithRemoteAddress()
    addNearAddress()
    shop.loseRequests('getConfirmAnOrderTemplate')
    await page.chooseAddress(HANGZHOU.addressId)
    expect(getToastText()).toBe('网络异常，请稍后再试!')
    expect(page.getDelivery()).toEqual(REMOTE_DELIVERY)
  })

  test('stays the one that the user has just saved, even if the amounts for the previous one arrive late', async () => {
    const shop = connectToShop()
    const page = await openCheckoutPage(PLATE.skuId, { newAddressId: URUMQI.addressId })
    shop.delayRequests('getConfirmAnOrderTemplate', 1000)
    void page.reloadPreview()
    void push('pages/shoping/address/Address')
    await waitForNavigation()
    page.chooseValue({ newAddressId: HANGZHOU.addressId, fromSaveAddress: true })
    await advanceTime(1000)
    shop.endProblems()
    void back()
    await waitForNavigation()
    expect(page.getDelivery()).toEqual({ addressId: HANGZHOU.addressId, freight: PLATE.freight })
  })

  test('cannot be used for a payment until its freight has loaded', async () => {
    const { shop, page, addNearAddress } = await openWithRemoteAddress()
    addNearAddress()
    shop.loseRequests('getConfirmAnOrderTemplate')
    page.chooseValue({ newAddressId: HANGZHOU.addressId, fromSaveAddress: true })
    await returnToApp()
    await page.pay()
    expect(page.purchase.sheetOffer).toBeUndefined()

    shop.endProblems()
    await page.reloadPreview()
    await page.pay()
    expect(page.getDelivery()).toEqual({ addressId: HANGZHOU.addressId, freight: PLATE.freight })
    // The plate for 50 yuan and the freight of 8.50, without the user's 30 beans.
    expect(page.purchase.sheetOffer?.priceInfo.price).toBe('28.5')
  })
})

describe('when the user pays', () => {
  test('a freight that has changed meanwhile is shown, and nothing is ordered', async () => {
    const { db } = connectToShop()
    const page = await openCheckoutPage(PLATE.skuId, { newAddressId: URUMQI.addressId })
    getGoods(db, PLATE.goodsId).freightCents = 500 // The delivery to Ürümqi costs 10 yuan more.
    await page.purchase.pay({ method: PAY_METHOD.CARD })
    await waitForServer()
    expect(page.getDelivery()).toEqual({ addressId: URUMQI.addressId, freight: 15 })
    expect(page.placedOrder.value).toBeUndefined()
  })

  test('goods that the shop no longer sends to the address are marked, and nothing is ordered', async () => {
    const { db, getSentFields } = connectToShop()
    const page = await openCheckoutPage(PLATE.skuId, { newAddressId: URUMQI.addressId })
    getGoods(db, PLATE.goodsId).excludesRemoteProvinces = true
    await page.purchase.pay({ method: PAY_METHOD.CARD })
    expect(feedback.dialogs[0].text).toContain('不支持配送')

    await answerDialog('confirm')
    expect(page.order.value!.goods[0].isDelivery).toBe(false)
    expect(page.placedOrder.value).toBeUndefined()
    expect(getSentFields('generateGoodsOrder')).toHaveLength(1)
  })
})

test('virtual goods are ordered without an address, and an ordinary order names no live room', async () => {
  const { getSentFields } = connectToShop('teamLeader')
  storage.set('LiveTradeContext', { traceId: 'of an earlier purchase' })
  const { purchase } = await openCheckoutPage(EBOOK.skuId)
  void purchase.pay({ amount: '0' })
  await waitForNavigation()
  const [order] = getSentFields('generateGoodsOrder')
  expect(order.integral).toBe(String(EBOOK.price))
  expect(order).not.toHaveProperty('addressId')
  expect(order).not.toHaveProperty('traceId')
  expect(getSentFields('getAddressList')).toEqual([])
  expect(formatRoute(topPage.value!)).toContain('CallResult?state=true&orderId=')
})

test('if the stored order is damaged, the page says so and requests nothing', async () => {
  const { getSentFields } = connectToShop()
  localStorage.setItem('GoodsOrderInfos', '{"type":1,')
  const { previewRequest } = await openPage('pages/shoping/placeOrders/PlaceOrders', useOrderPreview)
  expect(previewRequest.errorMessage.value).toBe('订单信息获取失败，请刷新重试')
  expect(getSentFields('confirmGoodsOrder')).toEqual([])
})
