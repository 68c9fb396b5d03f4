/** Creates the tickets that users have ordered before the mock server starts. `ticketSeeds.ts` lists the orders. */

import type { Database } from '../../core/database'
import { DAY, HOUR } from '../../core/time'
import { getSeedUser, getUsers } from '../../core/users'
import { createSeedOrder } from '../payment/seedOrders'
import { findIdentity } from './identities'
import { getPaidCents, getPriceForUser } from './prices'
import type { TrainingTicket } from './tickets'
import { ORDER_SEEDS, type OrderSeed } from './ticketSeeds'
import { createTicketNo, getCoverUrl, getPriceOptions, getTraining } from './trainings'

const FIRST_ORDER_ID = 81_010
/** Each order reserves this many ids for its tickets. The first ticket has the same id as the order. */
const IDS_PER_ORDER = 10

export function createSeedTickets(db: Database): TrainingTicket[] {
  const allTickets: TrainingTicket[] = []
  ORDER_SEEDS.forEach((seed, index) => {
    const orderId = FIRST_ORDER_ID + index * IDS_PER_ORDER
    allTickets.push(...createTicketsOfOrder(db, seed, orderId, allTickets))
  })
  return allTickets
}

function createTicketsOfOrder(
  db: Database,
  seed: OrderSeed,
  orderId: number,
  earlierTickets: TrainingTicket[],
): TrainingTicket[] {
  const { itemIds = [], assistantId = getUsers(db).all[0].userId } = seed
  const { userId } = getSeedUser(db, seed.user)
  const training = getTraining(db, seed.trainingId)
  const earlierTicket = earlierTickets.findLast(
    ({ order }) => order.userId === userId && order.productId === training.id,
  )
  const replacedTicket = seed.isUpgrade ? earlierTicket : undefined
  const option = getPriceOptions(training).find(({ id }) => id === itemIds[0])
  const fullPrice = getPriceForUser(db, userId, option ?? training)
  const price = fullPrice - (replacedTicket ? getPaidCents(replacedTicket) : 0)

  const participants: Array<{ role: TrainingTicket['role']; user: OrderSeed['user'] }> = []
  if (!seed.isCompanionAddedLater) participants.push({ role: 'buyer', user: seed.user })
  if (seed.companion !== undefined) participants.push({ role: 'companion', user: seed.companion })

  const order = createSeedOrder(
    db,
    {
      id: orderId,
      userId,
      kind: 'training',
      productId: training.id,
      title: training.title,
      picture: getCoverUrl(training),
      price: price * participants.length,
    },
    seed.daysAgo,
  )

  return participants.map(({ role, user }, index) => {
    const participant = getSeedUser(db, user)
    const id = orderId + index
    const isRefunded = seed.refunded === 'all' || seed.refunded === role
    const refund = { refundedAt: order.createdAt + 2 * DAY, amount: price, reason: '时间冲突，无法参加' }
    return {
      ...findIdentity(db, participant.userId)!,
      id,
      ticketNo: createTicketNo(training, id),
      order,
      mainOrder: seed.isCompanionAddedLater ? earlierTicket!.order : order,
      role,
      phone: participant.telephone,
      price,
      itemIds,
      assistantId,
      replacedTicket,
      signedInAt: seed.hasSignedIn ? training.startsAt - HOUR / 4 : undefined,
      refund: isRefunded ? refund : undefined,
    }
  })
}
