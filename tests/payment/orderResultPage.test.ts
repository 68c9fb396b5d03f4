/** The page that shows whether a payment was successful, except for courses. */

import { expect, test, vi } from 'vitest'
import { getCurrentPath, getOpenPages, push, type Params } from '@/navigation'
import CallResult from '@/pages/shoping/callResult/CallResult.vue'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { PAY_METHOD, QUERY_TYPE } from '@/services/purchase'
import { storedPayments } from '@/services/purchase/payments'
import { getUserId } from '@/store/session'
import { advanceTime, leaveAppAndReturn } from '../support/clock'
import { getSentFields, SERVER_ERROR, server } from './fakeServer'
import { getButtonTexts, getResultTitle, HOME_PAGE, setUpApp, storeAll, tapButton } from './realPages'
import { letAppReact } from './waits'

const RESULT_PAGE = 'pages/shoping/callResult/CallResult'

// Registers the real component under its path, so that `push` can open it in the tests below.
setUpApp({ [RESULT_PAGE]: CallResult })

/** What the paying page has stored for the result page. */
const STORED_ORDER = {
  payOrderNo: 'N1',
  payOrderId: 5,
  payType: PAY_METHOD.WECHAT,
  queryType: QUERY_TYPE.CLASS_AGAIN,
  businessId: 35,
}

/** Leaves the app and returns to it, which shows the page again. */
async function showPageAgain() {
  await leaveAppAndReturn()
  // Returning triggers a new request. Its answer has to be processed before a test reads the page.
  await letAppReact()
}

test('the page asks for the result whenever it is shown, until the order is paid', async () => {
  storeAll(STORED_ORDER)
  // The three answers used here lead to three different titles. An error leaves the result open,
  // "NOTPAY" means failure, and "SUCCESS" is final.
  server.responses.orderPayQuery = SERVER_ERROR
  await push(RESULT_PAGE)
  await letAppReact()
  expect(getResultTitle()).toBe('支付结果确认中')
  // Without an answer the result is still open, so the stored values must survive for another
  // attempt.
  expect(storage.get('queryType')).toBe(STORED_ORDER.queryType)

  server.responses.orderPayQuery = 'NOTPAY'
  await tapButton('重新查询')
  expect(getResultTitle()).toBe('支付失败')
  // Other pages must not use these values again. This page keeps them for its next requests.
  expect(storage.get('queryType')).toBeUndefined()
  expect(storage.get('businessId')).toBeUndefined()

  server.responses.orderPayQuery = 'SUCCESS'
  await showPageAgain()
  expect(getResultTitle()).toBe('支付成功')
  // One request came from opening the page, one from the button and one from returning to the app.
  expect(getSentFields('orderPayQuery')).toHaveLength(3)

  await showPageAgain()
  expect(getSentFields('orderPayQuery'), 'no request after the order is paid').toHaveLength(3)
  // The third request was sent after the storage had been cleared, so this also proves that the
  // page kept its own copy. The numbers are compared as strings because that is how the fields are
  // sent.
  for (const fields of getSentFields('orderPayQuery')) {
    expect(fields).toMatchObject({
      orderNO: STORED_ORDER.payOrderNo,
      payType: String(STORED_ORDER.payType),
      queryType: String(STORED_ORDER.queryType),
      businessId: String(STORED_ORDER.businessId),
    })
  }
})

test('an order that is paid after all no longer counts as unpaid, even before the server confirms the payment', async () => {
  storeAll(STORED_ORDER)
  server.responses.orderPayQuery = 'NOTPAY'
  await push(RESULT_PAGE)
  await letAppReact()
  expect(getResultTitle()).toBe('支付失败')

  // Another part of the app now records that order "N1" is paid. The order number links this
  // record to the order on the page.
  storedPayments.put({
    createdAt: Date.now(),
    userId: getUserId(),
    state: 'paid',
    purpose: 'offlineClass',
    product: { kind: 'class', id: STORED_ORDER.businessId },
    orderNo: STORED_ORDER.payOrderNo,
    method: STORED_ORDER.payType,
    target: '/',
    pageUrl: '/',
  })
  await showPageAgain()
  // The server still answers "NOTPAY", so the page can't claim success. But the stored payment
  // outweighs that answer, and the title goes from failed to pending.
  expect(getResultTitle()).toBe('支付结果确认中')
})

