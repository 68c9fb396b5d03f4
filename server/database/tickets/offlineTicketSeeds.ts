import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import type { Database } from '../../core/database'
import { DAY } from '../../core/time'
import { getSeedUser, getUsers } from '../../core/users'
import { readers } from '../circle/people'
import { createSeedOrder } from '../payment/seedOrders'
import { findActivity } from '../practice/activities'
import { OFFLINE_ACTIVITY_ID } from '../practice/activitySeeds'
import { OFFLINE_STRATEGY_ID } from '../practice/strategies'
import { addCheckCharacter, findIdentity, type Identity } from '../training/identities'
import type { ClassTicket } from './classTickets'
import { getOffer, getStrategy, VOUCHER_VALIDITY_MS } from './offers'

/** The tickets to the offline class that were bought before the mock server starts. */

interface Seed {
  /** `DEPOSIT` or `VOUCHER`. Missing for a ticket to an activity. */
  type?: number
  activityId?: number
  orderedDaysAgo: number
  state?: 'signedIn' | 'postponed' | 'refunded' | 'holderDeleted'
}

const { DEPOSIT, REGULAR, VOUCHER } = TICKET_TYPE
const { NEXT, TODAY, PAST, LATER } = OFFLINE_ACTIVITY_ID

/** By the index of the user. */
const TICKETS_OF_USERS: Record<number, Seed[]> = {
  0: [
    { activityId: TODAY, orderedDaysAgo: 9 },
    { activityId: PAST, orderedDaysAgo: 75, state: 'signedIn' },
    { activityId: PAST, orderedDaysAgo: 80, state: 'postponed' },
    { activityId: NEXT, orderedDaysAgo: 30, state: 'refunded' },
    { type: VOUCHER, orderedDaysAgo: 20 },
    { type: DEPOSIT, orderedDaysAgo: 4 },
  ],
  1: [{ type: DEPOSIT, orderedDaysAgo: 2 }],
  3: [{ type: VOUCHER, orderedDaysAgo: 3 }],
  4: [{ activityId: PAST, orderedDaysAgo: 70, state: 'signedIn' }],
}
const FIRST_ID_OF_USERS = 85_000
const IDS_PER_USER = 10
/** The ticket of the first user for `PAST`. */
export const SIGNED_IN_TICKET_ID = FIRST_ID_OF_USERS + 1

/** Other people, who have no account, have bought these tickets through the first user. The list is repeated. */
const TICKETS_OF_OTHERS: Seed[] = [
  { activityId: NEXT, orderedDaysAgo: 1 },
  { type: VOUCHER, orderedDaysAgo: 2 },
  { activityId: NEXT, orderedDaysAgo: 3, state: 'holderDeleted' },
  { type: DEPOSIT, orderedDaysAgo: 4 },
  { activityId: TODAY, orderedDaysAgo: 5 },
  { activityId: PAST, orderedDaysAgo: 66, state: 'signedIn' },
  { activityId: LATER, orderedDaysAgo: 6, state: 'refunded' },
]
const OTHERS_COUNT = 24
const FIRST_ID_OF_OTHERS = 85_200
/** The ids of the first orders in `TICKETS_OF_OTHERS`. */
export const STUDENT_ORDER_ID = { WITH_TICKET: FIRST_ID_OF_OTHERS, WITH_VOUCHER: FIRST_ID_OF_OTHERS + 1 }

const SURNAMES = ['林', '何', '郭', '罗', '高', '郑', '梁', '谢', '宋', '韩', '冯', '董']
const FIRST_NAMES = ['雨晴', '佳宁', '思敏', '慧芳', '雪梅']

type Holder = Identity & { phone: string }

export const createOfflineTickets = (db: Database): ClassTicket[] => [
  ...createTicketsOfUsers(db),
  ...createTicketsOfOthers(db),
]

function createTicketsOfUsers(db: Database): ClassTicket[] {
  const tickets = Object.entries(TICKETS_OF_USERS).flatMap(([userIndex, seeds]) => {
    const { userId, telephone: phone } = getUsers(db).all[Number(userIndex)]
    const identity = findIdentity(db, userId) ?? { name: '山青', idCard: addCheckCharacter('33010619830418022') }
    const firstId = FIRST_ID_OF_USERS + Number(userIndex) * IDS_PER_USER
    return seeds.map((seed, index) => createTicket(db, firstId + index, seed, userId, { ...identity, phone }))
  })
  const childBirthYear = new Date(db.now()).getFullYear() - 8
  tickets[0].child = { name: '陆小鹿', idCard: addCheckCharacter(`330106${childBirthYear}0426002`), gradeId: 3 }
  return tickets
}

const createTicketsOfOthers = (db: Database): ClassTicket[] =>
  readers.slice(0, OTHERS_COUNT).map(({ userId }, index) => {
    const { orderedDaysAgo, state, ...seed } = TICKETS_OF_OTHERS[index % TICKETS_OF_OTHERS.length]
    // Spreads the orders over time. Students who have signed in must have ordered before the activity.
    const ownDaysAgo = orderedDaysAgo / 4 + (state === 'signedIn' ? orderedDaysAgo : index / 3)
    const isFirstRound = index <= TICKETS_OF_OTHERS.length
    const ownState = state === 'holderDeleted' && !isFirstRound ? undefined : state
    return createTicket(
      db,
      FIRST_ID_OF_OTHERS + index,
      { ...seed, orderedDaysAgo: ownDaysAgo, state: ownState },
      userId,
      {
        name: SURNAMES[index % SURNAMES.length] + FIRST_NAMES[index % FIRST_NAMES.length],
        idCard: addCheckCharacter(`310104${1975 + (index % 15)}0612${100 + index * 2}`),
        phone: `1360000${3000 + index}`,
      },
    )
  })

/** The order and its ticket both have this `id`. */
function createTicket(db: Database, id: number, seed: Seed, userId: number, holder: Holder): ClassTicket {
  const { type = REGULAR, activityId, orderedDaysAgo, state } = seed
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
  // The first user is an assistant as well, and can't look after themselves.
  const firstUserId = getSeedUser(db, 'main').userId
  const assistantId = userId === firstUserId ? getSeedUser(db, 'teacher').userId : firstUserId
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
    refund: state === 'refunded' ? { refundedAt: order.createdAt + DAY, amount: price } : undefined,
    isHolderDeleted: state === 'holderDeleted',
  }
}
