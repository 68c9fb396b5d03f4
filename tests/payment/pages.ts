/**
 * The pages for payment results and bank cards. `path` and `localStorage` add the order that the page shows to the
 * database.
 */

import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { formatYuan, getOrders, type Order } from '../../server/database/payment/orders.ts'
import { BUSINESS_TYPE, PAY_METHOD, ORDER_TYPE, QUERY_TYPE } from '../../src/services/payCodes.ts'
import { definePages } from '../support/definePages.ts'

/** What the paying page has stored about the payment. */
const STORED_PAYMENT = { payType: PAY_METHOD.WECHAT, queryType: QUERY_TYPE.CONTENT }

function addCourseOrder(db: Database, state: Order['state']): Order {
  const id = db.createId()
  const order: Order = {
    id,
    orderNo: `N${id}`,
    userId: getSeedUser(db, 'main').userId,
    kind: 'course',
    productId: 2043, // This course is in the seed data.
    title: '一节课',
    price: 1990,
    beans: 0,
    state,
    method: PAY_METHOD.WECHAT,
    createdAt: db.now(),
    details: {},
  }
  getOrders(db).push(order)
  return order
}

const CARD_PAYMENT_PAGE = '/pages/shoping/fastPayment/paymentList'
function buildCardPagePath({ id, orderNo, price }: Order): string {
  const payInfo = {
    businessType: BUSINESS_TYPE.GENERAL,
    type: ORDER_TYPE.CONTENT,
    orderId: id,
    orderCode: orderNo,
    paymentAmount: formatYuan(price),
  }
  return `${CARD_PAYMENT_PAGE}?payInfo=${encodeURIComponent(JSON.stringify(payInfo))}`
}

export default definePages([
  {
    path: '/pages/shoping/callResult/CallResult',
    localStorage: (db) => ({ ...STORED_PAYMENT, payOrderNo: addCourseOrder(db, 'paid').orderNo }),
    expectedText: '支付成功',
  },
  {
    path: (db) => `/pages/courseCallResult/CourseCallResult?code=${addCourseOrder(db, 'paid').orderNo}`,
    localStorage: () => STORED_PAYMENT,
    expectedText: '操作成功',
  },
  { path: (db) => buildCardPagePath(addCourseOrder(db, 'unpaid')), expectedText: '新增银行卡支付' },
  { path: `${CARD_PAYMENT_PAGE}?payInfo=broken`, expectedText: '订单信息有误' },
  { path: '/pages/shoping/fastPayment/bindBankCard', expectedText: '借记卡' },
])
