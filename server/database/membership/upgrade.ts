import type { Database } from '../../core/database'
import { sumBy } from '../../core/lists'
import { DAY } from '../../core/time'
import { columns, findColumn, membership, PLATFORM_WRITER_ID } from '../lessons/columns'
import { getOrders, type Order } from '../payment/orders'
import { ownsColumn } from './ownership'

/** After buying a column, a user can upgrade to the membership for this long, and only pays the difference. */
const UPGRADE_PERIOD_MS = 7 * DAY

interface UpgradeOffer {
  /** In cents. */
  price: number
  /** After this time the price rises. 0 if the price isn't reduced, or stays reduced. */
  secondsLeft: number
}

/**
 * Returns what the membership costs for a user, or for a guest. It is free for users who own all the columns that it
 * includes.
 */
export function getUpgradeOffer(db: Database, userId?: number): UpgradeOffer {
  const includedColumns = columns.filter(({ writerId }) => writerId === PLATFORM_WRITER_ID)
  const ownsAllColumns = includedColumns.every(({ id }) => ownsColumn(db, userId, id))
  if (ownsAllColumns) return { price: 0, secondsLeft: 0 }

  const recentOrders = getOrders(db).filter((order) => order.userId === userId && reducesUpgradePrice(db, order))
  if (!recentOrders.length) return { price: membership.price, secondsLeft: 0 }
  const paidAmount = sumBy(recentOrders, ({ price }) => price)
  const firstPaidAt = Math.min(...recentOrders.map(({ paidAt }) => paidAt!))
  return {
    price: Math.max(0, membership.price - paidAmount),
    secondsLeft: Math.ceil((firstPaidAt + UPGRADE_PERIOD_MS - db.now()) / 1000),
  }
}

function reducesUpgradePrice(db: Database, { kind, state, productId, paidAt }: Order): boolean {
  const isPaidColumn = kind === 'column' && state === 'paid'
  if (!isPaidColumn || findColumn(productId)?.writerId !== PLATFORM_WRITER_ID) return false
  return paidAt! + UPGRADE_PERIOD_MS > db.now()
}
