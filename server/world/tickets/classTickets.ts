/*
 * Builds a world's book of class tickets from seeds and tells which of them a member holds and can
 * still use. Every seed becomes a ticket plus a paid order in the common order book, and the
 * ticket keeps that order itself, not a copy. Readers go through `classTickets`, which shows a
 * ticket only while its order is paid. Refunds, postponements and redemptions leave the order's
 * state alone, so `counts` has to judge them separately.
 */
import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import { readers } from '../circle/people'
import { members } from '../../core/members'
import { DAY } from '../../core/time'
import { slice, type World } from '../../core/world'
import { orders, seedsOrders } from '../payment/orders'
import { OFFLINE_STRATEGY, runOf } from '../practice/runs'
import { identityOf, withCheckCharacter, type Identity } from '../training/identities'
import { seedOrder } from '../training/tickets'
import { namedStrategy, offerOf } from './offers'
import { onlineTickets } from './onlineSeeds'
import type { ClassTicket } from './ticket'

/**
 * Counted from the order's creation. Places get an `until` too, but `counts` ignores it for them.
 */
export const VOUCHER_LASTS = 365 * DAY
const { DEPOSIT, PLACE, RETRAIN, VOUCHER } = TICKET_TYPE

type Fate = 'signedIn' | 'postponed' | 'refunded' | 'gone'
/** A run's id for a place. */
type Seed = [what: typeof DEPOSIT | typeof VOUCHER | number, daysAgo: number, fate?: Fate]

/** By the member's place. */
const OWN: Record<number, Seed[]> = {
  0: [
    [502, 9],
    [503, 75, 'signedIn'],
    [503, 80, 'postponed'],
    [501, 30, 'refunded'],
    [VOUCHER, 20],
    [DEPOSIT, 4],
  ],
  1: [[DEPOSIT, 2]],
  3: [[VOUCHER, 3]],
  4: [[503, 70, 'signedIn']],
}
const STUDENTS: Seed[] = [
  [501, 1],
  [VOUCHER, 2],
  [501, 3, 'gone'],
  [DEPOSIT, 4],
  [502, 5],
  [503, 66, 'signedIn'],
  [504, 6, 'refunded'],
]
/**
 * Twelve surnames and five names share no divisor, so the pairs repeat only after 60 students.
 */
const SURNAMES = [...'林何郭罗高郑梁谢宋韩冯董']
const NAMES = ['雨晴', '佳宁', '思敏', '慧芳', '雪梅']

/**
 * `daysAgo` must not be 0: `seedOrder` would leave the order unpaid, and the ticket would stay
 * hidden.
 */
function seedTicket(
  world: World,
  id: number,
  [what, daysAgo, fate]: Seed,
  userId: number,
  holder: Identity & { phone: string },
): ClassTicket {
  // A seed's first entry is a run's id or a ticket type. Whether a run is found decides between
  // them, so no type may equal a run's id.
  const run = runOf(world, what)
  const { deposit, price: presale } = offerOf(OFFLINE_STRATEGY).presale!
  // A place costs what its run does, a deposit 50,000 cents and a voucher 268,000.
  const price = run?.price ?? (what === DEPOSIT ? deposit : presale)
  const title = run?.name ?? namedStrategy(OFFLINE_STRATEGY).name
  const [staff, , , , , , , coach] = members(world).all
  // The first member assists all the others, but can't be their own assistant.
  const assistantId = userId === staff.userId ? coach.userId : staff.userId
  const ware = { kind: 'practicalClass', subject: OFFLINE_STRATEGY, title, price, more: { runId: run?.id } }
  const order = seedOrder(world, { ...ware, id, userId }, daysAgo)
  return {
    ...holder,
    id,
    order,
    assistantId,
    type: run ? PLACE : what,
    runId: run?.id,
    until: order.created + VOUCHER_LASTS,
    signedIn: fate === 'signedIn' ? run?.starts : undefined,
    postponed: fate === 'postponed',
    refund: fate === 'refunded' ? { time: order.created + DAY, amount: price } : undefined,
    holderGone: fate === 'gone',
  }
}

