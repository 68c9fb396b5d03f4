import { defineTable, type Database } from '../../core/database'
import { DAY } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { onOrderPaid, registerTableWithOrders } from '../payment/orders'
import { placeSeedOrder } from '../payment/seedOrders'
import { findTeamColumn, toTeamProduct } from './columns'

/** Says until when a user who has bought a team column can study it. A user who buys it again gets a new record. */
interface TeamAccess {
  /** The order with which the user has bought the column. */
  orderId: number
  userId: number
  columnId: number
  expiresAt: number
}

const FIRST_SEED_ORDER_ID = 31_001

/** A number as `user` is the user's position in the list of all users. */
const SEEDS: Array<{ user: SeedUserKey; columnId: number; daysLeft: number }> = [
  { user: 'main', columnId: 31, daysLeft: 150 },
  { user: 'teamLeader', columnId: 31, daysLeft: 120 },
  { user: 'customer', columnId: 31, daysLeft: -5 }, // Has expired.
  { user: 'main', columnId: 34, daysLeft: 1 }, // Expires soon.
  { user: 4, columnId: 33, daysLeft: 10 }, // This column was withdrawn after the purchase.
]

/** Returns the records of all users, including those that have expired. */
export const getTeamAccessRecords = defineTable((db): TeamAccess[] =>
  SEEDS.map(({ user, columnId, daysLeft }, index) => {
    const column = findTeamColumn(columnId)!
    const orderId = FIRST_SEED_ORDER_ID + index
    const { userId } = getSeedUser(db, user)
    const daysSincePurchase = column.validityDays - daysLeft
    // The purchase also appears in the list of orders.
    placeSeedOrder(db, { ...toTeamProduct(column), id: orderId, userId }, daysSincePurchase)
    return { orderId, userId, columnId, expiresAt: db.now() + daysLeft * DAY }
  }),
)
// The seed data of a table is created when the table is first used. This makes sure that the orders above exist before
// anything reads the list of orders.
registerTableWithOrders(getTeamAccessRecords)

onOrderPaid('team', ({ db, order }) => {
  const column = findTeamColumn(order.productId)!
  getTeamAccessRecords(db).push({
    orderId: order.id,
    userId: order.userId,
    columnId: column.id,
    expiresAt: db.now() + column.validityDays * DAY,
  })
})

/** Returns the user's access to a column, if it hasn't expired. */
export const findTeamAccess = (db: Database, userId: number | undefined, columnId: number) =>
  getTeamAccessRecords(db).find(
    (access) => access.userId === userId && access.columnId === columnId && access.expiresAt > db.now(),
  )

/** Returns for how many more days the user can study the column, rounded up. Returns 0 without access. */
export function countDaysLeft(db: Database, access: TeamAccess | undefined): number {
  if (!access) return 0
  return Math.ceil((access.expiresAt - db.now()) / DAY)
}
