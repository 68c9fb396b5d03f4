/**
 * The server still mentions an unpaid order after it has expired. The user must be able to order again nevertheless.
 */

import { getSeedUser, type SeedUserKey } from '../../server/core/users.ts'
import { getOrders } from '../../server/database/payment/orders.ts'
import { expect, test } from '../support/app.ts'
import { getTopPage, tapButtonAnywhere } from '../support/pageActions.ts'

interface ExpiredOrder {
  /** The `kind` of the order in the mock server. */
  kind: string
  productId: number
  user: SeedUserKey
  path: string
  /** The buttons that lead to the form for a new order. */
  buttons: string[]
  formText: string
}

const EXPIRED_ORDERS: ExpiredOrder[] = [
  {
    kind: 'exam',
    productId: 1,
    user: 'unpaidExaminee',
    path: '/pages/profile/examRegistration/practicalClass/index?id=1',
    buttons: ['立即报名'],
    formText: '请认真填写信息',
  },
  {
    kind: 'electronicTicket',
    productId: 203,
    user: 'main',
    path: '/pages/profile/ticketDetail/TicketDetail?id=203&promoteId=1008',
    buttons: ['立即报名'],
    formText: '学员姓名',
  },
  {
    kind: 'training',
    productId: 86,
    user: 'main',
    path: '/pages/profile/landingTraining/LandingTraining?id=86',
    buttons: ['立即购买', '确认'],
    formText: '请认真核对信息',
  },
]

for (const { kind, productId, user, path, buttons, formText } of EXPIRED_ORDERS) {
  test(`the user can order again after an order of the kind "${kind}" has expired`, async ({ startApp, server }) => {
    const { db } = server
    const { userId } = getSeedUser(db, user)
    // The seed data contain an unpaid order for each of the products.
    const unpaidOrder = getOrders(db).find(
      (order) =>
        order.kind === kind && order.productId === productId && order.userId === userId && order.state === 'unpaid',
    )
    if (!unpaidOrder) throw new Error(`The seed data contain no unpaid order of the kind "${kind}".`)
    unpaidOrder.expiresAt = db.now() - 60_000
    const page = await startApp({ path, user })
    for (const button of buttons) await tapButtonAnywhere(page, button)
    await expect(getTopPage(page)).toContainText(formText)
  })
}