/**
 * These values belong to an order for lodging. They may still be in the storage when the user buys
 * something else, so the page has to go by `queryType` and not by their presence.
 */
const LODGING_FIELDS = { accMealTicketId: 7, accMealProjectKey: 'ai' }

/** The page shows the result for a class if the query contains this parameter, even if it is empty. */
const CLASS_QUERY = { offlineTicket: '' }

/**
 * One product with one outcome. `stored` and `query` are the two inputs of the page, and the
 * remaining fields after `serverStatus` are what it must show and where it must lead.
 */
interface ResultCase {
  product: string
  stored: Record<string, unknown>
  query?: Params
  /** What the server says about the payment. */
  serverStatus: 'SUCCESS' | 'NOTPAY'
  title: string
  buttons: string[]
  /** The page that the first button opens. */
  nextPage: string
  /**
   * If this is missing, the next page must open without any parameters.
   */
  nextQuery?: Record<string, string>
}
// If the query contains a `state`, the page shows that, and ignores what the server says. So these cases have the
// opposite `serverStatus`.
test.each<ResultCase>([
  {
    product: 'goods',
    stored: { ...STORED_ORDER, queryType: QUERY_TYPE.GOODS },
    serverStatus: 'SUCCESS',
    title: '支付成功',
    buttons: ['查看订单详情', '返回首页'],
    nextPage: 'pages/shoping/orderDetail/OrderDetail',
    nextQuery: { orderId: '5' },
  },
  {
    product: 'goods, if an earlier order for lodging is still stored',
    stored: { ...STORED_ORDER, ...LODGING_FIELDS, queryType: QUERY_TYPE.GOODS },
    query: { state: 'true' },
    serverStatus: 'NOTPAY',
    title: '支付成功',
    buttons: ['查看订单详情', '返回首页'],
    nextPage: 'pages/shoping/orderDetail/OrderDetail',
    nextQuery: { orderId: '5' },
  },
  {
    product: 'lodging',
    stored: { ...STORED_ORDER, ...LODGING_FIELDS, queryType: QUERY_TYPE.LODGING },
    serverStatus: 'SUCCESS',
    title: '支付成功',
    buttons: ['查看订单详情', '返回首页'],
    nextPage: 'pages/profile/aiShortVideo/AccMealOrderDetail',
    nextQuery: { ticketId: '7' },
  },
  {
    product: 'a training that is not paid',
    stored: STORED_ORDER,
    query: { state: 'false', trainTicket: 1 },
    serverStatus: 'SUCCESS',
    title: '支付失败',
    buttons: ['返回首页'],
    nextPage: HOME_PAGE,
  },
  {
    product: 'a class',
    stored: { ...STORED_ORDER, payOrderType: 2, payOrderActivityId: 4 },
    query: { ...CLASS_QUERY, state: 'true' },
    serverStatus: 'NOTPAY',
    title: '报名成功',
    buttons: ['查看门票'],
    nextPage: 'pages/profile/offlineTicketDetail/OfflineTicketDetail',
    nextQuery: { orderId: '5', orderType: '2', type: '2', activityId: '4' },
  },
  {
    product: 'a class that is not paid',
    stored: STORED_ORDER,
    query: { ...CLASS_QUERY, state: 'false' },
    serverStatus: 'SUCCESS',
    title: '报名失败',
    buttons: ['重新购买'],
    nextPage: HOME_PAGE,
  },
])('the page shows the result and the next pages for $product', async (result) => {
  // The storage and the server's answer must be ready before the page opens, because it reads both
  // while it loads.
  storeAll(result.stored)
  server.responses.orderPayQuery = result.serverStatus
  await push(RESULT_PAGE, result.query)
  await letAppReact()
  expect(getResultTitle()).toBe(result.title)
  // Compares the whole list, so an extra button or another order of the buttons fails too.
  expect(getButtonTexts()).toEqual(result.buttons)

  await tapButton(result.buttons[0])
  expect(getCurrentPath()).toBe(result.nextPage)
  expect(getOpenPages().at(-1)!.query).toEqual(result.nextQuery ?? {})
  expect(storage.get('accMealTicketId'), 'must not affect the next result').toBeUndefined()
})

