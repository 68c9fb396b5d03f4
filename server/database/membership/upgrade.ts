import type { Database } from '../../core/database'
import { sumBy } from '../../core/lists'
import { DAY } from '../../core/time'
import { columns, findColumn, membership, PLATFORM_WRITER_ID } from '../lessons/columns'
import { getOrders, type Order } from '../payment/orders'
import { ownsColumn } from './ownership'

/** After buying a column, a user can upgrade to the membership for this long, and only pays the difference. */
const UPGRADE_PERIOD_MS = 7 * DAY

interface MembershipPrice {
  /** In cents. */
  price: number
  /** After this time, the price rises. 0 if the price has no time limit. */
  secondsLeft: number
}

/**
 * Returns what the membership costs for a user, or for a guest. It is free for users who own all the columns that it
 * includes, and for users who have recently paid at least as much for some of them.
 */
export function getMembershipPrice(db: Database, userId?: number): MembershipPrice {
  const includedColumns = columns.filter(({ writerId }) => writerId === PLATFORM_WRITER_ID)
  const ownsAllColumns = includedColumns.every(({ id }) => ownsColumn(db, userId, id))
  if (ownsAllColumns) return { price: 0, secondsLeft: 0 }

  const deductibleOrders = getOrders(db).filter((order) => order.userId === userId && reducesMembershipPrice(db, order))
  if (!deductibleOrders.length) return { price: membership.price, secondsLeft: 0 }
  const deduction = sumBy(deductibleOrders, ({ price }) => price)
  const firstReductionEndsAt = Math.min(...deductibleOrders.map(getReductionEnd))
  return {
    price: Math.max(0, membership.price - deduction),
    secondsLeft: Math.ceil((firstReductionEndsAt - db.now()) / 1000),
  }
}

function reducesMembershipPrice(db: Database, order: Order): boolean {
  const isPaidColumn = order.kind === 'column' && order.state === 'paid'
  if (!isPaidColumn) return false
  const isIncludedInMembership = findColumn(order.productId)?.writerId === PLATFORM_WRITER_ID
  return isIncludedInMembership && getReductionEnd(order) > db.now()
}

/** Returns until when a paid order reduces the price of the membership. */
const getReductionEnd = ({ paidAt }: Order) => paidAt! + UPGRADE_PERIOD_MS
