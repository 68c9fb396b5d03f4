/** Creates the tickets that users have ordered before the mock server starts. `ticketSeeds.ts` lists the orders. */

import type { Database } from '../../core/database'
import { DAY, MINUTE } from '../../core/time'
import { getSeedUser } from '../../core/users'
import { placeSeedOrder } from '../payment/seedOrders'
import { ASSISTANT_ID } from './assistants'
import { findIdentity } from './identities'
import { getPaidCents, getPriceForUser } from './prices'
import type { TrainingTicket } from './tickets'
import { ORDER_SEEDS, type OrderSeed } from './ticketSeeds'
import { createTicketNo, getCoverUrl, getPriceOptions, getTraining, type Training } from './trainings'

const FIRST_ORDER_ID = 81_010

/** Each order reserves this many ids for its tickets. The first ticket has the same id as the order. */
const IDS_PER_ORDER = 10

export function createSeedTickets(db: Database): TrainingTicket[] {
  const tickets: TrainingTicket[] = []
  ORDER_SEEDS.forEach((seed, index) => {
    const orderId = FIRST_ORDER_ID + index * IDS_PER_ORDER
    const { userId } = getSeedUser(db, seed.user)
    // An order can upgrade the ticket that the buyer has already, or add a companion to it.
    const existingTicket = tickets.findLast(
      ({ order, role }) => order.userId === userId && order.productId === seed.trainingId && role === 'buyer',
    )
    tickets.push(...createTicketsOfOrder(db, seed, orderId, existingTicket))
  })
  return tickets
}

function createTicketsOfOrder(
  db: Database,
  seed: OrderSeed,
  orderId: number,
  existingTicket?: TrainingTicket,
): TrainingTicket[] {
  const { userId } = getSeedUser(db, seed.user)
  const training = getTraining(db, seed.trainingId)
  const participants = getParticipants(seed)
  const replacedTicket = seed.isUpgrade ? existingTicket : undefined
  const fullPrice = getFullPrice(db, userId, training, seed)
  const price = replacedTicket ? fullPrice - getPaidCents(replacedTicket) : fullPrice

  const order = placeSeedOrder(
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
    seed.paidDaysAgo,
  )
  const mainOrder = seed.isForAddedCompanion ? existingTicket!.order : order

  return participants.map(({ role, user }, index) => {
    const id = orderId + index
    const participant = getSeedUser(db, user)
    const { name, idCard } = findIdentity(db, participant.userId)! // All users in `ORDER_SEEDS` have one.
    const isRefunded = seed.refunded === 'all' || seed.refunded === role
    return {
      id,
      ticketNo: createTicketNo(training, id),
      order,
      mainOrder,
      role,
      name,
      idCard,
      phone: participant.telephone,
      price,
      itemIds: seed.itemIds ?? [],
      assistantId: seed.assistantId ?? ASSISTANT_ID.LU_XIAOWEN,
      replacedTicket,
      signedInAt: seed.hasSignedIn ? training.startsAt - 15 * MINUTE : undefined,
      refund: isRefunded
        ? { refundedAt: order.createdAt + 2 * DAY, amount: price, reason: '时间冲突，无法参加' }
        : undefined,
    }
  })
}

function getParticipants({ user, companion, isForAddedCompanion }: OrderSeed) {
  const participants: Array<Pick<TrainingTicket, 'role'> & Pick<OrderSeed, 'user'>> = []
  if (!isForAddedCompanion) participants.push({ role: 'buyer', user })
  if (companion !== undefined) participants.push({ role: 'companion', user: companion })
  return participants
}

/** Returns the price for one person, without the deduction for an upgrade. */
function getFullPrice(db: Database, userId: number, training: Training, { itemIds = [] }: OrderSeed): number {
  // Nobody can order more than one price option. Exams aren't price options, and don't change the price.
  const chosenOption = getPriceOptions(training).find(({ id }) => itemIds.includes(id))
  return getPriceForUser(db, userId, chosenOption ?? training)
}
