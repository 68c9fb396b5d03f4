import { ENTRY } from '../../../src/apis/records/wallet'
import { readers } from '../circle/people'
import { members, seeded } from '../../core/members'
import { DAY } from '../../core/time'
import { slice, type World } from '../../core/world'
import { columnOf, columns, membership, offered } from '../lessons/content'
import { orders, seedsOrders, type Ware } from '../payment/orders'
import { teamColumnOf, wareOfTeam } from '../team/columns'
import { seedOrder } from '../training/tickets'

/** What was bought and sold before the world begins. Members go by their place. */

const FIRST_ORDER = 61_001
/** Its own poster is too tall for a row. */
export const MEMBERSHIP_COVER = '/static/cover/family-1.png'
const VIP: Ware = {
  kind: 'vip',
  subject: 0,
  title: membership.name,
  picture: MEMBERSHIP_COVER,
  price: membership.price,
}
const GOODS: Ware = { kind: 'mallGoods', subject: 0, title: '亲子共读绘本套装', price: 12_800 }

function column(id: number): Ware {
  const { name, cover, price } = columnOf(id)!
  return { kind: 'column', subject: id, title: name, picture: cover, price }
}
function course(): Ware {
  const { id, title, cover, price = 0 } = offered('course').find((one) => one.price && !one.free)!
  return { kind: 'course', subject: id, title, picture: cover, price }
}

/** So many sales through each promoter's links, one every so many days. */
const PROMOTERS = [
  { place: 0, sales: 26, every: 3.3 },
  { place: 1, sales: 5, every: 11 },
  { place: 5, sales: 1, every: 12 },
  { place: 7, sales: 3, every: 9 },
]
const REFUNDED_SALE = 4

function* promoted(world: World) {
  const wares = [column(12), VIP, column(21), wareOfTeam(teamColumnOf(32)!), column(13), course(), GOODS]
  for (const { place, sales, every } of PROMOTERS)
    for (let i = 0; i < sales; i++) {
      const daysAgo = (i + 1) * every
      const more = i === REFUNDED_SALE && !place ? { refunded: world.now() - (daysAgo - 8) * DAY } : {}
      const { userId } = readers[place ? 30 + place * 5 + i : i]
      yield { ...wares[i % wares.length], userId, promoteId: seeded(world, place).userId, more, daysAgo }
    }
}

/** Those of the seeds, not whoever has bought it since. */
const lifelong = (world: World) =>
  members(world).all.filter(
    ({ userId, vip }) => vip && !orders(world).some((one) => one.userId === userId && one.kind === VIP.kind),
  )

/** The orders behind the columns and memberships that members own from the start. Team columns book their own. */
function* owned(world: World) {
  for (const { id, buyers } of columns)
    for (const place of buyers)
      yield { ...column(id), userId: seeded(world, place).userId, beans: id === 11 ? 1200 : 0, daysAgo: 30 + id }
  for (const { userId } of lifelong(world)) yield { ...VIP, userId, daysAgo: 20 }
}

seedsOrders(
  slice((world) =>
    [...promoted(world), ...owned(world)].map(({ daysAgo, ...order }, i) =>
      seedOrder(world, { ...order, id: FIRST_ORDER + i }, daysAgo),
    ),
  ),
)

/** What the platform has given by itself. */
export const GRANTS = [
  { place: 0, type: ENTRY.MEDAL, inBeans: true, cents: 500, daysAgo: 18, title: '坚持学习勋章' },
  { place: 7, type: ENTRY.MEDAL, inBeans: true, cents: 1000, daysAgo: 4, title: '热心助人勋章' },
  { place: 0, type: ENTRY.VIDEO_CHANNEL, inBeans: false, cents: 2350, daysAgo: 11, title: '视频号分享收益' },
]
