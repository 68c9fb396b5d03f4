/*
 * Checks in the running app that an expired unpaid order does not block a new purchase. For each
 * row of `ORDERS`, the test ages an existing order, opens the product page as its owner and taps
 * through to the form.
 */
import { getSeedUser, type SeedUserKey } from '../../server/core/users.ts'
import { getAllOrders } from '../../server/database/payment/orders.ts'
import { expect, test } from '../support/app.ts'
import { getTopPage, tapAnywhere } from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'

/** The server names an unpaid order also when its time is over. Nobody is kept from buying by that. */

const ORDERS: Array<[kind: string, member: SeedUserKey, path: string, buy: string[], form: string]> = [
  ['exam', 9, 'examRegistration/practicalClass/index?id=1', ['立即报名'], '请认真填写信息'],
  ['electronicTicket', 0, 'ticketDetail/TicketDetail?id=203&promoteId=1008', ['立即报名'], '学员姓名'],
  ['training', 0, 'landingTraining/LandingTraining?id=86', ['立即购买', '确认'], '请认真核对信息'],
]

for (const [kind, member, path, buy, form] of ORDERS)
  test(`an order of the kind "${kind}" whose time is over gives way to the next`, async ({ startApp, server }) => {
    const { db } = server
    const { userId } = getSeedUser(db, member)
    // The database must already hold an unpaid order of this kind for this member; otherwise the
    // next line throws.
    const order = getAllOrders(db).find((one) => one.kind === kind && one.userId === userId && one.state === 'unpaid')!
    // One minute in the past by the database's own clock, set before the app starts and can ask
    // for the order.
    order.expiresAt = db.now() - 60_000
    const page = await startApp({ path: profilePage(path), user: member })
    for (const name of buy) await tapAnywhere(page, name)
    await expect(getTopPage(page)).toContainText(form)
  })