const book = slice((world) => {
  // Integer keys come in ascending order, so the first member's tickets lead. Each place has ten
  // ids, 85,040 to 85,049 for place 4, and the students start at 85,200.
  const own = Object.entries(OWN).flatMap(([place, seeds]) => {
    const { userId, telephone: phone } = members(world).all[Number(place)]
    const identity = identityOf(world, userId) ?? { name: '山青', idCard: withCheckCharacter('33010619830418022') }
    return seeds.map((seed, n) =>
      seedTicket(world, 85_000 + Number(place) * 10 + n, seed, userId, { ...identity, phone }),
    )
  })
  // This is the first member's place in run 502. The birth year follows the world's clock, so the
  // child turns eight in the current year and stays within the offer's ages of 6 to 12.
  own[0].child = {
    name: '陆小鹿',
    idCard: withCheckCharacter(`330106${new Date(world.now()).getFullYear() - 8}0426002`),
    gradeId: 3,
  }
  const students = readers.slice(0, 24).map(({ userId }, n) => {
    const [what, daysAgo, fate] = STUDENTS[n % STUDENTS.length]
    // Student 8 repeats the voucher seed and gets 2 / 4 + 8 / 3, about 3.2 days. Only student 2 is
    // gone; 9, 16 and 23 share that seed but lose its fate.
    const seed: Seed = [
      what,
      daysAgo / 4 + (fate === 'signedIn' ? daysAgo : n / 3),
      fate === 'gone' && n > STUDENTS.length ? undefined : fate,
    ]
    return seedTicket(world, 85_200 + n, seed, userId, {
      name: SURNAMES[n % SURNAMES.length] + NAMES[n % NAMES.length],
      idCard: withCheckCharacter(`310104${1975 + (n % 15)}0612${100 + n * 2}`),
      phone: `1360000${3000 + n}`,
    })
  })
  return [...own, ...students, ...onlineTickets(world)]
})
seedsOrders(book)

/**
 * A ticket may be kept before it is paid for; it shows up once its order is.
 */
export const keepTicket = (world: World, ticket: ClassTicket) => void book(world).push(ticket)

/** All that are paid for. */
export function classTickets(world: World): ClassTicket[] {
  // The filter has to run after the overdue orders are closed, because it reads the state that
  // closing changes.
  const all = book(world)
  orders(world) // closes what is overdue
  return all.filter(({ order }) => order.state === 'paid')
}
export const ticketsHeldBy = (world: World, userId: number | undefined) =>
  classTickets(world).filter(({ order }) => order.userId === userId)

export const isPlace = ({ type }: ClassTicket) => type === PLACE || type === RETRAIN
/**
 * Compares the object itself, so `redeems` must point to the ticket from the book. An unpaid
 * successor doesn't use a ticket up, but a refunded one still does.
 */
export const isRedeemed = (world: World, ticket: ClassTicket) =>
  classTickets(world).some((one) => one.redeems === ticket)

/** It may still be used, or has been used for the run that it names. */
export const counts = (world: World, ticket: ClassTicket) =>
  !ticket.refund && !ticket.postponed && (isPlace(ticket) || (ticket.until > world.now() && !isRedeemed(world, ticket)))

/**
 * Refunded and postponed places are passed over, so their holder has no place in that run.
 */
export const placeIn = (world: World, userId: number | undefined, runId: number) =>
  ticketsHeldBy(world, userId).find((one) => one.runId === runId && counts(world, one))

/** A deposit or a voucher that waits to be used. */
export const unused = (world: World, userId: number | undefined, strategyId: number, type: number) =>
  ticketsHeldBy(world, userId).find(
    (one) => one.order.subject === strategyId && one.type === type && counts(world, one),
  )

export function titleOf(world: World, { type, runId, order }: ClassTicket): string {
  return runOf(world, runId)?.name ?? `${namedStrategy(order.subject).name} ${type === DEPOSIT ? '订金券' : '兑换券'}`
}

/** What staff do. */
export function refundTicket(world: World, ticket: ClassTicket) {
  // The order stays paid, so the ticket remains listed but no longer counts.
  ticket.refund = { time: world.now(), amount: ticket.order.price }
}
