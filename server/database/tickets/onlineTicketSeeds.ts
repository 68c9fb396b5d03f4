import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import type { Database } from '../../core/database'
import { DAY } from '../../core/time'
import { readers } from '../circle/people'
import { createSeedOrder } from '../payment/seedOrders'
import { findActivity } from '../practice/activities'
import { addCheckCharacter } from '../training/identities'
import type { ClassTicket } from './classTickets'

/** The tickets to online activities that assistants have sold. The pages about commissions need them. */
interface Seed {
  activityId: number
  /** For each ticket, the assistant who has sold it. */
  assistantIds: number[]
  /** How many of the first tickets are for people who attend the class again. */
  retrainCount?: number
  refunds?: Array<{ ticketIndex: number; daysAfterStart: number }>
}

const LU_XIAOWEN = 1001
const XU_XIANGYANG = 1006
const LIN_HUI = 1008
/** These two assistants have no account in the app. */
const WANG_JING = 9001
const SHEN_ZIHAN = 9011

const SEEDS: Seed[] = [
  {
    activityId: 301,
    assistantIds: [
      LU_XIAOWEN,
      XU_XIANGYANG,
      LU_XIAOWEN,
      LIN_HUI,
      WANG_JING,
      LU_XIAOWEN,
      SHEN_ZIHAN,
      WANG_JING,
      XU_XIANGYANG,
    ],
    refunds: [
      { ticketIndex: 2, daysAfterStart: -1 },
      { ticketIndex: 7, daysAfterStart: -1 },
    ],
  },
  {
    activityId: 401,
    assistantIds: Array.from({ length: 3 }, () => [LU_XIAOWEN, LIN_HUI, XU_XIANGYANG, WANG_JING, SHEN_ZIHAN]).flat(),
    retrainCount: 5,
    refunds: [{ ticketIndex: 2, daysAfterStart: -1 }],
  },
  { activityId: 402, assistantIds: [LU_XIAOWEN, LIN_HUI, XU_XIANGYANG, LU_XIAOWEN, WANG_JING] },
  {
    activityId: 403,
    assistantIds: [LU_XIAOWEN, LU_XIAOWEN, WANG_JING, LIN_HUI, LIN_HUI, XU_XIANGYANG],
    // These refunds come after the commissions for this activity were confirmed. So they are deducted from the
    // commissions for activity 402. For Lin Hui, the deduction is larger than the commission.
    refunds: [
      { ticketIndex: 3, daysAfterStart: 30 },
      { ticketIndex: 4, daysAfterStart: 45 },
    ],
  },
  { activityId: 404, assistantIds: [LU_XIAOWEN, XU_XIANGYANG, LU_XIAOWEN] },
]

/** The holder of the ticket with this index has exchanged a voucher for it. */
const EXCHANGED_TICKET_INDEX = 5

export const createOnlineTickets = (db: Database) => SEEDS.flatMap((seed) => createTickets(db, seed))

function createTickets(db: Database, seed: Seed): ClassTicket[] {
  const { activityId, assistantIds, retrainCount = 0, refunds = [] } = seed
  const { name: title, price, startsAt, strategyId: productId } = findActivity(db, activityId)!
  const daysSinceStart = Math.max(0, (db.now() - startsAt) / DAY)

  return assistantIds.map((assistantId, index) => {
    const id = 20_000 + activityId * 100 + index
    // Other people have bought the activities that haven't started yet.
    const { userId, nickName: name } = readers[daysSinceStart ? index : index + 50]
    const newOrder = { id, userId, kind: 'practicalClass', productId, title, price, details: { activityId } }
    const order = createSeedOrder(db, newOrder, daysSinceStart + 3 + index * 0.37)
    const exchangeOrder =
      index === EXCHANGED_TICKET_INDEX
        ? createSeedOrder(db, { ...newOrder, id: id + 50, price: 0 }, daysSinceStart + 2)
        : undefined
    const refund = refunds.find(({ ticketIndex }) => ticketIndex === index)
    const hasSignedIn = daysSinceStart > 0 && !refund && index % 4 !== 0
    return {
      id,
      type: index < retrainCount ? TICKET_TYPE.RETRAIN : TICKET_TYPE.REGULAR,
      order,
      exchangeOrder,
      activityId,
      name,
      idCard: addCheckCharacter(`310104${1975 + index}0318${200 + index * 2}`),
      phone: `137000${userId}`,
      assistantId,
      expiresAt: startsAt,
      signedInAt: hasSignedIn ? startsAt : undefined,
      refund: refund && { refundedAt: startsAt + refund.daysAfterStart * DAY, amount: price },
    }
  })
}
