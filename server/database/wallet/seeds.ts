import { ENTRY } from '../../../src/apis/records/wallet'
import { readers } from '../circle/people'
import { users, getSeedUser } from '../../core/users'
import { DAY } from '../../core/time'
import { defineTable, type Database } from '../../core/database'
import { columns, findColumn, membership } from '../lessons/columns'
import { getCatalogueLessons } from '../lessons/lessons'
import { orders, registerOrderSeeds, type NewOrder } from '../payment/orders'
import { findTeamColumn, toTeamOrder } from '../team/columns'
import { createSeedOrder } from '../payment/seedOrders'

/** Orders in the seed data: what users have bought, and what others have bought through their links. `place` is the index of a user. */

const FIRST_ORDER = 61_001
/** The picture of the membership in lists. Its own poster is too high for a row. */
export const MEMBERSHIP_COVER = '/static/cover/family-1.png'
const VIP: NewOrder = {
  kind: 'vip',
  subject: 0,
  title: membership.name,
  picture: MEMBERSHIP_COVER,
  price: membership.price,
}
const GOODS: NewOrder = { kind: 'mallGoods', subject: 0, title: '亲子共读绘本套装', price: 12_800 }

function column(id: number): NewOrder {
  const { name, cover, price } = findColumn(id)!
  return { kind: 'column', subject: id, title: name, picture: cover, price }
}
function course(): NewOrder {
  const { id, title, cover, price = 0 } = getCatalogueLessons('course').find((one) => one.price && !one.isFree)!
  return { kind: 'course', subject: id, title, picture: cover, price }
}

/** The number of sales through the links of each promoter. There is one sale in `every` days. */
const PROMOTERS = [
  { place: 0, sales: 26, every: 3.3 },
  { place: 1, sales: 5, every: 11 },
  { place: 5, sales: 1, every: 12 },
  { place: 7, sales: 3, every: 9 },
]
const REFUNDED_SALE = 4

function* promoted(db: Database) {
  const wares = [column(12), VIP, column(21), toTeamOrder(findTeamColumn(32)!), column(13), course(), GOODS]
  for (const { place, sales, every } of PROMOTERS)
    for (let i = 0; i < sales; i++) {
      const daysAgo = (i + 1) * every
      const details = i === REFUNDED_SALE && !place ? { refunded: db.now() - (daysAgo - 8) * DAY } : {}
      const { userId } = readers[place ? 30 + place * 5 + i : i]
      yield { ...wares[i % wares.length], userId, promoteId: getSeedUser(db, place).userId, details, daysAgo }
    }
}

/** The users who have the membership in the seed data, without those who have bought it since. */
const getInitialMembers = (db: Database) =>
  users(db).all.filter(
    ({ userId, isVip }) => isVip && !orders(db).some((one) => one.userId === userId && one.kind === VIP.kind),
  )

/** The orders of columns and memberships that users own from the start. Those of team columns are in `team/columns.ts`. */
function* owned(db: Database) {
  for (const { id, buyerIndexes: buyers } of columns)
    for (const place of buyers)
      yield { ...column(id), userId: getSeedUser(db, place).userId, beans: id === 11 ? 1200 : 0, daysAgo: 30 + id }
  for (const { userId } of getInitialMembers(db)) yield { ...VIP, userId, daysAgo: 20 }
}

registerOrderSeeds(
  defineTable((db) =>
    [...promoted(db), ...owned(db)].map(({ daysAgo, ...order }, i) =>
      createSeedOrder(db, { ...order, id: FIRST_ORDER + i }, daysAgo),
    ),
  ),
)

/** Rewards from the platform itself. */
export const GRANTS = [
  { place: 0, type: ENTRY.MEDAL, inBeans: true, cents: 500, daysAgo: 18, title: '坚持学习勋章' },
  { place: 7, type: ENTRY.MEDAL, inBeans: true, cents: 1000, daysAgo: 4, title: '热心助人勋章' },
  { place: 0, type: ENTRY.VIDEO_CHANNEL, inBeans: false, cents: 2350, daysAgo: 11, title: '视频号分享收益' },
]
