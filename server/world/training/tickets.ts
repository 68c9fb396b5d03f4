import { members } from '../../core/members'
import { DAY, HOUR } from '../../core/time'
import { slice, type World } from '../../core/world'
import { isOverdue, orderNumber, orders, seedsOrders, type Order } from '../payment/orders'
import { endOf, runs, studentIn } from '../practice/runs'
import { identityOf, type Identity } from './identities'
import { ORDER_SEEDS, type OrderSeed } from './ticketSeeds'
import { coverOf, optionsOf, trainingOf, type Item, type Prices, type Training } from './trainings'

/** One person's place at a training. Its order has the kind 'training', and the training as its subject. */
export interface Ticket extends Identity {
  id: number
  no: string
  order: Order
  /** The buyer's own order, where a companion was added later; else the same as `order`. */
  mainOrder: Order
  role: 'buyer' | 'companion'
  phone: string
  /** What its order took for it, in cents. */
  price: number
  /** The price option, or the exams. */
  itemIds: number[]
  assistantId: number
  /** The cheaper ticket whose place it takes once it is paid. */
  replaces?: Ticket
  signedIn?: number
  refund?: { time: number; amount: number; reason: string }
}

export const PAY_WINDOW = HOUR / 2

export const isAlumnus = (world: World, userId: number | undefined) =>
  runs(world).all.some((run) => endOf(run) < world.now() && studentIn(world, run.id, userId))
export const priceFor = (world: World, userId: number | undefined, { price, alumniPrice = price }: Prices) =>
  isAlumnus(world, userId) ? alumniPrice : price

export const ticketNo = (training: Training, id: number) => `VL${training.id}-${String(id).slice(-4)}`

/** Books an order from before the world began; without `daysAgo` it waits for its payment. */
export function seedOrder(
  world: World,
  what: Pick<Order, 'id' | 'userId' | 'kind' | 'subject' | 'title' | 'price'> & Partial<Order>,
  daysAgo?: number,
): Order {
  const created = world.now() - (daysAgo ?? 0) * DAY
  const no = orderNumber(created, what.id)
  const state = daysAgo
    ? ({ state: 'paid', paid: created + 90_000, method: 1 } as const)
    : ({ state: 'unpaid', closes: created + PAY_WINDOW } as const)
  const order: Order = { no, created, beans: 0, more: {}, ...state, ...what }
  orders(world).push(order)
  return order
}

function seedTickets(world: World, seed: OrderSeed, id: number, before: Ticket | undefined): Ticket[] {
  const { all } = members(world)
  const { items: itemIds = [], assistant: assistantId = all[0].userId } = seed
  const { userId } = all[seed.member]
  const training = trainingOf(world, seed.training)
  const replaces = seed.upgrade && before
  const unit = priceFor(world, userId, optionsOf(training).find((one) => one.id === itemIds[0]) ?? training)
  const price = unit - (replaces?.price ?? 0)
  const places = [...(seed.added ? [] : [seed.member]), ...(seed.companion === undefined ? [] : [seed.companion])]
  const ware = { kind: 'training', subject: training.id, title: training.title, picture: coverOf(training) }
  const order = seedOrder(world, { ...ware, id, userId, price: price * places.length }, seed.daysAgo)

  return places.map((place, at) => {
    const role = place === seed.member ? 'buyer' : 'companion'
    const refunded = seed.refunded === 'all' || seed.refunded === role
    return {
      ...identityOf(world, all[place].userId)!,
      id: id + at,
      no: ticketNo(training, id + at),
      order,
      mainOrder: seed.added ? before!.order : order,
      role,
      phone: all[place].telephone,
      price,
      itemIds,
      assistantId,
      replaces,
      signedIn: seed.signedIn && training.starts - HOUR / 4,
      refund: refunded ? { time: order.created + 2 * DAY, amount: price, reason: '时间冲突，无法参加' } : undefined,
    }
  })
}

const book = slice((world) => {
  const all: Ticket[] = []
  ORDER_SEEDS.forEach((seed, place) => all.push(...seedTickets(world, seed, 81_010 + place * 10, all.at(-1))))
  return all
})
seedsOrders(book)

/** Every ticket that was ever ordered; `stateOf` says what has become of it. */
export function tickets(world: World): Ticket[] {
  const all = book(world)
  orders(world) // closes what is overdue
  return all
}

type TicketState = 'unpaid' | 'closed' | 'valid' | 'refunded' | 'upgraded'

export function stateOf(world: World, ticket: Ticket): TicketState {
  if (ticket.order.state !== 'paid') return ticket.order.state
  if (ticket.refund) return 'refunded'
  const replaced = book(world).some(({ replaces, order }) => replaces === ticket && order.state === 'paid')
  return replaced ? 'upgraded' : 'valid'
}

export const ticketsFor = (world: World, trainingId: number, ...states: TicketState[]) =>
  tickets(world).filter((one) => one.order.subject === trainingId && states.includes(stateOf(world, one)))

/** What a member has ordered for a training, their companion's ticket included. */
export const ticketsOf = (world: World, userId: number | undefined, trainingId: number, ...states: TicketState[]) =>
  ticketsFor(world, trainingId, ...states).filter(({ order }) => order.userId === userId)

/** The member's own newest ticket that is paid and counts. */
export const ownTicket = (world: World, userId: number | undefined, trainingId: number) =>
  ticketsOf(world, userId, trainingId, 'valid').findLast(({ role }) => role === 'buyer')

/** With what the tickets cost that it has replaced. */
export const paidFor = ({ price, replaces }: Ticket): number => price + (replaces ? paidFor(replaces) : 0)

/** Those that hold a place: an unpaid order does so until its time is over. */
export const placesTaken = (world: World, trainingId: number) =>
  ticketsFor(world, trainingId, 'unpaid', 'valid').filter(({ order }) => !isOverdue(world, order))

export function placesLeft(world: World, training: Training, item?: Item): number {
  const taken = placesTaken(world, training.id)
  if (item) return item.places - taken.filter(({ itemIds }) => itemIds.includes(item.id)).length
  return Math.max(0, training.places - training.soldElsewhere - taken.length)
}

export const secondsToPay = (world: World, order: Order | undefined) =>
  order?.state === 'unpaid' ? Math.ceil((order.closes! - world.now()) / 1000) : 0

/** What staff do. */
export function grantRefund(world: World, ticket: Ticket, reason = '学员申请退款') {
  ticket.refund = { time: world.now(), amount: ticket.price, reason }
}
