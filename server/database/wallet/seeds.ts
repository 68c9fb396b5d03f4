/**
 * The seed data of the wallet: orders that users have placed for themselves, orders that others have placed through a
 * promoter's link, and rewards from the platform. A promoter is a user who shares such a link, and gets a reward for
 * each order.
 */

import { WALLET_ENTRY_TYPE } from '../../../src/apis/records/wallet'
import { defineTable, type Database } from '../../core/database'
import { DAY } from '../../core/time'
import { getSeedUser, getUsers, type SeedUserKey } from '../../core/users'
import { readers } from '../circle/people'
import { columns, findColumn, membership } from '../lessons/columns'
import { getCatalogueLessons } from '../lessons/lessons'
import { registerTableWithOrders, type NewOrder } from '../payment/orders'
import { createSeedOrder } from '../payment/seedOrders'
import { findTeamColumn, toTeamProduct } from '../team/columns'

/** An order that has no id yet. */
type OrderSeed = Omit<Parameters<typeof createSeedOrder>[1], 'id'> & { daysAgo: number }

// Products

/** The picture of the membership in lists. Its own poster is too tall for a row. */
export const MEMBERSHIP_COVER = '/static/cover/family-1.png'
const MEMBERSHIP_ORDER: NewOrder = {
  kind: 'vip',
  productId: 0, // There is only one membership.
  title: membership.name,
  picture: MEMBERSHIP_COVER,
  price: membership.price,
}
/** An order on the shop's web site, whose products aren't in the app. */
const WEB_SHOP_ORDER: NewOrder = { kind: 'mallGoods', productId: 0, title: '亲子共读绘本套装', price: 12_800 }

function createColumnOrder(columnId: number): NewOrder {
  const { name, cover, price } = findColumn(columnId)!
  return { kind: 'column', productId: columnId, title: name, picture: cover, price }
}

function createCourseOrder(): NewOrder {
  const { id, title, cover, price } = getCatalogueLessons('course').find((course) => course.price && !course.isFree)!
  return { kind: 'course', productId: id, title, picture: cover, price: price! }
}

// Orders through the links of promoters

interface PromoterSeed {
  promoter: SeedUserKey
  orderCount: number
  daysBetweenOrders: number
  /** The buyers are readers of the circle. This is the index of the first one. */
  firstBuyerIndex: number
  /** The index of an order for which the buyer got the money back. */
  refundedOrderIndex?: number
}

const PROMOTERS: PromoterSeed[] = [
  { promoter: 'main', orderCount: 26, daysBetweenOrders: 3.3, firstBuyerIndex: 0, refundedOrderIndex: 4 },
  { promoter: 'teamLeader', orderCount: 5, daysBetweenOrders: 11, firstBuyerIndex: 35 },
  { promoter: 'salesperson', orderCount: 1, daysBetweenOrders: 12, firstBuyerIndex: 55 },
  { promoter: 'teacher', orderCount: 3, daysBetweenOrders: 9, firstBuyerIndex: 65 },
]
/** By then, the promoter could already withdraw the reward, which the refund takes back. */
const DAYS_UNTIL_REFUND = 8

function createPromotedOrders(db: Database): OrderSeed[] {
  // Products of all kinds, so that the list of rewards shows each kind.
  const products = [
    createColumnOrder(12),
    MEMBERSHIP_ORDER,
    createColumnOrder(21),
    toTeamProduct(findTeamColumn(32)!),
    createColumnOrder(13),
    createCourseOrder(),
    WEB_SHOP_ORDER,
  ]
  return PROMOTERS.flatMap((seed) => createOrdersOfPromoter(db, seed, products))
}

/** The orders take turns with the products. */
function createOrdersOfPromoter(db: Database, seed: PromoterSeed, products: NewOrder[]): OrderSeed[] {
  const promoteId = getSeedUser(db, seed.promoter).userId
  return Array.from({ length: seed.orderCount }, (_, index) => {
    const daysAgo = (index + 1) * seed.daysBetweenOrders
    const isRefunded = index === seed.refundedOrderIndex
    return {
      ...products[index % products.length],
      userId: readers[seed.firstBuyerIndex + index].userId,
      promoteId,
      details: isRefunded ? { refundedAt: db.now() - (daysAgo - DAYS_UNTIL_REFUND) * DAY } : {},
      daysAgo,
    }
  })
}

// Orders of the columns and memberships that users own from the start. Those of team columns are in `team/access.ts`.

const COLUMN_ID_PARTLY_PAID_WITH_BEANS = 11
/** In hundredths: 12 beans. */
const SPENT_BEANS = 1200

function createColumnOrders(db: Database): OrderSeed[] {
  return columns.flatMap(({ id, buyerIndexes }) =>
    buyerIndexes.map((buyerIndex) => ({
      ...createColumnOrder(id),
      userId: getSeedUser(db, buyerIndex).userId,
      beans: id === COLUMN_ID_PARTLY_PAID_WITH_BEANS ? SPENT_BEANS : 0,
      daysAgo: 30 + id, // So that no two columns were bought on the same day.
    })),
  )
}

function createMembershipOrders(db: Database): OrderSeed[] {
  return getUsers(db)
    .all.filter(({ isVip }) => isVip)
    .map(({ userId }) => ({ ...MEMBERSHIP_ORDER, userId, daysAgo: 20 }))
}

// All orders

const FIRST_ORDER_ID = 61_001

function placeSeedOrders(db: Database) {
  const seeds = [...createPromotedOrders(db), ...createColumnOrders(db), ...createMembershipOrders(db)]
  seeds.forEach(({ daysAgo, ...order }, index) =>
    createSeedOrder(db, { ...order, id: FIRST_ORDER_ID + index }, daysAgo),
  )
}
// This table has no rows of its own. It makes sure that each database gets the orders once, before they are first read.
registerTableWithOrders(defineTable(placeSeedOrders))

// Rewards from the platform itself. `rewards.ts` creates the entries for them.

export const PLATFORM_REWARDS = [
  { user: 'main', type: WALLET_ENTRY_TYPE.MEDAL, isInBeans: true, cents: 500, daysAgo: 18, title: '坚持学习勋章' },
  { user: 'teacher', type: WALLET_ENTRY_TYPE.MEDAL, isInBeans: true, cents: 1000, daysAgo: 4, title: '热心助人勋章' },
  {
    user: 'main',
    type: WALLET_ENTRY_TYPE.VIDEO_CHANNEL,
    isInBeans: false,
    cents: 2350,
    daysAgo: 11,
    title: '视频号分享收益',
  },
] as const
