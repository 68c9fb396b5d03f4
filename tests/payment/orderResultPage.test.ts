import { expect, test, vi } from 'vitest'
import { getCurrentRoute, getOpenPages, push, type Params } from '@/navigation'
import CallResult from '@/pages/shoping/callResult/CallResult.vue'
import { withAppInBackground } from '@/platform/appState'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { PAY_METHOD, QUERY_TYPE } from '@/services/purchase'
import { advanceTime } from '../support/clock'
import {
  getButtonTexts,
  getRequests,
  getResultTitle,
  HOME_PAGE,
  HttpError,
  letPageReact,
  server,
  storeAll,
  tapButton,
  usePages,
} from './realPages'

const RESULT_PAGE = 'pages/shoping/callResult/CallResult'
const LODGING_PAGE = 'pages/profile/accMealOrder/AccMealOrder'

usePages({ [RESULT_PAGE]: CallResult })

/** What the paying page has stored for the result page. */
const STORED_ORDER = {
  payOrderNo: 'N1',
  payOrderId: 5,
  payType: PAY_METHOD.WECHAT,
  queryType: QUERY_TYPE.CLASS_AGAIN,
  businessId: 35,
}
const PAYMENT_QUERY = '/orderPayQuery'

test('the page asks for the result whenever it is shown, until the order is paid', async () => {
  storeAll(STORED_ORDER)
  server.responses[PAYMENT_QUERY] = new HttpError(500)
  await push(RESULT_PAGE)
  await letPageReact()
  expect(getResultTitle()).toBe('支付结果确认中')
  expect(storage.get('queryType')).toBe(QUERY_TYPE.CLASS_AGAIN)

  server.responses[PAYMENT_QUERY] = 'NOTPAY'
  await tapButton('重新查询')
  expect(getResultTitle()).toBe('支付失败')
  expect(storage.get('queryType')).toBeUndefined()
  expect(storage.get('businessId')).toBeUndefined()

  server.responses[PAYMENT_QUERY] = 'SUCCESS'
  for (let returns = 0; returns < 2; returns++) {
    await withAppInBackground(async () => undefined)
    await letPageReact()
  }
  expect(getResultTitle()).toBe('支付成功')
  const query = expect.objectContaining({
    orderNO: STORED_ORDER.payOrderNo,
    payType: String(PAY_METHOD.WECHAT),
    queryType: String(QUERY_TYPE.CLASS_AGAIN),
    businessId: String(STORED_ORDER.businessId),
  })
  expect(getRequests(PAYMENT_QUERY), 'one for each result, and none after the order is paid').toEqual([
    query,
    query,
    query,
  ])
})

const STORED_LODGING = { ...STORED_ORDER, accMealTicketId: 7, accMealProjectKey: 'ai' }
const FOR_CLASS = { offlineTicket: '' }

