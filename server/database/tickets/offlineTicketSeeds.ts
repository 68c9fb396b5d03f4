/** The tickets, deposits and vouchers for the offline class that were bought before the mock server starts. */

import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import type { Database } from '../../core/database'
import { DAY } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { readers as peopleWithoutAccount } from '../circle/people'
import { placeSeedOrder, type SeedOrderFields } from '../payment/seedOrders'
import { findActivity, type Activity } from '../practice/activities'
import { OFFLINE_ACTIVITY_ID } from '../practice/activitySeeds'
import { OFFLINE_STRATEGY_ID, requireStrategy } from '../practice/strategies'
import { addCheckCharacter, findIdentity, type Identity } from '../training/identities'
import type { Child, ClassTicket } from './classTickets'
import { getOffer, VOUCHER_VALIDITY_MS } from './offers'

const { DEPOSIT, REGULAR, VOUCHER } = TICKET_TYPE
const { NEXT, TODAY, PAST, LATER } = OFFLINE_ACTIVITY_ID

/** A ticket to an activity has an `activityId`. Deposits and vouchers have a `type` instead. */
type TicketSeed = (
  { activityId: number; type?: undefined } | { type: typeof DEPOSIT | typeof VOUCHER; activityId?: undefined }
) & {
  orderedDaysAgo: number
  state?: 'signedIn' | 'postponed' | 'refunded' | 'holderDeleted'
  hasChild?: boolean
}

/**
 * This user has attended the class, and has no other tickets. Users without a key are identified by their position in
 * the list of seed users.
 */
export const FORMER_STUDENT: SeedUserKey = 4

/** The ticket with which the user `main` has signed in at the venue. */
export const SIGNED_IN_TICKET_ID = 85_001

const TICKETS_OF_USERS: Array<{ user: SeedUserKey; tickets: Array<TicketSeed & { id: number }> }> = [
  {
    user: 'main',
    tickets: [
      { id: 85_000, activityId: TODAY, orderedDaysAgo: 9, hasChild: true },
      { id: SIGNED_IN_TICKET_ID, activityId: PAST, orderedDaysAgo: 75, state: 'signedIn' },
      { id: 85_002, activityId: PAST, orderedDaysAgo: 80, state: 'postponed' },
      { id: 85_003, activityId: NEXT, orderedDaysAgo: 30, state: 'refunded' },
      { id: 85_004, type: VOUCHER, orderedDaysAgo: 20 },
      { id: 85_005, type: DEPOSIT, orderedDaysAgo: 4 },
    ],
  },
  { user: 'teamLeader', tickets: [{ id: 85_010, type: DEPOSIT, orderedDaysAgo: 2 }] },
  { user: 'learner', tickets: [{ id: 85_020, type: VOUCHER, orderedDaysAgo: 3 }] },
  { user: FORMER_STUDENT, tickets: [{ id: 85_030, activityId: PAST, orderedDaysAgo: 70, state: 'signedIn' }] },
]

/** Tickets that the user `main` has sold. The list is repeated until each of the `CUSTOMER_COUNT` customers has one. */
const TICKETS_OF_CUSTOMERS: TicketSeed[] = [
  { activityId: NEXT, orderedDaysAgo: 0.25 }, // STUDENT_ORDER_ID.WITH_TICKET
  { type: VOUCHER, orderedDaysAgo: 0.75 }, // STUDENT_ORDER_ID.WITH_VOUCHER
  { activityId: NEXT, orderedDaysAgo: 1.5, state: 'holderDeleted' },
  { type: DEPOSIT, orderedDaysAgo: 2 },
  { activityId: TODAY, orderedDaysAgo: 2.5 },
  { activityId: PAST, orderedDaysAgo: 82, state: 'signedIn' },
  { activityId: LATER, orderedDaysAgo: 3.5, state: 'refunded' },
]
const CUSTOMER_COUNT = 24

/** Each repetition of the list is older than the one before. */
const DAYS_BETWEEN_REPETITIONS = 2
const FIRST_CUSTOMER_TICKET_ID = 85_200

/** The orders of the first two customers. An order and its ticket have the same id. */
export const STUDENT_ORDER_ID = { WITH_TICKET: FIRST_CUSTOMER_TICKET_ID, WITH_VOUCHER: FIRST_CUSTOMER_TICKET_ID + 1 }

