import { sumBy } from '../../core/lists'
import { DAY } from '../../core/time'
import type { Database } from '../../core/database'
import { columns, findColumn, membership, PLATFORM_WRITER_ID } from '../lessons/columns'
import { orders } from '../payment/orders'
import { owns } from './ownership'

/** How long after a column the membership costs only the difference. */
const WINDOW_MS = 7 * DAY

/** What the membership costs somebody, in cents. Whoever has all that it opens gets it for nothing. */
export function upgradeFor(db: Database, userId?: number): { price: number; secondsLeft: number } {
  const opened = columns.filter(({ writerId }) => writerId === PLATFORM_WRITER_ID)
  if (opened.every(({ id }) => owns(db, userId, 'columns', id))) return { price: 0, secondsLeft: 0 }
  const recent = orders(db).filter(
    (one) =>
      one.userId === userId &&
      one.kind === 'column' &&
      one.state === 'paid' &&
      findColumn(one.subject)?.writerId === PLATFORM_WRITER_ID &&
      one.paidAt! + WINDOW_MS > db.now(),
  )
  const spent = sumBy(recent, ({ price }) => price)
  const first = Math.min(...recent.map(({ paidAt }) => paidAt!))
  return {
    price: Math.max(0, membership.price - spent),
    secondsLeft: recent.length ? Math.ceil((first + WINDOW_MS - db.now()) / 1000) : 0,
  }
}
