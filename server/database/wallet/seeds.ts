import { WALLET_ENTRY_TYPE } from '../../../src/apis/records/wallet'
import { defineTable, type Database } from '../../core/database'
import { DAY } from '../../core/time'
import { getSeedUser, getUsers, type SeedUserKey } from '../../core/users'
import { readers } from '../circle/people'
import { columns, findColumn, membership } from '../lessons/columns'
import { getCatalogueLessons } from '../lessons/lessons'
import { registerTableWithOrders, type NewOrder } from '../payment/orders'
import { createSeedOrder } from '../payment/seedOrders'
import { findTeamColumn, toTeamOrder } from '../team/columns'

/**
 * The seed data of the wallet: orders that users have placed, orders that others have placed through a user's link, and
 * rewards from the platform. A user who shares such a link is a promoter, and gets a reward for each order.
 */

type SeedOrder = Parameters<typeof createSeedOrder>[1] & { daysAgo: number }

const FIRST_ORDER_ID = 61_001

// What is ordered

/** The picture of the membership in lists. Its own poster is too high for a row. */
export const MEMBERSHIP_COVER = '/static/cover/family-1.png'
const MEMBERSHIP_ORDER: NewOrder = {
  kind: 'vip',
  productId: 0,
  title: membership.name,
  picture: MEMBERSHIP_COVER,
  price: membership.price,
}
/** An order on the shop's web site, which isn't part of the app. */
const WEB_SHOP_ORDER: NewOrder = { kind: 'mallGoods', productId: 0, title: '亲子共读绘本套装', price: 12_800 }

function createColumnOrder(columnId: number): NewOrder {
  const { name, cover, price } = findColumn(columnId)!
  return { kind: 'column', productId: columnId, title: name, picture: cover, price }
}

function createCourseOrder(): NewOrder {
  const paidCourse = getCatalogueLessons('course').find(({ price, isFree }) => price && !isFree)!
  const { id, title, cover, price = 0 } = paidCourse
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
const DAYS_UNTIL_REFUND = 8

function createPromotedOrders(db: Database): Array<Omit<SeedOrder, 'id'>> {
  const products = [
    createColumnOrder(12),
    MEMBERSHIP_ORDER,
    createColumnOrder(21),
    toTeamOrder(findTeamColumn(32)!),
    createColumnOrder(13),
    createCourseOrder(),
    WEB_SHOP_ORDER,
  ]
  return PROMOTERS.flatMap(({ promoter, orderCount, daysBetweenOrders, firstBuyerIndex, refundedOrderIndex }) =>
    Array.from({ length: orderCount }, (_, index) => {
      const daysAgo = (index + 1) * daysBetweenOrders
      const refundedAt = db.now() - (daysAgo - DAYS_UNTIL_REFUND) * DAY
      return {
        ...products[index % products.length],
        userId: readers[firstBuyerIndex + index].userId,
        promoteId: getSeedUser(db, promoter).userId,
        details: index === refundedOrderIndex ? { refundedAt } : {},
        daysAgo,
      }
    }),
  )
}

// Orders of the columns and memberships that users own from the start. Those of team columns are in `team/access.ts`.

const COLUMN_ID_PARTLY_PAID_WITH_BEANS = 11

function createColumnOrders(db: Database): Array<Omit<SeedOrder, 'id'>> {
  return columns.flatMap(({ id, buyerIndexes }) =>
    buyerIndexes.map((buyerIndex) => ({
      ...createColumnOrder(id),
      userId: getSeedUser(db, buyerIndex).userId,
      beans: id === COLUMN_ID_PARTLY_PAID_WITH_BEANS ? 1200 : 0,
      daysAgo: 30 + id, // So that no two columns were bought on the same day.
    })),
  )
}

function createMembershipOrders(db: Database): Array<Omit<SeedOrder, 'id'>> {
  return getUsers(db)
    .all.filter(({ isVip }) => isVip)
    .map(({ userId }) => ({ ...MEMBERSHIP_ORDER, userId, daysAgo: 20 }))
}

registerTableWithOrders(
  defineTable((db) => {
    const seeds = [...createPromotedOrders(db), ...createColumnOrders(db), ...createMembershipOrders(db)]
    seeds.forEach(({ daysAgo, ...order }, index) =>
      createSeedOrder(db, { ...order, id: FIRST_ORDER_ID + index }, daysAgo),
    )
  }),
)

/** Rewards from the platform itself. */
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