const SURNAMES = ['林', '何', '郭', '罗', '高', '郑', '梁', '谢', '宋', '韩', '冯', '董']
const FIRST_NAMES = ['雨晴', '佳宁', '思敏', '慧芳', '雪梅']

/** The identity of users whose legal name the server doesn't know from elsewhere. */
const DEFAULT_IDENTITY: Identity = { name: '山青', idCard: addCheckCharacter('33010619830418022') }

interface NewTicket {
  id: number
  /** The buyer, who also uses the ticket. */
  userId: number
  holder: Identity & { phone: string }
  seed: TicketSeed
}

export const createOfflineTickets = (db: Database): ClassTicket[] => [
  ...createTicketsOfUsers(db),
  ...createTicketsOfCustomers(db),
]

const createTicketsOfUsers = (db: Database): ClassTicket[] =>
  TICKETS_OF_USERS.flatMap(({ user, tickets }) => {
    const { userId, telephone: phone } = getSeedUser(db, user)
    const holder = { ...(findIdentity(db, userId) ?? DEFAULT_IDENTITY), phone }
    return tickets.map(({ id, ...seed }) => createTicket(db, { id, userId, holder, seed }))
  })

const createTicketsOfCustomers = (db: Database): ClassTicket[] =>
  peopleWithoutAccount.slice(0, CUSTOMER_COUNT).map(({ userId }, index) => {
    const seed = TICKETS_OF_CUSTOMERS[index % TICKETS_OF_CUSTOMERS.length]
    const repetition = Math.floor(index / TICKETS_OF_CUSTOMERS.length)
    const orderedDaysAgo = seed.orderedDaysAgo + repetition * DAYS_BETWEEN_REPETITIONS
    const id = FIRST_CUSTOMER_TICKET_ID + index
    return createTicket(db, { id, userId, holder: createCustomer(index), seed: { ...seed, orderedDaysAgo } })
  })

function createCustomer(index: number): NewTicket['holder'] {
  const regionCode = '310104'
  const birthday = `${1975 + (index % 15)}0612`
  const serialNumber = 100 + index * 2 // Even numbers are for women.
  return {
    name: SURNAMES[index % SURNAMES.length] + FIRST_NAMES[index % FIRST_NAMES.length],
    idCard: addCheckCharacter(`${regionCode}${birthday}${serialNumber}`),
    phone: `1360000${3000 + index}`,
  }
}

function getPrice({ type }: TicketSeed, activity: Activity | undefined): number {
  if (activity) return activity.price
  const { deposit, price: voucherPrice } = getOffer(OFFLINE_STRATEGY_ID).presale!
  return type === DEPOSIT ? deposit : voucherPrice
}

function createTicket(db: Database, { id, userId, holder, seed }: NewTicket): ClassTicket {
  const { type = REGULAR, activityId, orderedDaysAgo, state, hasChild } = seed
  const activity = findActivity(db, activityId)
  const newOrder: SeedOrderFields = {
    id,
    userId,
    kind: 'practicalClass',
    productId: OFFLINE_STRATEGY_ID,
    title: activity?.name ?? requireStrategy(OFFLINE_STRATEGY_ID).name,
    price: getPrice(seed, activity),
    details: { activityId },
  }
  const order = placeSeedOrder(db, newOrder, orderedDaysAgo)
  // The user `main` is an assistant, too, but can't be their own assistant.
  const mainUserId = getSeedUser(db, 'main').userId
  const assistantId = userId === mainUserId ? getSeedUser(db, 'teacher').userId : mainUserId
  return {
    ...holder,
    id,
    order,
    assistantId,
    type,
    activityId,
    expiresAt: order.createdAt + VOUCHER_VALIDITY_MS,
    signedInAt: state === 'signedIn' ? activity?.startsAt : undefined,
    isPostponed: state === 'postponed',
    refundedAt: state === 'refunded' ? order.createdAt + DAY : undefined,
    isHolderDeleted: state === 'holderDeleted',
    child: hasChild ? createChild(db) : undefined,
  }
}

/** Returns a child of eight years, which is within the age limits of the class. */
function createChild(db: Database): Child {
  const birthYear = new Date(db.now()).getFullYear() - 8
  return { name: '陆小鹿', idCard: addCheckCharacter(`330106${birthYear}0426002`), gradeId: 3 }
}
