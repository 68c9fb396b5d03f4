/**
 * The price of the membership. Users who have just bought a column that the membership includes can upgrade: for some
 * days, the price of the column is subtracted from that of the membership.
 */

import type { Database } from '../../core/database'
import { sumBy } from '../../core/lists'
import { DAY } from '../../core/time'
import { findColumn, membership, platformColumns } from '../lessons/columns'
import { getOrders, type Order } from '../payment/orders'
import { isIncludedInMembership, ownsColumn } from './ownership'

/** For how long a column reduces the price of the membership after its purchase. */
const REDUCTION_PERIOD_MS = 7 * DAY

interface MembershipPrice {
  /** In cents. */
  price: number
  /** After this time, the price rises. As in the API, 0 means that it never does. */
  secondsLeft: number
}

/**
 * Returns what the membership costs for a user, or for a guest. It is free for users who own all the columns that it
 * includes, or whose latest purchases of such columns cost at least as much as the membership.
 */
export function getMembershipPrice(db: Database, userId?: number): MembershipPrice {
  const ownsAllColumns = platformColumns.every(({ id }) => ownsColumn(db, userId, id))
  if (ownsAllColumns) return { price: 0, secondsLeft: 0 }

  const reducingOrders = getOrders(db).filter((order) => order.userId === userId && reducesMembershipPrice(db, order))
  if (!reducingOrders.length) return { price: membership.price, secondsLeft: 0 }
  const reduction = sumBy(reducingOrders, ({ price }) => price) // Includes what the user has paid with beans.
  const firstReductionEndsAt = Math.min(...reducingOrders.map(getReductionEnd))
  return {
    price: Math.max(0, membership.price - reduction),
    secondsLeft: Math.ceil((firstReductionEndsAt - db.now()) / 1000),
  }
}

function reducesMembershipPrice(db: Database, order: Order): boolean {
  const isPaidColumn = order.kind === 'column' && order.state === 'paid'
  if (!isPaidColumn) return false
  return isIncludedInMembership(findColumn(order.productId)) && getReductionEnd(order) > db.now()
}

/** Returns until when a paid order reduces the price of the membership. */
const getReductionEnd = ({ paidAt }: Order) => paidAt! + REDUCTION_PERIOD_MS
