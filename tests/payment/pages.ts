import { members } from '../../server/core/members.ts'
import type { World } from '../../server/core/world.ts'
import { orders, type Order } from '../../server/world/payment/orders.ts'
import { pageList } from '../support/pageList.ts'

/** An order of the first member, as a paying page would have placed it. */
function orderIn(world: World, state: Order['state']): Order {
  const id = world.id()
  const { userId } = members(world).all[0]
  const ware = { kind: 'course', subject: 2043, title: '一节课', price: 1990, beans: 0, more: {} }
  const order = { ...ware, id, no: `N${id}`, userId, state, method: MADE_BY.payType, created: world.now() }
  orders(world).push(order)
  return order
}

/** What the paying page has noted of it. */
const MADE_BY = { payType: 1, queryType: 1 }
const CARDS = '/pages/shoping/fastPayment/paymentList'

export default pageList([
  {
    address: '/pages/shoping/callResult/CallResult',
    records: (world) => ({ payOrderNo: orderIn(world, 'paid').no, ...MADE_BY }),
    shows: '支付成功',
  },
  {
    address: (world) => `/pages/courseCallResult/CourseCallResult?code=${orderIn(world, 'paid').no}`,
    records: () => MADE_BY,
    shows: '操作成功',
  },
  {
    address(world) {
      const { id, no } = orderIn(world, 'unpaid')
      const payInfo = { businessType: 1, type: 1, orderId: id, orderCode: no, paymentAmount: '19.90' }
      return `${CARDS}?payInfo=${encodeURIComponent(JSON.stringify(payInfo))}`
    },
    shows: '新增银行卡支付',
  },
  { address: `${CARDS}?payInfo=broken`, shows: '订单信息有误' },
  { address: '/pages/shoping/fastPayment/bindBankCard', shows: '借记卡' },
])
