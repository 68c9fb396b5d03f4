import { beforeEach, describe, expect, test } from 'vitest'
import { formatRoute, topPage } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { LOGIN_PAGE } from '@/store/loginPage'
import { openCheckoutPage } from './checkoutPage'
import { EBOOK } from './seedData'
import { answerDialog, connectToShop, getToastText, waitForNavigation, waitForServer } from './shopUser'

/** The user orders an e-book, and pays with beans. After a lost response, it must not be ordered twice by accident. */

let shop: ReturnType<typeof connectToShop>
beforeEach(() => {
  shop = connectToShop('teamLeader')
})

type CheckoutPage = Awaited<ReturnType<typeof openCheckoutPage>>
const payWithBeans = ({ purchase }: CheckoutPage) => purchase.pay({ amount: '0' })
const countSentOrders = () => shop.getSentFields('generateGoodsOrder').length

test('an order that has not reached the server is sent again without a question', async () => {
  const page = await openCheckoutPage(EBOOK.skuId)
  shop.loseRequests('generateGoodsOrder')
  await payWithBeans(page)
  shop.endProblems()
  void payWithBeans(page)
  await waitForNavigation()
  expect(feedback.dialogs).toEqual([])
  expect(countSentOrders()).toBe(2)
})

describe('if the response to an order was lost', () => {
  let page: CheckoutPage
  beforeEach(async () => {
    page = await openCheckoutPage(EBOOK.skuId)
    shop.loseResponses('generateGoodsOrder')
    await payWithBeans(page)
    shop.endProblems()
  })

  test('nothing is sent while the user’s orders cannot be loaded', async () => {
    shop.loseRequests('getOrderList')
    await payWithBeans(page)
    expect(countSentOrders()).toBe(1)
  })

  test('the user is asked, and can look at the order', async () => {
    void payWithBeans(page)
    await answerDialog('cancel')
    await waitForNavigation()
    expect(countSentOrders()).toBe(1)
    expect(formatRoute(topPage.value!)).toMatch(/OrderDetail\?orderId=\d+/)
  })

  test('the user is asked on a new page as well, and can order the goods again', async () => {
    const newPage = await openCheckoutPage(EBOOK.skuId)
    void payWithBeans(newPage)
    await waitForServer()
    expect(countSentOrders()).toBe(1)
    await answerDialog('confirm')
    expect(countSentOrders()).toBe(2)
  })
})

test('an order that the server has rejected for a missing login is sent again without a question', async () => {
  shop.loseRequests('getOrderList')
  const page = await openCheckoutPage(EBOOK.skuId)
  shop.endProblems()
  shop.rejectRequests('generateGoodsOrder', { code: 9, msg: '无token信息' })
  await payWithBeans(page)
  expect(countSentOrders()).toBe(1)
  expect(getToastText()).toBe('请先登录')
  expect(topPage.value?.path).toBe(LOGIN_PAGE)

  shop.endProblems()
  void payWithBeans(page)
  await waitForNavigation()
  expect(feedback.dialogs).toEqual([])
  expect(countSentOrders()).toBe(2)
})
