/** The tickets to online activities that assistants have sold. The pages about commissions need them. */

import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import type { Database } from '../../core/database'
import { DAY } from '../../core/time'
import { readers } from '../circle/people'
import { createSeedOrder } from '../payment/seedOrders'
import { findActivity } from '../practice/activities'
import { PROGRAMME_ACTIVITY_ID, SLEEP_ACTIVITY_ID } from '../practice/activitySeeds'
import { addCheckCharacter } from '../training/identities'
import type { ClassTicket } from './classTickets'

interface TicketSeed {
  /** The assistant who has sold the ticket. */
  assistantId: number
  /** The buyer has attended the class before, and attends it again. */
  isRepeat?: true
  /** The buyer first paid for a voucher, and later exchanged it for the ticket with a second, free order. */
  isExchanged?: true
  /** When the buyer got a refund. Negative if that was before the activity. */
  refundedDaysAfterStart?: number
}

const LU_XIAOWEN = 1001
const XU_XIANGYANG = 1006
const LIN_HUI = 1008
/** These two assistants have no account in the app. */
const WANG_JING = 9001
const SHEN_ZIHAN = 9011

const SEEDS: Array<{ activityId: number; tickets: TicketSeed[] }> = [
  {
    activityId: SLEEP_ACTIVITY_ID.CURRENT,
    tickets: [
      { assistantId: LU_XIAOWEN },
      { assistantId: XU_XIANGYANG },
      { assistantId: LU_XIAOWEN, refundedDaysAfterStart: -1 },
      { assistantId: LIN_HUI },
      { assistantId: WANG_JING },
      { assistantId: LU_XIAOWEN, isExchanged: true },
      { assistantId: SHEN_ZIHAN },
      { assistantId: WANG_JING, refundedDaysAfterStart: -1 },
      { assistantId: XU_XIANGYANG },
    ],
  },
  {
    activityId: PROGRAMME_ACTIVITY_ID.CURRENT,
    tickets: [
      { assistantId: LU_XIAOWEN, isRepeat: true },
      { assistantId: LIN_HUI, isRepeat: true },
      { assistantId: XU_XIANGYANG, isRepeat: true, refundedDaysAfterStart: -1 },
      { assistantId: WANG_JING, isRepeat: true },
      { assistantId: SHEN_ZIHAN, isRepeat: true },
      { assistantId: LU_XIAOWEN, isExchanged: true },
      { assistantId: LIN_HUI },
      { assistantId: XU_XIANGYANG },
      { assistantId: WANG_JING },
      { assistantId: SHEN_ZIHAN },
      { assistantId: LU_XIAOWEN },
      { assistantId: LIN_HUI },
      { assistantId: XU_XIANGYANG },
      { assistantId: WANG_JING },
      { assistantId: SHEN_ZIHAN },
    ],
  },
  {
    activityId: PROGRAMME_ACTIVITY_ID.ENDING,
    tickets: [
      { assistantId: LU_XIAOWEN },
      { assistantId: LIN_HUI },
      { assistantId: XU_XIANGYANG },
      { assistantId: LU_XIAOWEN },
      { assistantId: WANG_JING },
    ],
  },
  {
    activityId: PROGRAMME_ACTIVITY_ID.PAST,
    tickets: [
      { assistantId: LU_XIAOWEN },
      { assistantId: LU_XIAOWEN },
      { assistantId: WANG_JING },
      // When the next two were refunded, the commissions for this activity had already been confirmed. So the refunds
      // are deducted from the commissions for `ENDING`. Lin Hui's deduction is larger than her commission there.
      { assistantId: LIN_HUI, refundedDaysAfterStart: 30 },
      { assistantId: LIN_HUI, refundedDaysAfterStart: 45 },
      { assistantId: XU_XIANGYANG, isExchanged: true },
    ],
  },
  {
    activityId: PROGRAMME_ACTIVITY_ID.NEXT,
    tickets: [{ assistantId: LU_XIAOWEN }, { assistantId: XU_XIANGYANG }, { assistantId: LU_XIAOWEN }],
  },
]

/** Each activity has 100 ids: the first half for the orders of tickets, and the second half for exchanges. */
const FIRST_ORDER_ID = 20_000
const IDS_PER_ACTIVITY = 100
const FIRST_EXCHANGE_INDEX = 50

// Nobody has tickets to both a current and an upcoming activity, so the latter have other buyers.
const FIRST_BUYER_OF_UPCOMING = 50

// For an activity that hasn't started yet, these are days before today.
/** The first ticket was ordered this many days before the activity, and each further one a bit earlier. */
const ORDERED_DAYS_BEFORE_START = 3
const DAYS_BETWEEN_ORDERS = 0.37
const EXCHANGED_DAYS_BEFORE_START = 2

export const createOnlineTickets = (db: Database): ClassTicket[] =>
  SEEDS.flatMap(({ activityId, tickets }) => tickets.map((seed, index) => createTicket(db, activityId, seed, index)))

/** `index` is the position of the ticket among those to the same activity. */
function createTicket(db: Database, activityId: number, seed: TicketSeed, index: number): ClassTicket {
  const { assistantId, isRepeat, isExchanged, refundedDaysAfterStart } = seed
  const activity = findActivity(db, activityId)!
  const { price, startsAt } = activity
  const hasStarted = db.now() > startsAt
  const daysSinceStart = hasStarted ? (db.now() - startsAt) / DAY : 0

  const buyerIndex = hasStarted ? index : FIRST_BUYER_OF_UPCOMING + index
  const { userId, nickName } = readers[buyerIndex]
  const orderFields = {
    id: FIRST_ORDER_ID + activityId * IDS_PER_ACTIVITY + index,
    userId,
    kind: 'practicalClass',
    productId: activity.strategyId,
    title: activity.name,
    price,
    details: { activityId },
  }
  const orderedDaysAgo = daysSinceStart + ORDERED_DAYS_BEFORE_START + index * DAYS_BETWEEN_ORDERS
  const order = createSeedOrder(db, orderFields, orderedDaysAgo)
  const exchangeFields = { ...orderFields, id: orderFields.id + FIRST_EXCHANGE_INDEX, price: 0 }
  const exchangeOrder = isExchanged
    ? createSeedOrder(db, exchangeFields, daysSinceStart + EXCHANGED_DAYS_BEFORE_START)
    : undefined
  const refundedAt = refundedDaysAfterStart === undefined ? undefined : startsAt + refundedDaysAfterStart * DAY
  const isAbsent = index % 4 === 0 // Every fourth buyer hasn't come.
  const hasSignedIn = hasStarted && !refundedAt && !isAbsent

  const regionCode = '310104'
  const birthday = `${1950 + buyerIndex}0318`
  const serialNumber = 200 + buyerIndex * 2 // Even numbers are for women.
  return {
    id: orderFields.id,
    type: isRepeat ? TICKET_TYPE.RETRAIN : TICKET_TYPE.REGULAR,
    order,
    exchangeOrder,
    activityId,
    name: nickName,
    idCard: addCheckCharacter(`${regionCode}${birthday}${serialNumber}`),
    phone: `137000${userId}`,
    assistantId,
    expiresAt: startsAt,
    signedInAt: hasSignedIn ? startsAt : undefined,
    refundedAt,
  }
}
