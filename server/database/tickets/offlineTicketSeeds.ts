/** The tickets to the offline class that were bought before the mock server starts. */

import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import type { Database } from '../../core/database'
import { DAY } from '../../core/time'
import { getSeedUser, type SeedUserKey } from '../../core/users'
import { readers } from '../circle/people'
import { createSeedOrder } from '../payment/seedOrders'
import { findActivity } from '../practice/activities'
import { OFFLINE_ACTIVITY_ID } from '../practice/activitySeeds'
import { OFFLINE_STRATEGY_ID } from '../practice/strategies'
import { addCheckCharacter, findIdentity, type Identity } from '../training/identities'
import type { Child, ClassTicket } from './classTickets'
import { getOffer, getStrategy, VOUCHER_VALIDITY_MS } from './offers'

interface TicketSeed {
  /** `DEPOSIT` or `VOUCHER`. Missing for a ticket to an activity. */
  type?: number
  activityId?: number
  orderedDaysAgo: number
  state?: 'signedIn' | 'postponed' | 'refunded' | 'holderDeleted'
  hasChild?: boolean
}

const { DEPOSIT, REGULAR, VOUCHER } = TICKET_TYPE
const { NEXT, TODAY, PAST, LATER } = OFFLINE_ACTIVITY_ID

/** This user has attended the class, and has no other tickets. */
export const FORMER_STUDENT: SeedUserKey = 4

const TICKETS_OF_USERS: Array<{ user: SeedUserKey; tickets: TicketSeed[] }> = [
  {
    user: 'main',
    tickets: [
      { activityId: TODAY, orderedDaysAgo: 9, hasChild: true },
      { activityId: PAST, orderedDaysAgo: 75, state: 'signedIn' }, // SIGNED_IN_TICKET_ID
      { activityId: PAST, orderedDaysAgo: 80, state: 'postponed' },
      { activityId: NEXT, orderedDaysAgo: 30, state: 'refunded' },
      { type: VOUCHER, orderedDaysAgo: 20 },
      { type: DEPOSIT, orderedDaysAgo: 4 },
    ],
  },
  { user: 'teamLeader', tickets: [{ type: DEPOSIT, orderedDaysAgo: 2 }] },
  { user: 'learner', tickets: [{ type: VOUCHER, orderedDaysAgo: 3 }] },
  { user: FORMER_STUDENT, tickets: [{ activityId: PAST, orderedDaysAgo: 70, state: 'signedIn' }] },
]
const FIRST_USER_TICKET_ID = 85_000
const MAX_TICKETS_PER_USER = 10
/** The ticket with which the user `main` has signed in at the venue. */
export const SIGNED_IN_TICKET_ID = FIRST_USER_TICKET_ID + 1

/** Tickets that the user `main` has sold to other people. The list is repeated until there are `CUSTOMER_COUNT`. */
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
const FIRST_CUSTOMER_TICKET_ID = 85_200
/** The order and its ticket have the same id. */
export const STUDENT_ORDER_ID = { WITH_TICKET: FIRST_CUSTOMER_TICKET_ID, WITH_VOUCHER: FIRST_CUSTOMER_TICKET_ID + 1 }

const SURNAMES = ['林', '何', '郭', '罗', '高', '郑', '梁', '谢', '宋', '韩', '冯', '董']
const FIRST_NAMES = ['雨晴', '佳宁', '思敏', '慧芳', '雪梅']

/** For users whose legal name the server doesn't know from elsewhere. */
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
  TICKETS_OF_USERS.flatMap(({ user, tickets }, userIndex) => {
    const { userId, telephone: phone } = getSeedUser(db, user)
    const holder = { ...(findIdentity(db, userId) ?? DEFAULT_IDENTITY), phone }
    const firstId = FIRST_USER_TICKET_ID + userIndex * MAX_TICKETS_PER_USER
    return tickets.map((seed, index) => createTicket(db, { id: firstId + index, userId, holder, seed }))
  })

const createTicketsOfCustomers = (db: Database): ClassTicket[] =>
  readers.slice(0, CUSTOMER_COUNT).map(({ userId }, index) => {
    const round = Math.floor(index / TICKETS_OF_CUSTOMERS.length)
    const seed = TICKETS_OF_CUSTOMERS[index % TICKETS_OF_CUSTOMERS.length]
    // Only one customer has deleted their account.
    const state = seed.state === 'holderDeleted' && round > 0 ? undefined : seed.state
    return createTicket(db, {
      id: FIRST_CUSTOMER_TICKET_ID + index,
      userId,
      holder: {
        name: SURNAMES[index % SURNAMES.length] + FIRST_NAMES[index % FIRST_NAMES.length],
        // The last number is even, which stands for a woman.
        idCard: addCheckCharacter(`310104${1975 + (index % 15)}0612${100 + index * 2}`),
        phone: `1360000${3000 + index}`,
      },
      // Each repetition of the list is two days older.
      seed: { ...seed, state, orderedDaysAgo: seed.orderedDaysAgo + round * 2 },
    })
  })

function createTicket(db: Database, { id, userId, holder, seed }: NewTicket): ClassTicket {
  const { type = REGULAR, activityId, orderedDaysAgo, state, hasChild } = seed
  const activity = findActivity(db, activityId)
  const { deposit, price: presalePrice } = getOffer(OFFLINE_STRATEGY_ID).presale!
  const price = activity?.price ?? (type === DEPOSIT ? deposit : presalePrice)
  const newOrder = {
    id,
    userId,
    kind: 'practicalClass',
    productId: OFFLINE_STRATEGY_ID,
    title: activity?.name ?? getStrategy(OFFLINE_STRATEGY_ID).name,
    price,
    details: { activityId },
  }
  const order = createSeedOrder(db, newOrder, orderedDaysAgo)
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

/** The child is eight years old, which is within the age limits of the class. */
function createChild(db: Database): Child {
  const birthYear = new Date(db.now()).getFullYear() - 8
  return { name: '陆小鹿', idCard: addCheckCharacter(`330106${birthYear}0426002`), gradeId: 3 }
}