interface Result {
  product: string
  stored: Record<string, unknown>
  query?: Params
  title: string
  buttons: string[]
  /** The page that the first button opens. */
  nextPage: string
  nextQuery?: Record<string, string>
}
test.each<Result>([
  {
    product: 'goods',
    stored: STORED_ORDER,
    title: '支付成功',
    buttons: ['查看订单详情', '返回首页'],
    nextPage: 'pages/shoping/orderDetail/OrderDetail',
    nextQuery: { orderId: '5' },
  },
  {
    product: 'goods, if an earlier order for lodging is still stored',
    stored: { ...STORED_LODGING, queryType: QUERY_TYPE.GOODS },
    query: { state: 'true' },
    title: '支付成功',
    buttons: ['查看订单详情', '返回首页'],
    nextPage: 'pages/shoping/orderDetail/OrderDetail',
    nextQuery: { orderId: '5' },
  },
  {
    product: 'lodging',
    stored: { ...STORED_LODGING, queryType: QUERY_TYPE.LODGING },
    title: '支付成功',
    buttons: ['查看订单详情', '返回首页'],
    nextPage: 'pages/profile/aiShortVideo/AccMealOrderDetail',
    nextQuery: { ticketId: '7' },
  },
  {
    product: 'a training that is not paid',
    stored: STORED_ORDER,
    query: { state: 'false', trainTicket: 1 },
    title: '支付失败',
    buttons: ['返回首页'],
    nextPage: HOME_PAGE,
  },
  {
    product: 'a class',
    stored: { ...STORED_ORDER, payOrderType: 2, payOrderActivityId: 4 },
    query: { ...FOR_CLASS, state: 'true' },
    title: '报名成功',
    buttons: ['查看门票'],
    nextPage: 'pages/profile/offlineTicketDetail/OfflineTicketDetail',
    nextQuery: { orderId: '5', orderType: '2', type: '2', activityId: '4' },
  },
  {
    product: 'a class that is not paid',
    stored: STORED_ORDER,
    query: { ...FOR_CLASS, state: 'false' },
    title: '报名失败',
    buttons: ['重新购买'],
    nextPage: HOME_PAGE,
  },
])('shows the result and the next pages for $product', async (result) => {
  storeAll(result.stored)
  const isResultInQuery = result.query?.state !== undefined
  server.responses[PAYMENT_QUERY] = isResultInQuery ? 'NOTPAY' : 'SUCCESS'
  await push(RESULT_PAGE, result.query)
  await letPageReact()
  expect(getResultTitle()).toBe(result.title)
  expect(getButtonTexts()).toEqual(result.buttons)

  await tapButton(result.buttons[0])
  expect(getCurrentRoute()).toBe(result.nextPage)
  expect(getOpenPages().at(-1)!.query).toEqual(result.nextQuery ?? {})
  expect(storage.get('accMealTicketId')).toBeUndefined()
})

test('the page for lodging opens by itself after the payment for a training', async () => {
  const ticketId = 8
  storeAll({
    ...STORED_ORDER,
    trainingPaymentContext: { ticketId, orderCode: 'N1', nextUrl: `/${LODGING_PAGE}?ticketId=${ticketId}` },
  })
  server.responses = {
    [PAYMENT_QUERY]: 'SUCCESS',
    '/vlmr/web/study/getTrainingTicketUserStatus': { hasPaidTicket: true },
  }
  await push(RESULT_PAGE, { state: 'true', trainTicket: 1 })
  expect(getResultTitle()).toBeUndefined()
  expect(getRequests('/practice/honour/queryContestedRoleList')).toEqual([])

  await advanceTime(100)
  expect(getCurrentRoute()).toBe(LODGING_PAGE)
})

test('a user from a live room can return to the room', async () => {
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
  const openWindow = vi.spyOn(window, 'open').mockReturnValue(null)
  await push(RESULT_PAGE, { state: 'true' })
  document.querySelector<HTMLElement>('.return-button')!.click()
  await letPageReact()
  expect(openWindow.mock.lastCall![0]).toContain(`${LIVE_APP}#/pages/live/detail/index?liveId=9`)
})

test('a user who has paid for a class can apply for a role in it', async () => {
  const getDialogTitles = () => feedback.dialogs.map(({ title }) => title)
  const confirmDialog = () => feedback.dialogs[0].close({ confirmed: true, value: '' })
  storeAll(STORED_ORDER)
  server.responses = {
    [PAYMENT_QUERY]: 'SUCCESS',
    '/practice/honour/queryContestedRoleList': [{ id: 3, name: '班长', description: '带头' }],
  }
  await push(RESULT_PAGE)
  await letPageReact()
  expect(getDialogTitles()).toEqual(['班委选拔'])

  confirmDialog()
  await letPageReact()
  await tapButton('提交')
  expect(feedback.toast?.text).toBe('请选择职位')

  const roleSelect = document.querySelector('select')!
  roleSelect.selectedIndex = 1
  roleSelect.dispatchEvent(new Event('change'))
  await letPageReact()
  await tapButton('提交')
  expect(server.requests.at(-1)).toMatchObject({
    path: '/practice/honour/submitCampaignFor',
    fields: { orderId: '5', roleId: '3' },
  })
  expect(getDialogTitles()).toEqual(['提交成功'])
  confirmDialog()
})
