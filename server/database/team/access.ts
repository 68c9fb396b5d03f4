import { defineTable, type Database } from '../../core/database'
import { DAY } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { onOrderPaid, registerTableWithOrders } from '../payment/orders'
import { createSeedOrder } from '../payment/seedOrders'
import { findTeamColumn, toTeamOrder } from './columns'

/** A user who has bought a team column can study it until the access expires. */
interface TeamAccess {
  /** The order with which the user has bought the column. */
  orderId: number
  userId: number
  columnId: number
  expiresAt: number
}

const FIRST_SEED_ORDER_ID = 31_001
/**
 * The second access of the main user expires soon, that of the customer has expired, and column 33 is no longer on
 * sale.
 */
const SEEDS: Array<{ user: SeedUserKey; columnId: number; daysLeft: number }> = [
  { user: 'main', columnId: 31, daysLeft: 150 },
  { user: 'teamLeader', columnId: 31, daysLeft: 120 },
  { user: 'customer', columnId: 31, daysLeft: -5 },
  { user: 'main', columnId: 34, daysLeft: 1 },
  { user: 4, columnId: 33, daysLeft: 10 },
]

export const getTeamAccess = defineTable((db): TeamAccess[] =>
  SEEDS.map(({ user, columnId, daysLeft }, index) => {
    const column = findTeamColumn(columnId)!
    const orderId = FIRST_SEED_ORDER_ID + index
    const { userId } = getSeedUser(db, user)
    createSeedOrder(db, { ...toTeamOrder(column), id: orderId, userId }, column.validityDays - daysLeft)
    return { orderId, userId, columnId, expiresAt: db.now() + daysLeft * DAY }
  }),
)
registerTableWithOrders(getTeamAccess)

onOrderPaid('team', ({ db, order: { id, userId, productId } }) => {
  const { validityDays } = findTeamColumn(productId)!
  getTeamAccess(db).push({ orderId: id, userId, columnId: productId, expiresAt: db.now() + validityDays * DAY })
})

/** Returns the user's access to a column, if it hasn't expired. */
export const findTeamAccess = (db: Database, userId: number | undefined, columnId: number) =>
  getTeamAccess(db).find(
    (access) => access.userId === userId && access.columnId === columnId && access.expiresAt > db.now(),
  )

/** Returns on how many days the user can still study the column, including the last one. 0 without access. */
export const countDaysLeft = (db: Database, access: TeamAccess | undefined) =>
  access ? Math.ceil((access.expiresAt - db.now()) / DAY) : 0
