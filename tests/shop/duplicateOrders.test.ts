/**
 * The user orders an e-book, and pays with beans. After a lost response, it must not be ordered twice by accident.
 *
 * The tests only await `payWithBeans` where the order fails. Where it succeeds, or the app asks the user,
 * `payWithBeans` only ends after the next page has opened, or the user has answered the dialog.
 */

import { beforeEach, describe, expect, test } from 'vitest'
import { formatRoute, topPage } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { LOGIN_PAGE } from '@/navigation/appConfig'
import { openCheckoutPage, payWithBeans, type CheckoutPage } from './checkoutPage'
import { startMockShop, type MockShop } from './mockShop'
import { EBOOK } from './seedData'
import { answerDialog, getToastText, waitForNavigation, waitForServer } from './shopUser'

let shop: MockShop
beforeEach(() => {
  shop = startMockShop()
})

const countOrderRequests = () => shop.getSentFields('generateGoodsOrder').length

describe('without a question to the user', () => {
  test('an order that has not reached the server is sent again', async () => {
    const page = await openCheckoutPage(EBOOK.skuId)
    shop.dropRequests('generateGoodsOrder')
    await payWithBeans(page)
    shop.clearFaults()
    void payWithBeans(page)
    await waitForNavigation()
    expect(feedback.dialogs).toEqual([])
    expect(countOrderRequests()).toBe(2)
  })

  test('an order that the server has rejected for a missing login is sent again', async () => {
    // To find out whether an order was placed, the app compares the user's orders with those from before. Here, it
    // could not load the earlier ones. So it only knows from the rejection that no order was placed.
    shop.dropRequests('getOrderList')
    const page = await openCheckoutPage(EBOOK.skuId)
    shop.clearFaults()
    shop.rejectRequests('generateGoodsOrder', { code: 9, msg: '无token信息' }) // The server's code for a missing login.
    await payWithBeans(page)
    expect(countOrderRequests()).toBe(1)
    expect(getToastText()).toBe('请先登录')
    expect(topPage.value?.path).toBe(LOGIN_PAGE)

    shop.clearFaults()
    void payWithBeans(page)
    await waitForNavigation()
    expect(feedback.dialogs).toEqual([])
    expect(countOrderRequests()).toBe(2)
  })
})

describe('if the response to an order was lost', () => {
  let page: CheckoutPage
  beforeEach(async () => {
    page = await openCheckoutPage(EBOOK.skuId)
    shop.dropResponses('generateGoodsOrder')
    await payWithBeans(page)
    shop.clearFaults()
  })

  test('the order is not sent again while the user’s orders cannot be loaded', async () => {
    shop.dropRequests('getOrderList')
    await payWithBeans(page)
    expect(countOrderRequests()).toBe(1)
  })

  test('the user is asked, and can look at the order', async () => {
    void payWithBeans(page)
    await answerDialog('cancel') // This button opens the order.
    await waitForNavigation()
    expect(countOrderRequests()).toBe(1)
    expect(formatRoute(topPage.value!)).toMatch(/OrderDetail\?orderId=\d+/)
  })

  test('the user is asked on a new page as well, and can order the goods again', async () => {
    const newPage = await openCheckoutPage(EBOOK.skuId)
    void payWithBeans(newPage)
    await waitForServer()
    expect(countOrderRequests()).toBe(1)
    await answerDialog('confirm')
    expect(countOrderRequests()).toBe(2)
  })
})
