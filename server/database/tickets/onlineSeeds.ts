import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import type { Database } from '../../core/database'
import { DAY } from '../../core/time'
import { readers } from '../circle/people'
import { findActivity } from '../practice/runs'
import { addCheckCharacter } from '../training/identities'
import { createSeedOrder } from '../payment/seedOrders'
import type { ClassTicket } from './ticket'

/** The tickets to online activities that assistants have sold. The pages about their commissions count them. */
interface Seed {
  activityId: number
  /** For each ticket, the assistant who has sold it. */
  assistantIds: number[]
  /** The refunded tickets by their index in `assistantIds`, and how many days after the start of the activity that was. */
  refundDays?: Record<number, number>
}

const [FIRST, THIRD, HOUSE, QINGHE, YUANFAN] = [1001, 1006, 1008, 9001, 9011]

const SEEDS: Seed[] = [
  {
    activityId: 301,
    assistantIds: [FIRST, THIRD, FIRST, HOUSE, QINGHE, FIRST, YUANFAN, QINGHE, THIRD],
    refundDays: { 2: -1, 7: -1 },
  },
  {
    activityId: 401,
    assistantIds: Array.from({ length: 3 }, () => [FIRST, HOUSE, THIRD, QINGHE, YUANFAN]).flat(),
    refundDays: { 2: -1 },
  },
  // Two tickets of 403 were refunded after its commissions had been confirmed. For HOUSE, the deduction is larger than the
  // commission for 402.
  { activityId: 402, assistantIds: [FIRST, HOUSE, THIRD, FIRST, QINGHE] },
  { activityId: 403, assistantIds: [FIRST, FIRST, QINGHE, HOUSE, HOUSE, THIRD], refundDays: { 3: 30, 4: 45 } },
  { activityId: 404, assistantIds: [FIRST, THIRD, FIRST] },
]

export const onlineTickets = (db: Database) => SEEDS.flatMap((seed) => createTickets(db, seed))

function createTickets(db: Database, { activityId, assistantIds, refundDays = {} }: Seed): ClassTicket[] {
  const { name: title, price, startsAt, strategyId: subject } = findActivity(db, activityId)!
  const daysSinceStart = Math.max(0, (db.now() - startsAt) / DAY)
  return assistantIds.map((assistantId, index) => {
    const id = 20_000 + activityId * 100 + index
    // Other people have bought the activities that haven't started yet.
    const { userId, nickName: name } = readers[daysSinceStart ? index : index + 50]
    const newOrder = { id, userId, kind: 'practicalClass', subject, title, price, details: { activityId } }
    const order = createSeedOrder(db, newOrder, daysSinceStart + 3 + index * 0.37)
    const isExchanged = index === 5
    const refund = index in refundDays ? { refundedAt: startsAt + refundDays[index] * DAY, amount: price } : undefined
    const hasSignedIn = daysSinceStart > 0 && !refund && index % 4 !== 0
    return {
      id,
      type: activityId === 401 && index < 5 ? TICKET_TYPE.RETRAIN : TICKET_TYPE.REGULAR,
      order,
      exchangeOrder: isExchanged
        ? createSeedOrder(db, { ...newOrder, id: id + 50, price: 0 }, daysSinceStart + 2)
        : undefined,
      activityId,
      name,
      idCard: addCheckCharacter(`310104${1975 + index}0318${200 + index * 2}`),
      phone: `137000${userId}`,
      assistantId,
      expiresAt: startsAt,
      signedInAt: hasSignedIn ? startsAt : undefined,
      refund,
    }
  })
}