test('the page for lodging opens by itself after the payment for a training', async () => {
  const LODGING_PAGE = 'pages/profile/accMealOrder/AccMealOrder'
  // The same number appears in the stored context and in the address of the next page, so both
  // speak of one ticket.
  const ticketId = 8
  storeAll({
    ...STORED_ORDER,
    trainingPaymentContext: { ticketId, orderCode: 'N1', nextUrl: `/${LODGING_PAGE}?ticketId=${ticketId}` },
  })
  server.responses = {
    orderPayQuery: 'SUCCESS',
    getTrainingTicketUserStatus: { hasPaidTicket: true },
  }
  await push(RESULT_PAGE, { state: 'true', trainTicket: 1 })
  // Checked right after opening, before the timer has run: the page shows no result at all, since
  // it is about to be replaced.
  expect(getResultTitle()).toBeUndefined()
  expect(getSentFields('queryContestedRoleList'), 'the page is about to close').toEqual([])

  // The page changes only after a short delay, so the clock has to be moved on by hand.
  await advanceTime(100)
  expect(getCurrentPath()).toBe(LODGING_PAGE)
})

test('a user from a live room can return to the room', async () => {
  // The stored `reentryUrl` has no parameters. The address expected at the end shows that the page
  // joins this app address, "#", the path of the room and the `liveId` of the context.
  const LIVE_APP = 'https://live.example/live-web/'
  storeAll({
    LiveTradeReentryContext: {
      liveId: '9',
      goodsId: '5',
      reentryUrl: '/pages/live/detail/index',
      returnUrl: LIVE_APP,
      timestamp: Date.now(),
    },
  })
  // Replaces the real call, so no window opens and the test can read the address that was passed.
  const openWindow = vi.spyOn(window, 'open').mockReturnValue(null)
  await push(RESULT_PAGE, { state: 'true' })
  document.querySelector<HTMLElement>('.return-button')!.click()
  await letAppReact()
  expect(openWindow.mock.lastCall![0]).toContain(`${LIVE_APP}#/pages/live/detail/index?liveId=9`)
})

test('a user who has paid for a class can apply for a role in it', async () => {
  // Both helpers look at the open dialogs anew on each call, because the list changes as dialogs
  // open and close.
  const getDialogTitles = () => feedback.dialogs.map(({ title }) => title)
  const confirmDialog = () => feedback.dialogs[0].close({ confirmed: true, value: '' })
  storeAll(STORED_ORDER)
  server.responses = {
    orderPayQuery: 'SUCCESS',
    // The roles, such as class president, for which the user can apply.
    queryContestedRoleList: [{ id: 3, name: '班长', description: '带头' }],
  }
  await push(RESULT_PAGE)
  await letAppReact()
  expect(getDialogTitles()).toEqual(['班委选拔'])

  confirmDialog()
  await letAppReact()
  // No role has been chosen yet, so this attempt must end in a message.
  await tapButton('提交')
  expect(feedback.toast?.text).toBe('请选择职位')

  const roleSelect = document.querySelector('select')!
  roleSelect.selectedIndex = 1 // The first option only asks the user to choose.
  // Setting `selectedIndex` from code fires no event. Without this one, the page would not notice
  // the choice.
  roleSelect.dispatchEvent(new Event('change'))
  await letAppReact()
  await tapButton('提交')
  // `toMatchObject` also compares the length of the list, so the first attempt without a role must
  // not have sent anything. The order id is the stored `payOrderId`, and "3" is the id of the only
  // role on offer.
  expect(getSentFields('submitCampaignFor')).toMatchObject([{ orderId: '5', roleId: '3' }])
  expect(getDialogTitles()).toEqual(['提交成功'])
})
