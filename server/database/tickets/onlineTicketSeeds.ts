/**
 * The tickets to online activities that assistants have sold. They fill the pages on which assistants see their
 * commissions.
 */

import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import type { Database } from '../../core/database'
import { DAY } from '../../core/time'
import { readers as peopleWithoutAccount } from '../circle/people'
import { placeSeedOrder, type SeedOrderFields } from '../payment/seedOrders'
import { findActivity, type Activity } from '../practice/activities'
import { PROGRAMME_ACTIVITY_ID, SLEEP_ACTIVITY_ID } from '../practice/activitySeeds'
import { ASSISTANT_ID } from '../training/assistants'
import { addCheckCharacter } from '../training/identities'
import type { ClassTicket } from './classTickets'

interface TicketSeed {
  /** The assistant who has sold the ticket. */
  assistantId: number
  /** Whether the buyer has attended the class before, and attends it again. */
  isRepeat?: true
  /** Whether the buyer first paid for a voucher, and later exchanged it for the ticket with a second, free order. */
  isExchanged?: true
  /** When the buyer got a refund. Negative if that was before the activity. */
  refundedDaysAfterStart?: number
}

const { LU_XIAOWEN, XU_XIANGYANG, LIN_HUI } = ASSISTANT_ID
const WANG_JING = 9001 // Has no account in the app.
const SHEN_ZIHAN = 9011 // Has no account in the app.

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
      // Lin Hui's two refunds came after the commissions for this activity were confirmed. So they are deducted from
      // those for `ENDING`, where she has earned less than that.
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

const FIRST_ORDER_ID = 20_000
const IDS_PER_ACTIVITY = 100

/** Of the ids of an activity, the first half is for the orders of tickets, and the second half for exchanges. */
const FIRST_EXCHANGE_INDEX = 50

// These days are counted back from the start of the activity, or from today if it hasn't started yet.

/** How many days earlier the first ticket in a list was ordered. */
const FIRST_ORDER_DAYS_BEFORE = 3

/** How many days earlier each further ticket was ordered than the one above it. */
const DAYS_BETWEEN_ORDERS = 0.37

/** How many days earlier vouchers were exchanged for tickets. */
const EXCHANGE_DAYS_BEFORE = 2

/**
 * The index of the first buyer of tickets to upcoming activities. These have other buyers than current activities,
 * because nobody has tickets to both.
 */
const FIRST_BUYER_OF_UPCOMING = 50

export const createOnlineTickets = (db: Database): ClassTicket[] =>
  SEEDS.flatMap(({ activityId, tickets }) => tickets.map((seed, index) => createTicket(db, activityId, seed, index)))

/** Creates a ticket. `index` is its position among the tickets to the same activity. */
function createTicket(db: Database, activityId: number, seed: TicketSeed, index: number): ClassTicket {
  const { assistantId, isRepeat, refundedDaysAfterStart } = seed
  const activity = findActivity(db, activityId)!
  const { startsAt } = activity
  const hasStarted = db.now() > startsAt
  const buyerIndex = hasStarted ? index : FIRST_BUYER_OF_UPCOMING + index
  const buyer = peopleWithoutAccount[buyerIndex]

  const orders = createOrders(db, activity, { seed, index, userId: buyer.userId })
  const refundedAt = refundedDaysAfterStart === undefined ? undefined : startsAt + refundedDaysAfterStart * DAY
  const isAbsent = index % 4 === 0 // Every fourth buyer hasn't come.
  const hasSignedIn = hasStarted && !refundedAt && !isAbsent
  return {
    id: orders.order.id,
    type: isRepeat ? TICKET_TYPE.RETRAIN : TICKET_TYPE.REGULAR,
    order: orders.order,
    exchangeOrder: orders.exchangeOrder,
    activityId,
    name: buyer.nickName,
    idCard: createIdCard(buyerIndex),
    phone: `137000${buyer.userId}`,
    assistantId,
    expiresAt: startsAt, // Doesn't matter for tickets to an activity.
    signedInAt: hasSignedIn ? startsAt : undefined,
    refundedAt,
  }
}

interface OrderSeed {
  seed: TicketSeed
  index: number
  /** The buyer. */
  userId: number
}

/** Creates the order with which the buyer has paid, and the free one if they have exchanged a voucher. */
function createOrders(db: Database, activity: Activity, { seed, index, userId }: OrderSeed) {
  const { id: activityId, startsAt, strategyId, name, price } = activity
  const fields: SeedOrderFields = {
    id: FIRST_ORDER_ID + activityId * IDS_PER_ACTIVITY + index,
    userId,
    kind: 'practicalClass',
    productId: strategyId,
    title: name,
    price,
    details: { activityId },
  }
  // Orders can't be in the future. So those for an upcoming activity are counted from today.
  const daysSinceStart = Math.max(0, (db.now() - startsAt) / DAY)
  const orderedDaysAgo = daysSinceStart + FIRST_ORDER_DAYS_BEFORE + index * DAYS_BETWEEN_ORDERS
  const order = placeSeedOrder(db, fields, orderedDaysAgo)
  if (!seed.isExchanged) return { order }

  const exchangeFields = { ...fields, id: fields.id + FIRST_EXCHANGE_INDEX, price: 0 }
  return { order, exchangeOrder: placeSeedOrder(db, exchangeFields, daysSinceStart + EXCHANGE_DAYS_BEFORE) }
}

function createIdCard(buyerIndex: number): string {
  const regionCode = '310104'
  const birthday = `${1950 + buyerIndex}0318`
  const serialNumber = 200 + buyerIndex * 2 // Even numbers are for women.
  return addCheckCharacter(`${regionCode}${birthday}${serialNumber}`)
}
