import { users } from '../../server/core/users.ts'
import type { Database } from '../../server/core/database.ts'
import { orders, type Order } from '../../server/database/payment/orders.ts'
import { pageList } from '../support/pageList.ts'

/** An order of the first member, as a paying page would have placed it. */
function orderIn(db: Database, state: Order['state']): Order {
  const id = db.createId()
  const { userId } = users(db).all[0]
  const order = {
    id,
    orderNo: `N${id}`,
    userId,
    kind: 'course',
    subject: 2043,
    title: '一节课',
    price: 1990,
    beans: 0,
    state,
    method: MADE_BY.payType,
    createdAt: db.now(),
    details: {},
  }
  orders(db).push(order)
  return order
}

/** What the paying page has noted of it. */
const MADE_BY = { payType: 1, queryType: 1 }
const CARDS = '/pages/shoping/fastPayment/paymentList'

export default pageList([
  {
    path: '/pages/shoping/callResult/CallResult',
    localStorage: (db) => ({ payOrderNo: orderIn(db, 'paid').orderNo, ...MADE_BY }),
    expectedText: '支付成功',
  },
  {
    path: (db) => `/pages/courseCallResult/CourseCallResult?code=${orderIn(db, 'paid').orderNo}`,
    localStorage: () => MADE_BY,
    expectedText: '操作成功',
  },
  {
    path(db) {
      const { id, orderNo } = orderIn(db, 'unpaid')
      const payInfo = { businessType: 1, type: 1, orderId: id, orderCode: orderNo, paymentAmount: '19.90' }
      return `${CARDS}?payInfo=${encodeURIComponent(JSON.stringify(payInfo))}`
    },
    expectedText: '新增银行卡支付',
  },
  { path: `${CARDS}?payInfo=broken`, expectedText: '订单信息有误' },
  { path: '/pages/shoping/fastPayment/bindBankCard', expectedText: '借记卡' },
])
