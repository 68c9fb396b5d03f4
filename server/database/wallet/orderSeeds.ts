/**
 * The orders in the seed data for columns, courses and memberships. Users have placed some of them for themselves, and
 * others through the link of a promoter. A promoter is a user who shares such a link, and gets a reward for each order.
 *
 * Importing this file registers the orders, so that `getOrders` returns them.
 */

import type { Database } from '../../core/database'
import { DAY } from '../../core/time'
import { getSeedUser, getUsers, type SeedUserKey } from '../../core/users'
import { readers } from '../circle/people'
import { columns, findColumn, membership } from '../lessons/columns'
import { getListedLessons } from '../lessons/lessons'
import { registerSeedOrders, type NewOrder } from '../payment/orders'
import { placeSeedOrder, type SeedOrderFields } from '../payment/seedOrders'
import { findTeamColumn, toTeamProduct } from '../team/columns'

/** An order that has no id yet. */
type OrderSeed = Omit<SeedOrderFields, 'id'> & { daysAgo: number }

// Products

const MEMBERSHIP_ORDER: NewOrder = {
  kind: 'vip',
  productId: 0, // There is only one membership.
  title: membership.name,
  picture: membership.cover,
  price: membership.price,
}

/** An order on the shop's web site, whose products aren't in the app. */
const WEB_SHOP_ORDER: NewOrder = { kind: 'mallGoods', productId: 0, title: '亲子共读绘本套装', price: 12_800 }

function createColumnOrder(columnId: number): NewOrder {
  const { name, cover, price } = findColumn(columnId)!
  return { kind: 'column', productId: columnId, title: name, picture: cover, price }
}

function createCourseOrder(): NewOrder {
  const { id, title, cover, price } = getListedLessons('course').find((course) => !course.isFree)!
  return { kind: 'course', productId: id, title, picture: cover, price }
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

/**
 * How long after the order the buyer gets the money back. By then, the promoter may already have withdrawn the reward.
 */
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

/**
 * Creates the orders through the link of one promoter. Each order is for the next product in the list. After the last
 * product, the list starts again.
 */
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
    .filter(({ isVip }) => isVip)
    .map(({ userId }) => ({ ...MEMBERSHIP_ORDER, userId, daysAgo: 20 }))
}

// All orders

const FIRST_ORDER_ID = 61_001

function placeSeedOrders(db: Database) {
  const seeds = [...createPromotedOrders(db), ...createColumnOrders(db), ...createMembershipOrders(db)]
  seeds.forEach(({ daysAgo, ...order }, index) => placeSeedOrder(db, { ...order, id: FIRST_ORDER_ID + index }, daysAgo))
}

registerSeedOrders(placeSeedOrders)
