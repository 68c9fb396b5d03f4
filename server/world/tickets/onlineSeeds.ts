import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import { readers } from '../circle/people'
import { DAY } from '../../core/time'
import type { World } from '../../core/world'
import { runOf } from '../practice/runs'
import { withCheckCharacter } from '../training/identities'
import { seedOrder } from '../training/tickets'
import type { ClassTicket } from './ticket'

/** The places in online runs that assistants have sold to the crowd. */
interface Seed {
  run: number
  /** The assistants of the buyers, one each. */
  sold: number[]
  /** Refunded buyers by their place in `sold`, each with the days from the run's start. */
  refunds?: Record<number, number>
}

const [FIRST, THIRD, HOUSE, QINGHE, YUANFAN] = [1001, 1006, 1008, 9001, 9011]

const SEEDS: Seed[] = [
  { run: 301, sold: [FIRST, THIRD, FIRST, HOUSE, QINGHE, FIRST, YUANFAN, QINGHE, THIRD], refunds: { 2: -1, 7: -1 } },
  {
    run: 401,
    sold: Array.from({ length: 3 }, () => [FIRST, HOUSE, THIRD, QINGHE, YUANFAN]).flat(),
    refunds: { 2: -1 },
  },
  // Two refunds of the 16th period came after its confirmation, and outweigh the house's one sale in the 20th.
  { run: 402, sold: [FIRST, HOUSE, THIRD, FIRST, QINGHE] },
  { run: 403, sold: [FIRST, FIRST, QINGHE, HOUSE, HOUSE, THIRD], refunds: { 3: 30, 4: 45 } },
  { run: 404, sold: [FIRST, THIRD, FIRST] },
]

function ticketsOf(world: World, { run: runId, sold, refunds = {} }: Seed): ClassTicket[] {
  const { name: title, price, starts, strategyId: subject } = runOf(world, runId)!
  const daysOn = Math.max(0, (world.now() - starts) / DAY)
  return sold.map((assistantId, i) => {
    const id = 20_000 + runId * 100 + i
    const { userId, nickName: name } = readers[daysOn ? i : i + 50]
    const ware = { id, userId, kind: 'practicalClass', subject, title, price, more: { runId } }
    const order = seedOrder(world, ware, daysOn + 3 + i * 0.37)
    const refund = i in refunds ? { time: starts + refunds[i] * DAY, amount: price } : undefined
    return {
      id,
      type: runId === 401 && i < 5 ? TICKET_TYPE.RETRAIN : TICKET_TYPE.PLACE,
      order,
      exchange: i === 5 ? seedOrder(world, { ...ware, id: id + 50, price: 0 }, daysOn + 2) : undefined,
      runId,
      name,
      idCard: withCheckCharacter(`310104${1975 + i}0318${200 + i * 2}`),
      phone: `137000${userId}`,
      assistantId,
      until: starts,
      signedIn: daysOn && !refund && i % 4 ? starts : undefined,
      refund,
    }
  })
}

export const onlineTickets = (world: World) => SEEDS.flatMap((seed) => ticketsOf(world, seed))
