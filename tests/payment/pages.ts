/**
 * The pages for payment results and bank cards. `tests/everyPage` opens each of them. `path` and `localStorage` are
 * functions where the page shows an order, because they first have to add that order to the database.
 */

import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { formatYuan, type Order } from '../../server/database/payment/orders.ts'
import { placeSeedOrder } from '../../server/database/payment/seedOrders.ts'
import { BUSINESS_TYPE, PAY_METHOD, ORDER_TYPE, QUERY_TYPE } from '../../src/services/payCodes.ts'
import { definePages } from '../support/definePages.ts'

/** What the paying page has stored about the payment. */
const STORED_PAYMENT = { payType: PAY_METHOD.WECHAT, queryType: QUERY_TYPE.CONTENT }

const addCourseOrder = (db: Database, state: Order['state']): Order =>
  placeSeedOrder(db, {
    id: db.createId(),
    userId: getSeedUser(db, 'main').userId,
    kind: 'course',
    productId: 2043, // This course is in the seed data.
    title: '一节课',
    price: 1990,
    state,
    method: PAY_METHOD.WECHAT,
  })

const CARD_PAYMENT_PAGE = '/pages/shoping/fastPayment/paymentList'

function getCardPagePath({ id, orderNo, price }: Order): string {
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
  { path: (db) => getCardPagePath(addCourseOrder(db, 'unpaid')), expectedText: '新增银行卡支付' },
  { path: `${CARD_PAYMENT_PAGE}?payInfo=broken`, expectedText: '订单信息有误' },
  { path: '/pages/shoping/fastPayment/bindBankCard', expectedText: '借记卡' },
])
