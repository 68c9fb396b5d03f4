import { defineTable, type Database } from '../../core/database'
import { DAY, HOUR } from '../../core/time'
import { getUsers } from '../../core/users'
import { isExpired, closeExpiredOrders, registerTableWithOrders, type Order } from '../payment/orders'
import { createSeedOrder } from '../payment/seedOrders'
import { findStudentByUser, getActivityEnd, getPracticeRecords } from '../practice/activities'
import { findIdentity, type Identity } from './identities'
import { ORDER_SEEDS, type OrderSeed } from './ticketSeeds'
import { getCoverUrl, getPriceOptions, getTraining, type Item, type Prices, type Training } from './trainings'

/** The ticket of one person for a training. Its state follows from the order and the refund, see `getTicketState`. */
export interface TrainingTicket extends Identity {
  id: number
  ticketNo: string
  /** Has the kind `training`, and the id of the training as its `productId`. */
  order: Order
  /** The order of the buyer. It differs from `order` if this is a companion who was added later. */
  mainOrder: Order
  role: 'buyer' | 'companion'
  phone: string
  /** In cents. For an upgrade this is only the difference. */
  price: number
  /** The ids of the price option or of the exams. */
  itemIds: number[]
  assistantId: number
  /** The cheaper ticket that becomes invalid when this one is paid for. */
  replacedTicket?: TrainingTicket
  signedInAt?: number
  refund?: { refundedAt: number; amount: number; reason: string }
}

type TicketState = 'unpaid' | 'closed' | 'valid' | 'refunded' | 'upgraded'

const FIRST_SEED_ID = 81_010
/** Each seed order reserves this many ids for its tickets. The first ticket has the same id as the order. */
const IDS_PER_ORDER = 10

const getStoredTickets = defineTable((db) => {
  const allTickets: TrainingTicket[] = []
  ORDER_SEEDS.forEach((seed, index) => {
    const previousTicket = allTickets.at(-1)
    allTickets.push(...createSeedTickets(db, seed, FIRST_SEED_ID + index * IDS_PER_ORDER, previousTicket))
  })
  return allTickets
})
registerTableWithOrders(getStoredTickets)

/** All tickets that were ever ordered, in any state. */
export function getTickets(db: Database): TrainingTicket[] {
  const allTickets = getStoredTickets(db)
  closeExpiredOrders(db)
  return allTickets
}

export function getTicketState(db: Database, ticket: TrainingTicket): TicketState {
  if (ticket.order.state !== 'paid') return ticket.order.state
  if (ticket.refund) return 'refunded'
  const isReplaced = getStoredTickets(db).some(
    ({ replacedTicket, order }) => replacedTicket === ticket && order.state === 'paid',
  )
  return isReplaced ? 'upgraded' : 'valid'
}

/** Returns the tickets for a training that are in one of the given states. */
const getTicketsOfTraining = (db: Database, trainingId: number, ...states: TicketState[]) =>
  getTickets(db).filter(
    (ticket) => ticket.order.productId === trainingId && states.includes(getTicketState(db, ticket)),
  )

/**
 * Like `getTicketsOfTraining`, but returns only the tickets that the user has ordered, for themselves or for a
 * companion.
 */
export const getUserTickets = (
  db: Database,
  userId: number | undefined,
  trainingId: number,
  ...states: TicketState[]
) => getTicketsOfTraining(db, trainingId, ...states).filter(({ order }) => order.userId === userId)

/** The user's own valid ticket. If there are several, as for exams, this is the latest one. */
export const findOwnTicket = (db: Database, userId: number | undefined, trainingId: number) =>
  getUserTickets(db, userId, trainingId, 'valid').findLast(({ role }) => role === 'buyer')

/** Returns a ticket number such as `VL81-1010`. */
export const createTicketNo = (training: Training, id: number) => `VL${training.id}-${String(id).slice(-4)}`

/** Staff do this when the user has asked them for a refund. */
export function refundTrainingTicket(db: Database, ticket: TrainingTicket, reason = '学员申请退款') {
  ticket.refund = { refundedAt: db.now(), amount: ticket.price, reason }
}

// Prices, in cents

/** Alumni are users who have attended a practical class. Some trainings are cheaper for them. */
export const getPrice = (db: Database, userId: number | undefined, { price, alumniPrice = price }: Prices) =>
  isAlumnus(db, userId) ? alumniPrice : price

export function isAlumnus(db: Database, userId: number | undefined): boolean {
  const pastActivities = getPracticeRecords(db).activities.filter((activity) => getActivityEnd(activity) < db.now())
  return pastActivities.some(({ id }) => findStudentByUser(db, id, userId))
}

/** Returns what the user has paid for the ticket and for the cheaper tickets that it has replaced. */
export const getPaidCents = ({ price, replacedTicket }: TrainingTicket): number =>
  price + (replacedTicket ? getPaidCents(replacedTicket) : 0)

// How many tickets are left

/** The tickets that count against the capacity. An unpaid order reserves its tickets until it expires. */
export const getActiveTickets = (db: Database, trainingId: number) =>
  getTicketsOfTraining(db, trainingId, 'unpaid', 'valid').filter(({ order }) => !isExpired(db, order))

/**
 * Counts the tickets that are left for one of the training's price options or exams. Without an `item`, counts those
 * that are left for the whole training.
 */
export function countTicketsLeft(db: Database, training: Training, item?: Item): number {
  const activeTickets = getActiveTickets(db, training.id)
  if (item) return item.capacity - activeTickets.filter(({ itemIds }) => itemIds.includes(item.id)).length
  return Math.max(0, training.capacity - training.soldElsewhereCount - activeTickets.length)
}

// Seed data

function createSeedTickets(
  db: Database,
  seed: OrderSeed,
  firstId: number,
  previousTicket?: TrainingTicket,
): TrainingTicket[] {
  const { all: allUsers } = getUsers(db)
  const { itemIds = [], assistantId = allUsers[0].userId } = seed
  const { userId } = allUsers[seed.userIndex]
  const training = getTraining(db, seed.trainingId)
  const option = getPriceOptions(training).find(({ id }) => id === itemIds[0])
  const replacedTicket = seed.isUpgrade && previousTicket
  const price = getPrice(db, userId, option ?? training) - (replacedTicket?.price ?? 0)

  const participantIndexes = seed.isAddedLater ? [] : [seed.userIndex]
  if (seed.companionIndex !== undefined) participantIndexes.push(seed.companionIndex)
  const order = createSeedOrder(
    db,
    {
      id: firstId,
      userId,
      kind: 'training',
      productId: training.id,
      title: training.title,
      picture: getCoverUrl(training),
      price: price * participantIndexes.length,
    },
    seed.daysAgo,
  )

  return participantIndexes.map((userIndex, index) => {
    const role = userIndex === seed.userIndex ? 'buyer' : 'companion'
    const isRefunded = seed.refunded === 'all' || seed.refunded === role
    const refund = { refundedAt: order.createdAt + 2 * DAY, amount: price, reason: '时间冲突，无法参加' }
    return {
      ...findIdentity(db, allUsers[userIndex].userId)!,
      id: firstId + index,
      ticketNo: createTicketNo(training, firstId + index),
      order,
      mainOrder: seed.isAddedLater ? previousTicket!.order : order,
      role,
      phone: allUsers[userIndex].telephone,
      price,
      itemIds,
      assistantId,
      replacedTicket,
      signedInAt: seed.hasSignedIn ? training.startsAt - HOUR / 4 : undefined,
      refund: isRefunded ? refund : undefined,
    }
  })
}
