import { defineTable, type Database } from '../../core/database'
import { DAY, HOUR } from '../../core/time'
import { users } from '../../core/users'
import { createOrderNo, isExpired, orders, registerOrderSeeds, type Order } from '../payment/orders'
import { findStudentByUser, getActivityEnd, practiceRecords } from '../practice/runs'
import { findIdentity, type Identity } from './identities'
import { ORDER_SEEDS, type OrderSeed } from './ticketSeeds'
import { getCoverUrl, getPriceOptions, getTraining, type Item, type Prices, type Training } from './trainings'

/** The ticket of one person for a training. */
export interface Ticket extends Identity {
  id: number
  no: string
  /** Has the kind `training`, and the id of the training as its subject. */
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
  replaces?: Ticket
  signedInAt?: number
  refund?: { time: number; amount: number; reason: string }
}

type TicketState = 'unpaid' | 'closed' | 'valid' | 'refunded' | 'upgraded'

export const TIME_TO_PAY_MS = HOUR / 2

// Seed data

const storedTickets = defineTable((db) => {
  const allTickets: Ticket[] = []
  ORDER_SEEDS.forEach((seed, index) => {
    const previousTicket = allTickets.at(-1)
    allTickets.push(...createSeedTickets(db, seed, 81_010 + index * 10, previousTicket))
  })
  return allTickets
})
registerOrderSeeds(storedTickets)

function createSeedTickets(db: Database, seed: OrderSeed, firstId: number, previousTicket?: Ticket): Ticket[] {
  const { all: allUsers } = users(db)
  const { items: itemIds = [], assistant: assistantId = allUsers[0].userId } = seed
  const { userId } = allUsers[seed.user]
  const training = getTraining(db, seed.training)
  const option = getPriceOptions(training).find(({ id }) => id === itemIds[0])
  const replacedTicket = seed.upgrade && previousTicket
  const price = getPrice(db, userId, option ?? training) - (replacedTicket?.price ?? 0)

  const participants = seed.added ? [] : [seed.user]
  if (seed.companion !== undefined) participants.push(seed.companion)
  const order = createSeedOrder(
    db,
    {
      id: firstId,
      userId,
      kind: 'training',
      subject: training.id,
      title: training.title,
      picture: getCoverUrl(training),
      price: price * participants.length,
    },
    seed.daysAgo,
  )

  return participants.map((userIndex, index) => {
    const role = userIndex === seed.user ? 'buyer' : 'companion'
    const isRefunded = seed.refunded === 'all' || seed.refunded === role
    return {
      ...findIdentity(db, allUsers[userIndex].userId)!,
      id: firstId + index,
      no: createTicketNo(training, firstId + index),
      order,
      mainOrder: seed.added ? previousTicket!.order : order,
      role,
      phone: allUsers[userIndex].telephone,
      price,
      itemIds,
      assistantId,
      replaces: replacedTicket,
      signedInAt: seed.signedIn && training.startsAt - HOUR / 4,
      refund: isRefunded ? { time: order.createdAt + 2 * DAY, amount: price, reason: '时间冲突，无法参加' } : undefined,
    }
  })
}

type SeedOrderFields = Pick<Order, 'id' | 'userId' | 'kind' | 'subject' | 'title' | 'price'> & Partial<Order>

/** Creates an order from before the mock server has started. Without `daysAgo` it is new and unpaid. */
export function createSeedOrder(db: Database, fields: SeedOrderFields, daysAgo?: number): Order {
  const createdAt = db.now() - (daysAgo ?? 0) * DAY
  const payment: Pick<Order, 'state' | 'paidAt' | 'method' | 'expiresAt'> = daysAgo
    ? { state: 'paid', paidAt: createdAt + 90_000, method: 1 }
    : { state: 'unpaid', expiresAt: createdAt + TIME_TO_PAY_MS }
  const orderNo = createOrderNo(createdAt, fields.id)
  const order: Order = { orderNo, createdAt, beans: 0, details: {}, ...payment, ...fields }
  orders(db).push(order)
  return order
}

// Tickets

/** All tickets that were ever ordered, in any state. */
export function tickets(db: Database): Ticket[] {
  const allTickets = storedTickets(db)
  orders(db) // Closes orders that have expired.
  return allTickets
}

export function getTicketState(db: Database, ticket: Ticket): TicketState {
  if (ticket.order.state !== 'paid') return ticket.order.state
  if (ticket.refund) return 'refunded'
  const isReplaced = storedTickets(db).some(({ replaces, order }) => replaces === ticket && order.state === 'paid')
  return isReplaced ? 'upgraded' : 'valid'
}

/** The tickets for a training that are in one of the given states. */
const getTicketsOfTraining = (db: Database, trainingId: number, ...states: TicketState[]) =>
  tickets(db).filter((ticket) => ticket.order.subject === trainingId && states.includes(getTicketState(db, ticket)))

/** The same, but only what the user has ordered, for themselves or for a companion. */
export const getUserTickets = (
  db: Database,
  userId: number | undefined,
  trainingId: number,
  ...states: TicketState[]
) => getTicketsOfTraining(db, trainingId, ...states).filter(({ order }) => order.userId === userId)

/** The valid ticket of the user. Of several, it is the latest. */
export const findOwnTicket = (db: Database, userId: number | undefined, trainingId: number) =>
  getUserTickets(db, userId, trainingId, 'valid').findLast(({ role }) => role === 'buyer')

export const createTicketNo = (training: Training, id: number) => `VL${training.id}-${String(id).slice(-4)}`

/** Staff do this when the user has asked them for a refund. */
export function refundTrainingTicket(db: Database, ticket: Ticket, reason = '学员申请退款') {
  ticket.refund = { time: db.now(), amount: ticket.price, reason }
}

// Prices, in cents

/** Alumni have taken part in a practical class. Some trainings are cheaper for them. */
export const getPrice = (db: Database, userId: number | undefined, { price, alumniPrice = price }: Prices) =>
  isAlumnus(db, userId) ? alumniPrice : price

export function isAlumnus(db: Database, userId: number | undefined): boolean {
  const pastActivities = practiceRecords(db).activities.filter((activity) => getActivityEnd(activity) < db.now())
  return pastActivities.some(({ id }) => findStudentByUser(db, id, userId))
}

/** What the user has paid for the ticket, together with the cheaper ones that it has replaced. */
export const getPaidCents = ({ price, replaces }: Ticket): number => price + (replaces ? getPaidCents(replaces) : 0)

// Places

/** The tickets that take up a place. Those of an unpaid order do so until it expires. */
export const getTicketsWithPlace = (db: Database, trainingId: number) =>
  getTicketsOfTraining(db, trainingId, 'unpaid', 'valid').filter(({ order }) => !isExpired(db, order))

/** How many tickets are left, for the training or for one of its price options or exams. */
export function countPlacesLeft(db: Database, training: Training, item?: Item): number {
  const takenPlaces = getTicketsWithPlace(db, training.id)
  if (item) return item.places - takenPlaces.filter(({ itemIds }) => itemIds.includes(item.id)).length
  return Math.max(0, training.places - training.soldElsewhere - takenPlaces.length)
}

export const getSecondsToPay = (db: Database, order: Order | undefined) =>
  order?.state === 'unpaid' ? Math.ceil((order.expiresAt! - db.now()) / 1000) : 0
