import { sumOf } from '../../core/rows'
import { DAY } from '../../core/time'
import type { World } from '../../core/world'
import { columnOf, columns, membership } from '../lessons/content'
import { orders } from '../payment/orders'
import { owns } from './ownership'

const PLATFORM = 1
/** How long after a column the membership costs only the difference. */
const WINDOW_MS = 7 * DAY

/** What the membership costs somebody, in cents. Whoever has all that it opens gets it for nothing. */
export function upgradeFor(world: World, userId?: number): { price: number; secondsLeft: number } {
  const opened = columns.filter(({ writerId }) => writerId === PLATFORM)
  if (opened.every(({ id }) => owns(world, userId, 'columns', id))) return { price: 0, secondsLeft: 0 }
  const recent = orders(world).filter(
    (one) =>
      one.userId === userId &&
      one.kind === 'column' &&
      one.state === 'paid' &&
      columnOf(one.subject)?.writerId === PLATFORM &&
      one.paid! + WINDOW_MS > world.now(),
  )
  const spent = sumOf(recent, ({ price }) => price)
  const first = Math.min(...recent.map(({ paid }) => paid!))
  return {
    price: Math.max(0, membership.price - spent),
    secondsLeft: recent.length ? Math.ceil((first + WINDOW_MS - world.now()) / 1000) : 0,
  }
}
