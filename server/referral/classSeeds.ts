import { SALE_KIND } from '../../src/apis/records/referral'
import { readers } from '../circle/people'
import { slice, type World } from '../core/world'
import { seedsOrders } from '../payment/orders'
import { DAY, runOf } from '../practice/runs'
import { seedOrder } from '../training/tickets'

/** The places that assistants have sold to the crowd. */
interface Seed {
  run: number
  /** The assistants of the buyers, one each. */
  sold: number[]
  /** Refunded buyers by their place in `sold`, each with the days from the run's start. */
  refunds?: Record<number, number>
}

const [FIRST, THIRD, HOUSE, QINGHE, YUANFAN] = [1001, 1006, 1008, 9001, 9011]
const times = (count: number, ...assistants: number[]) => Array.from({ length: count }, () => assistants).flat()

const SEEDS: Seed[] = [
  { run: 301, sold: [FIRST, THIRD, FIRST, HOUSE, QINGHE, FIRST, YUANFAN, QINGHE, THIRD], refunds: { 2: -1, 7: -1 } },
  { run: 401, sold: times(5, FIRST, HOUSE, FIRST, THIRD, QINGHE, FIRST, YUANFAN), refunds: { 3: -1, 11: 1 } },
  // Two refunds of the 16th period came after its confirmation, and outweigh the house account's one sale in the 20th.
  { run: 402, sold: [FIRST, HOUSE, THIRD, FIRST, QINGHE] },
  { run: 403, sold: [FIRST, FIRST, QINGHE, HOUSE, HOUSE, THIRD], refunds: { 3: 30, 4: 45 } },
  { run: 404, sold: [FIRST, THIRD, FIRST] },
]
const FIRST_ORDER = 62_001

function ordersOf(world: World, { run: runId, sold, refunds = {} }: Seed) {
  const run = runOf(world, runId)!
  const begun = run.starts < world.now()
  return sold.map((assistantId, i) => {
    const exchanged = i % 9 === 5
    const refunded = i in refunds ? run.starts + refunds[i] * DAY : undefined
    return {
      kind: 'practicalClass',
      subject: runId,
      title: run.name,
      userId: readers[begun ? i : i + 50].userId,
      price: exchanged ? 0 : run.price,
      daysAgo: Math.max(0, (world.now() - run.starts) / DAY) + 3 + i * 0.37,
      more: {
        runId,
        assistantId,
        refunded,
        signedIn: begun && !refunded && i % 4 !== 0,
        saleKind: exchanged ? SALE_KIND.EXCHANGE : undefined,
      },
    }
  })
}

seedsOrders(
  slice((world) =>
    SEEDS.flatMap((seed) => ordersOf(world, seed)).map(({ daysAgo, ...order }, i) =>
      seedOrder(world, { ...order, id: FIRST_ORDER + i }, daysAgo),
    ),
  ),
)
