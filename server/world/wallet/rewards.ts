import { ENTRY } from '../../../src/apis/records/wallet'
import { earnsMoney } from '../account/standing'
import { forumOf } from '../circle/forums'
import { circle } from '../circle/posts'
import { tips, type Tip } from '../circle/tips'
import { memberById, seeded } from '../../core/members'
import { DAY } from '../../core/time'
import { slice, type World } from '../../core/world'
import { everyOrder, toPay, whenPaid, type Order } from '../payment/orders'
import { sharerBehind } from '../referral/fans'
import { GRANTS } from './seeds'

/** What members earn on others' orders and tips. Nothing is booked: it is all read off those rows. */
export interface Reward {
  key: string
  orderNo: string
  /** One of `ENTRY`. */
  type: number
  inBeans: boolean
  /** Below 0 where it takes back a refunded sale's. */
  cents: number
  /** What the buyer paid. */
  paid: number
  buyerId: number
  title: string
  picture?: string
  forumName?: string
  time: number
  /** Money waits until the buyer can no longer step back. */
  pending?: boolean
}

/** By the kind of an order. Those of the shop's web site are `mallGoods`. */
export const ENTRY_TYPES = new Map<string, number>([
  ['column', ENTRY.COLUMN],
  ['course', ENTRY.COURSE],
  ['vip', ENTRY.VIP],
  ['team', ENTRY.TEAM],
  ['goods', ENTRY.GOODS],
  ['mallGoods', ENTRY.GOODS],
])

const CHARITY = 800
const SHARE = { ONLINE: 0.3, GOODS: 0.05 }
const SETTLES_AFTER = 7 * DAY

/** Some of the crowd have never added the platform on WeCom. */
export const isWecomCustomer = (world: World, userId: number) => Boolean(memberById(world, userId)) || userId % 8 !== 6

export const rewardOn = (kind: string, paid: number) =>
  Math.round(ENTRY_TYPES.get(kind) === ENTRY.GOODS ? paid * SHARE.GOODS : Math.max(0, paid - CHARITY) * SHARE.ONLINE)

/** Freight earns nothing. */
const earnedOn = (order: Order) => rewardOn(order.kind, toPay(order) - Number(order.more.freight ?? 0))

const settledEarly = slice(() => new Set<number>())
/** What time would do. */
export const settleReward = (world: World, order: Order) => void settledEarly(world).add(order.id)

const earnerOf = ({ promoteId, userId }: Order) => (promoteId === userId ? undefined : promoteId)

function fromOrder(world: World, order: Order, inBeans: boolean): Reward[] {
  const { id, no: orderNo, kind, userId: buyerId, title, picture, more } = order
  const paid = toPay(order)
  const cents = earnedOn(order)
  const time = order.paid!
  const pending = !inBeans && time + SETTLES_AFTER > world.now() && !settledEarly(world).has(id)
  const type = ENTRY_TYPES.get(kind)!
  const sale = { key: orderNo, orderNo, type, inBeans, cents, paid, buyerId, title, picture, time, pending }
  if (!cents) return []
  return more.refunded
    ? [sale, { ...sale, key: `${orderNo}-refund`, cents: -cents, time: Number(more.refunded) }]
    : [sale]
}

function fromTip(
  world: World,
  { kind, id, cents, userId: buyerId, time }: Tip,
  place: number,
  inBeans: boolean,
): Reward {
  const post = circle(world).posts.find(({ postId, comments }) =>
    kind === 'post' ? postId === id : kind === 'comment' && comments.some(({ commentId }) => commentId === id),
  )
  const forum = forumOf(post?.forumId)
  const orderNo = `GE${100_001 + place}`
  const forumName = forum?.forumName ?? '学习圈'
  const about =
    kind === 'chatLesson'
      ? { type: ENTRY.LESSON_TIP, title: '互动学习的感恩' }
      : { type: ENTRY.CIRCLE_TIP, forumName, title: `${forumName}里的感恩` }
  const picture = `/static/cover/${forum?.topic ?? 'talk'}-1.png`
  return { ...about, key: orderNo, orderNo, inBeans, cents, paid: cents, buyerId, picture, time }
}

const grants = slice((world) =>
  GRANTS.map(({ place, daysAgo, ...grant }, i): Reward => {
    const orderNo = `JL${100_001 + i}`
    const time = world.now() - daysAgo * DAY
    return { ...grant, key: orderNo, orderNo, paid: 0, buyerId: seeded(world, place).userId, time }
  }),
)

/** The newest first. */
function rewardsOf(world: World, userId: number): Reward[] {
  const inBeans = !earnsMoney(world, userId)
  const sales = everyOrder(world).filter(
    (order) => order.state === 'paid' && ENTRY_TYPES.has(order.kind) && earnerOf(order) === userId,
  )
  return [
    ...sales.flatMap((order) => fromOrder(world, order, inBeans)),
    ...tips(world).flatMap((tip, place) => (tip.toUserId === userId ? [fromTip(world, tip, place, inBeans)] : [])),
    ...grants(world).filter(({ buyerId }) => buyerId === userId),
  ].sort((a, b) => b.time - a.time)
}

export const beanRewardsOf = (world: World, userId: number) => rewardsOf(world, userId).filter((one) => one.inBeans)
export const moneyRewardsOf = (world: World, userId: number) => rewardsOf(world, userId).filter((one) => !one.inBeans)

// Beans can be spent at once, so they go to the balance that orders draw on.
function payInBeans(world: World, userId: number | undefined, cents: number) {
  const member = memberById(world, userId)
  if (member && !earnsMoney(world, member.userId)) member.beans += cents
}

/** The calls for these have no field for a promoter, so the server goes by the link that the buyer has just opened. */
const namesNobody = ({ kind, coins }: Order) => kind === 'team' || coins !== undefined

for (const kind of ENTRY_TYPES.keys())
  whenPaid(kind, ({ world, order }) => {
    if (namesNobody(order)) order.promoteId ??= sharerBehind(world, order.userId, order.created)
    payInBeans(world, earnerOf(order), earnedOn(order))
  })
whenPaid('tip', ({ world, order }) => payInBeans(world, Number(order.more.toUserId), order.price))
