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
  /** The buyer attends the class again. */
  isRetrain?: true
  /** The buyer has exchanged a voucher for the ticket. */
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
      { assistantId: LU_XIAOWEN, isRetrain: true },
      { assistantId: LIN_HUI, isRetrain: true },
      { assistantId: XU_XIANGYANG, isRetrain: true, refundedDaysAfterStart: -1 },
      { assistantId: WANG_JING, isRetrain: true },
      { assistantId: SHEN_ZIHAN, isRetrain: true },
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
    // These refunds come after the commissions for this activity were confirmed. So they are deducted from the
    // commissions for the activity `ENDING`. For Lin Hui, the deduction is larger than the commission.
    tickets: [
      { assistantId: LU_XIAOWEN },
      { assistantId: LU_XIAOWEN },
      { assistantId: WANG_JING },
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

export const createOnlineTickets = (db: Database): ClassTicket[] =>
  SEEDS.flatMap(({ activityId, tickets }) => tickets.map((seed, index) => createTicket(db, activityId, seed, index)))

/** `index` is the position of the ticket among those to the same activity. */
function createTicket(db: Database, activityId: number, seed: TicketSeed, index: number): ClassTicket {
  const { assistantId, isRetrain, isExchanged, refundedDaysAfterStart } = seed
  const { name: title, price, startsAt, strategyId } = findActivity(db, activityId)!
  const hasStarted = db.now() > startsAt
  const daysSinceStart = hasStarted ? (db.now() - startsAt) / DAY : 0

  // Nobody has tickets to both a current and an upcoming activity.
  const buyerIndex = hasStarted ? index : index + 50
  const { userId, nickName: name } = readers[buyerIndex]
  const newOrder = {
    id: FIRST_ORDER_ID + activityId * IDS_PER_ACTIVITY + index,
    userId,
    kind: 'practicalClass',
    productId: strategyId,
    title,
    price,
    details: { activityId },
  }
  // The orders are spread over time. All are from at least three days before the activity, or before today.
  const order = createSeedOrder(db, newOrder, daysSinceStart + 3 + index * 0.37)
  const exchangeOrder = isExchanged
    ? createSeedOrder(db, { ...newOrder, id: newOrder.id + FIRST_EXCHANGE_INDEX, price: 0 }, daysSinceStart + 2)
    : undefined
  const refund =
    refundedDaysAfterStart === undefined
      ? undefined
      : { refundedAt: startsAt + refundedDaysAfterStart * DAY, amount: price }
  // Every fourth buyer hasn't come.
  const hasSignedIn = hasStarted && !refund && index % 4 !== 0
  return {
    id: newOrder.id,
    type: isRetrain ? TICKET_TYPE.RETRAIN : TICKET_TYPE.REGULAR,
    order,
    exchangeOrder,
    activityId,
    name,
    idCard: addCheckCharacter(`310104${1950 + buyerIndex}0318${200 + buyerIndex * 2}`),
    phone: `137000${userId}`,
    assistantId,
    expiresAt: startsAt,
    signedInAt: hasSignedIn ? startsAt : undefined,
    refund,
  }
}
