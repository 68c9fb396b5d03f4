import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import { defineTable, type Database } from '../../core/database'
import { DAY } from '../../core/time'
import { users } from '../../core/users'
import { readers } from '../circle/people'
import { orders, registerOrderSeeds } from '../payment/orders'
import { findActivity, OFFLINE_STRATEGY } from '../practice/runs'
import { addCheckCharacter, findIdentity, type Identity } from '../training/identities'
import { createSeedOrder } from '../payment/seedOrders'
import { getOffer, getStrategy } from './offers'
import { onlineTickets } from './onlineSeeds'
import type { ClassTicket } from './ticket'

export const VOUCHER_VALIDITY_MS = 365 * DAY
const { DEPOSIT, REGULAR: PLACE, RETRAIN, VOUCHER } = TICKET_TYPE

// Seed data

type SeedState = 'signedIn' | 'postponed' | 'refunded' | 'holderDeleted'
/** The first value is the id of an activity, or the type of a ticket without one. */
type Seed = [activityOrType: number, orderedDaysAgo: number, state?: SeedState]

/** By the index of the user. */
const TICKETS_OF_USERS: Record<number, Seed[]> = {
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
/** For the other people these are repeated. */
const TICKETS_OF_OTHERS: Seed[] = [
  [501, 1],
  [VOUCHER, 2],
  [501, 3, 'holderDeleted'],
  [DEPOSIT, 4],
  [502, 5],
  [503, 66, 'signedIn'],
  [504, 6, 'refunded'],
]
const SURNAMES = [...'林何郭罗高郑梁谢宋韩冯董']
const FIRST_NAMES = ['雨晴', '佳宁', '思敏', '慧芳', '雪梅']

const storedTickets = defineTable((db) => {
  const ticketsOfUsers = Object.entries(TICKETS_OF_USERS).flatMap(([userIndex, seeds]) => {
    const { userId, telephone: phone } = users(db).all[Number(userIndex)]
    const identity = findIdentity(db, userId) ?? { name: '山青', idCard: addCheckCharacter('33010619830418022') }
    return seeds.map((seed, index) =>
      createSeedTicket(db, 85_000 + Number(userIndex) * 10 + index, seed, userId, { ...identity, phone }),
    )
  })
  const childBirthYear = new Date(db.now()).getFullYear() - 8
  ticketsOfUsers[0].child = {
    name: '陆小鹿',
    idCard: addCheckCharacter(`330106${childBirthYear}0426002`),
    gradeId: 3,
  }

  const ticketsOfOthers = readers.slice(0, 24).map(({ userId }, index) => {
    const [activityOrType, daysAgo, state] = TICKETS_OF_OTHERS[index % TICKETS_OF_OTHERS.length]
    // Spreads the orders over time. Who has signed in must have ordered before the activity.
    const orderedDaysAgo = daysAgo / 4 + (state === 'signedIn' ? daysAgo : index / 3)
    const isFirstRound = index <= TICKETS_OF_OTHERS.length
    const ownState = state === 'holderDeleted' && !isFirstRound ? undefined : state
    return createSeedTicket(db, 85_200 + index, [activityOrType, orderedDaysAgo, ownState], userId, {
      name: SURNAMES[index % SURNAMES.length] + FIRST_NAMES[index % FIRST_NAMES.length],
      idCard: addCheckCharacter(`310104${1975 + (index % 15)}0612${100 + index * 2}`),
      phone: `1360000${3000 + index}`,
    })
  })
  return [...ticketsOfUsers, ...ticketsOfOthers, ...onlineTickets(db)]
})
registerOrderSeeds(storedTickets)

function createSeedTicket(
  db: Database,
  id: number,
  [activityOrType, orderedDaysAgo, state]: Seed,
  userId: number,
  holder: Identity & { phone: string },
): ClassTicket {
  const activity = findActivity(db, activityOrType)
  const { deposit, price: presalePrice } = getOffer(OFFLINE_STRATEGY).presale!
  const price = activity?.price ?? (activityOrType === DEPOSIT ? deposit : presalePrice)
  const order = createSeedOrder(
    db,
    {
      id,
      userId,
      kind: 'practicalClass',
      subject: OFFLINE_STRATEGY,
      title: activity?.name ?? getStrategy(OFFLINE_STRATEGY).name,
      price,
      details: { activityId: activity?.id },
    },
    orderedDaysAgo,
  )
  // The first user is an assistant as well, and can't look after themselves.
  const [firstUser, , , , , , , coach] = users(db).all
  const assistantId = userId === firstUser.userId ? coach.userId : firstUser.userId
  return {
    ...holder,
    id,
    order,
    assistantId,
    type: activity ? PLACE : activityOrType,
    activityId: activity?.id,
    expiresAt: order.createdAt + VOUCHER_VALIDITY_MS,
    signedInAt: state === 'signedIn' ? activity?.startsAt : undefined,
    isPostponed: state === 'postponed',
    refund: state === 'refunded' ? { refundedAt: order.createdAt + DAY, amount: price } : undefined,
    isHolderDeleted: state === 'holderDeleted',
  }
}

// Tickets

export const addTicket = (db: Database, ticket: ClassTicket) => void storedTickets(db).push(ticket)

/** All tickets that are paid for. */
export function classTickets(db: Database): ClassTicket[] {
  const tickets = storedTickets(db)
  orders(db) // Closes orders that have expired.
  return tickets.filter(({ order }) => order.state === 'paid')
}

export const getUserClassTickets = (db: Database, userId: number | undefined) =>
  classTickets(db).filter(({ order }) => order.userId === userId)

/** The user's valid ticket for an activity. */
export const findTicketForActivity = (db: Database, userId: number | undefined, activityId: number) =>
  getUserClassTickets(db, userId).find((ticket) => ticket.activityId === activityId && isValidTicket(db, ticket))

/** The user's deposit or voucher for a class, depending on `type`. */
export const findUnusedTicket = (db: Database, userId: number | undefined, strategyId: number, type: number) =>
  getUserClassTickets(db, userId).find(
    (ticket) => ticket.order.subject === strategyId && ticket.type === type && isValidTicket(db, ticket),
  )

/** Whether the ticket is for an activity, and not a deposit or a voucher. */
export const isForActivity = ({ type }: ClassTicket) => type === PLACE || type === RETRAIN

/** A ticket for an activity stays valid after the activity. */
export function isValidTicket(db: Database, ticket: ClassTicket): boolean {
  if (ticket.refund || ticket.isPostponed) return false
  return isForActivity(ticket) || (ticket.expiresAt > db.now() && !isRedeemed(db, ticket))
}

/** Whether a deposit or a voucher has been used for another ticket. */
export const isRedeemed = (db: Database, ticket: ClassTicket) =>
  classTickets(db).some(({ redeemedTicket }) => redeemedTicket === ticket)

export function getTicketTitle(db: Database, { type, activityId, order }: ClassTicket): string {
  const activity = findActivity(db, activityId)
  if (activity) return activity.name
  return `${getStrategy(order.subject).name} ${type === DEPOSIT ? '订金券' : '兑换券'}`
}

/** Staff do this when the user has asked them for a refund. */
export function refundTicket(db: Database, ticket: ClassTicket) {
  ticket.refund = { refundedAt: db.now(), amount: ticket.order.price }
}
