/**
 * The server still mentions an unpaid order after it has expired. The user must be able to order again nevertheless.
 */

import type { Database } from '../../server/core/database.ts'
import { getSeedUser, type SeedUserKey } from '../../server/core/users.ts'
import { getOrders, type Order, type OrderKind } from '../../server/database/payment/orders.ts'
import { expect, test } from '../support/app.ts'
import { getTopPage, tapOnScreen } from '../support/pageActions.ts'

interface ExpiredOrder {
  kind: OrderKind
  productId: number
  user: SeedUserKey
  getPath(productId: number): string
  /** The buttons that lead to the form for a new order. */
  buttons: string[]
  formText: string
}

const EXPIRED_ORDERS: ExpiredOrder[] = [
  {
    kind: 'exam',
    productId: 1,
    user: 'unpaidExaminee',
    getPath: (id) => `/pages/profile/examRegistration/practicalClass/index?id=${id}`,
    buttons: ['立即报名'],
    formText: '请认真填写信息',
  },
  {
    kind: 'electronicTicket',
    productId: 203,
    user: 'main',
    // These tickets are only sold through the links of assistants, such as the user 1008.
    getPath: (id) => `/pages/profile/ticketDetail/TicketDetail?id=${id}&promoteId=1008`,
    buttons: ['立即报名'],
    formText: '学员姓名',
  },
  {
    kind: 'training',
    productId: 86,
    user: 'main',
    getPath: (id) => `/pages/profile/landingTraining/LandingTraining?id=${id}`,
    buttons: ['立即购买', '确认'],
    formText: '请认真核对信息',
  },
]

/** Returns the unpaid order for the product, which is in the seed data. */
function findUnpaidOrder(db: Database, { kind, productId, user }: ExpiredOrder): Order {
  const { userId } = getSeedUser(db, user)
  const unpaidOrders = getOrders(db).filter((order) => order.userId === userId && order.state === 'unpaid')
  const order = unpaidOrders.find((candidate) => candidate.kind === kind && candidate.productId === productId)
  if (!order) throw new Error(`The seed data contain no unpaid order of the kind "${kind}".`)
  return order
}

for (const expiredOrder of EXPIRED_ORDERS) {
  const { kind, productId, user, getPath, buttons, formText } = expiredOrder
  test(`the user can order again after an order of the kind "${kind}" has expired`, async ({ startApp, server }) => {
    findUnpaidOrder(server.db, expiredOrder).expiresAt = server.db.now() - 60_000
    const page = await startApp({ path: getPath(productId), user })
    for (const button of buttons) await tapOnScreen(page, button)
    await expect(getTopPage(page)).toContainText(formText)
  })
}
